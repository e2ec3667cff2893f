import { StyleSheet } from "react-native";

import { CachedImage } from "@/platform/image";
import { imageSource } from "@/ui/kit/icons/imageSource";
import { getQELEmojiURl } from "@/ui/text/emojis";

/** A sticker as a message of its own. The box is the same for all, so that the list never moves as pictures come. */
export const BigSticker = ({ emojiName }: { emojiName: string }) => (
  <CachedImage
    accessibilityLabel="表情"
    source={imageSource(getQELEmojiURl(emojiName))}
    contentFit="scale-down"
    style={styles.picture}
  />
);

const styles = StyleSheet.create({ picture: { width: 125, height: 125 } });
