import { memo, type ReactNode } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { FieldChoice, FieldText } from "@/ui/kit/forms/FieldChoice";
import { SettingFieldBase, type SettingFieldProps } from "@/ui/kit/forms/SettingFieldBase";
import { IconFont } from "@/ui/kit/icons/IconFont";

export interface Tag {
  id: string;
  name: string;
  /** Set to true to hide the delete button of the tag. */
  closeable?: boolean;
  extraComponent?: ReactNode;
}

interface Props extends SettingFieldProps {
  value: { tags: Tag[] };
  optionAction: () => void;
  deleteTagAction?: (id: string) => void;
  placeholder?: string;
}

/** A field with several values, each shown as a chip. */
export const TagsSetting = memo(function TagsSetting({
  value: { tags },
  optionAction,
  deleteTagAction,
  placeholder,
  ...field
}: Props) {
  const filled = tags.length > 0;
  return (
    <SettingFieldBase
      role={filled ? undefined : "button"}
      onPress={optionAction}
      extraContentStyle={filled ? styles.filled : styles.empty}
      {...field}
    >
      <FieldChoice>
        {filled ? (
          <ScrollView
            horizontal
            keyboardShouldPersistTaps="always"
            showsHorizontalScrollIndicator={false}
            contentContainerStyle={styles.tags}
          >
            {tags.map(({ id, name, closeable, extraComponent }) => (
              <View key={id} style={styles.tag}>
                <Text style={styles.name}>{name}</Text>
                {extraComponent}
                {!closeable && (
                  <Pressable
                    accessibilityRole="button"
                    accessibilityLabel={`删除${name}`}
                    hitSlop={8}
                    onPress={() => deleteTagAction?.(id)}
                  >
                    <IconFont name="empty_record" size={14} color={Colors.textWeak} />
                  </Pressable>
                )}
              </View>
            ))}
          </ScrollView>
        ) : (
          <FieldText placeholder={placeholder} />
        )}
      </FieldChoice>
    </SettingFieldBase>
  );
});

const styles = StyleSheet.create({
  empty: { marginTop: 17 },
  filled: { marginTop: 2 },
  // Together with the margin, as high as the empty field.
  tags: { height: 39, alignItems: "center", gap: 8 },
  tag: {
    height: 30,
    paddingHorizontal: 12,
    borderRadius: 15,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    backgroundColor: Colors.panel,
  },
  name: { fontSize: 14, color: Colors.text },
});
