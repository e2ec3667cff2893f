import { memo, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { CachedImage } from "@/platform/image";
import { FieldChoice, FieldText } from "@/ui/kit/forms/FieldChoice";
import { SettingFieldBase, type SettingFieldProps } from "@/ui/kit/forms/SettingFieldBase";
import { useImageSource } from "@/ui/kit/icons/imageSource";

type Choice =
  | { optionTypes?: "text"; value: { value?: string | null } }
  | { optionTypes: "node"; value: { value?: ReactNode } }
  /** An image, given by its path in a record of the service. */
  | { optionTypes: "image"; value: { small?: string } };

type Props = SettingFieldProps &
  Choice & {
    /** Called when the field is pressed, even if it is disabled: the parent decides what happens then. */
    optionAction?: () => void;
    placeholder?: string;
    /** Replaces the chevron. */
    icon?: ReactNode;
  };

/** A field that opens a choice when pressed. */
export const OptionSetting = memo(function OptionSetting(props: Props) {
  const { optionTypes, value, optionAction, placeholder, icon, ...field } = props;
  return (
    <SettingFieldBase role="button" onPress={optionAction} {...field}>
      <FieldChoice icon={icon}>
        {props.optionTypes === "image" ? (
          <RoundImage path={props.value.small} />
        ) : props.optionTypes === "node" ? (
          <View style={styles.node}>{props.value.value}</View>
        ) : (
          <FieldText text={props.value.value} placeholder={placeholder} />
        )}
      </FieldChoice>
    </SettingFieldBase>
  );
});

function RoundImage({ path }: { path?: string }) {
  const source = useImageSource(path);
  return <View style={styles.node}>{source && <CachedImage source={source} style={styles.image} />}</View>;
}

const styles = StyleSheet.create({
  node: { flex: 1, flexDirection: "row", alignItems: "center" },
  image: { width: 36, height: 36, borderRadius: 18 },
});
