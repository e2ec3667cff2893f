import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { Colors, Marks, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useSelector } from "@/store/hooks";
import { makeGetObjectivePlans } from "@/store/objectives/selectors";
import { TipOffButton } from "@/ui/kit/buttons/TipOffButton";

import { Dot, ObjectivePlanChart } from "./ObjectivePlanChart";
import { useObjective } from "./useObjective";

const ELSEWHERE = "如需更改请前往电脑端操作";

/** What is to be reached month by month, and what was. */
export function ObjectivePlanTab({ scrollViewHeight }: { scrollViewHeight: number }) {
  const { id, unit = "" } = useObjective();
  const [getPlans] = useState(makeGetObjectivePlans);
  const plans = useSelector((state) => getPlans(state, id));
  return (
    // High enough to reach the top of the page.
    <View style={{ minHeight: scrollViewHeight }}>
      {plans?.length ? (
        <>
          <View style={styles.header}>
            <Text style={styles.unit}>单位：{unit}</Text>
            <Dot color={Marks.objectivePlan} text="目标计划" />
            <Dot color={Marks.objectiveValue} text="当前值" />
          </View>
          <ObjectivePlanChart plans={plans} />
        </>
      ) : (
        <Text style={styles.none}>你还没有设定目标计划</Text>
      )}
      <Text style={styles.note}>{ELSEWHERE}</Text>
      <TipOffButton />
    </View>
  );
}

const styles = StyleSheet.create({
  header: { paddingHorizontal: 16, paddingTop: 12, flexDirection: "row", alignItems: "center", gap: 12 },
  unit: { ...Type.small, flex: 1 },
  none: { marginTop: 48, fontSize: 18, fontWeight: "bold", textAlign: "center", color: Colors.inactive },
  note: { ...Type.small, marginTop: 16, textAlign: "center" },
});
