import { AppEventBus } from "@/common/appEventBus";
import { getCookies } from "@/platform/cookies";
import type { HttpResponse } from "@/platform/http";
import { sendRequest } from "@/platform/http";

import { cleanUrlForLogging } from "./clientError";
import { RestClient } from "./restClient";

jest.mock("@/platform/cookies", () => ({ getCookies: jest.fn(async () => ({})) }));
jest.mock("@/platform/http");

const url = "https://host/api/v1/users";
let client: RestClient;

function answer(response: Partial<HttpResponse>) {
  jest.mocked(sendRequest).mockResolvedValueOnce({ ok: true, headers: {}, text: "{}", url, ...response });
}
const sentHeaders = () => jest.mocked(sendRequest).mock.lastCall![1].headers;
const failure = () =>
  client.doFetch(url).then(
    () => undefined,
    (error) => JSON.parse(JSON.stringify(error)),
  );

beforeEach(() => {
  client = new RestClient();
  client.setUrl("https://host");
});

test("requests carry the token and CSRF value that an earlier response contained", async () => {
  answer({});
  await client.doFetch(url, { method: "post" });
  expect(sentHeaders()).not.toHaveProperty("Authorization");

  answer({ headers: { token: "t", "user-id": "u", "x-csrf-token": "c" } });
  await client.doFetch(url, { method: "post" });
  answer({});
  await client.doFetch(url, { method: "POST", body: "{}", headers: { "X-Requested-With": "own" } });
  expect(sentHeaders()).toMatchObject({
    Authorization: "BEARER t",
    "X-CSRF-Token": "c",
    "X-Requested-With": "own",
  });
  expect(client.getUserId()).toBe("u");

  answer({});
  await client.doFetch(url, { method: "GET" });
  expect(sentHeaders()).not.toHaveProperty("X-CSRF-Token");
});

test("a token that arrives after the sign-out is ignored", async () => {
  client.setToken("t");
  client.setCSRF("c");
  let reply = (_: HttpResponse) => {};
  jest.mocked(sendRequest).mockReturnValueOnce(new Promise((resolve) => (reply = resolve)));
  const late = client.doFetch(url);
  client.forgetSession();
  reply({ ok: true, headers: { token: "renewed" }, text: "{}", url });
  await late;
  expect(client.getToken()).toBe("");
});

test("a stored CSRF cookie does not replace a newer value", async () => {
  let resolveCookies = (_: object) => {};
  jest.mocked(getCookies).mockReturnValueOnce(new Promise((resolve) => (resolveCookies = resolve)) as never);
  const slow = client.doFetch(url);
  client.setCSRF("newer");
  resolveCookies({ QELCSRF: { name: "QELCSRF", value: "stored" } });
  answer({});
  await slow;
  expect(client.getCSRF()).toBe("newer");
});

test.each([
  ["https://host/api/v1/files/1", true],
  ["https://host.example.com/api/v1/files/1", false],
  ["https://host:8443/api/v1/files/1", false],
  ["http://host/api/v1/files/1", false],
  ["https://host@other.com/", false],
  ["/media/1.png", false],
])("a request to %s carries the token: %s", (address, own) => {
  client.setToken("t");
  expect(client.getAuthHeaders(address)).toEqual(own ? { Authorization: "BEARER t" } : {});
});

test("a server with a path gets the token only below that path", () => {
  client.setUrl("https://host/work");
  client.setToken("t");
  expect(client.getAuthHeaders("https://host/work/media/1.png")).not.toEqual({});
  expect(client.getAuthHeaders("https://host/workers/1.png")).toEqual({});
});

test("a refused request gives the service's error and still updates the cluster id", async () => {
  answer({
    ok: false,
    headers: { "x-cluster-id": "b" },
    text: '{"id":"no","message":"No.","status_code":403}',
  });
  expect(await failure()).toEqual({ url, message: "No.", server_error_id: "no", status_code: 403 });
  expect(client.clusterId).toBe("b");
});

test("a request without a readable response fails", async () => {
  const invalid = {
    url,
    message: "Received invalid response from the server.",
    intl: {
      id: "mobile.request.invalid_response",
      defaultMessage: "Received invalid response from the server.",
    },
  };
  jest.mocked(sendRequest).mockRejectedValueOnce(new TypeError("Failed to fetch"));
  expect(await failure()).toEqual(invalid);
  answer({ text: "<html>", headers: { token: "t" } });
  expect(await failure()).toEqual(invalid);
  expect(client.getToken()).toBe("");
  answer({ text: "<html>No required SSL certificate was sent" });
  expect(await failure()).toMatchObject({
    status_code: 401,
    message: expect.stringContaining("certificate"),
  });
});

test("a new server version is announced once", async () => {
  const versions: string[] = [];
  const unsubscribe = AppEventBus.on("server_version_changed", (version: string) => versions.push(version));
  for (const headers of [{}, {}, { "cache-control": "max-age=9", "x-version-id": "old" }]) {
    answer({ headers: { "x-version-id": "2", ...headers } });
    await client.doFetch(url);
  }
  unsubscribe();
  expect(versions).toEqual(["2"]);
});

test.each([
  ["http://host", "https://host/a", "https://host"],
  ["http://host", "https://other/a", "http://host"],
  ["http://elsewhere", "https://host/a", "http://elsewhere"],
])("server %s after a redirect to %s is %s", async (server, last, expected) => {
  client.setUrl(server);
  answer({ url: last });
  await client.doFetch("http://host/a");
  expect(client.getUrl()).toBe(expected);
});

test("logged URLs show the words of a route, never its values", () => {
  const clean = (path: string) => cleanUrlForLogging("https://host", `https://host${path}`);
  expect(clean("/api/v1/channels/42/posts/7/before/30")).toBe(
    "/api/<filtered>/channels/<filtered>/posts/<filtered>/<filtered>/<filtered>",
  );
  expect(clean("/api/v1/system/ping?time=1?2")).toBe("/api/<filtered>/system/ping?<filtered>");
  expect(clean("")).toBe("");
});

test("no error is reported while logging is disabled", async () => {
  client.setEnableLogging(false);
  jest.mocked(sendRequest).mockClear();
  await expect(client.logClientError("broken")).rejects.toMatchObject({ message: "Logging disabled." });
  expect(sendRequest).not.toHaveBeenCalled();
});

test("text direction marks are removed from responses", async () => {
  answer({ text: '{"name":"工资单\u202efdp.exe"}' });
  expect(await client.doFetch(url)).toEqual({ name: "工资单fdp.exe" });
});
