import type { HttpRequest } from "@/platform/http";
import { sendRequest } from "@/platform/http";

import { Client1 } from "../client1";
import { UserClient } from "./account";
import { ChannelClient, FileClient } from "./messaging";
import { DepartmentClient, StaffClient } from "./organisation";
import { NoticeClient } from "./work";

jest.mock("@/platform/cookies", () => ({ getCookies: async () => ({}) }));
jest.mock("@/platform/http");

async function requestOf(call: () => unknown): Promise<string> {
  let request = "";
  jest.mocked(sendRequest).mockImplementation(async (url: string, { method, body }: HttpRequest) => {
    const path = url.replace("https://host/api/v1", "").replace("https://host", "..");
    const text = typeof body === "string" ? ` ${body.replace(/"/g, "")}` : "";
    request = `${method.toUpperCase()} ${path}${text}`;
    return { ok: true, headers: {}, text: "null", url };
  });
  await call();
  return request;
}

beforeAll(() => {
  jest.spyOn(Date, "now").mockReturnValue(0);
  Client1.setUrl("https://host");
});

test.each([
  ["GET /users", () => UserClient.getUserBySession()],
  ["POST /users/login {device_id:,phone:1,password:p,auto_login:true}", () => UserClient.login("1", "p")],
  ["PUT /users/device/inactivity {device_id:d}", () => UserClient.updateUserDeviceActivity(false, "d")],
  ["GET /enterprises/e/departments/0/tree", () => DepartmentClient.getDepartmentTree("e")],
  ["PUT /departments/7 {name:n}", () => DepartmentClient.modifyDepartment({ name: "n" }, 7)],
  ["PUT /enterprises/e/staffs/7/single {}", () => StaffClient.modifySingleStaff("e", 7, {}, false)],
  ["GET /channels/c/notices/0/before/20", () => NoticeClient.getNoticesInChannel("c", 20)],
  ["GET /enterprises/e/reports/all/0/before/30", () => Client1.getOverviewChannelReportList("e", 0)],
  ["GET /enterprises/e/channels/c/goal_value", () => Client1.loadTaskGoalValues("e", "c")],
  ["DELETE /channels/c/pinned", () => ChannelClient.channelPinned("c", "delete")],
  ["GET /channels/c/images/7/before/3/after/4", () => FileClient.getImagesNearby("c", 7, -3, 4)],
  ["GET /channels/c/images/7/before/3", () => FileClient.getImagesBefore("c", 7, -3)],
  ["GET /channels/c/images/7/after/3", () => FileClient.getImagesAfter("c", 7, -3)],
  ["POST /files", () => FileClient.uploadFile(new FormData())],
])("the client sends %s", async (request, call) => {
  expect(await requestOf(call)).toBe(request);
});

test("user input cannot change the route", async () => {
  expect(await requestOf(() => UserClient.isSigned("1/../..?x=1#y"))).toBe(
    "GET /users/signed/1%2F..%2F..%3Fx%3D1%23y",
  );
  const { pathname } = new URL(`https://host${(await requestOf(() => UserClient.isSigned(".."))).slice(4)}`);
  expect(pathname).toMatch(/^\/users\/signed\/.+/);
  expect(await requestOf(() => Client1.searchIndustries("a&b #.. 业"))).toBe(
    "GET /resources/industries/3?term=a%26b%20%23..%20%E4%B8%9A",
  );
});

test("emoji images have their URLs on the server", () => {
  expect([
    Client1.getCustomEmojiImageUrl("e"),
    Client1.getSystemEmojiImageUrl("smile"),
    Client1.getCommonSystemEmojiImageUrl("wave.gif"),
  ]).toEqual([
    "https://host/api/v1/emoji/e/image",
    "https://host/static/emoji/smile.png",
    "https://host/static/emoji/wave.gif",
  ]);
});
