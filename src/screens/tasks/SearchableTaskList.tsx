import { LinearGradient } from "expo-linear-gradient";
import type { ReactNode } from "react";
import { StyleSheet } from "react-native";

import { Colors, ElementColors } from "@/constants/theme";
import type { FilterCondition } from "@/records/filters";
import { NameSearchBar } from "@/ui/tasks/NameSearchBar";
import { TaskFilterChooser } from "@/ui/tasks/TaskFilterChooser";

interface Props {
  searchTerm: string;
  onChangeSearchTerm: (text: string) => void;
  /** When omitted, the user cannot choose a filter. */
  onFilterSelected?: (conditions: FilterCondition | undefined) => void;
  children: ReactNode;
}

/** The frame of the task lists in the first tab, with search and filter. */
export function SearchableTaskList({ searchTerm, onChangeSearchTerm, onFilterSelected, children }: Props) {
  return (
    <>
      <NameSearchBar value={searchTerm} onChangeText={onChangeSearchTerm} />
      {onFilterSelected && <TaskFilterChooser onFilterSelected={onFilterSelected} />}
      <LinearGradient
        colors={[Colors.surface, ElementColors.taskPanel]}
        locations={[0, 0.2]}
        style={styles.area}
      >
        {children}
      </LinearGradient>
    </>
  );
}

const styles = StyleSheet.create({ area: { flex: 1 } });
