import { useRef } from "react";
import { ScrollView, type ScrollViewInstance, StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { ChoiceRow } from "@/ui/kit/rows/ChoiceRow";

interface Props<T> {
  options: readonly { value: T; title: string }[];
  isCurrent: (value: T) => boolean;
  onChoose: (value: T) => void;
}

const ROW_HEIGHT = 57;
const VISIBLE_ROWS = 5;

/** A list that opens scrolled to the current choice, and that stays open after another choice. */
export function ChoiceList<T>({ options, isCurrent, onChoose }: Props<T>) {
  const scrollView = useRef<ScrollViewInstance>(null);
  const hasScrolled = useRef(false);
  const showCurrent = () => {
    const index = options.findIndex(({ value }) => isCurrent(value));
    if (!hasScrolled.current) scrollView.current?.scrollTo({ y: (index - 2) * ROW_HEIGHT, animated: false });
    hasScrolled.current = true;
  };
  return (
    <ScrollView ref={scrollView} nestedScrollEnabled style={styles.list} onContentSizeChange={showCurrent}>
      {options.map(({ value, title }) => (
        <ChoiceRow
          key={title}
          text={title}
          isCurrent={isCurrent(value)}
          mark={isCurrent(value) && <IconFont name="wanchengicon" size={16} color={Colors.success} />}
          onPress={() => onChoose(value)}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ list: { maxHeight: VISIBLE_ROWS * ROW_HEIGHT } });
