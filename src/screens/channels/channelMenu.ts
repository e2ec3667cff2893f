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

interface Situation {
  channel: Channel;
  hasSubtasks: boolean;
  /** The key of the page that is currently shown. */
  activePage: string;
  scrollToPage: (key: string) => void;
}

/** Returns the menu entries of a channel, depending on its type. */
export function getChannelMenu({ channel, hasSubtasks, activePage, scrollToPage }: Situation) {
  const close = () => popTopScreen();
  const screen = <N extends ScreenName>(
    name: string,
    icon: GlyphName,
    key: N,
    ...props: ScreenArgs<N>
  ): ChannelMenuEntry => ({ name, icon, open: () => goToAssignScreen(key, ...props) });
  const page = (name: string, icon: GlyphName, key: string): ChannelMenuEntry => ({
    name,
    icon,
    open: () => scrollToPage(key),
  });

  const ofChannel = { channelId: channel.id, backAction: close };
  const media = [
    screen("图片视频", "picture_video", "ChannelDetailImages", ofChannel),
    screen("文件", "detailed_file", "ChannelDetailFiles", ofChannel),
  ];
  const notices = screen("提醒", "remind0", "Notices", { channelId: channel.id });
  const flagged = screen("重要信息", "important2", "ChannelDetailFlagged", { channelId: channel.id });

  const detail = detailPages[channel.type];
  const otherPage = !detail
    ? []
    : activePage === detail
      ? [page("沟通", "goutong", "ScrollChannel")]
      : [page("详情", "explain", detail)];

  if (isChannelObjective(channel)) return [...otherPage, ...media, flagged];
  if (!isChannelTask(channel)) return [...media, notices, flagged];
  return [
    ...otherPage,
    screen("清单", "buzhou", "Steps", ofChannel),
    ...(hasSubtasks ? [screen("查看子任务", "subtask", "TaskTreeDetail", { taskId: channel.id })] : []),
    ...media,
    notices,
    flagged,
    screen("进展汇报", "progress-report", "Reports", ofChannel),
    screen("工时", "gongshi", "WorkHours", { taskId: channel.id }),
  ];
}
