import { StyleSheet, View } from "react-native";

import { loadTasksIfNeed } from "@/actions/work/tasks";
import { ElementColors } from "@/constants/theme";
import { isChannelTask, isFinished } from "@/domain/channels";
import { popTopScreen } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import { getChannel } from "@/store/channels/selectors";
import { isLandscape } from "@/store/device/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskById } from "@/store/tasks/selectors";
import { BackButton } from "@/ui/kit/bars/BackButton";
import { BarTitle } from "@/ui/kit/bars/BarTitle";
import { NavBarLayout, wideTitle } from "@/ui/kit/bars/NavBarLayout";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { paddingHorizontal } from "@/ui/kit/pages/landscapePaddings";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

import { ChannelMenuButton } from "./ChannelMenuButton";

interface Props {
  channelId: Id;
  /** Whether the user is selecting posts to forward. */
  multiSelect: boolean;
  hasPicked: boolean;
  cancelForward: () => void;
  commitForward?: () => void;
  /** Called instead of closing the screen. */
  backAction?: () => void | Promise<void>;
  /** The key of the page that is currently shown. */
  activePage: string;
  scrollToPage: (key: string) => void;
  rightButtonHiding: boolean;
}

/** The top bar of a channel: its name and its menu, or the actions for the selected posts. */
export function ChannelHeaderBar({
  channelId,
  multiSelect,
  hasPicked,
  cancelForward,
  commitForward,
  backAction,
  activePage,
  scrollToPage,
  rightButtonHiding,
}: Props) {
  const channel = useSelector((state) => getChannel(state, channelId));
  const landscape = useSelector(isLandscape);
  const cancel = useGuardedPress(cancelForward);
  const forward = useGuardedPress(commitForward);

  const left = multiSelect ? (
    <ClickableText clickable text="取消" pressFunc={cancel} />
  ) : (
    <BackButton backAction={backAction ?? (() => void popTopScreen())} />
  );
  const right = multiSelect ? (
    <ClickableText clickable={hasPicked} text="转发" pressFunc={forward} />
  ) : (
    channel && <ChannelMenuButton channel={channel} activePage={activePage} scrollToPage={scrollToPage} />
  );
  return (
    <View>
      <NavBarLayout
        leftButtons={left}
        titles={<BarTitle>{channel?.name}</BarTitle>}
        rightButtons={channel && !rightButtonHiding && right}
        style={{
          ...wideTitle,
          containerStyle: paddingHorizontal(landscape),
          titleStyle: multiSelect && styles.apart,
        }}
      />
      {isChannelTask(channel) && <TaskFinishedMark taskId={channelId} />}
    </View>
  );
}

function TaskFinishedMark({ taskId }: { taskId: Id }) {
  const dispatch = useDispatch();
  const task = useSelector((state) => getTaskById(state, taskId));
  useLoadMissing(!task, () => dispatch(loadTasksIfNeed([taskId])));
  if (!isFinished(task)) return null;
  return <IconFont name="yiwancheng" size={37} color={ElementColors.done} style={styles.finished} />;
}

const styles = StyleSheet.create({
  // Keeps a long name from touching the text buttons beside it.
  apart: { marginHorizontal: 8 },
  finished: { position: "absolute", top: 3, right: 51, zIndex: 11, pointerEvents: "none" },
});
