import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadObjectiveTree } from "@/actions/work/objectives";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useDispatch, useSelector } from "@/store/hooks";
import { makeGetObjectivePlans } from "@/store/objectives/selectors";
import { TipOffButton } from "@/ui/kit/buttons/TipOffButton";
import { Loaded } from "@/ui/kit/pages/Loaded";

import { Dot, ObjectivePlanChart } from "./ObjectivePlanChart";
import { useObjective } from "./useObjective";

const EDIT_ON_DESKTOP = "如需更改请前往电脑端操作";

/** Shows the planned and the reached amounts, month by month. */
export function ObjectivePlanTab({ scrollViewHeight }: { scrollViewHeight: number }) {
  const dispatch = useDispatch();
  const { id, unit = "" } = useObjective();
  const [getPlans] = useState(makeGetObjectivePlans);
  const plans = useSelector((state) => getPlans(state, id));
  return (
    // Tall enough to be scrolled to the top of the page.
    <View style={{ minHeight: scrollViewHeight }}>
      {/* An objective that was loaded as the parent of another one has no plan yet. */}
      <Loaded
        value={plans}
        load={async () => (plans ? { data: plans } : dispatch(loadObjectiveTree(id)))}
        emptyText="目标计划"
      >
        {(loadedPlans) =>
          loadedPlans.length ? (
            <>
              <View style={styles.header}>
                <Text style={styles.unit}>单位：{unit}</Text>
                <Dot color={ElementColors.objectivePlan} text="目标计划" />
                <Dot color={ElementColors.objectiveValue} text="当前值" />
              </View>
              <ObjectivePlanChart plans={loadedPlans} />
            </>
          ) : (
            <Text style={styles.none}>你还没有设定目标计划</Text>
          )
        }
      </Loaded>
      <Text style={styles.note}>{EDIT_ON_DESKTOP}</Text>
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
