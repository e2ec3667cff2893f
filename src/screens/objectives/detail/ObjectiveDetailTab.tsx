import { useEffect, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { loadObjectiveParents, modifyObjective } from "@/actions/work/objectives";
import { Colors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { Text } from "@/platform/text";
import type { ObjectiveInfo } from "@/records/objectives";
import { getParentIdsInChannel } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { isObjectiveMember } from "@/store/objectives/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { SettingItem } from "@/ui/kit/forms/SettingItem";
import { Anchor } from "@/ui/kit/pages/AnchorTabScrollView";
import { isLongText, FullTextRow } from "@/ui/kit/rows/FullTextRow";

import { sendChange } from "../changes";
import { FinishedAmountRow, InitAmountRow, PlanAmountRow } from "./AmountRows";
import { ObjectiveMembersRow } from "./ObjectiveMembersRow";
import { ObjectiveTimeRows } from "./ObjectiveTimeRows";
import { useObjective } from "./useObjective";

export interface RowProps {
  objective: ObjectiveInfo;
  /** Whether the user may change the objective. */
  operable: boolean;
}

/**
 * Shows the fields of an objective. Each row sends its own change, and shows the new value once the service reports it.
 */
export function ObjectiveDetailTab() {
  const dispatch = useDispatch();
  const objective = useObjective();
  const { id } = objective;
  const operable = useSelector((state) => isObjectiveMember(state, id));
  const areParentsLoaded = useSelector((state) => !!getParentIdsInChannel(state, id));
  useEffect(() => {
    if (areParentsLoaded) return;
    void dispatch(loadObjectiveParents(id)).then(
      ({ error }) => error && !error.isOutdated && alert("父目标拉取失败"),
    );
  }, [dispatch, id, areParentsLoaded]);

  const rowProps = { objective, operable };
  return (
    <>
      <ObjectiveMembersRow objective={objective} />
      <Anchor name="detail_baseInfoContainer">
        <Group title="基本信息">
          <TextRow {...rowProps} field="name" label="目标名称" title="名称" maxLength={32} />
          <Anchor name="detail_time">
            <ObjectiveTimeRows {...rowProps} />
          </Anchor>
        </Group>
      </Anchor>
      <Anchor name="detail_otherInfoContainer">
        <Group title="其他信息">
          <Anchor name="detail_initAmount">
            <InitAmountRow {...rowProps} />
          </Anchor>
          <Anchor name="detail_finishedAmount">
            <FinishedAmountRow {...rowProps} />
          </Anchor>
          <Anchor name="detail_planAmount">
            <PlanAmountRow {...rowProps} />
          </Anchor>
          <TextRow {...rowProps} field="purpose" label="目标描述" title="描述" numberOfLines={6} />
        </Group>
      </Anchor>
    </>
  );
}

function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <>
      <Text style={styles.title}>{title}</Text>
      <View style={styles.rows}>{children}</View>
    </>
  );
}

interface TextRowProps extends RowProps {
  field: "name" | "purpose";
  label: string;
  /** The title of the editor. */
  title: string;
  maxLength?: number;
  numberOfLines?: number;
}

function TextRow({ objective, operable, field, label, ...editor }: TextRowProps) {
  const dispatch = useDispatch();
  const value = objective[field];
  const edit = useGuardedPress(() =>
    // The editor stays open until the service has accepted the text.
    askFor("EditItemScreen", { ...editor, value }, (text) =>
      dispatch(sendChange(modifyObjective(objective.id, { [field]: text }))),
    ),
  );
  if (!operable && isLongText(value ?? "")) return <FullTextRow label={label} text={value} />;
  return <SettingItem label={label} itemValue={value} itemAction={operable ? edit : undefined} />;
}

const styles = StyleSheet.create({
  title: { ...Type.note, paddingHorizontal: 16, paddingVertical: 8, backgroundColor: Colors.panel },
  rows: { paddingLeft: 16 },
});
