export interface ReleaseNote {
  version: string;
  time: string;
  data: { title: string; contents: string[] }[];
}

/** The newest first. */
export const ReleaseNotes: ReleaseNote[] = [
  {
    version: "1.0.0",
    time: "2026年12月21日",
    data: [
      { title: "目标", contents: ["目标逐级拆解到任务，进度自动汇总", "支持用公式计算当前值"] },
      { title: "任务", contents: ["新增甘特图，计划与进度一目了然", "新增任务模板库，常用流程一键复用"] },
      { title: "消息", contents: ["支持合并转发", "可查看消息的已读成员"] },
      { title: "绩效", contents: ["绩效待办在底部导航中提示"] },
      { title: "优化列表的流畅度，修复已知问题", contents: [] },
    ],
  },
  {
    version: "0.9.0",
    time: "2026年10月12日",
    data: [
      { title: "任务协作", contents: ["创建任务并指派给同事", "检查项、进展汇报与工时记录"] },
      { title: "年度目标", contents: ["按年查看公司、部门与个人目标"] },
      { title: "即时消息", contents: ["文字、图片、视频与文件", "围绕任务和目标直接沟通"] },
      { title: "提醒", contents: ["按时间与周期提醒自己和同事"] },
      { title: "组织管理", contents: ["部门与成员管理", "邀请同事加入团队"] },
      { title: "统计", contents: ["按成员与状态查看任务分布"] },
    ],
  },
];
