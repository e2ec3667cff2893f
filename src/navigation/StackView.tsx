import { StyleSheet } from "react-native";
import { ScreenStack, ScreenStackItem } from "react-native-screens";

import { Frame } from "./Frame";
import { swipedAway } from "./nav";
import type { Stack } from "./tree";

/** A stack with the phone's own push, pop and swipe. */
export function StackView({ stack }: { stack: Stack }) {
  return (
    <ScreenStack style={StyleSheet.absoluteFill}>
      {stack.entries.map((entry, i) => (
        <ScreenStackItem
          key={entry.id}
          screenId={entry.id}
          style={StyleSheet.absoluteFill}
          activityState={2}
          stackPresentation="push"
          screenOrientation="portrait"
          headerConfig={{ hidden: true }}
          nativeBackButtonDismissalEnabled={false}
          gestureEnabled={i > 0 && !entry.guarded}
          onDismissed={() => swipedAway(entry.id)}
        >
          <Frame entry={entry} tabRoot={i === 0 && stack.tab !== undefined} />
        </ScreenStackItem>
      ))}
    </ScreenStack>
  );
}
