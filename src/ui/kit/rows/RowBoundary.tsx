import { Component, type ReactNode } from "react";

import { reportScreenError } from "@/navigation/nav";

interface Props {
  /** The record in the row. A new record resets the error, because lists reuse their rows. */
  record: unknown;
  /** Shown instead of the row after an error. */
  fallback?: ReactNode;
  children: ReactNode;
}

interface State {
  record: unknown;
  failed: boolean;
}

/** Prevents an error in one row from breaking the whole list. */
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
