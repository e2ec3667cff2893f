import { Video, type VideoProps } from "@/platform/video";

const ignore = () => {};

/** The first frame of a video on this device, for example one that is being sent. */
export const LocalVideoStill = ({ uri, onLoad = ignore }: { uri: string; onLoad?: VideoProps["onLoad"] }) => (
  <Video source={{ uri }} paused onLoad={onLoad} onProgress={ignore} onEnd={ignore} onError={ignore} />
);
