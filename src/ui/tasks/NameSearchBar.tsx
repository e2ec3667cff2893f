import { StyleSheet, View } from "react-native";

import { Colors, ElementColors } from "@/constants/theme";
import { dismissModal } from "@/navigation/helpers";
import { SearchBar } from "@/ui/kit/bars/SearchBar";

interface Props {
  value: string;
  onChangeText: (text: string) => void;
  /** Shows "取消", which closes the modal that holds the bar. */
  cancelDisplayed?: boolean;
  autoFocus?: boolean;
  editable?: boolean;
}

/** The field for searching tasks and templates by name. It is always active. */
export function NameSearchBar({
  value,
  onChangeText,
  cancelDisplayed = false,
  autoFocus = false,
  editable = true,
}: Props) {
  return (
    <View style={styles.strip}>
      <SearchBar
        active
        value={value}
        onChangeText={onChangeText}
        onDelete={() => onChangeText("")}
        onCancelButtonPress={dismissModal}
        cancelDisplayed={cancelDisplayed}
        autoFocus={autoFocus}
        editable={editable}
        placeholder="搜索名称"
        placeholderTextColor={ElementColors.tab}
        extraSearchAreaStyle={styles.field}
        extraSearchInputStyle={styles.input}
        marginLeft={0}
        marginRight={0}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { paddingHorizontal: 16, paddingVertical: 6, backgroundColor: Colors.surface },
  field: { height: 32, borderRadius: 8, backgroundColor: Colors.panel },
  input: { fontSize: 15 },
});
