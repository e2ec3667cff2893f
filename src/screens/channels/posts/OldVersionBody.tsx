import { OldVersionTip } from "@/constants/posts";
import { FormattedText } from "@/ui/text/FormattedText";

import { Bubble, messageText } from "./Bubble";
import type { PostBodyProps } from "./CustomPostBody";

/** Shown instead of a post that this version of the app does not support. */
export const OldVersionBody = ({ onRight, terms }: PostBodyProps) => (
  <Bubble own={onRight} bare={!!terms}>
    <FormattedText {...OldVersionTip} style={messageText} />
  </Bubble>
);
