import { useState, type ReactNode } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loading } from "@/ui/kit/pages/Loading";
import { Page } from "@/ui/kit/pages/Page";
import { ChoiceRow } from "@/ui/kit/rows/ChoiceRow";

export interface ChooseItem {
  key: string | number;
  value: string;
}

interface Props {
  answer: Answer<ChooseItem>;
  title: string;
  selectList: readonly ChooseItem[];
  /** The key of the current item, which is marked and cannot be pressed. */
  currentKey?: ChooseItem["key"];
  /** The marks of the current row (`customIcon`) and of the other rows (`unCustomIcon`). */
  customIcon?: ReactNode;
  unCustomIcon?: ReactNode;
}

/** Lets the user choose one item from a short list. */
export default function ChooseItemScreen({
  answer,
  title,
  selectList,
  currentKey,
  customIcon = <IconFont name="wanchengicon" size={20} color={Colors.primary} />,
  unCustomIcon,
}: ScreenProps<Props>) {
  const [submitted, setSubmitted] = useState<ChooseItem>();
  const choose = useGuardedPress(async (item: ChooseItem) => {
    setSubmitted(item);
    await answer.submit(item);
    setSubmitted(undefined);
  });
  return (
    <Page title={title}>
      <ScrollView style={styles.list}>
        {selectList.map((item) => {
          const isCurrent = item.key === currentKey;
          return (
            <ChoiceRow
              key={item.key}
              text={item.value}
              isCurrent={isCurrent}
              mark={item === submitted ? <Loading size="small" /> : isCurrent ? customIcon : unCustomIcon}
              disabled={isCurrent || !!submitted}
              onPress={() => choose(item)}
            />
          );
        })}
      </ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({ list: { marginTop: 8 } });
