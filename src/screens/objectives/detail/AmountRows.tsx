import { Pressable, StyleSheet, View } from "react-native";

import {
  addToObjectiveFinishedAmount,
  modifyObjectiveFinishedAmount,
  modifyObjectiveInitAmount,
  modifyObjectivePlanAmount,
  modifyObjectiveUnit,
} from "@/actions/work/objectives";
import type { Result } from "@/common/result";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { prompt } from "@/navigation/alert";
import { showModalOverCurrentContext, showOperateResult } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useDispatch } from "@/store/hooks";
import type { Thunk } from "@/store/types";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { normalizeNumberText } from "@/ui/kit/forms/numberBox";
import { getNumberKeyboard, NumberInput } from "@/ui/kit/forms/NumberInput";
import { SettingItem } from "@/ui/kit/forms/SettingItem";
import { UnitLabelButton } from "@/ui/kit/forms/UnitLabelButton";
import { ItemType } from "@/ui/kit/rows/SettingListItem";

import { sendChange } from "../changes";
import type { RowProps } from "./ObjectiveDetailTab";

interface BoxProps extends RowProps {
  label: string;
  value: number | null | undefined;
  modify: (id: Id, amount: number) => Thunk<Promise<Result<unknown>>>;
}

function AmountBox({ objective, operable, label, value, modify }: BoxProps) {
  const dispatch = useDispatch();
  return (
    <NumberInput
      aria-label={label}
      value={String(value ?? 0)}
      callback={(isNew, amount) => {
        // Restores the value in an empty field. After a failed request, the field keeps the typed number.
        if (!isNew) return false;
        void dispatch(sendChange(modify(objective.id, amount)));
      }}
      decimalAllowed
      minusAllowed
      disabled={!operable}
    />
  );
}

const Unit = ({ objective }: Pick<RowProps, "objective">) => (
  <Text style={styles.unit}>{objective.unit}</Text>
);

export function InitAmountRow(props: RowProps) {
  const { objective, operable } = props;
  const dispatch = useDispatch();
  const modifyUnit = async (unit: string) => {
    const { error } = await dispatch(modifyObjectiveUnit(objective.id, unit));
    if (error) void showOperateResult(false, "修改失败");
  };
  return (
    <SettingItem
      label="初值"
      itemType={ItemType.Element}
      itemValue={
        <>
          <AmountBox
            {...props}
            label="初值"
            value={objective.init_amount}
            modify={modifyObjectiveInitAmount}
          />
          <UnitLabelButton
            unit={objective.unit}
            type="GoalUnit"
            modifyUnit={(unit) => void modifyUnit(unit)}
            disabled={!operable}
            inoperable={!operable}
            showArrowIcon
          />
        </>
      }
    />
  );
}

export function PlanAmountRow(props: RowProps) {
  const { objective } = props;
  return (
    <SettingItem
      label="目标值"
      itemType={ItemType.Element}
      itemValue={
        <>
          <AmountBox
            {...props}
            label="目标值"
            value={objective.plan_amount}
            modify={modifyObjectivePlanAmount}
          />
          <Unit objective={objective} />
        </>
      }
    />
  );
}

export function FinishedAmountRow(props: RowProps) {
  const { objective } = props;
  if (objective.calc_expr?.expr) return <ComputedRow objective={objective} />;
  return (
    <SettingItem
      label="当前值"
      afterLabelElement={<IncreaseButton {...props} />}
      itemType={ItemType.Element}
      itemValue={
        <>
          <AmountBox
            {...props}
            label="当前值"
            value={objective.finished_amount}
            modify={modifyObjectiveFinishedAmount}
          />
          <Unit objective={objective} />
        </>
      }
    />
  );
}

function IncreaseButton({ objective, operable }: RowProps) {
  const dispatch = useDispatch();
  const increase = async () => {
    const text = await prompt("更新当前值", "输入正值表示累加，输入负值表示累减", {
      placeholder: "请填写增加数量",
      keyboardType: getNumberKeyboard({ minusAllowed: true }),
    });
    if (text === null) return;
    const added = Number(normalizeNumberText(text));
    if (Number.isFinite(added)) void dispatch(sendChange(addToObjectiveFinishedAmount(objective.id, added)));
    else void showOperateResult(false, "请填写数字");
  };
  return (
    <IconButton
      accessibilityLabel="更新当前值"
      iconName="jiajian"
      iconSize={18}
      iconColor={operable ? ElementColors.nodeOperation : Colors.inactive}
      disabled={!operable}
      onPress={() => void increase()}
    />
  );
}

/** Shows the current value if the service computes it. A press opens the formula. */
function ComputedRow({ objective }: Pick<RowProps, "objective">) {
  const { finished_amount = 0, unit = "", calc_expr_error } = objective;
  const open = useGuardedPress(() =>
    showModalOverCurrentContext("ObjectiveExpressionPreview", { objective }),
  );
  return (
    <View style={styles.computed}>
      <Text style={styles.label}>当前值</Text>
      <Pressable accessibilityRole="button" onPress={open} style={styles.formula}>
        <Text style={styles.unit}>
          {finished_amount}
          {unit}
        </Text>
        <Text style={[styles.note, !!calc_expr_error && styles.fault]}>已设置自动计算公式，点击查看</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  unit: { flexShrink: 0, fontSize: 17, color: Colors.hint },
  computed: {
    minHeight: 64,
    paddingRight: 14,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: ElementColors.rowLine,
  },
  label: Type.row,
  formula: { alignItems: "flex-end", gap: 4 },
  note: { fontSize: 13, color: Colors.hint },
  fault: { color: ElementColors.formulaFault },
});
