import { isChannelObjective, isChannelTask } from "@/domain/channels";
import { goToAssignScreen, popTopScreen } from "@/navigation/helpers";
import type { ScreenArgs, ScreenName } from "@/navigation/nav";
import type { Channel } from "@/records/messaging";
import type { GlyphName } from "@/ui/kit/icons/IconFont";

import { detailPages } from "./detailPages";

export interface ChannelMenuEntry {
  name: string;
  icon: GlyphName;
  open: () => void;
}

interface MenuContext {
  channel: Channel;
  hasSubtasks: boolean;
  /** The key of the page that is currently shown. */
  activePage: string;
  scrollToPage: (key: string) => void;
}

/** Returns the menu entries of a channel, depending on its type. */
export function getChannelMenu({ channel, hasSubtasks, activePage, scrollToPage }: MenuContext) {
  const close = () => popTopScreen();
  const screenEntry = <N extends ScreenName>(
    name: string,
    icon: GlyphName,
    key: N,
    ...props: ScreenArgs<N>
  ): ChannelMenuEntry => ({ name, icon, open: () => goToAssignScreen(key, ...props) });
  const pageEntry = (name: string, icon: GlyphName, key: string): ChannelMenuEntry => ({
    name,
    icon,
    open: () => scrollToPage(key),
  });

  const channelProps = { channelId: channel.id, backAction: close };
  const media = [
    screenEntry("图片视频", "picture_video", "ChannelDetailImages", channelProps),
    screenEntry("文件", "detailed_file", "ChannelDetailFiles", channelProps),
  ];
  const notices = screenEntry("提醒", "remind0", "Notices", { channelId: channel.id });
  const flagged = screenEntry("重要信息", "important2", "ChannelDetailFlagged", { channelId: channel.id });

  const detail = detailPages[channel.type];
  const otherPage = !detail
    ? []
    : activePage === detail
      ? [pageEntry("沟通", "goutong", "ScrollChannel")]
      : [pageEntry("详情", "explain", detail)];

  if (isChannelObjective(channel)) return [...otherPage, ...media, flagged];
  if (!isChannelTask(channel)) return [...media, notices, flagged];
  return [
    ...otherPage,
    screenEntry("清单", "buzhou", "Steps", channelProps),
    ...(hasSubtasks ? [screenEntry("查看子任务", "subtask", "TaskTreeDetail", { taskId: channel.id })] : []),
    ...media,
    notices,
    flagged,
    screenEntry("进展汇报", "progress-report", "Reports", channelProps),
    screenEntry("工时", "gongshi", "WorkHours", { taskId: channel.id }),
  ];
}
