import { getInviteByIds } from "@/actions/organisation/invites";
import { cancelInvite } from "@/actions/session/account";
import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import type { Dispatch, GetState } from "@/store/types";

import { withdrawInvites } from "./withdrawInvites";

jest.mock("@/actions/organisation/invites");
jest.mock("@/actions/session/account");
jest.mock("@/navigation/alert");
jest.mock("@/navigation/helpers");
beforeEach(() => jest.clearAllMocks());

const answer = (load: unknown, result: object) =>
  jest.mocked(load as () => unknown).mockReturnValue(Promise.resolve(result));
const dispatch = ((action: unknown) => action) as Dispatch;
const press = (...entries: unknown[]) =>
  withdrawInvites("company", entries)(dispatch, (() => ({})) as GetState);
const invite = (id: string, status: string) => ({ id, status, props: { username: `${id}先生` } });

test("a message says so when no invitation can be withdrawn", async () => {
  await press();
  await press(null, { username: "没有邀请" });
  expect(getInviteByIds).not.toHaveBeenCalled();
  answer(getInviteByIds, { data: [invite("a", "Accept"), invite("b", "Cancel")] });
  await press({ invite_id: "a" }, { invite_id: "b" });
  expect(jest.mocked(alert).mock.calls.map(([, message]) => message)).toEqual(
    Array(3).fill("暂无可撤销的邀请!"),
  );
  expect(cancelInvite).not.toHaveBeenCalled();
});

test("only unanswered invitations are withdrawn", async () => {
  answer(getInviteByIds, { data: [invite("a", "Init"), invite("b", "Accept"), invite("c", "Init")] });
  await press({ invite_id: "a" }, { invite_id: "b" }, { invite_id: "c" });
  const [, message, buttons] = jest.mocked(alert).mock.calls[0]!;
  expect(message).toBe("你将取消 a先生, c先生 的加入邀请!");
  answer(cancelInvite, { data: true });
  buttons![1]!.onPress!();
  await null;
  expect(cancelInvite).toHaveBeenCalledWith(["a", "c"]);
  expect(showOperateResult).toHaveBeenCalledWith(true, "撤销成功");
});
