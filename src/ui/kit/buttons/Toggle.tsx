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

// React Native for Web has a separate prop for the thumb color of a switch that is on.
const webOnly = { activeThumbColor: Colors.onFill } as object;

// On iOS, React Native places a switch at the top of its row, whatever `alignItems` the row has.
const styles = StyleSheet.create({ toggle: { alignSelf: "center" } });
