import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";

import { makeNoticeCreator, modifyNotice } from "@/actions/work/notices";
import { DAY } from "@/constants/general";
import { showOperateResult } from "@/navigation/helpers";
import type { Notice } from "@/records/notices";
import { getNotice } from "@/store/notices/selectors";
import { wait } from "@/testing/connectToEvents";
import { connectToService } from "@/testing/connectToService";
import { renderWithStore } from "@/testing/store";

import NoticeForm from "./NoticeForm";
import { fixedId } from "../../../../service/core/data";

jest.mock("@/navigation/helpers");

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => {
  service = await connectToService();
});
afterAll(() => service.close());

test("authors keep what a receiver has changed in a reminder, although they get no events about it", async () => {
  const channelId = fixedId("shilikejichat");
  const body = {
    enterprise_id: fixedId("shilikeji"),
    name: "发周报",
    receivers: [{ range_type: "staff" as const, range_id: fixedId("lisi") }],
    next_at: Date.now() + DAY,
    repeat_rule: { type: "" as const },
    comment: "",
    version: 2 as const,
  };
  const author = await service.signIn("13800000001");
  const { data } = await author.dispatch(makeNoticeCreator(channelId)({ ...body, channel_id: channelId }));
  const receiver = await service.signIn("13800000002");
  await receiver.dispatch(modifyNotice(data!.id, { ...body, comment: "含下周计划" }));

  await service.signIn("13800000001", author);
  renderWithStore(<NoticeForm componentId="form" channelId={channelId} originalNotice={data} />, author);
  fireEvent.changeText(screen.getByLabelText("提醒内容"), "发月报");
  await service.dev("POST /rules", { path: "/notices/list", status: 500 });
  await act(async () => void fireEvent.press(screen.getByText("保存")));
  await waitFor(() => expect(showOperateResult).toHaveBeenCalledWith(false, "提醒修改失败"));
  // The button ignores a second press within half a second.
  await act(() => wait(500));
  await act(async () => void fireEvent.press(screen.getByText("保存")));
  await waitFor(() => expect(showOperateResult).toHaveBeenCalledWith(true, "修改成功"));
  expect(getNotice(author.getState(), data!.id)).toMatchObject<Partial<Notice>>({
    name: "发月报",
    comment: "含下周计划",
  });
});
