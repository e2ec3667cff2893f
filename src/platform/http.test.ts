import { sendRequest } from "./http";

test("an answer whose text never ends fails when the time is up", async () => {
  const response = { ok: true, headers: new Headers(), url: "", text: () => new Promise(() => {}) };
  jest.spyOn(globalThis, "fetch").mockResolvedValue(response as never);
  const request = { method: "get", headers: {}, credentials: "include", timeout: 20 } as const;
  await expect(sendRequest("https://host", request)).rejects.toThrow();
});
