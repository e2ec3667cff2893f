import { ScrollView, StyleSheet, View } from "react-native";

import { changeOpacity } from "@/common/colors";
import { Colors, ElementColors, Type } from "@/constants/theme";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { ObjectiveExprRef, ObjectiveInfo } from "@/records/objectives";
import { useSelector } from "@/store/hooks";
import { getCurrentObjectiveExprRefs } from "@/store/views/selectors";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { BottomSheet } from "@/ui/kit/dialogs/BottomSheet";

import { readFormula } from "./readFormula";

const errorReasons: Record<string, string | undefined> = {
  Deleted: "已被删除",
  HaveParent: "非根节点任务",
  ChangeParent: "非子目标",
};

/** Shows the formula that computes the current value of an objective. It cannot be edited here. */
export default function ObjectiveExpressionPreview({
  componentId,
  objective,
}: ScreenProps<{ objective: ObjectiveInfo }>) {
  const refs = useSelector((state) => getCurrentObjectiveExprRefs(state, objective.id));
  return (
    <BottomSheet
      componentId={componentId}
      label="查看公式"
      backdropColor={ElementColors.formulaBackdrop}
      style={styles.sheet}
    >
      {({ leave }) => (
        <>
          <View style={styles.header}>
            <Text style={styles.title}>查看公式</Text>
            <ClickableText text="关闭" clickable pressFunc={leave} />
          </View>
          <Text style={styles.note}>手机端仅支持查看，如需编辑公式请前往pc端</Text>
          <ScrollView contentContainerStyle={styles.formula}>
            {readFormula(objective.calc_expr?.expr ?? "").map(({ text, referenceId }, i) =>
              referenceId ? (
                <Reference key={i} reference={refs?.find(({ channel_id }) => channel_id === referenceId)} />
              ) : (
                <Text key={i} style={Type.body}>
                  {text}
                </Text>
              ),
            )}
          </ScrollView>
        </>
      )}
    </BottomSheet>
  );
}

function Reference({ reference }: { reference?: ObjectiveExprRef }) {
  // A missing reference is still loading, because the service also returns the deleted ones.
  if (!reference) return <Text style={Type.body}>-</Text>;
  const { error: errorType, type, name } = reference;
  const reason = errorType && errorReasons[errorType];
  const color = errorType
    ? ElementColors.brokenReference
    : type === "Objective"
      ? ElementColors.formulaFault
      : Colors.primary;
  return (
    <View
      style={[
        styles.chip,
        { borderColor: changeOpacity(color, 0.5), backgroundColor: changeOpacity(color, 0.1) },
      ]}
    >
      <Text style={[styles.reference, { color }]}>
        {errorType ? `无效引用${reason ? `（${reason}）` : ""}` : `#${name}.当前值#`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: {
    height: 440,
    paddingHorizontal: 16,
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
  },
  header: { height: 56, flexDirection: "row", alignItems: "center", justifyContent: "flex-end" },
  title: { ...Type.title, position: "absolute", left: 0, right: 0, textAlign: "center" },
  note: { color: Colors.hint },
  formula: { paddingVertical: 20, flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 4 },
  chip: { maxWidth: "100%", paddingHorizontal: 6, paddingVertical: 2, borderWidth: 1, borderRadius: 8 },
  reference: { fontSize: 15 },
});
