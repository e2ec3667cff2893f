import { Pressable, StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { SettingFieldBase, type SettingFieldProps } from "@/ui/kit/forms/SettingFieldBase";
import { RadioIcon } from "@/ui/kit/rows/RadioIcon";

interface Props<V extends string> extends SettingFieldProps {
  id: string;
  options: readonly { value: V; text: string }[];
  value?: string;
  onChange: (id: string, value: V) => void;
}

/** A field that shows all of its options as radio buttons. */
export function RadioSetting<V extends string>({ id, options, value, onChange, ...field }: Props<V>) {
  return (
    <SettingFieldBase {...field}>
      <View accessibilityRole="radiogroup" style={styles.options}>
        {options.map((option) => (
          <Pressable
            key={option.value}
            accessibilityRole="radio"
            aria-checked={option.value === value}
            hitSlop={8}
            onPress={() => onChange(id, option.value)}
            style={styles.option}
          >
            <RadioIcon selected={option.value === value} />
            <Text style={styles.text}>{option.text}</Text>
          </Pressable>
        ))}
      </View>
    </SettingFieldBase>
  );
}

const styles = StyleSheet.create({
  options: { marginBottom: 8, flexDirection: "row", flexWrap: "wrap", columnGap: 32, rowGap: 8 },
  option: { flexDirection: "row", alignItems: "center", gap: 8 },
  text: { ...Type.body, fontSize: 16, lineHeight: 24 },
});
