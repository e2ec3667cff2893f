import { TextPart } from "@/platform/text";
import { Emoji } from "@/ui/text/Emoji";
import { HighlightedText } from "@/ui/text/HighlightedText";

import { splitByEmojis } from "./postPreview";

interface Props {
  text: string;
  /** The font size of the surrounding text. */
  size: number;
  /** The characters to highlight. */
  terms?: ReadonlySet<string>;
}

/** Renders the preview of a message, with its emoji and stickers. Used inside a `Text`. */
export const PreviewText = ({ text, size, terms }: Props) =>
  splitByEmojis(text).map((piece, i) =>
    i % 2 ? (
      <Emoji key={i} emojiName={piece} size={size} />
    ) : terms ? (
      <HighlightedText key={i} text={piece} terms={terms} />
    ) : (
      <TextPart key={i}>{piece}</TextPart>
    ),
  );
