import { useContext, useRef, useState } from "react";
import { Pressable, StyleSheet } from "react-native";

import { DefaultTheme, ElementColors } from "@/constants/theme";
import { useIntl } from "@/i18n/IntlProvider";
import { alert } from "@/navigation/alert";
import { ScreenId } from "@/navigation/useLeaveQuestion";
import { Video, type VideoHandle } from "@/platform/video";
import { imageSource } from "@/ui/kit/icons/imageSource";
import { useIsSeen } from "@/ui/lists/useIsSeen";

import { VideoControls, type PlayerState, type VideoControlsHandle } from "./VideoControls";

interface Props {
  uri: string;
  /** Called with false when the video enters full screen, and with true when it leaves full screen. */
  onFullScreen: (isOver: boolean) => void;
  onSeeking?: (isOver: boolean) => void;
  /** See `VideoControls`. */
  bottomInset?: number;
}

/** A video that fills its container, paused at first. */
export function VideoPlayer({ uri, onFullScreen, onSeeking, bottomInset = 0 }: Props) {
  const intl = useIntl();
  const video = useRef<VideoHandle>(null);
  const controls = useRef<VideoControlsHandle>(null);
  const [source] = useState(() => imageSource(uri));
  const [isLoading, setLoading] = useState(true);
  const [hasFailed, setFailed] = useState(false);
  /** Increased to load the video again. */
  const [attempt, setAttempt] = useState(0);
  const [isFullScreen, setFullScreen] = useState(false);
  const [playerState, setPlayerState] = useState<PlayerState>("paused");
  const [currentTime, setCurrentTime] = useState(0);
  const [duration, setDuration] = useState(0);

  const isSeen = useIsSeen(useContext(ScreenId));
  const [wasSeen, setWasSeen] = useState(isSeen);
  if (isSeen !== wasSeen) {
    setWasSeen(isSeen);
    if (!isSeen && playerState === "playing") setPlayerState("paused");
  }

  const toggleFullScreen = () => {
    setFullScreen(!isFullScreen);
    onFullScreen(isFullScreen);
  };
  const end = () => {
    if (isFullScreen) toggleFullScreen();
    setPlayerState("ended");
  };
  const seek = (time: number) => {
    setCurrentTime(time);
    video.current?.seek(time);
    // A video that had ended stays paused at the new position until the user presses play.
    if (playerState === "ended") setPlayerState("paused");
  };
  const toggle = () => {
    setPlayerState(playerState === "playing" ? "paused" : "playing");
    if (!hasFailed) return;
    setFailed(false);
    setLoading(true);
    setAttempt(attempt + 1);
  };
  const fail = () => {
    setLoading(false);
    setFailed(true);
    setPlayerState("paused");
    alert(
      intl.formatMessage({ id: "mobile.video_playback.failed_title" }),
      intl.formatMessage({ id: "mobile.video_playback.failed_description" }),
      [{ text: intl.formatMessage({ id: "mobile.server_upgrade.button" }) }],
    );
  };

  return (
    <Pressable
      accessible={false}
      style={styles.player}
      onPress={() => controls.current?.fadeInControls(playerState === "playing")}
    >
      <Video
        key={attempt}
        ref={video}
        source={source}
        paused={playerState !== "playing"}
        onLoad={(seconds) => {
          setDuration(seconds);
          setLoading(false);
          if (currentTime) video.current?.seek(currentTime);
        }}
        onProgress={(time) => {
          if (playerState !== "playing") return;
          setCurrentTime(time);
          // A recording made in a browser may not contain its length.
          if (time > duration) setDuration(time);
        }}
        onEnd={end}
        onError={fail}
      />
      <VideoControls
        ref={controls}
        playerState={playerState}
        isLoading={isLoading}
        isFullScreen={isFullScreen}
        progress={currentTime}
        duration={duration}
        mainColor={DefaultTheme.linkColor}
        onPaused={toggle}
        onReplay={() => {
          seek(0);
          setPlayerState("playing");
        }}
        onSeek={seek}
        onSeeking={onSeeking}
        onFullScreen={toggleFullScreen}
        bottomInset={bottomInset}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // The white controls need a dark background on every screen.
  player: { flex: 1, width: "100%", backgroundColor: ElementColors.mediaGround },
});
