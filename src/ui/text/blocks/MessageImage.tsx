import { useRef, useState } from "react";
import {
  Image,
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  type ViewInstance,
} from "react-native";

import { normalizeProtocol } from "@/common/urls";
import { useIntl } from "@/i18n/IntlProvider";
import { ContextMenuArea } from "@/platform/contextMenuArea";
import { openLink } from "@/platform/links";
import { Text } from "@/platform/text";
import { getAutolinkedUrlSchemes } from "@/store/general/selectors";
import { useStore } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { showCopyMenu } from "@/ui/kit/dialogs/copyAndShowResult";
import { imageSource } from "@/ui/kit/icons/imageSource";
import { calculateDimensions, isGifTooLarge } from "@/ui/media/dimensions";
import type { Size } from "@/ui/media/galleryMotion";
import { previewImageAtIndex } from "@/ui/media/previewImageAtIndex";
import { RetryingImage } from "@/ui/media/RetryingImage";

import brokenImage from "@assets/pictures/brokenimage.png";

import { FormattedText } from "../FormattedText";
import { getPictureAddress, getPictureName } from "./pictureAddress";
import { ANDROID_LIMIT, getImageViewWidth, isTooLarge } from "./sizes";

interface Props {
  /** The address of the picture. Another picture needs another `key`, because the state is not reset. */
  source: string;
  linkDestination?: string;
  errorTextStyle: StyleProp<TextStyle>;
  /** Sizes and formats that are known before the pictures have loaded, by address. */
  imagesMetadata?: Record<string, (Size & { format?: string; frame_count?: number }) | undefined>;
  isReplyPost?: boolean;
  /** A description of the picture. */
  children: string;
}

/** A picture within a message: a tap enlarges it, a long press offers to copy its address. */
export function MessageImage({
  source,
  linkDestination,
  errorTextStyle,
  imagesMetadata,
  isReplyPost = false,
  children,
}: Props) {
  const { getState } = useStore();
  const { formatMessage } = useIntl();
  const window = useWindowDimensions();
  const metadata = imagesMetadata?.[source];
  const [loaded, setLoaded] = useState<Size>();
  const [hasFailed, setFailed] = useState(false);

  const pixels = metadata ?? loaded;
  const size = calculateDimensions(pixels?.height, pixels?.width, getImageViewWidth(window, isReplyPost));
  const isShown = size !== null && !hasFailed && !(Platform.OS === "android" && isTooLarge(size));

  const address = getPictureAddress(source);
  const picture = useRef<ViewInstance>(null);
  const enlarge = () =>
    previewImageAtIndex([picture], { uri: address, name: getPictureName(address), ...pixels });
  const openDestination = () =>
    void openLink(normalizeProtocol(linkDestination ?? ""), getAutolinkedUrlSchemes(getState()));
  const press = useGuardedPress(isShown ? enlarge : openDestination);
  const copy = () =>
    showCopyMenu(
      formatMessage({ id: "mobile.markdown.link.copy_url", defaultMessage: "Copy URL" }),
      linkDestination ?? source,
    );

  if (isGifTooLarge(metadata)) return null;
  const isPressable = isShown || !!linkDestination;
  return (
    <ContextMenuArea onOpen={isPressable ? copy : undefined}>
      <Pressable
        ref={picture}
        accessibilityRole="button"
        accessibilityLabel={children}
        disabled={!isPressable}
        onPress={press}
        onLongPress={copy}
        style={styles.target}
      >
        {hasFailed ? (
          <Image source={brokenImage} style={styles.broken} />
        ) : size && !isShown ? (
          <Text style={errorTextStyle}>
            <FormattedText
              id="mobile.markdown.image.too_large"
              defaultMessage="Image exceeds max dimensions of {maxWidth} by {maxHeight}:"
              values={{ maxWidth: ANDROID_LIMIT, maxHeight: ANDROID_LIMIT }}
            />{" "}
            {children}
          </Text>
        ) : (
          <RetryingImage
            source={imageSource(address)}
            contentFit="contain"
            onLoad={({ source }) => (source.width && source.height ? setLoaded(source) : setFailed(true))}
            onError={() => setFailed(true)}
            // The size is unknown until the picture has loaded, so until then the picture is invisible.
            style={size ? { width: size.width, aspectRatio: size.width / size.height } : styles.unseen}
          />
        )}
      </Pressable>
    </ContextMenuArea>
  );
}

const styles = StyleSheet.create({
  target: { alignSelf: "flex-start", maxWidth: "100%" },
  broken: { width: 24, height: 24 },
  unseen: { position: "absolute", width: 300, height: 300, opacity: 0 },
});
