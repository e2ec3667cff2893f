/**
 * All data of the service. It lives in memory only and starts anew with each process and each reset.
 *
 * Rows are the records that go over the wire, save what differs from reader to reader (`ChannelRow`, `PostRow`):
 * those get a view function in their family. A new kind of record gets a line in `emptyData` and its rows from
 * `demo/`.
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
  /** Outside identities that sign this user in. */
  identities: string[];
}

export type StaffStart = Partial<StaffView> & { departments?: { department_id: number; role: string }[] };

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

/** What one member did with one channel. Posts go in when they are written, out when they are read. */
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
  /** Who could see it when it was written, its author left out. */
  receiver_ids: Id[];
  flagged_by: Set<Id>;
  /** Nobody else sees it. */
  only_for?: Id[];
}

export type NoticeRow = Notice & Required<Pick<Notice, "user_ids" | "repeat_rule">>;

/** Bytes of an upload, or a picture that is drawn when it is asked for. */
export interface Bytes {
  mime_type: string;
  content: Buffer | string;
  /** What a video looks like before it plays, and its measures. */
  film?: { still: Bytes; width: number; height: number; duration: number };
}

function emptyData() {
  return {
    accounts: new Map<Id, Account>(),
    sessions: new Map<string, Session>(),
    /** By phone, the newest last. */
    codes: new Map<string, SmsCode[]>(),
    /** Client configuration that differs from the usual; null leaves a value out. */
    config: {} as Record<string, string | null>,
    enterprises: new Map<Id, EnterpriseInfo>(),
    /** Key: enterprise id and user id in one text. Ask `staffOf`. */
    staffs: new Map<string, StaffView>(),
    departments: new Map<number, DepartmentView>(),
    invites: new Map<Id, Invite>(),
    /** What the invited person's staff record starts with, by invitation id. */
    inviteStarts: new Map<Id, StaffStart>(),
    inviteLinks: new Map<Id, InviteLink>(),
    /** What the performance reviews of an enterprise still want of each of its people. */
    reviewDuties: new Map<Id, string[]>(),
    feedbacks: [] as Feedback[],
    images: new Map<Id, Image>(),
    /** Bytes below the image prefix, by path. */
    media: new Map<string, Bytes>(),
    metas: [] as DataMeta[],
    /** Feature tokens, by enterprise id and user id in one text. */
    authorizations: new Map<string, string[]>(),
    /** Roles beside that of the staff record, same key. */
    roles: new Map<string, string[]>(),

    channels: new Map<Id, ChannelRow>(),
    posts: new Map<number, PostRow>(),
    files: new Map<number, FileInfo>(),
    fileBytes: new Map<number, Bytes>(),

    tasks: new Map<Id, Task>(),
    objectives: new Map<Id, ObjectiveInfo>(),
    /** By objective, the earliest first. */
    objectivePlans: new Map<Id, ObjectivePlan[]>(),
    /** Tasks and objectives: children in their order, by parent id. */
    children: new Map<Id, Id[]>(),
    /** What a deletion took along, by the task that was deleted. */
    deletedWith: new Map<Id, Id[]>(),
    watches: new Map<Id, TaskWatch[]>(),
    /** What each person finds in the collaboration tab, by enterprise id and user id. Ask `offersFor`. */
    offers: new Map<string, { entrances: CollaborationEntrance[]; filters: SavedFilter[] }>(),
    labels: [] as Label[],
    templates: new Map<number, TaskTemplate>(),
    /** What each person chose last, the latest first. Ask `noteUse`. */
    lastUsed: new Map<string, string[]>(),
    notices: new Map<number, NoticeRow>(),
    sendings: new Map<number, NoticeSendingItem>(),
    steps: new Map<number, Step>(),
    workHours: [] as MemberWorkHours[],
    reports: new Map<number, ChannelReport>(),
    /** Who has read a report, by its id. */
    reportReaders: new Map<number, Set<Id>>(),
  };
}

export let data = emptyData();

/** Forgets everything but the clock and the counters of versions: clients may hold older ones. */
export function clearData(): void {
  data = emptyData();
  numbers.clear();
}

// --- Time, versions, ids ---

let last: Ms = 0;

/** The present time, later than any this function gave before: events, versions and changed records need it so. */
export function tick(): Ms {
  last = Math.max(Date.now(), last + 1);
  return last;
}

let version = Date.now() * 1000;

/** Later than any before, also those from before a restart. It is no time: each summary takes several at once. */
export const nextVersion = () => ++version;

const letters = "abcdefghijklmnopqrstuvwxyz0123456789";

/** A new record id. It starts with a letter, so that it is never taken for a number. */
export function newId(): Id {
  return Array.from(randomBytes(26), (byte, i) => letters[byte % (i ? 36 : 26)]).join("");
}

/** The id of a demo record: the same at every start and readable in logs. */
export function fixedId(name: string): Id {
  if (!/^[a-z][a-z0-9]{0,25}$/.test(name)) throw new Error(`no id can be made of "${name}"`);
  return name.padEnd(26, "x");
}

export const secret = () => randomUUID().replaceAll("-", "");

const numbers = new Map<string, number>();

/** The next number of a counter: posts, files, departments … each count for themselves, from 1. */
export function nextNumber(counter: string): number {
  const next = (numbers.get(counter) ?? 0) + 1;
  numbers.set(counter, next);
  return next;
}

/** Puts a task or objective below another: behind the sibling `previousId`, first for "", else last. */
export function placeBelow(parentId: Id, id: Id, previousId?: Id | null): void {
  const others = (data.children.get(parentId) ?? []).filter((child) => child !== id);
  const behind = others.indexOf(previousId ?? "") + 1;
  data.children.set(parentId, others.toSpliced(previousId === "" ? 0 : behind || others.length, 0, id));
}

// --- Questions that many families ask ---

/** At most `count` of those older than `id`, the newest first; 0 starts from the newest. */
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
