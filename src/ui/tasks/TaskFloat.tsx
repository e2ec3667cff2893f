import { useContext, useEffect, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { changeOpacity } from "@/common/colors";
import { Colors } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import { onNavigation } from "@/navigation/nav";
import { useBackOverride } from "@/navigation/useBackOverride";
import { ScreenId } from "@/navigation/useLeaveQuestion";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useDispatch } from "@/store/hooks";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import type { GlyphName } from "@/ui/kit/icons/IconFont";

import { createTaskByForm, type CreatedTask } from "./createTaskByForm";

interface Props {
  /** The parent of the new task. When omitted, the button opens a menu with the ways to create a task. */
  parentId?: Id;
  /** The distance of the button from the bottom of the view that contains it. */
  bottom?: number;
  onCreated?: (task: CreatedTask) => void;
}

/** The space below the last row of the lists in the first tab, so that the button does not cover that row. */
export const FLOAT_ROOM = 88;

/** The floating button that creates tasks. While its menu is open, it covers the whole view that contains it. */
export function TaskFloat({ parentId, bottom = 25, onCreated }: Props) {
  const dispatch = useDispatch();
  const screenId = useContext(ScreenId);
  const [isOpen, setOpen] = useState(false);
  useEffect(
    () =>
      onNavigation("disappeared", ({ componentId }) => {
        if (componentId === screenId) setOpen(false);
      }),
    [screenId],
  );
  useBackOverride(screenId, isOpen && (() => setOpen(false)));

  const create = async () => {
    const task = await dispatch(createTaskByForm({ parentId }));
    if (task) onCreated?.(task);
  };
  if (parentId) {
    return (
      <View style={[styles.float, { bottom }]}>
        <RoundButton icon="sub_channel_float" label="创建子任务" onPress={create} />
      </View>
    );
  }
  return (
    <>
      {/* The touch that closes the menu must not press anything else. */}
      {isOpen && (
        <Pressable
          accessible={false}
          tabIndex={-1}
          style={StyleSheet.absoluteFill}
          onPress={() => setOpen(false)}
        />
      )}
      <View style={[styles.float, { bottom }]}>
        {isOpen && (
          <>
            <Choice icon="shuliangjia" text="新建项目/任务" onPress={create} />
            <Choice icon="template" text="从模板创建" onPress={() => showModal("TaskTemplateLibrary")} />
          </>
        )}
        <RoundButton
          icon={isOpen ? "empty_record" : "new_task"}
          label={isOpen ? "收起" : "新建"}
          pause={200}
          onPress={() => setOpen(!isOpen)}
        />
      </View>
    </>
  );
}

function Choice({ icon, text, onPress }: { icon: GlyphName; text: string; onPress: () => void }) {
  const press = useGuardedPress(onPress);
  return (
    <View>
      <View style={styles.beside}>
        <Pressable accessible={false} tabIndex={-1} onPress={press}>
          <Text style={styles.label}>{text}</Text>
        </Pressable>
      </View>
      <RoundButton isLight icon={icon} label={text} onPress={onPress} />
    </View>
  );
}

interface ButtonProps {
  icon: GlyphName;
  label: string;
  isLight?: boolean;
  pause?: number;
  onPress: () => void;
}

const RoundButton = ({ icon, label, isLight = false, ...press }: ButtonProps) => (
  <IconButton
    accessibilityLabel={label}
    diameter={48}
    color={isLight ? Colors.surface : Colors.primary}
    pressColor={isLight ? Colors.pressed : changeOpacity(Colors.primary, 0.8)}
    iconName={icon}
    iconSize={22}
    iconColor={isLight ? Colors.primary : Colors.onFill}
    extraStyles={styles.button}
    {...press}
  />
);

const styles = StyleSheet.create({
  float: { position: "absolute", right: 4, width: 68, alignItems: "center", gap: 16 },
  button: { boxShadow: "0 2px 8px rgba(0, 0, 0, 0.2)" },
  beside: {
    position: "absolute",
    right: 60,
    width: 200,
    height: 48,
    alignItems: "flex-end",
    justifyContent: "center",
    pointerEvents: "box-none",
  },
  label: {
    paddingHorizontal: 12,
    lineHeight: 32,
    borderRadius: 8,
    fontSize: 15,
    color: Colors.text,
    backgroundColor: Colors.surface,
    boxShadow: "0 2px 8px rgba(0, 0, 0, 0.2)",
  },
});
