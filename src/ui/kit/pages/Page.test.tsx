import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Fragment } from "react";
import { Text } from "react-native";

import { alert } from "@/navigation/alert";
import {
  back,
  isOpen,
  leave,
  makeEntry,
  confirmLeavingAll,
  provideScreens,
  setRoot,
  showModal,
} from "@/navigation/nav";
import { DISCARD_INPUT_QUESTION, ScreenId, type LeaveQuestion } from "@/navigation/useLeaveQuestion";
import { renderWithStore } from "@/testing/store";

import { Loaded } from "./Loaded";
import { Page } from "./Page";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));

test("a page with input asks before it closes, whichever way the user leaves", async () => {
  const load = async () => ({ default: () => null });
  provideScreens({ Root: load, Form: load }, Fragment, () => {});
  await setRoot("root", [{ id: "root", entries: [makeEntry("Root")] }]);
  const form = makeEntry("Form");
  showModal(form);
  const draw = (leaveQuestion: LeaveQuestion) => (
    <ScreenId value={form.id}>
      <Page title="新建部门" backText="取消" leaveQuestion={leaveQuestion}>
        <Text>…</Text>
      </Page>
    </ScreenId>
  );
  render(draw({ title: "放弃添加部门吗?" }));
  fireEvent.press(screen.getByText("取消"));
  back();
  expect(jest.mocked(alert).mock.calls.map(([title]) => title)).toEqual([
    "放弃添加部门吗?",
    "放弃添加部门吗?",
  ]);
  expect(isOpen(form.id)).toBe(true);

  // A notification that opens another screen asks, too. A second notification does not ask again.
  for (const [button, mayLeave] of [true, false].entries()) {
    jest.mocked(alert).mockClear();
    const answers = Promise.all([confirmLeavingAll(), confirmLeavingAll()]);
    expect(alert).toHaveBeenCalledTimes(1);
    jest.mocked(alert).mock.lastCall![2]![button]!.onPress!();
    expect(await answers).toEqual([mayLeave, mayLeave]);
    expect(isOpen(form.id)).toBe(true);
  }
  // Android closes the question when another dialog appears. Without an answer, no later notification would open.
  const closed = confirmLeavingAll();
  jest.mocked(alert).mock.lastCall![3]!.onDismiss!();
  expect(await closed).toBe(false);
  back();
  act(() => jest.mocked(alert).mock.lastCall![2]![0]!.onPress!());
  expect(isOpen(form.id)).toBe(false);
  // A late second press must not close the screen below.
  leave(form.id);
  expect(back()).toBe(false);

  // If the form closes by itself while the question is open, there is no input left to lose.
  showModal(form);
  const answer = confirmLeavingAll();
  screen.unmount();
  expect(await answer).toBe(true);

  // "取消" discards the input without a question, but a notification must ask.
  showModal(form);
  render(draw(DISCARD_INPUT_QUESTION));
  void confirmLeavingAll();
  expect(jest.mocked(alert).mock.lastCall![0]).toBe(DISCARD_INPUT_QUESTION.title);
  fireEvent.press(screen.getByText("取消"));
  expect(isOpen(form.id)).toBe(false);
});

test("a refused record can be loaded again, and a removed one is reloaded", async () => {
  const error = Object.assign(new Error("no"), { status_code: 403 });
  const load = jest.fn(async () => ({ error }) as { error: Error } | { data: true });
  const draw = (name: string | null) => (
    <Loaded value={name} load={load} emptyText="部门">
      {(name) => <Text>{name}</Text>}
    </Loaded>
  );
  renderWithStore(draw(null));
  load.mockResolvedValue({ data: true });
  fireEvent.press(await screen.findByText("重试"));
  expect(await screen.findByText("暂无部门")).toBeTruthy();
  screen.rerender(draw("研发部"));
  expect(screen.getByText("研发部")).toBeTruthy();
  const before = load.mock.calls.length;
  await act(async () => screen.rerender(draw(null)));
  expect(load.mock.calls.length).toBeGreaterThan(before);
});
