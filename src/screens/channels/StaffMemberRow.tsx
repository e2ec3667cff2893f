import type { ReactNode } from "react";
import { StyleSheet } from "react-native";

import type { StaffView } from "@/records/organisation";
import { StaffIcon, type ChannelMemberRole } from "@/ui/kit/people/StaffIcon";
import { StaffNameCell } from "@/ui/kit/people/StaffNameCell";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";

interface Props {
  staff: StaffView;
  role?: ChannelMemberRole;
  /** A button at the end of the row. */
  children?: ReactNode;
}

/** A row for one of the people whom a message concerns. */
export const StaffMemberRow = ({ staff, role, children }: Props) => (
  <SelectableRow
    height={68}
    avatar={<StaffIcon size={42} avatar={staff.avatar} iChannelMemberRole={role} />}
    description={<StaffNameCell staff={staff} />}
    beside={children}
    containerStyle={styles.row}
  />
);

const styles = StyleSheet.create({ row: { paddingLeft: 12 } });
