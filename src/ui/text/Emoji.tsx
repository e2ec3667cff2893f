import { memo } from "react";
import { StyleSheet, View } from "react-native";

import { Client1 } from "@/client/client1";
import { CachedImage } from "@/platform/image";
import { TextPart } from "@/platform/text";
import { getCustomEmojisByName } from "@/store/emojis/selectors";
import { useSelector } from "@/store/hooks";
import { imageSource } from "@/ui/kit/icons/imageSource";

import { resolveEmoji } from "./emojis";

interface Props {
  emojiName: string;
  /** The text as it was written, which is shown when the name is unknown. */
  literal?: string;
  /** The font size of the surrounding text, for emoji that are pictures. */
  size: number;
}

/** One emoji within a `Text`. */
export const Emoji = memo(function Emoji({ emojiName, literal = emojiName, size }: Props) {
  const emoji = resolveEmoji(emojiName);
  if (!emoji) return <CustomEmoji emojiName={emojiName} literal={literal} size={size} />;
  return "characters" in emoji ? (
    <TextPart>{emoji.characters}</TextPart>
  ) : (
    <Picture url={emoji.imageUrl} size={size} />
  );
});

function CustomEmoji({ emojiName, literal, size }: Props) {
  const id = useSelector(getCustomEmojisByName)[emojiName]?.id;
  return id ? (
    <Picture url={Client1.getCustomEmojiImageUrl(id)} size={size} />
  ) : (
    <TextPart>{literal}</TextPart>
  );
}

function Picture({ url, size }: { url: string; size: number }) {
  // On the baseline, a picture that is larger than the letters would increase the line height, so it is moved down.
  const side = size * 1.2;
  const boxStyle = {
    width: side,
    height: side,
    marginTop: size - side,
    transform: [{ translateY: size * 0.2 }],
  };
  return (
    <View style={boxStyle}>
      <CachedImage
        accessibilityLabel="表情"
        source={imageSource(url)}
        contentFit="contain"
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}
