import { useEffect, useState } from "react";
import { Keyboard } from "react-native";
import { shallowEqual } from "react-redux";

import { loadChannel } from "@/actions/messaging/channels";
import { selectFocusedPost } from "@/actions/messaging/pendingPosts";
import { isPermanentError } from "@/common/result";
import { isChannelObjective } from "@/domain/channels";
import { canForward } from "@/domain/posts";
import { ScreenPart } from "@/navigation/Frame";
import type { ScreenProps } from "@/navigation/nav";
import { useBackOverride } from "@/navigation/useBackOverride";
import { useScreenEvent } from "@/navigation/useScreenEvent";
import type { Id } from "@/records/common";
import { getChannel } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentFocusedPostId, getPost } from "@/store/posts/selectors";
import { forgetChannel } from "@/store/search/actions";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

import { ChannelBody } from "./ChannelBody";
import { ChannelHeaderBar } from "./ChannelHeaderBar";
import { detailPages } from "./detailPages";
import { forwardItems } from "./forward/forwardItems";
import { SwipeablePages } from "./SwipeablePages";

type Props = ScreenProps<{
  channelId: Id;
  /** The part of the detail page to open first. */
  anchor?: string;
  backAction?: () => void | Promise<void>;
  /** Whether the channel is opened only to show one post. The menu and the other pages are then not available. */
  channelNavBarRightButtonHiding?: boolean;
  defaultPage?: string;
}>;

/** One channel: its messages, and beside them the page of its task or objective. */
export default function ScrollChannel({
  channelId,
  componentId,
  anchor,
  backAction,
  channelNavBarRightButtonHiding: isForOnePost = false,
  defaultPage = "ScrollChannel",
}: Props) {
  const dispatch = useDispatch();
  const channel = useSelector((state) => getChannel(state, channelId));
  const [isUnavailable, setUnavailable] = useState(false);
  const markUnavailable = () => {
    setUnavailable(true);
    dispatch(forgetChannel(channelId));
  };
  const { status, retry } = useLoadMissing(!channel, async () => {
    const result = await dispatch(loadChannel(channelId));
    if (result.error && isPermanentError(result.error)) markUnavailable();
    return result;
  });

  // Copied from the store and cleared there at once, so that no other channel opens at this post.
  const [focusedPostId] = useState(useSelector(getCurrentFocusedPostId));
  useEffect(() => {
    if (focusedPostId) dispatch(selectFocusedPost(0));
  }, [dispatch, focusedPostId]);

  const [multiSelect, setMultiSelect] = useState(false);
  const [multiSelectPostIds, setMultiSelectPostIds] = useState<ReadonlySet<number>>(new Set());
  const leaveMultiSelect = () => {
    setMultiSelect(false);
    setMultiSelectPostIds(new Set());
  };
  useBackOverride(componentId, multiSelect && leaveMultiSelect);
  useScreenEvent(componentId, "POST_MULTI_SELECT", (postId) => {
    setMultiSelect(true);
    setMultiSelectPostIds(new Set([postId]));
  });
  useScreenEvent(componentId, "POST_MULTI_SELECT_ID", ({ postId, selected }) =>
    setMultiSelectPostIds((ids) => {
      const next = new Set(ids);
      if (selected) next.add(postId);
      else next.delete(postId);
      return next;
    }),
  );

  // Posts that are recalled in the meantime are not forwarded.
  const forwardedIds = useSelector(
    (state) =>
      [...multiSelectPostIds].filter((id) => {
        const post = getPost(state, id);
        return post && canForward({ post });
      }),
    shallowEqual,
  );
  const forward = async () => {
    if (await dispatch(forwardItems(channelId, forwardedIds))) leaveMultiSelect();
  };

  const detailPage = channel && detailPages[channel.type];
  const [selectedPage, setSelectedPage] = useState(defaultPage);
  const activePage = detailPage && detailPage === selectedPage ? detailPage : "ScrollChannel";
  const showPage = (key: string) => {
    // Phones would leave the focus in the page that is no longer in view, and the keyboard over the new one.
    Keyboard.dismiss();
    setSelectedPage(key);
    leaveMultiSelect();
  };

  const messages = channel && (
    <ChannelBody
      key={channelId}
      channel={channel}
      componentId={componentId}
      focusedPostId={focusedPostId}
      onRefused={markUnavailable}
      isActive={activePage === "ScrollChannel"}
      multiSelect={multiSelect}
      multiSelectPostIds={multiSelectPostIds}
    />
  );
  return (
    <ScreenContainer edges={TOP}>
      <ChannelHeaderBar
        channelId={channelId}
        activePage={activePage}
        scrollToPage={showPage}
        rightButtonHiding={isUnavailable || (isForOnePost && !multiSelect)}
        multiSelect={multiSelect}
        hasPicked={forwardedIds.length > 0}
        cancelForward={leaveMultiSelect}
        commitForward={forward}
        backAction={backAction}
      />
      {isUnavailable ? (
        <LoadFailed text={`${isChannelObjective(channel) ? "目标" : "任务"}已被删除，或您无权查看`} />
      ) : !messages ? (
        status === "failed" ? (
          <LoadFailed onRetry={retry} />
        ) : (
          <CenteredLoading />
        )
      ) : detailPage ? (
        <SwipeablePages
          pages={[
            { key: "ScrollChannel", content: messages },
            { key: detailPage, content: <ScreenPart name={detailPage} props={{ channelId, anchor }} /> },
          ]}
          activeKey={activePage}
          onSwipe={showPage}
          canSwipe={!isForOnePost}
        />
      ) : (
        messages
      )}
    </ScreenContainer>
  );
}

const TOP = ["top"] as const;
