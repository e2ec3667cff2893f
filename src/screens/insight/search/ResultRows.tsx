import { memo, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { joinLines } from "@/common/characters";
import { Types } from "@/constants/posts";
import { Colors, Type } from "@/constants/theme";
import { getCombinedText } from "@/domain/posts";
import { getFullNameOfStaff, getFullNameOfStaffs } from "@/domain/staffNames";
import { goToScreenChannel, showModal } from "@/navigation/helpers";
import { Text, TextPart } from "@/platform/text";
import type { SearchResultRecords, OpenedTerm } from "@/store/search/actions";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { CircleIcon } from "@/ui/kit/icons/CircleIcon";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";
import { ChannelTypeIcon } from "@/ui/tasks/ChannelTypeIcon";
import { replaceEmojiCodes } from "@/ui/text/emojis";
import { HighlightedText } from "@/ui/text/HighlightedText";

export interface ResultRowProps<T extends keyof SearchResultRecords> {
  item: SearchResultRecords[T];
  /** The characters to highlight. */
  terms: ReadonlySet<string>;
  /** Adds an opened result to the recent searches. */
  addSearchTerm: (entry: OpenedTerm) => void;
}

interface RowProps {
  icon: ReactNode;
  name: string | null | undefined;
  terms: ReadonlySet<string>;
  /** The line below the name. */
  note?: ReactNode;
  onPress: () => void;
}

function Row({ icon, name, terms, note, onPress }: RowProps) {
  const press = useGuardedPress(onPress);
  return (
    <SelectableRow
      avatar={icon}
      description={
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            <HighlightedText text={name} terms={terms} />
          </Text>
          {!!note && (
            <Text numberOfLines={1} style={styles.note}>
              {note}
            </Text>
          )}
        </View>
      }
      holdLineAction={press}
      containerStyle={styles.row}
    />
  );
}

function MembersNote({
  members,
  terms,
}: {
  members: Parameters<typeof getFullNameOfStaffs>[0];
  terms: ReadonlySet<string>;
}) {
  return (
    <>
      <TextPart>包含：</TextPart>
      <HighlightedText text={getFullNameOfStaffs(members)} terms={terms} />
    </>
  );
}

export const SearchTaskRow = memo(function SearchTaskRow({
  item,
  terms,
  addSearchTerm,
}: ResultRowProps<"channel">) {
  const { members, ...task } = item;
  return (
    <Row
      icon={<ChannelTypeIcon channelType="Task" instanceType={task.type} />}
      name={task.name}
      terms={terms}
      note={!!members?.length && <MembersNote members={members} terms={terms} />}
      onPress={() => {
        addSearchTerm({ type: "channel", term: task.id, data: task });
        goToScreenChannel({ channelId: task.id });
      }}
    />
  );
});

/** Labels before the text of messages that are not plain text. */
const typeLabels: Record<string, string | undefined> = {
  [Types.CustomFile]: "[文件]",
  [Types.CustomCombine]: "[聊天记录] ",
};

function getText({ type, message }: SearchResultRecords["chattingRecord"]) {
  const text = message ?? "";
  return type === Types.CustomCombine ? getCombinedText(text) : text;
}

interface ChatRecordProps extends ResultRowProps<"chattingRecord"> {
  onOpen: (record: SearchResultRecords["chattingRecord"]) => void;
}

/** The messages that were found in one channel. */
export const SearchChatRecordRow = memo(function SearchChatRecordRow({
  item,
  terms,
  addSearchTerm,
  onOpen,
}: ChatRecordProps) {
  return (
    <Row
      icon={<ChannelTypeIcon channelType={item.channel_type} instanceType={item.instance_type} />}
      name={item.channel_name}
      terms={terms}
      note={
        item.count > 1 ? (
          `${item.count}条匹配信息`
        ) : (
          <>
            <TextPart>{typeLabels[item.type]}</TextPart>
            <HighlightedText text={joinLines(replaceEmojiCodes(getText(item)))} terms={terms} />
          </>
        )
      }
      onPress={() => {
        addSearchTerm({ type: "chattingRecord", term: [...terms].join(","), data: item });
        onOpen(item);
      }}
    />
  );
});

export const SearchDepartmentRow = memo(function SearchDepartmentRow({
  item,
  terms,
  addSearchTerm,
}: ResultRowProps<"department">) {
  const { members, ...department } = item;
  return (
    <Row
      icon={
        <CircleIcon
          diameter={42}
          color={Colors.primary}
          iconName="department"
          iconSize={24}
          iconColor={Colors.onFill}
        />
      }
      name={department.name}
      terms={terms}
      note={!!members?.length && <MembersNote members={members} terms={terms} />}
      onPress={() => {
        addSearchTerm({ type: "department", term: String(department.id), data: department });
        showModal("Department", { departmentId: department.id });
      }}
    />
  );
});

export const SearchStaffRow = memo(function SearchStaffRow({
  item,
  terms,
  addSearchTerm,
}: ResultRowProps<"staff">) {
  return (
    <Row
      icon={<StaffIcon size={42} avatar={item.avatar} />}
      name={getFullNameOfStaff(item)}
      terms={terms}
      note={!!item.department && <HighlightedText text={item.department.name} terms={terms} />}
      onPress={() => {
        addSearchTerm({ type: "staff", term: item.user_id, data: item });
        showModal("StaffProfile", { userId: item.user_id });
      }}
    />
  );
});

const styles = StyleSheet.create({
  row: { paddingLeft: 16, backgroundColor: Colors.surface },
  texts: { flex: 1, gap: 4 },
  name: Type.row,
  note: { ...Type.note, color: Colors.textWeak },
});
