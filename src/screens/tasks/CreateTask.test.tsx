import { act, fireEvent, screen } from "@testing-library/react-native";

import { askFor } from "@/navigation/askFor";
import { sendRequest } from "@/platform/http";
import { receivedCollaborationDataMetas, updatedCollaborationDataMeta } from "@/store/data_metas/actions";
import type { AppStore } from "@/store/types";
import { makeStore, renderWithStore } from "@/testing/store";

import CreateTask from "./CreateTask";
import { basicDefinitions, field, required } from "../../../service/routes/work/definitions";

jest.mock("@/navigation/askFor");
jest.mock("@/platform/http");

const submit = jest.fn();
let store: AppStore;

beforeEach(() => {
  jest.useFakeTimers();
  submit.mockReset();
  // The request for the recently used types stays in flight.
  jest.mocked(sendRequest).mockReturnValue(new Promise(() => {}));
  const definitions = basicDefinitions("e").filter(({ module }) => module !== "Staffs");
  store = makeStore(receivedCollaborationDataMetas(definitions));
  renderWithStore(
    <CreateTask
      componentId="form"
      name={"订会议室\n周五"}
      parentId="parent"
      answer={{ submit, cancel: jest.fn(), isTaken: () => false }}
    />,
    store,
  );
});
afterEach(() => jest.useRealTimers());

const press = async (text: string) => {
  await act(async () => void fireEvent.press(screen.getByText(text)));
  await act(() => jest.advanceTimersByTimeAsync(1000));
};

it("gives a task a type even if it is saved at once", async () => {
  await press("保存");
  expect(submit).toHaveBeenCalledWith({
    task: { name: "订会议室 周五", type: "Task" },
    parent_ids: ["parent"],
  });
});

it("drops the parent once the type has been set to project", async () => {
  const choose = async (type: string) => {
    jest.mocked(askFor).mockResolvedValueOnce([type]);
    await press("类型");
  };
  await choose("Project");
  expect(screen.getByText("新建项目")).toBeTruthy();
  await choose("Task");
  await press("保存");
  expect(submit.mock.lastCall[0].parent_ids).toEqual([]);
});

it("can be saved although the company requires a field that phones cannot edit", async () => {
  const fields = [field("contract", "合同", "Files", { value_rules: [required] })];
  await act(async () => store.dispatch(updatedCollaborationDataMeta({ type: "Task", fields })));
  await press("保存");
  expect(submit).toHaveBeenCalled();
});
