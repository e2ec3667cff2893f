import { loadPostChannelList, loadPostSummaryList } from "@/actions/messaging/channels";
import { getFilesInChannel } from "@/actions/messaging/files/channelFiles";
import { flaggedPost } from "@/actions/messaging/postChanges";
import { loadFlaggedPosts } from "@/actions/messaging/postPages";
import { loadDepartmentChildren, loadSingleDepartment } from "@/actions/organisation/departments";
import { loadRunningNotices } from "@/actions/work/noticeLists";
import { createNotices, modifyNotice } from "@/actions/work/notices";
import { loadObjectiveByYear, loadObjectiveChildren, loadObjectiveTree } from "@/actions/work/objectives";
import { loadChannelReportList, loadChannelReportListInOverview } from "@/actions/work/reports";
import { createStep, loadChecklist, updateStepContent } from "@/actions/work/steps";
import { addParentTasks } from "@/actions/work/taskChanges";
import { loadCalendarTaskList } from "@/actions/work/taskListPages";
import { loadTaskPathsIfNeed, loadTaskTree } from "@/actions/work/tasks";
import { loadTaskWatches } from "@/actions/work/taskWatches";
import { loadTaskMemberWorkHours } from "@/actions/work/workHours";
import type { Result } from "@/common/result";
import { HOUR } from "@/constants/general";
import type { Id } from "@/records/common";
import type { Post } from "@/records/messaging";
import type { Notice } from "@/records/notices";
import type { Task } from "@/records/tasks";
import { getChannel, getPostChannelIds, getPostSummaryById } from "@/store/channels/selectors";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import type { AppStore, RootState, Thunk } from "@/store/types";
import { connectToEvents, until, wait } from "@/testing/connectToEvents";

import { loadWantedRecords } from "./loadWantedRecords";
import { close } from "./socket";
import { fixedId, newId } from "../../service/core/data";
import { addPost } from "../../service/core/posts";
import { who } from "../../service/demo/people";
import { createChannel } from "../../service/routes/messaging/channels";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

const [company, revenue, website, build, motion, mobile] = [
  "shilikeji",
  "revenue",
  "website",
  "websitebuild",
  "websitemotion",
  "mobile",
].map(fixedId) as [Id, Id, Id, Id, Id, Id];

let service: Awaited<ReturnType<typeof connectToEvents>>;
beforeAll(async () => (service = await connectToEvents()));
afterAll(() => service.close());

type Ask = Awaited<ReturnType<typeof service.signInOnOtherDevice>>;
type Load = Thunk<Promise<Result<unknown>>>;

interface Case {
  list: Load;
  look: (entities: RootState["entities"]) => unknown;
  /** The user's own change whose response is delayed. When omitted, the response to `list` is delayed. */
  change?: (post: Post) => Load;
  path: string;
  /** What the user does on another device in the meantime. */
  happen: (ask: Ask, post: Post) => Promise<unknown>;
}

const now = Date.now();
const report = { content: "途中写的进展汇报", risk: "", risk_plan: "", for_help: "", mention_ids: [] };
const makeReminder = (name: string) => ({
  enterprise_id: company,
  channel_id: website,
  name,
  comment: "",
  receivers: [{ range_type: "staff" as const, range_id: who.wangwu }],
  next_at: now + HOUR,
  repeat_rule: { type: "" as const },
  version: 2 as const,
});

const reminders: Pick<Case, "list" | "look"> = {
  list: loadRunningNotices(website),
  look: ({ notices }) => notices.noticeIdsInChannel[website]?.map((id) => notices.notices[id]?.name),
};
const checklist: Pick<Case, "list" | "look"> = {
  list: loadChecklist(website),
  look: ({ steps }) => steps.orderedStepIdsMap[website]?.map((id) => steps.stepMap[id]?.content),
};
const importantPosts: Pick<Case, "list" | "look"> = {
  list: loadFlaggedPosts(website),
  look: ({ posts }) => posts.flaggedIdsInChannel[website],
};

const year = new Date(now).getFullYear();
const objectives: Pick<Case, "list" | "look"> = {
  list: loadObjectiveByYear(year),
  look({ channels, objectives: { objectives, objectiveIdsInYear } }) {
    const draw = (id: Id): unknown => [objectives[id], channels.relations[id]?.map(draw)];
    return objectiveIdsInYear[year]?.map(draw);
  },
};

async function changeObjectives(ask: Ask) {
  const make = (name: string, ...parent_ids: Id[]) => {
    const objective = { name, enterprise_id: company, begin_at: now, end_at: now + 1 };
    return ask<{ id: Id }>("POST /objectives", { objective, admin_member_id: who.wangwu, parent_ids });
  };
  await make("新的根目标");
  const { id } = await make("新的子目标", revenue);
  await make("再下一层", id);
  await ask(`PUT /objectives/${revenue}/patch`, { name: "改过的目标" });
  await ask(`DELETE /objectives/${fixedId("complaints")}`);
}

const cases: Record<string, Case> = {
  conversations: {
    list: loadPostChannelList(),
    look: ({ channels: { postedChannelIds: ids, channels } }) =>
      ids?.slice(0, 20).map((id) => [id, channels[id]?.pinned]),
    path: `/enterprises/${company}/real/channels/*/*`,
    async happen(ask) {
      const { id } = await ask<Task>("POST /tasks/create", { task: { name: "新对话" }, parent_ids: [] });
      await ask(`POST /channels/${id}/posts`, { message: "开始" });
      await ask(`PUT /channels/${mobile}/pinned`);
      await ask(`PUT /channels/${fixedId("room1")}/pinned`);
    },
  },
  "a month of the calendar": {
    list: loadCalendarTaskList(now),
    look: ({ tasks }) => Object.values(tasks.criteriaTaskLists).map((list) => new Set(list?.ids)),
    path: `/enterprises/${company}/tasks/list`,
    happen(ask) {
      const task = { name: "今天的任务", admin_ids: [who.wangwu], begin_at: now, end_at: now + HOUR };
      return ask("POST /tasks/create", { task, parent_ids: [] });
    },
  },
  reminders: {
    ...reminders,
    path: `/channels/${website}/notices/**`,
    async happen(ask) {
      await ask("DELETE /notices/2");
      await ask("PUT /notices/3", makeReminder("改过的提醒"));
    },
  },
  "a reminder just set": {
    ...reminders,
    change: () => createNotices(website, makeReminder("误设的提醒")),
    path: "/notices",
    async happen(ask) {
      const [made] = await ask<[Notice]>(`GET /channels/${website}/notices/0/before/1`);
      await ask(`DELETE /notices/${made.id}`);
    },
  },
  "a reminder just changed": {
    ...reminders,
    change: () => modifyNotice(2, makeReminder("旧")),
    path: "/notices/2",
    happen: (ask) => ask("PUT /notices/2", makeReminder("新")),
  },
  "a checklist": {
    ...checklist,
    path: `/channels/${website}/steps/**`,
    async happen(ask) {
      await ask("PUT /steps/1", { content: "改过的步骤" });
      await ask("DELETE /steps/2");
    },
  },
  "a step just added": {
    ...checklist,
    change: () => createStep(website, "误加的步骤"),
    path: `/channels/${website}/steps`,
    async happen(ask) {
      const made = (await ask<{ id: number }[]>(`GET /channels/${website}/steps/0/after/50`)).at(-1)!;
      await ask(`DELETE /steps/${made.id}`);
    },
  },
  "a step just changed": {
    ...checklist,
    change: () => updateStepContent(1, "旧"),
    path: "/steps/1",
    happen: (ask) => ask("PUT /steps/1", { content: "新" }),
  },
  "all progress reports, while the connection is lost": {
    list: loadChannelReportListInOverview(0),
    look: ({ channelReports }) => new Set(channelReports.channelReportIdsInOverview),
    path: `/enterprises/${company}/reports/**`,
    happen: (ask) => service.whileOffline(() => ask(`POST /channels/${website}/reports`, report)),
  },
  "a task's progress reports": {
    list: loadChannelReportList(website, 0, 50),
    look: ({ channelReports }) => channelReports.orderedChannelReportIds[website],
    path: `/channels/${website}/reports/**`,
    happen: (ask) => ask(`POST /channels/${website}/reports`, report),
  },
  "watched tasks": {
    list: loadTaskWatches(),
    look: ({ tasks }) => tasks.taskWatchesMap,
    path: "/watches/My",
    happen: (ask) => ask(`PUT /tasks/${website}/watch/My`),
  },
  "a year's objectives": {
    ...objectives,
    path: `/enterprises/${company}/objectives/tree/**`,
    happen: changeObjectives,
  },
  "an objective with its descendants": {
    ...objectives,
    change: () => loadObjectiveTree(revenue),
    path: `/objectives/${revenue}/tree`,
    happen: changeObjectives,
  },
  "the children of an objective": {
    ...objectives,
    change: () => loadObjectiveChildren(revenue),
    path: `/objectives/${revenue}/children`,
    happen: changeObjectives,
  },
  "a department that a new colleague joins": {
    list: loadSingleDepartment(1),
    look: ({ departments }) => departments.departments[1]?.member_ids,
    change: () => loadSingleDepartment(1),
    path: `/enterprises/${company}/departments/1`,
    async happen() {
      const invited = await service.signInOnOtherDevice("13800000006");
      await invited(`PUT /invites/${fixedId("invitea")}/accepted`);
    },
  },
  departments: {
    list: loadDepartmentChildren(1),
    look: ({ departments }) => departments.departmentToChildrenMappings[1],
    path: `/enterprises/${company}/departments/1/children`,
    happen: (ask) =>
      ask("POST /departments", { enterprise_id: company, name: "新部门", parent_id: 1, member_ids: [] }),
  },
  "important messages": {
    ...importantPosts,
    path: `/channels/${website}/posts/flagged/**`,
    happen: (ask, post) => ask(`PUT /posts/${post.id}/flagged`),
  },
  "a message just marked as important": {
    ...importantPosts,
    change: (post) => flaggedPost(website, post.id),
    path: "/posts/*/flagged",
    happen: (ask, post) => ask(`DELETE /posts/${post.id}/flagged`),
  },
  files: {
    list: getFilesInChannel(website, 0, 50),
    look: ({ files }) => files.fileIdsInChannel[website]?.map((id) => files.files[id]?.name),
    path: `/channels/${website}/files/**`,
    async happen(ask, post) {
      await ask(`POST /files/${post.file!.id}/rename`, { name: "改过名.webm" });
    },
  },
  "work hours": {
    list: loadTaskMemberWorkHours(website),
    look: ({ tasks }) => tasks.taskWorkHoursIds[website]?.map((id) => tasks.workHours[id]),
    path: `/channels/${website}/work_hours`,
    async happen(ask) {
      await ask(`POST /channels/${website}/work_hours`, [{ id: 1, work_hours: 50 }]);
      await ask(`DELETE /channels/${website}/work_hours`, [2]);
    },
  },
  "a tree of tasks": {
    list: loadTaskTree(website),
    look: ({ channels }) => channels.relations[build],
    path: `/tasks/${website}/tree`,
    happen: (ask) => ask(`DELETE /tasks/${motion}/parents`, { parent_ids: [build] }),
  },
  "a parent just added to a task": {
    list: loadTaskTree(mobile),
    look: ({ channels }) => channels.relations[mobile],
    change: () => addParentTasks(motion, [mobile]),
    path: `/tasks/${motion}/parents`,
    happen: (ask) => ask(`DELETE /tasks/${motion}/parents`, { parent_ids: [mobile] }),
  },
  "the path of a task": {
    list: loadTaskPathsIfNeed([motion]),
    look: ({ tasks }) => tasks.paths[motion],
    path: "/tasks/path",
    happen: (ask) => ask(`POST /tasks/${motion}/parents`, { parent_ids: [mobile] }),
  },
};

async function connectStore() {
  await service.dev("POST /reset", { seed: "demo" });
  const store = await service.signIn("13800000001");
  await service.follow(store);
  return { store, otherDevice: await service.signInOnOtherDevice("13800000001") };
}

/** Holds the response back until the events caused by `causeEvents` have arrived. */
async function loadDuringEvents(
  store: AppStore,
  path: string,
  load: Load,
  causeEvents: () => Promise<unknown>,
) {
  await service.dev("DELETE /requests");
  await service.dev("POST /rules", { path, hold: "answer" });
  const answer = store.dispatch(load);
  await service.waitForRequests(path);
  await causeEvents();
  await service.waitForEvents(store);
  await service.dev("POST /rules/answer/release");
  expect(await answer).not.toHaveProperty("error");
}

test.each(Object.entries(cases))(
  "a late response does not undo newer events: %s",
  async (_name, { list, look, change, path, happen }) => {
    const { store, otherDevice } = await connectStore();
    const [post] = await otherDevice<[Post]>(`GET /channels/${website}/posts/0/before/1`);
    if (change) await store.dispatch(list);
    await loadDuringEvents(store, path, change?.(post) ?? list, () => happen(otherDevice, post));
    await service.waitForResponses(store);
    store.dispatch(close());

    const fresh = await service.signIn("13800000001");
    await fresh.dispatch(list);
    const expected = look(fresh.getState().entities);
    expect(expected).toBeTruthy();
    expect(look(store.getState().entities)).toEqual(expected);
  },
);

test("a late response does not repeat events over data loaded since", async () => {
  const { store, otherDevice } = await connectStore();
  const loadPath = loadTaskPathsIfNeed([motion]);
  const getPaths = () => store.getState().entities.tasks.paths;
  await store.dispatch(loadPath);
  let loaded;
  await loadDuringEvents(store, "/watches/My", loadTaskWatches(), async () => {
    await otherDevice(`POST /tasks/${motion}/parents`, { parent_ids: [mobile] });
    await until(() => !getPaths()[motion]);
    await store.dispatch(loadPath);
    loaded = getPaths();
  });
  store.dispatch(close());
  expect(getPaths()).toBe(loaded);
});

test("a late response does not remove what was deleted and restored in the meantime", async () => {
  const { store, otherDevice } = await connectStore();
  const id = fixedId("newyearplan");
  const load = loadPostSummaryList([id]);
  const getSummary = () => getPostSummaryById(store.getState(), id);
  await store.dispatch(load);
  const path = `/enterprises/${company}/channels/posts/summaries`;
  await service.dev("POST /rules", { path, delay_ms: 500 });
  const late = store.dispatch(load);
  await service.waitForRequests(path, 2);
  await otherDevice(`DELETE /tasks/${id}`);
  await until(() => !getSummary());
  await otherDevice(`PUT /tasks/${id}/restore`);
  await store.dispatch(load);
  await late;
  store.dispatch(close());
  expect(getSummary()).toBeTruthy();
});

test.each(["deleted", "left"])("a channel that is %s while it loads does not appear", async (end) => {
  const { store, otherDevice } = await connectStore();
  await store.dispatch(loadPostChannelList());
  const colleague = await service.signInOnOtherDevice("13800000002");
  const task = { name: "只为一会儿", participant_ids: [who.wangwu] };
  const path = `/enterprises/${company}/real/channels`;
  await service.dev("POST /rules", { method: "POST", path, hold: "answer" });
  const { id } = await colleague<Task>("POST /tasks/create", { task, parent_ids: [] });
  await service.waitForRequests(path);
  if (end === "deleted") await colleague(`DELETE /tasks/${id}`);
  else await otherDevice(`DELETE /channels/${id}/members`, [who.wangwu]);
  await service.waitForEvents(store);
  await service.dev("POST /rules/answer/release");
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(store.getState().entities.channels.postedChannelIds).not.toContain(id);
});

/** A colleague writes the first message of a new conversation. */
async function receiveFirstPost({ getState }: AppStore) {
  const member_ids = [who.wangwu, who.lisi];
  const channel = createChannel({
    id: newId(),
    enterprise_id: company,
    type: "Task",
    name: "新的",
    member_ids,
  });
  addPost(channel, { user_id: who.lisi, type: "custom_generic", message: "在吗" });
  await until(() => getPostSummaryById(getState(), channel.id));
  return channel.id;
}

test("a hanging or refused request for new conversations does not hold back the others", async () => {
  const { store } = await connectStore();
  const rule = { method: "POST", path: `/enterprises/${company}/real/channels` };
  await service.dev("POST /rules", { ...rule, hold: "answer" });
  await service.dev("POST /rules", { ...rule, status: 403 });
  const ids = [await receiveFirstPost(store), await receiveFirstPost(store), await receiveFirstPost(store)];
  const isStored = (id: Id) => getChannel(store.getState(), id);
  await until(() => ids.slice(1).every(isStored));
  expect(isStored(ids[0]!)).toBeUndefined();
  await service.dev("POST /rules/answer/release");
  await until(() => ids.every(isStored));
  store.dispatch(close());
});

test("what waits for a request is not requested from the next enterprise", async () => {
  const { store } = await connectStore();
  const next = fixedId("yuanshansheji");
  await service.dev("POST /rules", { method: "POST", path: "/enterprises/**", hold: "answer", times: 2 });
  for (const id of [website, mobile]) store.dispatch(loadWantedRecords({ postSummaryChannelIds: [id] }));
  await receiveFirstPost(store);
  await receiveFirstPost(store);
  store.dispatch(checkoutEnterprise(next));
  await wait(200);
  store.dispatch(close());
  expect(await service.dev(`GET /requests?path=/enterprises/${next}/**`)).toEqual([]);
});

test("a failed request for a conversation is not repeated in the next enterprise", async () => {
  const { store } = await connectStore();
  const next = fixedId("yuanshansheji");
  const path = `/enterprises/${company}/real/channels`;
  await service.dev("POST /rules", { method: "POST", path, status: 500, times: 2 });
  await receiveFirstPost(store);
  await service.waitForRequests(path, 2);
  await wait(20);
  store.dispatch(checkoutEnterprise(next));
  await wait(200);
  store.dispatch(close());
  expect(await service.dev(`GET /requests?path=/enterprises/${next}/real/channels`)).toEqual([]);
});

test("a conversation pinned on another device appears, even if it is loaded without its last post id", async () => {
  const { store, otherDevice } = await connectStore();
  await store.dispatch(loadPostChannelList(5));
  const path = `/enterprises/${company}/real/channels`;
  const [channel] = await otherDevice<[object]>(`POST ${path}`, [motion]);
  const body = [{ ...channel, pinned: true, last_post_id: undefined }];
  await service.dev("POST /rules", { method: "POST", path, body });
  await otherDevice(`PUT /channels/${motion}/pinned`);
  await service.waitForResponses(store);
  store.dispatch(close());
  expect(getPostChannelIds(store.getState())).toContain(motion);
});

test.each(["before", "after"])(
  "a page of channels skips none when a deletion event arrives %s it",
  async (order) => {
    const { store, otherDevice } = await connectStore();
    const look = (from: AppStore) => from.getState().entities.channels.postedChannelIds?.slice(0, 20);
    await store.dispatch(loadPostChannelList());
    const gone = fixedId("newyearplan");
    const path = `/enterprises/${company}/real/channels/*/*`;
    await service.dev(
      "POST /rules",
      order === "before" ? { path, delay_ms: 500 } : { event: "*", delay_ms: 500 },
    );
    const deletion = () => otherDevice(`DELETE /tasks/${gone}`);
    if (order === "after") await deletion();
    const answer = store.dispatch(loadPostChannelList());
    await service.waitForRequests(path);
    if (order === "before") await deletion();
    await answer;
    await until(() => !look(store)!.includes(gone));
    store.dispatch(close());

    const fresh = await service.signIn("13800000001");
    await fresh.dispatch(loadPostChannelList());
    expect(look(store)).toEqual(look(fresh));
  },
);
