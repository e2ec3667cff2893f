import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadPostSummaryList } from "@/actions/messaging/channels";
import { clearVisitorData } from "@/actions/messaging/postReading";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { Colors } from "@/constants/theme";
import { isChannelTask } from "@/domain/channels";
import { goToAssignScreen } from "@/navigation/helpers";
import { RuntimeState } from "@/navigation/runtimeState";
import { KeyboardLayout } from "@/platform/keyboardLayout";
import { hasScreenKeyboard } from "@/platform/textEntry";
import type { Channel } from "@/records/messaging";
import { ChannelJoinBar } from "@/screens/composer/ChannelJoinBar";
import { PostInput, type PostInputHandle } from "@/screens/composer/PostInput";
import { checkIfChannelMember } from "@/store/channels/members";
import { getWorkMemberIds } from "@/store/channels/people";
import { getPostSummaryById } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentUserId } from "@/store/users/selectors";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import type { CreatedTask } from "@/ui/tasks/createTaskByForm";
import { TaskFloat } from "@/ui/tasks/TaskFloat";

import { PostArea } from "./message_list/PostArea";

interface Props {
  channel: Channel;
  componentId: string;
  focusedPostId: number;
  onRefused: () => void;
  isActive: boolean;
  multiSelect: boolean;
  multiSelectPostIds: ReadonlySet<number>;
}

/** The message page of a channel: its posts, and below them the post input or, for visitors, a button to join. */
export function ChannelBody({ channel, ...areaProps }: Props) {
  const { id } = channel;
  const dispatch = useDispatch();
  const isMember = checkIfChannelMember(channel, useSelector(getCurrentUserId));
  const hasSummary = useSelector((state) => !!getPostSummaryById(state, id));
  const memberIds = useSelector((state) => getWorkMemberIds(state, id));
  const input = useRef<PostInputHandle>(null);
  const [openPanel, setOpenPanel] = useState<"keyboard" | "emoji" | null>(null);

  useLoadMissing(isMember && !hasSummary, () => dispatch(loadPostSummaryList([id])));
  useEffect(() => {
    if (memberIds.length) void dispatch(loadStaffViewsIfNeed(memberIds));
  }, [dispatch, memberIds]);
  const cleanUp = useEffectEvent(() => {
    if (!isMember) dispatch(clearVisitorData(id));
  });
  useEffect(() => () => cleanUp(), []);

  const showTree = ({ parent_ids: [parentId] }: CreatedTask) => {
    // The user may have opened another screen in the meantime.
    if (parentId && RuntimeState.isShown(areaProps.componentId))
      goToAssignScreen("TaskTreeDetail", { taskId: parentId });
  };

  return (
    <KeyboardLayout style={styles.page}>
      {/* The emoji picker lies over the place of the keyboard, which is still closing. Above it, the picker would leave the
          messages no room. */}
      <View style={openPanel === "emoji" ? StyleSheet.absoluteFill : styles.area}>
        <View style={styles.area}>
          <PostArea
            {...areaProps}
            channelId={id}
            onCapturedPress={openPanel === "emoji" ? () => input.current?.reset() : undefined}
          />
          {isChannelTask(channel) && !openPanel && (
            <TaskFloat parentId={id} bottom={22} onCreated={showTree} />
          )}
        </View>
        {isMember ? (
          <PostInput
            ref={input}
            channel={channel}
            screenId={areaProps.componentId}
            startsTyping={areaProps.isActive && !hasScreenKeyboard()}
            onOpenChange={setOpenPanel}
          />
        ) : (
          <ChannelJoinBar channel={channel} />
        )}
      </View>
    </KeyboardLayout>
  );
}

const styles = StyleSheet.create({ page: { backgroundColor: Colors.surface }, area: { flex: 1 } });
