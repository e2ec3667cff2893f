import type { RefObject } from "react";
import type { ViewInstance } from "react-native";

import { showModalOverCurrentContext } from "@/navigation/helpers";
import { measureLayout } from "@/ui/kit/dialogs/placePopover";

import type { Size } from "./galleryMotion";

export interface Picture extends Partial<Size> {
  uri: string;
  name?: string;
}

/** Opens a picture at full size. It grows out of the first of the `views`, and shrinks back into that when closed. */
export function previewImageAtIndex(views: RefObject<ViewInstance | null>[], picture: Picture) {
  if (!views[0]?.current) return;
  const getItemMeasures = async (index: number) => measureLayout(views[index]?.current);
  showModalOverCurrentContext("ImagePreview", { ...picture, getItemMeasures });
}
