/**
 * All data of the service. It is kept in memory only, and starts anew with each process and each reset.
 *
 * Rows are the records as clients receive them. Where a record differs from reader to reader (`ChannelRow`, `PostRow`),
 * the module of its subject has a function that returns the reader's view. To add a new kind of record, add a line to
 * `emptyData`, and its rows in `demo/`.
 */
import { randomBytes, randomUUID } from "node:crypto";

import type { Id, Ms } from "../../src/records/common";
import type { DataMeta } from "../../src/records/definitions";
import type { Channel, FileInfo, Post } from "../../src/records/messaging";
import type { Notice, NoticeSendingItem } from "../../src/records/notices";
import type { ObjectiveInfo, ObjectivePlan } from "../../src/records/objectives";
import type {
  DepartmentView,
  EnterpriseInfo,
  Feedback,
  Image,
  Invite,
  InviteLink,
  Person,
  StaffView,
  User,
} from "../../src/records/organisation";
import type {
  ChannelReport,
  CollaborationEntrance,
  Label,
  MemberWorkHours,
  SavedFilter,
  Step,
  Task,
  TaskTemplate,
  TaskWatch,
} from "../../src/records/tasks";

export interface Account {
  user: User;
  password: string;
  /** The identities at other services that sign this user in. */
  identities: string[];
}

export type InitialStaffValues = Partial<StaffView> & {
  departments?: { department_id: number; role: string }[];
};

interface SmsCode {
  code: string;
  purpose: string;
  at: Ms;
  wrong_tries: number;
}

export interface Session {
  token: string;
  csrf: string;
  user_id: Id;
}

/** The state of a channel for one member. Posts are added to `unread` when they are written, and removed when read. */
export interface Reader {
  unread: Set<number>;
  unreadMentions: Set<number>;
  last_read_id?: number;
  pinned: boolean;
  muted: boolean;
}

export interface ChannelRow extends Pick<
  Channel,
  "id" | "enterprise_id" | "type" | "name" | "member_ids" | "create_at" | "update_at"
> {
  posts: PostRow[];
  readers: Map<Id, Reader>;
}

export interface PostRow extends Omit<Post, "read" | "flagged" | "unread_count"> {
  /** The members of the channel who could see the post when it was written, without its author. */
  receiver_ids: Id[];
  flagged_by: Set<Id>;
  /** When set, only these users see the post. */
  only_for?: Id[];
}

export type NoticeRow = Notice & Required<Pick<Notice, "user_ids" | "repeat_rule">>;

/** The content of a file or picture. Texts and SVG drawings may be strings. */
export interface Bytes {
  mime_type: string;
  content: Buffer | string;
  /** For videos: the picture that is shown before they play, and their size and duration. */
  videoInfo?: { poster: Bytes; width: number; height: number; duration: number };
}

function emptyData() {
  return {
    accounts: new Map<Id, Account>(),
    sessions: new Map<string, Session>(),
    /** By phone, the newest last. */
    codes: new Map<string, SmsCode[]>(),
    /** Client configuration that differs from the defaults. A value that is null is left out. */
    config: {} as Record<string, string | null>,
    enterprises: new Map<Id, EnterpriseInfo>(),
    /** By `memberKey`. Use `staffOf` to read it. */
    staffs: new Map<string, StaffView>(),
    departments: new Map<number, DepartmentView>(),
    invites: new Map<Id, Invite>(),
    /** The initial values of the invited person's staff record, by invitation id. */
    initialStaffValues: new Map<Id, InitialStaffValues>(),
    inviteLinks: new Map<Id, InviteLink>(),
    /** What each member still has to do for the performance reviews, by enterprise id. */
    reviewDuties: new Map<Id, string[]>(),
    feedbacks: [] as Feedback[],
    images: new Map<Id, Image>(),
    /** The files below the image prefix, by path. */
    media: new Map<string, Bytes>(),
    metas: [] as DataMeta[],
    /** Feature tokens, by `memberKey`. */
    authorizations: new Map<string, string[]>(),
    /** Roles in addition to that of the staff record, by `memberKey`. */
    roles: new Map<string, string[]>(),

    channels: new Map<Id, ChannelRow>(),
    posts: new Map<number, PostRow>(),
    files: new Map<number, FileInfo>(),
    fileBytes: new Map<number, Bytes>(),

    tasks: new Map<Id, Task>(),
    objectives: new Map<Id, ObjectiveInfo>(),
    /** By objective, the earliest first. */
    objectivePlans: new Map<Id, ObjectivePlan[]>(),
    /** The children of tasks and objectives in their order, by parent id. */
    children: new Map<Id, Id[]>(),
    /** All tasks that a deletion has removed, by the id of the task that the user deleted. */
    deletedWith: new Map<Id, Id[]>(),
    watches: new Map<Id, TaskWatch[]>(),
    /** What each person finds in the collaboration tab, by `memberKey`. Use `menuFor` to read it. */
    menus: new Map<string, { entrances: CollaborationEntrance[]; filters: SavedFilter[] }>(),
    labels: [] as Label[],
    templates: new Map<number, TaskTemplate>(),
    /** What each person chose last, the latest first. Use `recordLastUsed` to add to it. */
    lastUsed: new Map<string, string[]>(),
    notices: new Map<number, NoticeRow>(),
    sendings: new Map<number, NoticeSendingItem>(),
    steps: new Map<number, Step>(),
    workHours: [] as MemberWorkHours[],
    reports: new Map<number, ChannelReport>(),
    /** The users who have read a report, by its id. */
    reportReaders: new Map<number, Set<Id>>(),
  };
}

export let data = emptyData();

/** Clears everything except the clock and the version counter, because clients may still hold earlier versions. */
export function clearData(): void {
  data = emptyData();
  numbers.clear();
}

// --- Time, versions, ids ---

let last: Ms = 0;

/** The current time, but always later than the last result: events and changed records rely on that. */
export function tick(): Ms {
  last = Math.max(Date.now(), last + 1);
  return last;
}

let version = Date.now() * 1000;

/**
 * Greater than all versions before, also those before a restart. Not a time, because several records can get a version in
 * the same millisecond.
 */
export const nextVersion = () => ++version;

const letters = "abcdefghijklmnopqrstuvwxyz0123456789";

/** Creates a record id. It starts with a letter, so that it is never mistaken for a number. */
export function newId(): Id {
  return Array.from(randomBytes(26), (byte, i) => letters[byte % (i ? 36 : 26)]).join("");
}

/** The id of a demo record: the same at every start and readable in logs. */
export function fixedId(name: string): Id {
  if (!/^[a-z][a-z0-9]{0,25}$/.test(name)) throw new Error(`Cannot make an id from "${name}"`);
  return name.padEnd(26, "x");
}

export const secret = () => randomUUID().replaceAll("-", "");

const numbers = new Map<string, number>();

/** The next number of a counter. Posts, files, departments and so on each have their own counter, which starts at 1. */
export function nextNumber(counter: string): number {
  const next = (numbers.get(counter) ?? 0) + 1;
  numbers.set(counter, next);
  return next;
}

/** Puts a task or objective below another: after the sibling `previousId`, first if that is "", and otherwise last. */
export function placeBelow(parentId: Id, id: Id, previousId?: Id | null): void {
  const others = (data.children.get(parentId) ?? []).filter((child) => child !== id);
  const position = others.indexOf(previousId ?? "") + 1;
  data.children.set(parentId, others.toSpliced(previousId === "" ? 0 : position || others.length, 0, id));
}

// --- Queries that many modules need ---

/** Returns at most `count` items older than `id`, the newest first. An `id` of 0 starts from the newest. */
export const before = <T extends { id: number }>(
  list: readonly T[],
  id: number | string,
  count: number | string,
): T[] =>
  list
    .filter((item) => !Number(id) || item.id < Number(id))
    .reverse()
    .slice(0, Number(count));

export const memberKey = (enterpriseId: Id, userId: Id) => enterpriseId + userId;

export function staffOf(enterpriseId: Id, userId: Id): StaffView | undefined {
  return data.staffs.get(memberKey(enterpriseId, userId));
}

/** The people who work in the enterprise now. */
export function staffsOf(enterpriseId: Id): StaffView[] {
  return [...data.staffs.values()].filter((s) => s.enterprise_id === enterpriseId && !s.delete_at);
}

export function isStaff(enterpriseId: Id, userId: Id): boolean {
  return staffOf(enterpriseId, userId)?.delete_at === 0;
}

/** Oldest first. */
export function enterprisesOf(userId: Id): EnterpriseInfo[] {
  return [...data.enterprises.values()]
    .filter((e) => isStaff(e.id, userId))
    .sort((a, b) => a.create_at - b.create_at);
}

export function personOf(enterpriseId: Id, userId: Id): Person | undefined {
  const staff = staffOf(enterpriseId, userId);
  return staff && { user_id: userId, name: staff.name, nickname: staff.nickname, avatar: staff.avatar };
}

export function accountByPhone(phone: string): Account | undefined {
  return [...data.accounts.values()].find((a) => a.user.phone === phone);
}

/** The company chat of an enterprise. */
export function companyChat(enterpriseId: Id): ChannelRow | undefined {
  return [...data.channels.values()].find((c) => c.enterprise_id === enterpriseId && c.type === "Default");
}
