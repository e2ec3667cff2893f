import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet } from "react-native";

import { loadPostSummaryList } from "@/actions/messaging/channels";
import { clearVisitorData } from "@/actions/messaging/posts";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { Colors } from "@/constants/theme";
import { KeyboardLayout } from "@/platform/keyboardLayout";
import type { Channel } from "@/records/messaging";
import { ChannelJoinBar } from "@/screens/composer/ChannelJoinBar";
import { PostInput, type PostInputHandle } from "@/screens/composer/PostInput";
import { checkIfChannelMember } from "@/store/channels/members";
import { getWorkMemberIds } from "@/store/channels/people";
import { getPostSummaryById } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentUserId } from "@/store/users/selectors";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

import { PostArea } from "./message_list/PostArea";

interface Props {
  channel: Channel;
  componentId: string;
  focusedPostId: number;
  isActive: boolean;
  multiSelect: boolean;
  multiSelectPostIds: ReadonlySet<number>;
}

/** The message page of a channel: its posts, and below them the post input or, for visitors, the way in. */
export function ChannelBody({ channel, ...area }: Props) {
  const { id } = channel;
  const dispatch = useDispatch();
  const isMember = checkIfChannelMember(channel, useSelector(getCurrentUserId));
  const hasSummary = useSelector((state) => !!getPostSummaryById(state, id));
  const memberIds = useSelector((state) => getWorkMemberIds(state, id));
  const input = useRef<PostInputHandle>(null);
  const [opened, setOpened] = useState<"keyboard" | "emoji" | null>(null);

  useLoadMissing(isMember && !hasSummary, () => dispatch(loadPostSummaryList([id])));
  useEffect(() => {
    if (memberIds.length) void dispatch(loadStaffViewsIfNeed(memberIds));
  }, [dispatch, memberIds]);
  const leave = useEffectEvent(() => {
    if (!isMember) dispatch(clearVisitorData(id));
  });
  useEffect(() => () => leave(), []);

  return (
    <KeyboardLayout style={styles.page}>
      <PostArea
        {...area}
        channelId={id}
        onCapturedPress={opened === "emoji" ? () => input.current?.reset() : undefined}
      />
      {isMember ? (
        <PostInput ref={input} channel={channel} screenId={area.componentId} onOpenChange={setOpened} />
      ) : (
        <ChannelJoinBar channel={channel} />
      )}
    </KeyboardLayout>
  );
}

const styles = StyleSheet.create({ page: { backgroundColor: Colors.surface } });
