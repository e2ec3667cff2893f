import { memo, useContext, useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { getPostTime } from "@/common/dates";
import { OldVersionTip, Types } from "@/constants/posts";
import { ElementColors } from "@/constants/theme";
import { isChannelDefaulted } from "@/domain/channels";
import { useIntl } from "@/i18n/IntlProvider";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { checkIfChannelMember } from "@/store/channels/members";
import { getChannel, makeGetChannelDescendantByParentId } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { StoredPost } from "@/store/posts/types";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { getCurrentUserId } from "@/store/users/selectors";
import { useToday } from "@/ui/lists/useToday";

import { KeepInPlace } from "./keepInPlace";
import { Pieces } from "./system_lines/Pieces";
import { writeSystemLine } from "./system_lines/writeSystemLine";

interface Props {
  channelId: Id;
  post: StoredPost;
}

/** Shows a system post or a recalled post as a centered line with the time and a sentence. */
export const SystemPostView = memo(function SystemPostView({ channelId, post }: Props) {
  useToday();
  const dispatch = useDispatch();
  const { formatMessage } = useIntl();
  const creatorId = post.type === Types.SystemCreateChannel ? (post.props.creatorId as Id) : undefined;
  useEffect(() => {
    if (creatorId) void dispatch(loadStaffViewsIfNeed([creatorId]));
  }, [dispatch, creatorId]);

  const [getDescendantIds] = useState(makeGetChannelDescendantByParentId);
  const line = writeSystemLine(post, {
    channelId,
    currentUserId: useSelector(getCurrentUserId),
    isMember: useSelector((state) =>
      checkIfChannelMember(getChannel(state, channelId), getCurrentUserId(state)),
    ),
    isCompanyChat: useSelector((state) => isChannelDefaulted(getChannel(state, channelId))),
    descendantIds: useSelector((state) => getDescendantIds(state, channelId)),
    person: useSelector((state) => getStaffByUserId(state, creatorId ?? post.user_id)),
  });
  const [isOpen, setOpen] = useState(false);
  const keepInPlace = useContext(KeepInPlace);
  if (line === null) return null;

  const { sentence, whole, after, below } = line ?? { sentence: [formatMessage(OldVersionTip)] };
  return (
    <View style={styles.box}>
      <Text
        // By default, a text that can be pressed is one single link for VoiceOver, which hides the links inside it.
        accessibilityRole="text"
        style={styles.text}
        numberOfLines={whole || isOpen ? undefined : 2}
        onPress={() => {
          keepInPlace(post.id);
          setOpen(true);
        }}
      >
        {getPostTime(post.create_at)}
        {sentence.length > 0 && "  "}
        <Pieces of={sentence} />
      </Text>
      {after && (
        <Text style={styles.text}>
          <Pieces of={[after]} />
        </Text>
      )}
      {below?.map(
        (pieces, i) =>
          pieces.length > 0 && (
            <Text key={i} style={[styles.text, styles.below]}>
              <Pieces of={pieces} />
            </Text>
          ),
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  box: {
    marginHorizontal: 35,
    marginVertical: 7,
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "center",
  },
  text: { fontSize: 14, lineHeight: 21, color: ElementColors.postNote, textAlign: "center" },
  below: { width: "100%" },
});
