import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";
import { Alert } from "react-native";

import { sendRequest } from "@/platform/http";
import type { Step } from "@/records/tasks";
import { renderWithStore } from "@/testing/store";

import { StepItem } from "./StepItem";

jest.mock("@/platform/http");

const step: Step = {
  id: 1,
  enterprise_id: "e",
  channel_id: "c",
  content: "订会议室",
  status: "Open",
  create_at: 1,
  update_at: 1,
};

it("keeps text typed while the previous change is being saved", async () => {
  const sent: string[] = [];
  const answers: (() => void)[] = [];
  const answer = async () => {
    await waitFor(() => expect(answers).toHaveLength(1));
    await act(async () => {
      answers.pop()!();
      await new Promise(setImmediate);
    });
  };
  jest.mocked(sendRequest).mockImplementation((_, { body }) => {
    sent.push(JSON.parse(body as string).content);
    return new Promise((resolve) => {
      answers.push(() => resolve({ ok: true, headers: {}, text: "{}", url: "" }));
    });
  });
  renderWithStore(<StepItem step={step} disabled={false} />);
  fireEvent.press(screen.getByText("订会议室"));
  const field = () => screen.getByLabelText("修改订会议室");
  const type = (text: string) => fireEvent(field(), "change", { nativeEvent: { text } });
  type("订大会议室");
  fireEvent(field(), "blur");
  type("订大会议室和投影");
  await answer();
  expect(field().props.value).toBe("订大会议室和投影");

  fireEvent(field(), "blur");
  await answer();
  expect(sent).toEqual(["订大会议室", "订大会议室和投影"]);
  expect(screen.queryByLabelText("修改订会议室")).toBeNull();
});

it("shows the unsaved text when a colleague has deleted the step", async () => {
  const alertSpy = jest.spyOn(Alert, "alert").mockReturnValue();
  const text = '{"status_code":404}';
  jest.mocked(sendRequest).mockResolvedValue({ ok: false, headers: {}, text, url: "" });
  renderWithStore(<StepItem step={step} disabled={false} />);
  fireEvent.press(screen.getByText("订会议室"));
  fireEvent(screen.getByLabelText("修改订会议室"), "change", { nativeEvent: { text: "订大会议室" } });
  screen.unmount();
  await waitFor(() => expect(alertSpy).toHaveBeenCalled());
  expect(alertSpy.mock.calls[0]!.slice(0, 2)).toEqual(["清单已被删除", "您输入的内容未能保存：订大会议室"]);
});

it("does not send a half-changed text when the user deletes the step", async () => {
  const alertSpy = jest.spyOn(Alert, "alert").mockReturnValue();
  jest.mocked(sendRequest).mockReset().mockResolvedValue({ ok: true, headers: {}, text: "{}", url: "" });
  renderWithStore(<StepItem step={step} disabled={false} />);
  fireEvent.press(screen.getByText("订会议室"));
  fireEvent(screen.getByLabelText("修改订会议室"), "change", { nativeEvent: { text: "订" } });
  fireEvent.press(screen.getByLabelText("删除订会议室"));
  await act(async () => alertSpy.mock.lastCall![2]![1]!.onPress!());
  screen.unmount();
  await act(async () => {});
  expect(jest.mocked(sendRequest).mock.calls.map(([, { method }]) => method)).toEqual(["delete"]);
});
