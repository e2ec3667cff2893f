import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";

import { checkObjectivesExist, loadObjectiveByYear } from "@/actions/work/objectives";
import { AppEventBus } from "@/common/appEventBus";
import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { receivedObjectiveIdsInYear } from "@/store/objectives/actions";
import { getYearObjectiveIds } from "@/store/objectives/selectors";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";

import { ObjectiveMindMap } from "./tree/ObjectiveMindMap";
import { YearChooser } from "./YearChooser";

/** Shows the objectives of a year, or an invitation to create the first one if the company has none in any year. */
export function ObjectiveYearPage({ year }: { year: number }) {
  const dispatch = useDispatch();
  const rootIds = useSelector((state) => getYearObjectiveIds(state, year));
  const isLoaded = !!rootIds;
  const [company, setCompany] = useState<"unknown" | "hasSome" | "hasNone">(isLoaded ? "hasSome" : "unknown");

  const load = async () => {
    if (company !== "hasSome") {
      const check = await dispatch(checkObjectivesExist());
      if (check.data) setCompany(check.data.existed ? "hasSome" : "hasNone");
      if (!check.data?.existed) return check;
    }
    return dispatch(loadObjectiveByYear(year));
  };

  // The in-flight response may lack an objective that was created in the meantime, so the year is loaded again.
  const [reloadCount, setReloadCount] = useState(0);
  const onCreated = useEffectEvent((event: { year: number }) => {
    if (event.year !== year || isLoaded) return;
    setReloadCount(reloadCount + 1);
    setCompany("hasSome");
  });
  useEffect(() => AppEventBus.on("load_objective_year", (event) => onCreated(event)), []);

  if (company === "hasNone" && !isLoaded)
    return (
      <View style={styles.invitation}>
        <Text style={styles.title}>你还没有创建目标</Text>
        <Text style={styles.description}>
          {"合理设定目标，是做好工作的关键第一步。\r\n快去创建一个目标吧！"}
        </Text>
        <PrimaryButton
          text="新建目标"
          onPress={() => {
            setCompany("hasSome");
            dispatch(receivedObjectiveIdsInYear(year, []));
          }}
          style={styles.button}
        />
      </View>
    );
  return (
    <ObjectiveMindMap year={year} rootIds={rootIds ?? noIds} corner={<YearChooser year={year} />}>
      {isLoaded ? (
        <NoDataPlaceholder value="目标" />
      ) : (
        <Loaded key={year} value={rootIds} load={load} reloadKey={reloadCount}>
          {() => null}
        </Loaded>
      )}
    </ObjectiveMindMap>
  );
}

const noIds: Id[] = [];

const styles = StyleSheet.create({
  invitation: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  title: Type.title,
  description: { ...Type.note, marginTop: 12, lineHeight: 22, textAlign: "center" },
  button: { width: 200, marginTop: 32 },
});
