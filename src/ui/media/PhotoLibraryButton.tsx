import type { ReactNode } from "react";
import { Pressable, type StyleProp, type ViewStyle } from "react-native";

import { Marks } from "@/constants/theme";
import type { PickedImage } from "@/platform/imagePicker";
import { useDispatch } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";

import { pickPictures } from "./pickPictures";

interface Props {
  /** Gets all that was picked at once and can be sent. */
  createPostWithFiles: (images: PickedImage[]) => void;
  iconName?: GlyphName;
  style?: StyleProp<ViewStyle>;
  /** In place of the glyph alone. */
  children?: ReactNode;
}

/** Picks up to nine pictures, whatever the caller holds already. */
export function PhotoLibraryButton({ createPostWithFiles, iconName = "pic", style, children }: Props) {
  const dispatch = useDispatch();
  const pick = useGuardedPress(async () => {
    const images = await dispatch(pickPictures());
    if (images.length) createPostWithFiles(images);
  });
  return (
    <Pressable accessibilityRole="button" accessibilityLabel="照片" onPress={pick} style={style}>
      {children ?? <IconFont name={iconName} size={22} color={Marks.fileTool} />}
    </Pressable>
  );
}
