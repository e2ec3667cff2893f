import type { ComponentProps } from "react";
import { StyleSheet } from "react-native";
import { ScreenStack, ScreenStackItem } from "react-native-screens";

import { useScreenStatusBar } from "@/platform/statusBar";

import { Frame } from "./Frame";
import { removeSwipedScreen } from "./nav";
import type { Stack } from "./tree";

/** A stack with the phone's native transitions and swipe gesture. */
export function StackView({ stack }: { stack: Stack }) {
  return (
    <ScreenStack style={StyleSheet.absoluteFill}>
      {stack.entries.map((entry, i) => (
        <Item
          key={entry.id}
          screenId={entry.id}
          style={StyleSheet.absoluteFill}
          activityState={2}
          stackPresentation="push"
          screenOrientation="portrait"
          headerConfig={{ hidden: true }}
          nativeBackButtonDismissalEnabled={false}
          gestureEnabled={i > 0 && !entry.guarded}
          // From iOS 26 on, the gesture would begin anywhere and take over swipes on rows, charts and trees.
          fullScreenSwipeEnabled={false}
          onDismissed={() => removeSwipedScreen(entry.id)}
        >
          <Frame entry={entry} tabRoot={i === 0 && stack.tab !== undefined} />
        </Item>
      ))}
    </ScreenStack>
  );
}

const Item = (props: ComponentProps<typeof ScreenStackItem>) => (
  <ScreenStackItem {...useScreenStatusBar()} {...props} />
);
