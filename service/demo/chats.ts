/** The conversations of the demo data, which fill the message tab and the lists. */
import type { Id, Ms } from "@/records/common";

import { document, event, film, mention, picture, recalled, type Content, type Line } from "./content";
import { everyKindOfPost } from "./everyKindOfPost";
import { chats, enterprises, who } from "./people";
import { at } from "./work";
import { DefaultUserId } from "../../src/constants/general";
import type { ChannelRow } from "../core/data";
import { data, fixedId, personOf } from "../core/data";
import type { NewPost } from "../core/posts";
import { readerOf, storePost } from "../core/posts";
import { createFile, publishFile } from "../routes/messaging/files";

const { wangwu, lisi, hanmeimei, lilei, fengsi } = who;

/** The posts of all channels. They are stored in the order of their times, because later posts need greater ids. */
let lines: { channel: ChannelRow; author: Id; at: Ms; content: Content }[] = [];

const channelOf = (key: string) => data.channels.get(fixedId(key))!;

/** A conversation that begins at the given time; the lines follow within minutes. */
function talk(channel: ChannelRow, from: Ms, said: Line[]): void {
  let time = Math.min(from, Date.now() - said.length * 9 * 60_000);
  said.forEach(([author, content], i) => {
    time += (1 + ((i * 5) % 8)) * 60_000;
    lines.push({ channel, author, at: time, content });
  });
}

function store(): void {
  for (const { channel, author, at: create_at, content } of lines.sort((a, b) => a.at - b.at)) {
    const post: NewPost = {
      user_id: author,
      type: "custom_generic",
      create_at,
      ...(typeof content === "string" ? { message: content } : content),
    };
    const { bytes, recalled, ...props } = post.props ?? {};
    if (bytes) {
      const file = createFile(
        post.message ?? "",
        channel.id,
        author,
        bytes as Parameters<typeof createFile>[3],
      );
      publishFile(channel, file, { silent: true });
      Object.assign(file, { create_at, update_at: create_at });
      post.file = file;
    }
    const row = storePost(channel, { ...post, props });
    if (recalled) row.status = "Recall";
  }
  lines = [];
}

/** Marks all but the latest posts as read. Colleagues keep a few unread ones, the demo user the given numbers. */
function markAllReadExcept(unread: Record<string, number>): void {
  for (const channel of data.channels.values()) {
    channel.member_ids.forEach((userId, i) => {
      const reader = readerOf(channel, userId);
      const unreadCount = userId === wangwu ? (unread[channel.id] ?? 0) : i % 4;
      const keptUnread = new Set([...reader.unread].slice(unreadCount ? -unreadCount : Infinity));
      reader.last_read_id = channel.posts.filter((p) => !keptUnread.has(p.id)).at(-1)?.id;
      reader.unread = keptUnread;
      reader.unreadMentions = new Set([...reader.unreadMentions].filter((id) => keptUnread.has(id)));
    });
  }
}

const creationLine = (channel: ChannelRow): Line => {
  const { creator_id, name, purpose } = data.tasks.get(channel.id)!;
  return [creator_id, { type: "system_create_channel", props: { creatorId: creator_id, name, purpose } }];
};

export function seedFirstChat(): void {
  talk(data.channels.get(chats.a)!, at(-1, 9), [
    [wangwu, "大家好，以后工作上的事都在这里说。"],
    [lisi, "收到，用起来很顺手。"],
    [lilei, "手机上也能看到任务了，赞。"],
  ]);
  const task = channelOf("welcome");
  talk(task, at(-1, 10), [creationLine(task), [wangwu, "先从这个任务开始，把各个页面都点一点。"]]);
  store();
  markAllReadExcept({ [chats.a]: 1 });
}

const table = `| 机型 | 优化前 | 优化后 |\n|---|---|---|\n| 旗舰 | 320 ms | 90 ms |\n| 入门 | 980 ms | 210 ms |`;

function seedCompanyChat(): void {
  const chat = data.channels.get(chats.a)!;
  const staff = (n: number) => fixedId(`staff${n}`);
  talk(chat, at(-6, 9, 5), [
    [wangwu, "早上好！本周三下午两点在一楼报告厅开季度总结会，请各部门提前把材料传到这里。"],
    [staff(7), "收到"],
    [hanmeimei, "研发中心的材料今天下班前给到。"],
    [staff(25), "收到，设计部明天上午。"],
  ]);
  talk(chat, at(-4, 13, 40), [
    [
      lisi,
      document("季度总结会议程.txt", "text/plain", "14:00 开场\n14:10 各部门汇报\n15:30 提问\n16:00 结束\n"),
    ],
    [staff(36), "议程第三项能不能多留十分钟？客户案例比较多。"],
    [lisi, "可以，已经调整。"],
  ]);
  talk(chat, at(-2, 11, 52), [
    [staff(3), "食堂今天有红烧牛肉面，去晚了就没了 :yum:"],
    [lilei, "马上到！"],
    [fengsi, "帮我留一份，谢谢谢谢"],
    [staff(3), ":qel_kobi_4:"],
  ]);
  talk(chat, at(-1, 17, 20), [
    [
      hanmeimei,
      "今晚 22:00–23:30 升级内网，期间代码仓库和构建服务不可用，请提前保存好工作。升级完成后我会在这里通知；如果明早还有连不上的情况，直接找我或者后端组的同事。",
    ],
    [staff(15), "好的，已经通知值班同事。"],
    [hanmeimei, "升级完成，一切正常。"],
  ]);
  talk(chat, at(0, 8, 48), [
    [staff(2), "早安 ☀️"],
    [lilei, picture("楼顶的早晨.png", 0)],
    [staff(26), "好漂亮，在哪个位置拍的？"],
    [lilei, "三号楼天台，八点前都开放。"],
    [wangwu, "拍得不错，官网的背景图可以考虑用实景。"],
    [lisi, mention("@王五 好主意，我把它放进改版的备选里。", wangwu)],
  ]);
}

/** The talks in busy channels, which are repeated with other numbers. */
const rounds: [number, string][][] = [
  [
    [0, "今天的构建首屏 {n} ms，比昨天快了一点。"],
    [1, "是哪一处改动起的作用？"],
    [0, "头像改成按需解码，滚动时不再一次性全部加载。"],
  ],
  [
    [2, "入门机型上快速滑动还是会白屏，大约 {n} 毫秒。"],
    [0, "我来看，估计是行高估算不准。"],
    [0, "定位到了，系统消息的高度没有算进去。"],
    [2, "新包验证通过 👍"],
  ],
  [
    [3, "客户那边反馈，进入有几千条消息的频道要等很久。"],
    [1, "我们只取最近一屏，其余滚动时再取，应该能解决。"],
    [3, "这个版本能赶上吗？"],
    [1, "能，今天合并。"],
  ],
  [
    [2, "回归用例跑完了，{n} 条通过，2 条失败，都和时区有关。"],
    [0, "收到，下午修。"],
  ],
  [
    [1, "提醒一下：改列表之前先跑一遍基准，结果贴到这里，方便对比。"],
    [0, "好的"],
    [2, "好的，已经写进检查清单。"],
  ],
  [
    [0, "内存占用 {n} MB，连续滑动十分钟没有继续增长。"],
    [3, "太好了，这正是客户最担心的。"],
  ],
  [
    [
      3,
      "我整理了一份用户访谈记录，大家最在意的是三件事：打开要快、未读位置要准、图片不要跳动。具体的原话都在附件里，建议排优先级的时候参考。",
    ],
    [1, "未读位置这条很关键，先做。"],
  ],
];

/** Fills the channel with short talks, spread evenly over the given days. */
function addSmallTalk(channel: ChannelRow, authors: Id[], posts: number, days: number): void {
  const said = Array.from({ length: posts }, (_, i) => rounds[i % rounds.length]!).flatMap((round, i) =>
    round.map(([author, text]) => ({ i, author: authors[author % authors.length]!, text })),
  );
  said.slice(0, posts).forEach(({ i, author, text }, position) => {
    const time = Date.now() - (1 - position / posts) * days * 24 * 3600_000 - 45 * 60_000;
    lines.push({ channel, author, at: time, content: text.replace("{n}", String(96 + ((i * 37) % 180))) });
  });
}

const dialogues: Record<string, (() => Line[]) | undefined> = {
  mobile: everyKindOfPost,
  website: () => [
    [lisi, "官网改版正式启动，目标是月底前上线首页和产品页。"],
    [hanmeimei, "开发资源已经排好，小李负责前端。"],
    [lisi, picture("首页方案一.png", 2, 480, 300)],
    [lisi, picture("首页方案二.png", 4, 480, 300)],
    [wangwu, "我更喜欢第二版，整体更温暖，按钮也更醒目。"],
    [lisi, film("首页动效.webm")],
  ],
  websitebuild: () => [
    [lilei, "导航和页脚已经完成，可以先看看：https://www.example.com/preview"],
    [hanmeimei, "移动端菜单展开的时候有一点卡。"],
    event(lilei, "system_progress_channel", { old_progress: 45, new_progress: 60 }),
    [lilei, mention("@王五 产品页的文案定稿了吗？我这边就差这一块。", wangwu)],
  ],
  budget: () => [
    [wangwu, "各部门的预算表请在今天下班前交齐。"],
    [lisi, document("产品部预算.csv", "text/csv", "项目,金额\n用户研究,60000\n设计外包,120000\n")],
    [hanmeimei, mention("@王五 研发的服务器费用比去年多两成，主要是备份机房，需要当面说明一下。", wangwu)],
  ],
  contract: () => [
    [hanmeimei, "对方的报价单到了，三年期可以再打九折。"],
    [wangwu, "先按一年签，条款里加上退出机制。"],
    [hanmeimei, recalled("明白，我让法务改一版。")],
  ],
  channelsales: () => [
    [lisi, "杭州、宁波两家代理商已经签约，苏州的下周见面。"],
    [wangwu, "辛苦了！签约的客户记得补充到看板里。"],
  ],
  annualparty: () => [
    [lisi, "年会场地候选：滨江礼堂、城西庄园，大家投个票？"],
    [lilei, "城西庄园！可以烧烤"],
    [wangwu, ":qel_woman_3:"],
  ],
  training: () => [
    [lisi, "今天有四位新同事入职，九点半在二楼培训室集合。"],
    [wangwu, "欢迎欢迎，我十点过去和大家打个招呼。"],
  ],
  mobilecrash: () => [
    [fengsi, "地铁里必现：图片发到一半断网，恢复以后一直转圈。"],
    [lilei, "重试的时候没有重新取上传地址，正在修。"],
  ],
  interviews: () => [[lisi, "本周约到三位客户，访谈提纲我晚点发出来。"]],
  support: () => [
    [wangwu, "先把一线最常见的二十个问题列出来，再谈流程。"],
    [wangwu, document("常见问题.md", "text/markdown", "# 常见问题\n\n1. 如何重置密码\n2. 如何导出报表\n")],
  ],
  dashboard: () => [
    [lilei, `对比数据：\n${table}`],
    [wangwu, "很直观，首页就放这张表。"],
  ],
};

const smallTalk = [
  "我先整理一版，明天上午对一下。",
  "资料已经放到共享目录。",
  "这个时间没问题。",
  "遇到一个小问题，正在确认，有结果了告诉大家。",
  "进展顺利，按计划推进。",
  "好的，收到。",
];

export function seedChats(): void {
  seedCompanyChat();
  const crowded: Record<string, [number, number] | undefined> = {
    mobilechat: [240, 60],
    helpcenter: [140, 25],
  };
  const quiet = ["room6", "room7", "room8", "room9"].map(fixedId);
  [...data.tasks.values()].forEach((task, i) => {
    if (quiet.includes(task.id)) return;
    const channel = data.channels.get(task.id)!;
    const key = task.id.replace(/x+$/, "");
    talk(channel, task.create_at, [creationLine(channel)]);
    const later = (...time: Parameters<typeof at>) => Math.max(task.create_at, at(...time));
    const crowd = crowded[key];
    if (crowd) addSmallTalk(channel, [lilei, hanmeimei, fengsi, lisi], ...crowd);
    else if (dialogues[key]) {
      talk(channel, later(-(i % 5), 9 + (i % 8), (i * 13) % 60), dialogues[key]());
    } else {
      const people = channel.member_ids;
      const said = people.slice(0, i % 3).map((id, j): Line => [id, smallTalk[(i + j) % smallTalk.length]!]);
      talk(channel, later(-2 - (i % 14), 10 + (i % 7), (i * 17) % 60), said);
    }
  });
  talk(channelOf("mobilechat"), at(-14, 16), [
    [hanmeimei, mention("@王五 上线时间定在月底，需要您确认。", wangwu)],
  ]);
  for (const key of ["revenue", "satisfaction", "releases"]) {
    const { id, name, creator_id, participant_ids } = data.objectives.get(fixedId(key))!;
    const operator = personOf(enterprises.a, creator_id);
    const members = participant_ids.map((person) => personOf(enterprises.a, person));
    talk(data.channels.get(id)!, at(-40, 10), [
      [creator_id, { type: "system_create_objective", props: { id, operator, name, members } }],
      [lisi, "每月 5 号更新一次进展。"],
    ]);
  }
  talk(data.channels.get(chats.a)!, at(-3, 15), [
    [
      DefaultUserId,
      {
        type: "custom_invite_success",
        props: {
          user_id: wangwu,
          invite: [{ invite_id: fixedId("invitea"), username: "吴二", invite_name: "吴二" }],
        },
      },
    ],
  ]);
  talk(data.channels.get(chats.b)!, at(-1, 14), [
    [fixedId("designer0"), "欢迎来到远山设计。"],
    [fixedId("designer3"), picture("工作室.png", 3)],
  ]);
  talk(data.channels.get(chats.c)!, at(-1, 8), [[who.zhengsan, "今天的原料已经入库。"]]);
  store();

  for (const key of ["website", "budget"]) readerOf(channelOf(key), wangwu).pinned = true;
  readerOf(channelOf("helpcenter"), wangwu).muted = true;
  markAllReadExcept({
    [chats.a]: 3,
    [chats.b]: 2,
    [fixedId("helpcenter")]: 120,
    [fixedId("mobilechat")]: 64,
    [fixedId("websitebuild")]: 1,
    [fixedId("budget")]: 2,
    [fixedId("mobilecrash")]: 2,
    [fixedId("interviews")]: 1,
  });
}
