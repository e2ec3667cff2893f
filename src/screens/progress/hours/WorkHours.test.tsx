import "react-native-gesture-handler/jestSetup";
import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";

import { createTask } from "@/actions/work/taskChanges";
import { loadTask } from "@/actions/work/tasks";
import { createOrUpdateTaskMemberWorkHours, loadTaskMemberWorkHours } from "@/actions/work/workHours";
import { showOperateResult } from "@/navigation/helpers";
import { connectToService } from "@/testing/connectToService";
import { renderWithStore } from "@/testing/store";

import WorkHours from "./WorkHours";
import { fixedId } from "../../../../service/core/data";

jest.mock("@/navigation/helpers");

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => {
  service = await connectToService();
});
afterAll(() => service.close());

test("saving keeps the hours that a colleague has booked while the page was open", async () => {
  const store = await service.signIn("13800000001");
  const user_id = fixedId("wangwu");
  const { data } = await store.dispatch(
    createTask({ task: { name: "订会议室", type: "Task", admin_ids: [user_id] }, parent_ids: [] }),
  );
  const taskId = data!.id;
  await store.dispatch(loadTask(taskId));
  renderWithStore(<WorkHours componentId="hours" taskId={taskId} />, store);
  const field = await screen.findByLabelText(/预计工时$/);
  await store.dispatch(createOrUpdateTaskMemberWorkHours(taskId, [{ user_id, work_hours: 5 }]));
  fireEvent.changeText(field, "9");
  await act(async () => void fireEvent.press(screen.getByText("保存")));
  await waitFor(() => expect(showOperateResult).toHaveBeenCalledWith(true, "修改成功"));
  const { data: rows } = await store.dispatch(loadTaskMemberWorkHours(taskId));
  expect(rows).toMatchObject([{ user_id, work_hours: 5, est_work_hours: 9 }]);
});
