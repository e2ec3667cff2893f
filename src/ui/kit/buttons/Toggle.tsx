import { StyleSheet, Switch } from "react-native";

import { Colors } from "@/constants/theme";

interface Props {
  label: string;
  value: boolean;
  onChange: (value: boolean) => void;
}

export const Toggle = ({ label, value, onChange }: Props) => (
  <Switch
    accessibilityLabel={label}
    value={value}
    onValueChange={onChange}
    trackColor={{ true: Colors.primary, false: Colors.inactive }}
    thumbColor={Colors.onFill}
    style={styles.toggle}
    {...webOnly}
  />
);

// Browsers colour the knob of a switch that is on by another name.
const webOnly = { activeThumbColor: Colors.onFill } as object;

// React Native puts it at the top of its row on iPhones, whatever the row says.
const styles = StyleSheet.create({ toggle: { alignSelf: "center" } });
