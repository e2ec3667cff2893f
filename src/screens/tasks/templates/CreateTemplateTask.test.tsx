import { act, fireEvent, screen } from "@testing-library/react-native";

import { createTaskTree } from "@/actions/work/taskChanges";
import { alert } from "@/navigation/alert";
import { isOpen } from "@/navigation/nav";
import type { TaskTemplate } from "@/records/tasks";
import { receivedCollaborationDataMetas } from "@/store/data_metas/actions";
import { makeStore, renderWithStore } from "@/testing/store";
import { showDatePicker } from "@/ui/kit/forms/showDatePicker";

import CreateTemplateTask from "./CreateTemplateTask";
import { basicDefinitions } from "../../../../service/routes/work/definitions";

jest.mock("@/actions/work/taskChanges");
jest.mock("@/navigation/alert");
jest.mock("@/navigation/nav", () => ({ ...jest.requireActual("@/navigation/nav"), isOpen: jest.fn() }));
jest.mock("@/ui/kit/forms/showDatePicker");

test("adjusts the goals of the subtasks also if the date picker has opened before the question about them", async () => {
  jest.mocked(isOpen).mockReturnValue(true);
  jest.mocked(createTaskTree).mockReturnValue(async () => ({ error: new Error() }) as never);
  const content = { name: "交付", goal: 100, children: [{ name: "调研", goal: 30, children: [] }] };
  const definitions = basicDefinitions("e").filter(({ module }) => module !== "Staffs");
  renderWithStore(
    <CreateTemplateTask componentId="form" templateTask={{ id: 1, content } as unknown as TaskTemplate} />,
    makeStore(receivedCollaborationDataMetas(definitions)),
  );
  const adjust = () => act(async () => jest.mocked(alert).mock.lastCall![2]![1]!.onPress!());

  const goal = screen.getByLabelText("目标值");
  fireEvent(goal, "focus");
  fireEvent.changeText(goal, "50");
  fireEvent.press(screen.getByText("开始时间"));
  const { defaultValue, onConfirmPress } = jest.mocked(showDatePicker).mock.lastCall![0];
  await act(async () => void fireEvent(goal, "blur"));
  await adjust();
  await act(async () => onConfirmPress!(new Date(+defaultValue! + 3600_000)));
  await adjust();
  await act(async () => void fireEvent.press(screen.getByText("确定")));
  expect(jest.mocked(createTaskTree).mock.lastCall![0].task.children).toMatchObject([
    { props: { goal: 15 } },
  ]);
});

test("on iPhones, a name must fit, but may be as long as that of the template", async () => {
  jest
    .mocked(createTaskTree)
    .mockReset()
    .mockReturnValue(async () => ({ error: new Error() }) as never);
  const name = "长".repeat(40);
  const template = { id: 1, content: { name, children: [] } } as unknown as TaskTemplate;
  renderWithStore(<CreateTemplateTask componentId="form" templateTask={template} />, makeStore());
  expect(screen.queryByText("名称不能多于32个字")).toBeNull();
  for (const [typed, count] of [
    ["短".repeat(41), 0],
    ["短".repeat(39), 1],
  ] as const) {
    fireEvent.changeText(screen.getByLabelText("名称"), typed);
    await act(async () => void fireEvent.press(screen.getByText("确定")));
    expect(createTaskTree).toHaveBeenCalledTimes(count);
  }
});
