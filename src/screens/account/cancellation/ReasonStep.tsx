import { Pressable, StyleSheet, View } from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { Text, TextInput } from "@/platform/text";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { RadioIcon } from "@/ui/kit/rows/RadioIcon";

import { StepLayout } from "./StepLayout";
import { useDebouncedPress } from "./useDebouncedPress";

const reasons = ["离职主动退出", "自己加错企业", "被加入跟自己无关的企业", "其他"];
const MAX_LENGTH = 200;

export interface Reason {
  title: string;
  description: string;
}

interface Props {
  reason: Reason;
  setReason: (reason: Reason) => void;
  onNext: () => void;
}

export function ReasonStep({ reason, setReason, onNext }: Props) {
  const handleNext = useDebouncedPress(() => (reason.title ? onNext() : alert("请选择注销原因")));
  return (
    <StepLayout title="选择注销原因" buttons={<PrimaryButton text="下一步" onPress={handleNext} />}>
      <View accessibilityRole="radiogroup">
        {reasons.map((title) => (
          <ReasonRow
            key={title}
            title={title}
            isChosen={title === reason.title}
            onPress={() => setReason({ ...reason, title })}
          />
        ))}
      </View>
      <View style={styles.box}>
        <TextInput
          multiline
          aria-label="补充说明"
          placeholder="请输入你的补充说明，我们将十分感谢你的反馈，并继续努力提升服务体验。"
          placeholderTextColor={Colors.hint}
          maxLength={MAX_LENGTH}
          value={reason.description}
          onChangeText={(description) => setReason({ ...reason, description })}
          style={styles.input}
        />
        <Text style={styles.counter}>
          {reason.description.length}/{MAX_LENGTH}
        </Text>
      </View>
    </StepLayout>
  );
}

function ReasonRow({ title, isChosen, onPress }: { title: string; isChosen: boolean; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={isChosen}
      onPress={useDebouncedPress(onPress)}
      style={styles.row}
    >
      <RadioIcon
        selected={isChosen}
        size={22}
        defaultColor={ElementColors.reason}
        selectedColor={ElementColors.reason}
      />
      <Text style={Type.body}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { height: 48, flexDirection: "row", alignItems: "center", gap: 12 },
  box: { height: 170, marginTop: 16, padding: 12, borderRadius: 12, backgroundColor: Colors.panel },
  input: {
    ...Type.body,
    flex: 1,
    padding: 0,
    lineHeight: 22,
    textAlignVertical: "top",
    outlineWidth: 0,
  },
  counter: { ...Type.small, textAlign: "right" },
});
