import { StyleSheet, View } from "react-native";

import { PriorityColor } from "@/constants/channels";
import { Colors } from "@/constants/theme";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Page } from "@/ui/kit/pages/Page";
import { ChoiceRow } from "@/ui/kit/rows/ChoiceRow";

interface Props {
  answer: Answer<number>;
  title: string;
  /** The current priority: choosing it again only closes the screen. */
  value?: number;
}

const priorities = [3, 2, 1] as const;

/** Lets the user choose the priority of a task. */
export default function SelectPriority({ answer, title, value }: ScreenProps<Props>) {
  const choose = useGuardedPress((priority: number) =>
    priority === value ? answer.cancel() : answer.submit(priority),
  );
  return (
    <Page title={title}>
      <View style={styles.list}>
        {priorities.map((priority) => {
          const { text, color } = PriorityColor[priority];
          const isCurrent = priority === value;
          return (
            <ChoiceRow
              key={priority}
              text={text}
              icon={<View style={[styles.dot, { backgroundColor: color }]} />}
              isCurrent={isCurrent}
              mark={isCurrent && <IconFont name="wanchengicon" size={18} color={Colors.primary} />}
              onPress={() => choose(priority)}
            />
          );
        })}
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({
  list: { marginTop: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
