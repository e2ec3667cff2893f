import { memo, useCallback } from "react";
import { StyleSheet, View } from "react-native";

import { channelPinned, updateChannelDisturbing } from "@/actions/messaging/channels";
import { joinLines } from "@/common/characters";
import { getPostTimeShortly } from "@/common/dates";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { isChannelDefaulted, isChannelTask } from "@/domain/channels";
import { getSingleName } from "@/domain/staffNames";
import { goToAssignScreen } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Channel, ChannelPostSummary } from "@/records/messaging";
import { checkIfChannelMember } from "@/store/channels/members";
import { getChannel, getPostSummaryById } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { getAncestorNames } from "@/store/tasks/selectors";
import { getCurrentUserId } from "@/store/users/selectors";
import { getChannelDraft } from "@/store/views/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { RowPressable, SwipeableRow } from "@/ui/kit/rows/SwipeableRow";
import { useToday } from "@/ui/lists/useToday";

import { ChannelAvatar } from "./ChannelAvatar";
import { ChannelTypeTag } from "./ChannelTypeTag";
import { getPostPreview } from "./postPreview";
import { PreviewText } from "./PreviewText";

export const CHANNEL_ROW_HEIGHT = 72;

interface Props {
  channelId: Id;
  /** Whether this row was touched last. Only that row may stay swiped open. */
  swipeActive: boolean;
  updatePressActive: (channelId: Id) => void;
}

/** A channel in the lists of the message tab. */
export const ChannelListItem = memo(function ChannelListItem(props: Props) {
  const { channelId, swipeActive, updatePressActive } = props;
  useToday();
  const dispatch = useDispatch();
  const channel = useSelector((state) => getChannel(state, channelId));
  const summary = useSelector((state) => getPostSummaryById(state, channelId));
  const isMember = useSelector((state) => checkIfChannelMember(channel, getCurrentUserId(state)));
  const path = useSelector((state) => getAncestorNames(state, channelId));

  const activate = useCallback(() => updatePressActive(channelId), [updatePressActive, channelId]);
  const open = useGuardedPress(() => goToAssignScreen("ScrollChannel", { channelId }));
  const pin = useGuardedPress(() => dispatch(channelPinned(channelId, channel?.pinned ? "delete" : "put")));
  const mute = useGuardedPress(() =>
    dispatch(updateChannelDisturbing(channelId, isMuted ? "disturbing" : "no_disturbing")),
  );
  const openTree = useGuardedPress(() => goToAssignScreen("TaskTreeDetail", { taskId: channelId }));

  if (!channel) return null;
  const isMuted = !channel.notify_props?.disturbing;
  const buttons = [
    { text: channel.pinned ? "取消置顶" : "置顶", color: ElementColors.task, pressAction: pin },
    { text: isMuted ? "允许消息通知" : "消息免打扰", color: ElementColors.postNote, pressAction: mute },
    ...(isChannelTask(channel)
      ? [{ text: "进入任务", color: ElementColors.openTask, pressAction: openTree }]
      : []),
  ];

  const name = (
    <Text numberOfLines={1} style={styles.name}>
      {channel.name}
    </Text>
  );
  const time = isMember && summary?.last_post && (
    <Text numberOfLines={1} style={styles.time}>
      {getPostTimeShortly(summary.last_post.create_at)}
    </Text>
  );
  const tag = <ChannelTypeTag channel={channel} />;
  return (
    <SwipeableRow active={swipeActive} onSwipeableWillOpen={activate} rightButtons={buttons}>
      <RowPressable
        accessibilityRole="button"
        onPressIn={activate}
        onPress={open}
        style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      >
        <View style={styles.avatar}>
          <ChannelAvatar staffIds={channel.member_ids} isDefaulted={isChannelDefaulted(channel)} />
        </View>
        <View style={[styles.content, path !== "" && styles.tight]}>
          {path ? (
            <>
              <View style={styles.line}>
                <Text numberOfLines={1} style={styles.path}>
                  {path}
                </Text>
                {time}
              </View>
              <View style={[styles.line, styles.start]}>
                {name}
                {tag}
              </View>
            </>
          ) : (
            <View style={styles.line}>
              {name}
              {time}
            </View>
          )}
          <View style={styles.line}>
            {isMember && summary ? <Preview summary={summary} /> : <View style={styles.preview} />}
            <UnreadIndicator channel={channel} summary={summary} />
            {!path && tag}
          </View>
        </View>
        {channel.pinned && <View style={styles.pinned} />}
      </RowPressable>
    </SwipeableRow>
  );
});

/** Shows the user's draft, or the last post when there is no draft. */
function Preview({ summary }: { summary: ChannelPostSummary }) {
  const { channel_id, last_post, unread_mention_count } = summary;
  const draft = useSelector((state) => getChannelDraft(state, channel_id).message);
  const author = useSelector(
    (state) => getSingleName(last_post && getStaffByUserId(state, last_post.user_id)) ?? "",
  );

  const mark = draft ? "草稿" : last_post && unread_mention_count > 0 ? "@你" : "";
  return (
    <Text numberOfLines={1} style={styles.preview}>
      {mark !== "" && <Text style={styles.mark}>[{mark}] </Text>}
      {draft
        ? joinLines(draft)
        : last_post && (
            <PreviewText text={getPostPreview(last_post, author)} size={styles.preview.fontSize} />
          )}
    </Text>
  );
}

/** Shows the number of unread posts, or only a dot when the channel is muted. */
function UnreadIndicator({
  channel,
  summary,
}: {
  channel: Channel;
  summary: ChannelPostSummary | undefined;
}) {
  if (!summary) return null;
  const { unread_count } = summary;
  if (unread_count && channel.notify_props?.disturbing) {
    const count = unread_count > 99 ? "99+" : unread_count;
    return (
      <View accessibilityRole="image" accessibilityLabel={`${count} 条未读`} style={styles.count}>
        <Text style={styles.countText}>{count}</Text>
      </View>
    );
  }
  return (
    <>
      {channel.notify_props && !channel.notify_props.disturbing && (
        <IconFont name="dont_disturb" size={13} color={Colors.inactive} style={styles.muted} />
      )}
      {unread_count > 0 && <View accessibilityRole="image" accessibilityLabel="有未读" style={styles.dot} />}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    height: CHANNEL_ROW_HEIGHT,
    paddingLeft: 16,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: Colors.surface,
  },
  pressed: { backgroundColor: Colors.pressed },
  avatar: { width: 50, height: 50, marginRight: 12 },
  content: {
    flex: 1,
    height: "100%",
    paddingRight: 16,
    justifyContent: "center",
    gap: 4,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
  tight: { gap: 1 },
  line: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  start: { justifyContent: "flex-start" },
  name: { flexShrink: 1, fontSize: 16, lineHeight: 22, color: Colors.text },
  path: { ...Type.small, flex: 1, lineHeight: 16 },
  time: { ...Type.small, flexShrink: 0, marginLeft: 8 },
  preview: { flex: 1, fontSize: 13, lineHeight: 18, color: Colors.textWeak },
  mark: { color: ElementColors.preview },
  count: {
    minWidth: 18,
    height: 18,
    marginLeft: 8,
    paddingHorizontal: 5,
    borderRadius: 9,
    alignItems: "center",
    backgroundColor: Colors.danger,
  },
  countText: { fontSize: 12, lineHeight: 18, color: Colors.onFill },
  muted: { marginLeft: 8 },
  dot: { width: 8, height: 8, marginLeft: 6, borderRadius: 4, backgroundColor: Colors.danger },
  pinned: {
    position: "absolute",
    top: 0,
    right: 0,
    borderTopWidth: 10,
    borderLeftWidth: 10,
    borderTopColor: Colors.primary,
    borderLeftColor: "transparent",
  },
});
