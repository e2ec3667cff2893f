import { Component, type ReactNode } from "react";

import { reportScreenError } from "@/navigation/nav";

interface Props {
  /** What the row shows: another one gets its own attempt, for lists reuse their rows. */
  record: unknown;
  /** Stands in the row's place when it breaks. */
  fallback?: ReactNode;
  children: ReactNode;
}

interface State {
  record: unknown;
  failed: boolean;
}

/** Keeps a row with broken content from taking its list with it. */
export class RowBoundary extends Component<Props, State> {
  override state: State = { record: this.props.record, failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  static getDerivedStateFromProps = ({ record }: Props, state: State) =>
    record === state.record ? null : { record, failed: false };

  override componentDidCatch(error: Error) {
    reportScreenError(error);
  }

  override render() {
    return this.state.failed ? this.props.fallback : this.props.children;
  }
}
