import {
  calculateDimensions,
  calculateThumbnailDimensions,
  isGifTooLarge,
  videoThumbnailDimensions,
} from "./dimensions";

test.each([
  [
    [500, 1000, 300],
    [300, 150],
  ],
  [
    [2000, 100, 300],
    [17.5, 350],
  ],
  [
    [10, 20, 300],
    [100, 50],
  ],
  [
    [600, 300, 300, 200],
    [100, 200],
  ],
  [
    [1000, 1000, 300, 400],
    [300, 300],
  ],
  [
    [20, 3000, 300],
    [300, 2],
  ],
])("a picture with height, width and view %j is shown with width and height %j", (sizes, [width, height]) => {
  expect(calculateDimensions(...(sizes as [number, number, number]))).toEqual({ width, height });
});

test.each([
  [1920, 1080, 480, 270],
  [4000, 1000, 480, 136],
  [1000, 4000, 136, 270],
  [300, 200, 300, 200],
  [481, 270, 480, 269],
  [0, 0, 480, 270],
])("a picture of %d × %d gets a thumbnail of %d × %d", (width, height, ...size) => {
  expect(Object.values(calculateThumbnailDimensions({ width, height }))).toEqual(size);
});

test("a tall video stays narrow, a drawing keeps its width, and a huge animation is detected", () => {
  expect(videoThumbnailDimensions({ width: 1000, height: 4000 })).toEqual({ width: 68, height: 270 });
  const drawing = { width: 900, height: 20, mime_type: "image/svg+xml" };
  expect(calculateThumbnailDimensions(drawing)).toEqual({ width: 900, height: 136 });
  const gif = { format: "gif", width: 1000, height: 1000 };
  expect([104, 105].map((frame_count) => isGifTooLarge({ ...gif, frame_count }))).toEqual([false, true]);
});
