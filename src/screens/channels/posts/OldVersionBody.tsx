import { OldVersionTip } from "@/constants/posts";
import { FormattedText } from "@/ui/text/FormattedText";

import { Bubble, messageText } from "./Bubble";
import type { PostBodyProps } from "./CustomPostBody";

/** In place of a post that this version of the app cannot draw. */
export const OldVersionBody = ({ onRight, terms }: PostBodyProps) => (
  <Bubble own={onRight} bare={!!terms}>
    <FormattedText {...OldVersionTip} style={messageText} />
  </Bubble>
);
