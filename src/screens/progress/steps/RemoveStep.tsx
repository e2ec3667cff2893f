import { Pressable } from "react-native";

import { Colors } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

import { stepStyles } from "./stepStyles";

interface Props {
  content: string;
  disabled?: boolean;
  onRemove: () => void;
}

export function RemoveStep({ content, disabled, onRemove }: Props) {
  const ask = useGuardedPress(() =>
    alert("删除清单", "你确定删除这个清单吗?", [{ text: "取消" }, { text: "确定", onPress: onRemove }]),
  );
  return (
    <Pressable
      role="button"
      aria-label={`删除${content}`}
      disabled={disabled}
      hitSlop={12}
      style={stepStyles.mark}
      onPress={ask}
    >
      <IconFont name="empty_record" size={16} color={Colors.icon} />
    </Pressable>
  );
}
