import { useState } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { FieldOption } from "@/records/definitions";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Page } from "@/ui/kit/pages/Page";

import { OptionMark, type OptionMarks } from "./OptionMark";
import type { OptionValue } from "./options";

interface Props extends OptionMarks {
  title: string;
  value: OptionValue[];
  /** Options with children are the headings of groups. */
  options: FieldOption[];
  multiple?: boolean;
  /** Whether a chosen option cannot be deselected. */
  required?: boolean;
  answer: Answer<OptionValue[]>;
}

/** Lets the user choose one option by tapping it, or several with `multiple`. */
export default function FieldOptions(props: ScreenProps<Props>) {
  const { title, value, options, multiple = false, required = false, answer, ...marks } = props;
  const [chosen, setChosen] = useState(value);

  const tap = (option: OptionValue) => {
    const isChosen = chosen.includes(option);
    if (isChosen && required) return;
    if (!multiple) return void answer.submit(isChosen ? [] : [option]);
    setChosen(isChosen ? chosen.filter((other) => other !== option) : [...chosen, option]);
  };

  const renderOption = (option: FieldOption) =>
    option.children ? (
      <View key={option.value}>
        <Text style={styles.group}>{option.label}</Text>
        {option.children.map(renderOption)}
      </View>
    ) : (
      <Pressable
        key={option.value}
        accessibilityRole={multiple ? "checkbox" : "radio"}
        aria-checked={chosen.includes(option.value)}
        onPress={() => tap(option.value)}
        style={({ pressed }) => [styles.choice, pressed && styles.pressed]}
      >
        <OptionMark option={option} {...marks} />
        <Text numberOfLines={1} style={styles.label}>
          {option.label}
        </Text>
        {chosen.includes(option.value) && <IconFont name="wanchengicon" size={20} color={Colors.primary} />}
      </Pressable>
    );
  return (
    <Page
      title={title}
      right={multiple && <ClickableText clickable text="确认" pressFunc={() => answer.submit(chosen)} />}
    >
      <ScrollView>{options.map(renderOption)}</ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  group: { ...Type.note, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8 },
  choice: {
    minHeight: 52,
    marginLeft: 16,
    paddingRight: 16,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
  pressed: { backgroundColor: Colors.pressed },
  label: { ...Type.row, flex: 1 },
});
