import { Emoji } from "@/ui/text/Emoji";
import { HighlightedText } from "@/ui/text/HighlightedText";

import { splitByEmojis } from "./postPreview";

interface Props {
  text: string;
  /** The font size around it. */
  size: number;
  /** The characters to highlight. */
  terms?: ReadonlySet<string>;
}

/** What a message says in short, with its emoji and stickers, inside a `Text`. */
export const PreviewText = ({ text, size, terms }: Props) =>
  splitByEmojis(text).map((piece, i) =>
    i % 2 ? (
      <Emoji key={i} emojiName={piece} size={size} />
    ) : terms ? (
      <HighlightedText key={i} text={piece} terms={terms} />
    ) : (
      piece
    ),
  );
