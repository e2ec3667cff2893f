import { Component, type ReactNode } from "react";

import { reportScreenError } from "@/navigation/nav";
import type { StoredPost } from "@/store/posts/types";

interface Props {
  post: StoredPost;
  fallback: ReactNode;
  children: ReactNode;
}

interface State {
  post: StoredPost;
  failed: boolean;
}

/** Keeps a post with broken content from taking the list with it. */
export class PostBoundary extends Component<Props, State> {
  override state: State = { post: this.props.post, failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  /** Lists reuse their rows for other posts. */
  static getDerivedStateFromProps = ({ post }: Props, state: State) =>
    post === state.post ? null : { post, failed: false };

  override componentDidCatch(error: Error) {
    reportScreenError(error);
  }

  override render() {
    return this.state.failed ? this.props.fallback : this.props.children;
  }
}
