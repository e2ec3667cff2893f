import { getPostsBefore } from "@/actions/messaging/postPages";
import { getCommands } from "@/actions/system/commands";
import { Client1 } from "@/client/client1";
import { alert } from "@/navigation/alert";
import { showModal } from "@/navigation/helpers";
import { makeSameScreenCheck } from "@/navigation/nav";
import { getOrderedCommands } from "@/store/commands/selectors";
import type { AppStore } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import { executeCommand, looksLikeCommand } from "./executeCommand";
import { searchCommands } from "./searchCommands";
import { fixedId } from "../../../service/core/data";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.mock("@/navigation/helpers", () => ({ showModal: jest.fn() }));
jest.mock("@/navigation/nav", () => ({ makeSameScreenCheck: jest.fn(() => () => true) }));

const companyChat = fixedId("shilikejichat");
const path = "/commands/execute";

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;
beforeAll(async () => {
  service = await connectToService();
});
afterAll(() => service.close());
beforeEach(async () => {
  jest.clearAllMocks();
  await service.dev("POST /reset", { seed: "small" });
  store = await service.signIn("13800000001");
});

const run = (message: string, ...mention_ids: string[]) =>
  store.dispatch(executeCommand({ message, mention_ids }, companyChat));

test("a private message is refused if it mentions nobody", async () => {
  expect(await run("/悄悄话 @李四 涨工资", fixedId("lisi"))).toBe("done");
  expect(alert).not.toHaveBeenCalled();
  expect(await run("/悄悄话 涨工资")).toBe("refused");

  await service.dev("POST /rules", { path, status: 500 });
  expect(await run("/悄悄话 @李四 涨工资", fixedId("lisi"))).toBe("refused");
  expect(alert).toHaveBeenCalledTimes(2);
});

test("a command repeated after a lost answer creates its message once", async () => {
  const countPosts = async () =>
    (await store.dispatch(getPostsBefore(companyChat, 0, 30))).data!.filter(({ message }) => message === "好")
      .length;
  for (const count of [1, 2]) {
    await service.dev("POST /rules", { path, hold: "lost" });
    await service.dev("POST /rules", { path: "/channels/*/posts/0/before/*", status: 500 });
    Client1.setRequestTimeout(200);
    expect(await run("/标记 好")).toBe("refused");
    Client1.setRequestTimeout(30_000);
    expect(await run("/标记 好")).toBe("done");
    expect(await countPosts()).toBe(count);
  }
});

test("a command is refused while the list of commands cannot be loaded", async () => {
  await service.dev("POST /rules", { path: "/commands", status: 500 });
  expect(await run("/悄悄话 @李四 涨工资", fixedId("lisi"))).toBe("refused");
});

test.each([
  "/悄悄话@李四 涨工资",
  "/悄悄话\n@李四 涨工资",
  " /悄悄话 @李四 涨工资",
  "/悄悄话＠李四",
  "／悄悄话 @李四 涨工资",
  "、悄悄话 @李四 涨工资",
  "\u200B/悄悄话 @李四 涨工资",
])("a private message with a malformed command (%j) is not sent", async (message) => {
  expect(looksLikeCommand(message)).toBe(true);
  expect(await run(message, fixedId("lisi"))).toBe("refused");
  expect(alert).toHaveBeenCalledWith("消息没有发出", expect.stringContaining("请按此格式填写"));
  expect(await service.dev("GET /requests?path=/commands/execute")).toEqual([]);
});

test("a text without a command is sent as a message, a failed command is not", async () => {
  expect(await run("/etc/hosts 改好了")).toBe("message");
  expect(await run("//提醒")).toBe("message");
  expect(await run("/添加成员 @李四 ", fixedId("lisi"))).toBe("message");
  await service.dev("POST /rules", { path, status: 500 });
  expect(await run("/管理员")).toBe("refused");
});

test("a command opens its form with the text typed after it, unless forbidden in the channel", async () => {
  expect(await run("/提醒 buy  milk ")).toBe("done");
  expect(await run("/汇报")).toBe("refused");
  expect(jest.mocked(showModal).mock.calls).toEqual([
    ["NoticeForm", { name: "buy  milk", channelId: companyChat }],
  ]);
});

test("a command opens no form once the user has left the screen, but sends a private message", async () => {
  jest.mocked(makeSameScreenCheck).mockReturnValueOnce(() => false);
  expect(await run("/提醒 开会")).toBe("refused");
  jest.mocked(makeSameScreenCheck).mockReturnValueOnce(() => false);
  expect(await run("/悄悄话 @李四 涨工资", fixedId("lisi"))).toBe("done");
  expect(showModal).not.toHaveBeenCalled();
});

test("a command forbidden in one channel runs in another that allows it", async () => {
  const task = fixedId("welcome");
  await store.dispatch(getCommands(companyChat));
  const report = () => store.dispatch(executeCommand({ message: "/汇报", mention_ids: [] }, task));
  expect(await report()).toBe("done");
  await service.dev("POST /rules", { path: "/commands", status: 500 });
  expect(await report()).toBe("refused");
  expect(alert).toHaveBeenCalledWith("指令加载失败", "请检查网络后重试");
});

test("a command works if the service leaves out its empty fields", async () => {
  const commands = [
    { key: "Other", display_name: "其他", triggers: null },
    { key: "PageAddNotice", display_name: "提醒", triggers: ["提醒"], action_type: "Front" },
  ];
  await service.dev("POST /rules", { path: "/commands", times: 2, body: commands });
  expect(await run("/提醒 喝水")).toBe("done");
  expect(searchCommands(getOrderedCommands(store.getState()), "其")).toMatchObject([{ key: "Other" }]);
});
