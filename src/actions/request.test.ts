import type { Action } from "@/store/action";
import type { Dispatch, RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import {
  changeParticipants,
  runInOrder,
  latestOnly,
  once,
  removal,
  retryIfUnanswered,
  request,
} from "./request";

let session: { user: string; enterprise: string; visit: number };
let dispatched: Action[];

const getState = () =>
  ({
    entities: {
      users: { currentUserId: session.user },
      enterprise: { currentEnterpriseId: session.enterprise, visit: session.visit },
    },
  }) as RootState;

const dispatch = ((action: Thunk<unknown> | Action) =>
  typeof action === "function" ? action(dispatch, getState) : dispatched.push(action)) as Dispatch;

beforeEach(() => {
  session = { user: "u", enterprise: "a", visit: 1 };
  dispatched = [];
});
afterEach(() => jest.useRealTimers());

const store: Action = { type: "@@INIT" };

test.each([
  ["stays", {}, { data: "reply" }, 1],
  ["switches", { enterprise: "b" }, { error: expect.any(Error) }, 0],
  ["enters the same company again", { visit: 2 }, { error: expect.any(Error) }, 0],
  ["signs out", { user: "", enterprise: "" }, { error: expect.any(Error) }, 0],
])(
  "a response is kept only for the enterprise visit that asked for it: the user %s",
  async (_case, move, result, stored) => {
    const load = request(async (guardedDispatch) => {
      await Promise.resolve();
      guardedDispatch(store);
      return "reply";
    });
    const pending = dispatch(load);
    Object.assign(session, move);
    expect(await pending).toEqual(result);
    expect(dispatched).toHaveLength(stored);
  },
);

test("a failure after an enterprise switch is marked as outdated", async () => {
  const fail = () => Promise.reject(new Error("refused"));
  const early = await dispatch(request(fail));
  const pending = dispatch(request(fail));
  session.visit = 2;
  expect([early, await pending]).toMatchObject([
    { error: { message: "refused" } },
    { error: { isOutdated: true } },
  ]);
  expect(early.error).not.toHaveProperty("isOutdated");
});

test("after an enterprise switch, only requests that belong to the user succeed", async () => {
  const ask = async () => "reply";
  const pending = [dispatch(request(ask)), dispatch(request(ask, getCurrentUserId))];
  session.enterprise = "b";
  expect(await Promise.all(pending)).toEqual([{ error: expect.any(Error) }, { data: "reply" }]);
});

test("requests with the same key share one response within an enterprise", async () => {
  const send = jest.fn(async () => session.enterprise);
  const ask = () => dispatch(once("key", request(send)));
  const [first, second] = [ask(), ask()];
  expect(second).toBe(first);
  session.enterprise = "b";
  expect(await ask()).toEqual({ data: "b" });
  await first;
  await ask();
  expect(send).toHaveBeenCalledTimes(3);
});

test("changes of one record are sent one after another, and none after a change of user", async () => {
  const sent: string[] = [];
  const answers: (() => void)[] = [];
  const change = (record: string, text: string) => {
    const send = () => {
      sent.push(text);
      return new Promise<string>((resolve) => answers.push(() => resolve(text)));
    };
    return dispatch(runInOrder(record, request(send)));
  };
  const [slow, next] = [change("a", "1"), change("a", "2"), change("b", "3")];
  expect(sent).toEqual(["1", "3"]);
  answers[0]!();
  await slow;
  await new Promise(setImmediate);
  expect(sent).toEqual(["1", "3", "2"]);

  const late = change("a", "4");
  session.user = "other";
  answers[2]!();
  expect(await Promise.all([next, late])).toMatchObject([
    { error: { isOutdated: true } },
    { error: { isOutdated: true } },
  ]);
  expect(sent).toHaveLength(3);
});

test("a change without a response holds up the next one only until the timeout", async () => {
  jest.useFakeTimers();
  const sent: string[] = [];
  const change = (text: string) => {
    const send = () => {
      sent.push(text);
      return new Promise<void>(() => {});
    };
    void dispatch(runInOrder("c", request(send), 20));
  };
  for (const text of ["1", "2", "3"]) change(text);
  await jest.advanceTimersByTimeAsync(30);
  expect(sent).toEqual(["1", "2"]);
  await jest.advanceTimersByTimeAsync(20);
  expect(sent).toEqual(["1", "2", "3"]);
});

test.each([
  ["lost", {}, 2],
  ["a refusal", { status_code: 500 }, 1],
])("a change is sent again only if its response was lost (response: %s)", async (_case, failure, times) => {
  const send = jest.fn().mockRejectedValueOnce(Object.assign(new Error(), failure)).mockResolvedValue("done");
  const result = await dispatch(retryIfUnanswered(request(send)));
  expect(result).toEqual(times === 2 ? { data: "done" } : { error: expect.objectContaining(failure) });
  expect(send).toHaveBeenCalledTimes(times);
});

test.each<[string, (number | undefined)[], boolean]>([
  ["not found", [404], true],
  ["refused", [403], false],
  ["refused after an attempt without a response", [undefined, 403], true],
  ["unreachable", [undefined, undefined], false],
])("a deletion succeeds only if the record is gone: it is %s", async (_, statuses, isDeleted) => {
  const send = jest.fn();
  for (const status_code of statuses) send.mockRejectedValueOnce(Object.assign(new Error(), { status_code }));
  expect(!(await dispatch(removal(send))).error).toBe(isDeleted);
});

test("a change of members fails when the task is gone", async () => {
  const missing = Object.assign(new Error(), { status_code: 404 });
  expect(await dispatch(changeParticipants("task", () => Promise.reject(missing)))).toEqual({
    error: missing,
  });
});

test("latestOnly drops the response to an older request", async () => {
  const latest = latestOnly();
  const slow = latest(new Promise((resolve) => setTimeout(resolve, 5, "old")));
  expect(await latest(Promise.resolve("new"))).toBe("new");
  expect(await slow).toBeUndefined();
});
