import { TaskClient } from "@/client/routes/work";
import { showOperateResult } from "@/navigation/helpers";
import type { DataField } from "@/records/definitions";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { receivedTaskList, updatedTasks } from "@/store/tasks/actions";
import { makeTask } from "@/testing/records";
import { makeStore } from "@/testing/store";

import { makeStoredTaskValues } from "./storedTaskValues";

jest.mock("@/navigation/helpers");
jest.useFakeTimers();

test("a field shows the last choice while answers and events are late, and the stored value after a refusal", async () => {
  const answers: ((isOk: boolean) => Promise<void>)[] = [];
  jest.spyOn(TaskClient, "modifyTask").mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        answers.push(async (isOk) => {
          if (isOk) resolve({ status: "OK" });
          else reject(Object.assign(new Error("refused"), { status_code: 403 }));
          await jest.advanceTimersByTimeAsync(10);
        });
      }),
  );
  const store = makeStore(checkoutEnterprise("e"), receivedTaskList([makeTask({ id: "a", progress: 10 })]));
  const values = makeStoredTaskValues(store, "a");
  const shownValues = new Set<unknown>();
  const receiveProgress = (progress: number) => store.dispatch(updatedTasks({ a: { progress } }));
  const field = { id: "progress", name: "进度", basic: true, form_type: "Number" } as DataField;

  void values.change(field, 40);
  expect(values.getTask()?.progress).toBe(40);
  void values.change(field, 10);
  values.subscribe(() => shownValues.add(values.getTask()?.progress));
  await answers[0]!(true);
  receiveProgress(40);
  await answers[1]!(true);
  await jest.advanceTimersByTimeAsync(5000);
  receiveProgress(10);
  expect(shownValues).toEqual(new Set([10]));
  // A colleague's change shows at once, or the next change would undo it.
  receiveProgress(20);
  expect(values.getTask()?.progress).toBe(20);
  // The service stores an emptied progress as 0.
  void values.change(field, undefined);
  await answers[2]!(true);
  receiveProgress(0);
  expect(values.getTask()?.progress).toBe(0);
  receiveProgress(10);

  const refused = values.change(field, 70);
  await answers[3]!(false);
  expect(await refused).toBe(false);
  expect(showOperateResult).toHaveBeenCalledWith(false, "修改进度失败!, 请稍后重试");
  expect(values.getTask()?.progress).toBe(10);
});
