import { Pressable, View } from "react-native";

import { resendSteps } from "@/actions/work/steps";
import { ElementColors } from "@/constants/theme";
import { showOperateResult } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { useDispatch } from "@/store/hooks";
import { removeUnsentStep } from "@/store/steps/actions";
import type { UnsentStep as Unsent } from "@/store/steps/types";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { SvgIcon } from "@/ui/kit/icons/SvgIcon";
import { SvgXmls } from "@/ui/kit/icons/svgXmls";

import { RemoveStep } from "./RemoveStep";
import { stepStyles as styles } from "./stepStyles";

/** A step that is still being sent looks like all others. One that has failed can be sent again. */
export function UnsentStep({ step: { id, channelId, content, hasFailed } }: { step: Unsent }) {
  const dispatch = useDispatch();
  const resend = useGuardedPress(async () => {
    const results = await dispatch(resendSteps(channelId));
    if (results.some(({ error }) => error)) void showOperateResult(false, "新建清单失败");
  });
  if (!hasFailed)
    return (
      <View style={styles.row}>
        <View style={styles.mark}>
          <SvgIcon xml={SvgXmls.SquareUnchecked} size={22} />
        </View>
        <Text style={[styles.text, styles.unsent]}>{content}</Text>
      </View>
    );
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={`重新添加${content}`}
        hitSlop={10}
        style={styles.mark}
        onPress={resend}
      >
        <IconFont name="tishi-shi" size={22} color={ElementColors.removal} />
      </Pressable>
      <Text style={styles.text} onPress={resend}>
        {content}
      </Text>
      <RemoveStep content={content} onRemove={() => dispatch(removeUnsentStep(id))} />
    </View>
  );
}
