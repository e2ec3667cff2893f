import type { Size } from "@/ui/media/galleryMotion";

/** Returns the width that a list item reserves for its number or bullet. */
export const getBulletWidth = (ordered: boolean, start: number, count: number) =>
  ordered ? 9 * String(start + count - 1).length + 7 : 15;

/** Returns the maximum width of a picture in a message. */
export const getImageViewWidth = ({ width, height }: Size, isReplyPost: boolean) =>
  Math.min(width, height) - 66 - (isReplyPost ? 13 : 0);

export const ANDROID_LIMIT = 4096;

/** Whether a picture is larger than Android can draw. */
export const isTooLarge = ({ width, height }: Size) => Math.max(width, height) > ANDROID_LIMIT;

export const CELL_MIN_WIDTH = 96;
export const CELL_MAX_WIDTH = 192;
export const PREVIEW_HEIGHT = 300;
export const SHADE_SIZE = 20;
const PREVIEW_LIMIT = 5;

/** Returns how many rows, and cells per row, a preview shows. After a rotation, this depends on the window's width. */
export const getPreviewLimit = (windowWidth: number, firstWidth: number) =>
  windowWidth === firstWidth ? PREVIEW_LIMIT : Math.floor(windowWidth / CELL_MIN_WIDTH);

/** Returns the width of a table, and whether the table fills the available width instead. */
export function getTableLayout(columns: number, isFullView: boolean, window: Size, isTablet: boolean) {
  const shownColumns = Math.min(columns, PREVIEW_LIMIT);
  const width = shownColumns * (isFullView || shownColumns === 1 ? CELL_MAX_WIDTH : CELL_MIN_WIDTH);
  const fills = isFullView
    ? !isTablet && (columns === 3 || columns === 4)
    : (!isTablet && (columns === 2 || columns === 3)) || (columns === 4 && window.width > window.height);
  return { width, fills };
}

/** Returns where a preview fades out at its edges because there is more to show. */
export function getFades(columns: number, table: { width: number; fills: boolean }, box: Size) {
  const isCut = table.width > box.width;
  return {
    /** The position of the right fade, and of the button that opens the whole table. */
    left: (table.fills || isCut ? box.width : table.width) - SHADE_SIZE,
    right: (isCut && !table.fills) || columns > PREVIEW_LIMIT,
    bottom: box.height > PREVIEW_HEIGHT,
  };
}
