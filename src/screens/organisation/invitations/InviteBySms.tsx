import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { normalizeMobileNumber } from "@/common/validators";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { IconBadge } from "@/ui/kit/icons/IconBadge";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";
import { SwipeableRow } from "@/ui/kit/rows/SwipeableRow";

import { editRow, type InviteRow } from "./inviteRows";

interface Props {
  rows: InviteRow[];
  change: (edit: (rows: InviteRow[]) => InviteRow[]) => void;
  add: () => void;
}

/** A form for the people who are invited by text message. */
export function InviteBySms({ rows, change, add }: Props) {
  const [activeId, setActiveId] = useState<string>();
  const press = useGuardedPress(add);
  return (
    <View style={styles.page}>
      {rows.map((row) => {
        const edit = (field: string, text: string) =>
          change((all) => all.map((one) => (one.id === row.id ? editRow(one, { [field]: text }) : one)));
        const remove = () => change((all) => all.filter(({ id }) => id !== row.id));
        return (
          // A mouse causes no touch events, but a click focuses a field.
          <View key={row.id} onTouchStart={() => setActiveId(row.id)} onFocus={() => setActiveId(row.id)}>
            <SwipeableRow
              active={activeId === row.id}
              onSwipeableWillOpen={() => setActiveId(row.id)}
              rightButtons={[{ text: "删除", color: Colors.danger, pressAction: remove }]}
            >
              <View style={styles.card}>
                <TextSetting
                  id="username"
                  label="姓名"
                  value={row.username}
                  errorText={row.errors.username}
                  onChange={edit}
                  placeholder="请填写姓名(必填)"
                  maxLength={32}
                />
                <TextSetting
                  id="phone"
                  label="手机号码"
                  value={row.phone}
                  errorText={row.errors.phone}
                  // Cut here instead of with `maxLength`, because a pasted number is too long until its spaces are
                  // removed.
                  onChange={(id, text) => edit(id, normalizeMobileNumber(text).slice(0, 11))}
                  placeholder="请填写手机号码(必填)"
                  keyboardType="number-pad"
                />
              </View>
            </SwipeableRow>
          </View>
        );
      })}
      <SelectableRow
        avatar={<IconBadge iconName="add_colleagues" iconSize={20} extraStyle={styles.badge} />}
        description={<Text style={Type.row}>添加同事</Text>}
        drawBottomBorder={false}
        height={56}
        holdLineAction={press}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { padding: 12, gap: 12 },
  card: {
    paddingBottom: 4,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: Colors.line,
    backgroundColor: Colors.surface,
  },
  badge: { backgroundColor: ElementColors.company },
});
