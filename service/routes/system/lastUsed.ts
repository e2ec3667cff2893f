/** What a person chose last, so that the client can offer it first the next time. */
import type { Id } from "../../../src/records/common";
import { assertStaff } from "../../core/access";
import { data, memberKey } from "../../core/data";
import { route } from "../../core/http";

/** Names of task types, or users who were added to a channel. */
type Kind = "TaskType" | "ChannelMember";

const keyOf = (enterpriseId: Id, userId: Id, kind: string) => memberKey(enterpriseId, userId) + kind;

export function recordLastUsed(enterpriseId: Id, userId: Id, kind: Kind, values: string[]): void {
  const key = keyOf(enterpriseId, userId, kind);
  data.lastUsed.set(key, [...new Set([...values, ...(data.lastUsed.get(key) ?? [])])]);
}

route("GET /enterprises/:e/lru/:kind/:n", ({ userId, params: { e, kind, n } }) => {
  assertStaff(e, userId);
  return (data.lastUsed.get(keyOf(e, userId, kind)) ?? []).slice(0, Number(n));
});
