import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState, type Ref } from "react";
import { Animated, Image, Pressable, StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { isScreenReaderOn } from "@/platform/announce";
import { Slider } from "@/platform/slider";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loading } from "@/ui/kit/pages/Loading";

import fullscreen from "@assets/pictures/fullscreen.png";

export type PlayerState = "playing" | "paused" | "ended";

export interface VideoControlsHandle {
  /** Shows the controls. They hide again by themselves unless `hidesAgain` is false. */
  fadeInControls(hidesAgain?: boolean): void;
}

interface Props {
  ref?: Ref<VideoControlsHandle>;
  playerState: PlayerState;
  isLoading: boolean;
  isFullScreen: boolean;
  /** In seconds, like the duration. */
  progress: number;
  duration: number;
  mainColor: string;
  onPaused: () => void;
  onReplay: () => void;
  onSeek: (time: number) => void;
  /** Called with false when the user starts to drag the slider, and with true when the user releases it. */
  onSeeking?: (isOver: boolean) => void;
  onFullScreen: () => void;
  /** The part of the safe area that the container does not leave free. */
  bottomInset: number;
}

const signs = {
  playing: { icon: "suspend", label: "暂停" },
  paused: { icon: "play", label: "播放" },
  ended: { icon: "replay", label: "重播" },
} as const;

/** Returns "MM:SS", or "HH:MM:SS" from one hour on. */
export function humanizeVideoDuration(seconds: number): string {
  const whole = Math.floor(seconds) || 0;
  const parts = [Math.floor(whole / 60) % 60, whole % 60];
  if (whole >= 3600) parts.unshift(Math.floor(whole / 3600) % 24);
  return parts.map((part) => String(part).padStart(2, "0")).join(":");
}

export function VideoControls({
  ref,
  playerState,
  isLoading,
  isFullScreen,
  progress,
  duration,
  mainColor,
  onPaused,
  onReplay,
  onSeek,
  onSeeking,
  onFullScreen,
  bottomInset,
}: Props) {
  const [isVisible, setVisible] = useState(true);
  const [opacity] = useState(() => new Animated.Value(1));
  const fade = (toValue: number, delay = 0) =>
    Animated.timing(opacity, { toValue, delay, duration: 250, useNativeDriver: true });

  // A phone's screen reader finds nothing to press on the bare video.
  const staysVisible = useRef(false);
  useEffect(() => void isScreenReaderOn().then((isOn) => (staysVisible.current = isOn)), []);
  const fadeOut = (delay = 0) => {
    if (staysVisible.current) return;
    fade(0, delay).start(({ finished }) => {
      if (finished) setVisible(false);
    });
  };
  const fadeIn = (hidesAgain = true) => {
    setVisible(true);
    fade(1).start(({ finished }) => {
      if (finished && hidesAgain) fadeOut(2000);
    });
  };
  const showAtOnce = () => {
    opacity.stopAnimation();
    opacity.setValue(1);
    setVisible(true);
  };
  useImperativeHandle(ref, () => ({ fadeInControls: fadeIn }));
  useEffect(() => () => opacity.stopAnimation(), [opacity]);

  // Whenever the video stops, the controls stay visible: the user needs the button to continue.
  const keepShown = useEffectEvent(() => fadeIn(false));
  const isResting = playerState !== "playing" || isLoading;
  const isMounted = useRef(false);
  useEffect(() => {
    if (isResting && isMounted.current) keepShown();
    isMounted.current = true;
  }, [isResting]);

  const press = () => {
    if (playerState === "ended") {
      fadeOut(500);
      return onReplay();
    }
    if (playerState === "playing") showAtOnce();
    else fadeOut(250);
    onPaused();
  };

  if (!isVisible) return null;
  const { icon, label } = signs[playerState];
  return (
    <Animated.View style={[styles.controls, { opacity }]}>
      <View style={styles.middle}>
        {isLoading ? (
          <Loading color={Colors.onFill} />
        ) : (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={label}
            onPress={press}
            style={styles.play}
          >
            <IconFont name={icon} size={50} color={Colors.onFill} />
          </Pressable>
        )}
      </View>
      {/* Keeps the controls above the buttons of the screen that contains the player. */}
      <View style={[styles.bottom, { paddingBottom: bottomInset + 72 }]}>
        <View style={styles.times}>
          <Text style={styles.time}>{humanizeVideoDuration(progress)}</Text>
          <Text style={styles.time}>{humanizeVideoDuration(duration)}</Text>
        </View>
        <View style={styles.row}>
          <Slider
            aria-label="播放进度"
            style={styles.slider}
            step={1}
            minimumValue={0}
            // Before the video has loaded, its duration is 0, but the slider warns about an empty range.
            maximumValue={Math.floor(duration) || 1}
            value={Math.floor(progress)}
            minimumTrackTintColor={mainColor}
            maximumTrackTintColor="rgba(255,255,255,0.4)"
            thumbTintColor={mainColor}
            onSlidingStart={() => {
              showAtOnce();
              onSeeking?.(false);
            }}
            onValueChange={onSeek}
            onSlidingComplete={(time) => {
              if (playerState === "playing") fadeOut();
              onSeek(time);
              onSeeking?.(true);
            }}
          />
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={isFullScreen ? "退出全屏" : "全屏"}
            hitSlop={12}
            onPress={onFullScreen}
          >
            <Image source={fullscreen} style={styles.fullscreen} />
          </Pressable>
        </View>
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  controls: { position: "absolute", top: 0, right: 0, bottom: 0, left: 0, justifyContent: "flex-end" },
  middle: {
    position: "absolute",
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: "center",
    justifyContent: "center",
  },
  play: { width: 50, height: 50, borderRadius: 25, overflow: "hidden", backgroundColor: "rgba(0,0,0,0.4)" },
  bottom: { paddingHorizontal: 16 },
  times: { flexDirection: "row", justifyContent: "space-between", marginRight: 36 },
  time: { fontSize: 12, color: Colors.onFill },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  slider: { flex: 1, height: 32 },
  fullscreen: { width: 20, height: 20 },
});
