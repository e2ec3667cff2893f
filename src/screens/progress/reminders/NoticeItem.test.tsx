import { act, fireEvent, screen } from "@testing-library/react-native";

import { NoticeClient } from "@/client/routes/work";
import { showOperateResult } from "@/navigation/helpers";
import type { NoticeSendingItem } from "@/records/notices";
import { makeNotice } from "@/testing/records";
import { renderWithStore } from "@/testing/store";

import { NoticeItem } from "./NoticeItem";

jest.mock("@/navigation/helpers");

const notice = makeNotice({ name: "写日报", repeat_rule: { type: "day" } });
const makeSending = (id: number) => ({ id, notice_id: 1, notice_at: 1, status: "Sent" }) as NoticeSendingItem;

test("a repeated reminder is confirmed once for each occurrence, and again after a failure", async () => {
  const respond = jest.spyOn(NoticeClient, "respondNotice").mockRejectedValueOnce(new Error("no connection"));
  respond.mockResolvedValue({ status: "OK" });
  const view = renderWithStore(<NoticeItem notice={notice} sending={makeSending(7)} isFinished={false} />);
  const tick = () => act(async () => void fireEvent.press(screen.getByRole("checkbox")));
  await tick();
  expect(showOperateResult).toHaveBeenLastCalledWith(false, "完成提醒失败");
  await tick();
  await tick();
  view.rerender(<NoticeItem notice={notice} sending={makeSending(8)} isFinished={false} />);
  await tick();
  expect(respond.mock.calls).toEqual([
    [7, "Confirmed"],
    [7, "Confirmed"],
    [8, "Confirmed"],
  ]);
});

test("a reminder without receivers and without a repeat rule is shown", () => {
  const { user_ids: _, repeat_rule: _rule, ...bare } = makeNotice({ name: "写日报" });
  renderWithStore(<NoticeItem notice={bare} sending={makeSending(7)} isFinished={false} />);
  screen.getByText("写日报");
});
