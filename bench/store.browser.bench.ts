// What it costs to serialize the stored state after one change, against JSON.stringify.
import type { Channel } from "@/records/messaging";
import type { StaffView } from "@/records/organisation";
import type { Task } from "@/records/tasks";
import type { RootState } from "@/store/rootReducer";
import { documentToText, toDocument } from "@/store/storedDocument";

const textId = (kind: string, i: number) => `${i}`.padStart(26, kind);
const byId = <T>(length: number, kind: string, make: (id: string, i: number) => T) =>
  Object.fromEntries(Array.from({ length }, (_, i) => [textId(kind, i), make(textId(kind, i), i)]));

const enterprise_id = textId("e", 1);
const people = Array.from({ length: 8 }, (_, i) => textId("s", i));

const channels = byId(5000, "c", (id, i) => ({
  id,
  enterprise_id,
  type: "Task",
  name: `第 ${i} 季度销售目标跟进`,
  member_ids: people,
  pinned: false,
  notify_props: { disturbing: true },
  last_post_id: i,
  status: "InProgress",
  create_at: i,
  update_at: i,
})) as Record<string, Channel>;

const tasks = byId(5000, "t", (id, i) => ({
  id,
  enterprise_id,
  name: `第 ${i} 项：整理客户名单`,
  purpose: "先联系去年的客户，再扩大到相邻城市",
  module: "Tasks",
  type: "Task",
  status: "InProgress",
  status_ex: "",
  priority: 2,
  progress: 40,
  begin_at: i,
  end_at: i,
  create_at: i,
  update_at: i,
  creator_id: people[0],
  admin_ids: people.slice(0, 1),
  participant_ids: people,
  leaf: true,
  props: { goal: 100, goal_unit: "家", goal_value: 40 },
  last_post_id: i,
})) as Record<string, Task>;

const staffs = byId(2000, "s", (id, i) => ({
  id: i,
  staff_id: i,
  user_id: id,
  enterprise_id,
  name: `王小明${i}`,
  nickname: "小明",
  avatar: { id, small: `images/${id}_small.png`, large: `images/${id}_large.png` },
  sex: "Male",
  phone: "13800000000",
  email: `${i}@example.com`,
  duty: "销售经理",
  props: {},
  role: "Member",
  delete_at: 0,
})) as unknown as Record<string, StaffView>;

const state = {
  app: { version: "1.0.0" },
  entities: {
    channels: { channels },
    tasks: { tasks },
    staffs: { profiles: { [enterprise_id]: staffs } },
    typing: {},
    emojis: { customEmoji: {} },
  },
  errors: [],
  views: { channel: { drafts: {} }, login: {}, objective: {} },
  websocket: {},
} as unknown as RootState;

const changeDraft = (i: number) => ({
  ...state,
  views: {
    ...state.views,
    channel: {
      ...state.views.channel,
      drafts: { c: { message: `你好 ${i}`, mentionIds: new Set(people), membersMap: {} } },
    },
  },
});
const changeTask = (i: number) => {
  const id = textId("t", i);
  const changed = { ...tasks, [id]: { ...tasks[id]!, progress: i } };
  return { ...state, entities: { ...state.entities, tasks: { ...state.entities.tasks, tasks: changed } } };
};

type MakeText = (state: RootState) => string;

const serialize: MakeText = (present) => documentToText(toDocument(present));
const stringify: MakeText = (present) => JSON.stringify(present);

function median(run: (i: number) => () => unknown, samples: number) {
  const times = Array.from({ length: samples }, (_, i) => {
    const step = run(i);
    const start = performance.now();
    step();
    return performance.now() - start;
  });
  return times.sort((a, b) => a - b)[samples >> 1]!;
}

function compare(name: string, prepare: (i: number) => RootState, samples = 51) {
  const measure = (makeText: MakeText) =>
    median((i) => {
      const present = prepare(i);
      return () => {
        const text = makeText(present);
        // The engine joins concatenated strings only when the result is first read, as a storage does.
        text.charCodeAt(text.length - 1);
      };
    }, samples);
  const duration = measure(serialize);
  const baseline = measure(stringify);
  console.log(
    `with ${name}: ${duration.toFixed(1)} ms, ${(duration / baseline).toFixed(3)} times as long as JSON.stringify (${baseline.toFixed(1)} ms)`,
  );
}

const { length } = serialize(state);
console.log(`Making the stored text of the state, ${(length / 1e6).toFixed(1)} million characters`);
compare("one changed draft", changeDraft);
compare("one changed task", changeTask);
compare("everything new", () => structuredClone(state), 9);
