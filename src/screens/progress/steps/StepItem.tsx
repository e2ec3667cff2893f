import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Platform, Pressable, View } from "react-native";

import { removeStep, updateStepContent, updateStepStatus } from "@/actions/work/steps";
import { isPermanentError } from "@/common/result";
import { Colors } from "@/constants/theme";
import { showOperateResult } from "@/navigation/helpers";
import { isTyping, Text, type TextInputRef } from "@/platform/text";
import type { Step } from "@/records/tasks";
import { useDispatch } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { alertUnsavedText } from "@/ui/kit/dialogs/copyAndShowResult";
import { useReloadGuard } from "@/ui/kit/forms/useReloadGuard";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { SvgIcon } from "@/ui/kit/icons/SvgIcon";
import { SvgXmls } from "@/ui/kit/icons/svgXmls";

import { RemoveStep } from "./RemoveStep";
import { StepInput } from "./StepInput";
import { stepStyles as styles } from "./stepStyles";

interface Edit {
  /** The text before the edit. An edit that changes nothing must not overwrite a colleague's change. */
  start: string;
  text: string;
}

/** A step that can be checked off, and whose text can be edited in place. */
export function StepItem({ step, disabled }: { step: Step; disabled: boolean }) {
  const { id, content, status } = step;
  const dispatch = useDispatch();
  const input = useRef<TextInputRef>(null);
  const [edit, setEdit] = useState<Edit | null>(null);
  useReloadGuard(edit?.text !== edit?.start);
  const isDone = status === "Finished";

  const toggle = useGuardedPress(async () => {
    const { error } = await dispatch(updateStepStatus(id, isDone ? "Open" : "Finished"));
    if (error) void showOperateResult(false, isDone ? "打开清单失败" : "完成清单失败");
  });

  const send = (text: string) => dispatch(updateStepContent(id, text));
  const keepEditing = (failure: string) => {
    // The user may already be typing in another step. On Android, the back button could no longer close the keyboard.
    if (Platform.OS !== "android" && !isTyping()) input.current?.focus();
    void showOperateResult(false, failure);
  };
  const commit = async () => {
    if (!edit) return;
    const text = edit.text.trim();
    if (!text) return keepEditing("请输入内容");
    if (text !== edit.start && (await send(text)).error) return keepEditing("更新清单失败");
    // Text that was typed during the request is the next change.
    setEdit((now) =>
      now && (now.text.trim() !== text || input.current?.isFocused()) ? { ...now, start: text } : null,
    );
  };
  /**
   * Sends the text on unmount, because a field that is removed with its screen or its step reports no loss of focus.
   */
  const sendOnUnmount = useEffectEvent(async () => {
    const text = edit?.text.trim();
    if (!text || text === edit?.start) return;
    const { error } = await send(text);
    if (error && !error.isOutdated)
      alertUnsavedText(isPermanentError(error) ? "清单已被删除" : "更新清单失败", text);
  });
  useEffect(() => () => void sendOnUnmount(), []);

  const remove = async () => {
    // On phones, a changed text is still in its field. It would be sent when the deleted step disappears.
    setEdit(null);
    const { error } = await dispatch(removeStep(id));
    if (error && !error.isOutdated) void showOperateResult(false, "删除清单失败");
  };
  return (
    <View style={styles.row}>
      <Pressable
        role="checkbox"
        aria-checked={isDone}
        aria-label={content}
        disabled={disabled}
        hitSlop={10}
        style={styles.mark}
        onPress={toggle}
      >
        {isDone ? (
          <IconFont name="checkbox1" size={22} color={Colors.primary} />
        ) : (
          <SvgIcon xml={SvgXmls.SquareUnchecked} size={22} />
        )}
      </Pressable>
      {edit ? (
        <StepInput
          ref={input}
          autoFocus
          aria-label={`修改${content}`}
          text={edit.text}
          onChange={(text) => setEdit({ ...edit, text })}
          onEnter={() => input.current?.blur()}
          onLeave={commit}
          placeholder="请输入内容"
          style={styles.text}
        />
      ) : (
        <Text
          style={[styles.text, isDone && styles.done]}
          onPress={disabled ? undefined : () => setEdit({ start: content, text: content })}
        >
          {content}
        </Text>
      )}
      <RemoveStep content={content} disabled={disabled} onRemove={remove} />
    </View>
  );
}
