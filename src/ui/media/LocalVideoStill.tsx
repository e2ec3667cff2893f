import { Video } from "@/platform/video";

const ignore = () => {};

/** The first frame of a video that this device is sending. */
export const LocalVideoStill = ({ uri }: { uri: string }) => (
  <Video source={{ uri }} paused onLoad={ignore} onProgress={ignore} onEnd={ignore} onError={ignore} />
);
