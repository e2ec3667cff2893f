import type { ReactNode } from "react";
import { Pressable, type StyleProp, type ViewStyle } from "react-native";

import { ElementColors } from "@/constants/theme";
import type { PickedImage } from "@/platform/imagePicker";
import { useDispatch } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";

import { pickPictures } from "./pickPictures";

interface Props {
  /** Called once with all picked pictures that can be sent. */
  createPostWithFiles: (images: PickedImage[]) => void;
  iconName?: GlyphName;
  style?: StyleProp<ViewStyle>;
  /** Replaces the icon. */
  children?: ReactNode;
}

/** A button to pick up to nine pictures, regardless of how many the caller already has. */
export function PhotoLibraryButton({ createPostWithFiles, iconName = "pic", style, children }: Props) {
  const dispatch = useDispatch();
  const pick = useGuardedPress(async () => {
    const images = await dispatch(pickPictures());
    if (images.length) createPostWithFiles(images);
  });
  return (
    <Pressable accessibilityRole="button" accessibilityLabel="照片" onPress={pick} style={style}>
      {children ?? <IconFont name={iconName} size={22} color={ElementColors.fileTool} />}
    </Pressable>
  );
}
