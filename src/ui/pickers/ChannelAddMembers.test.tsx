import { askFor } from "@/navigation/askFor";
import { receivedStaffsDetails } from "@/store/staffs/actions";
import { receivedTasks } from "@/store/tasks/actions";
import { makeStaff, makeTask } from "@/testing/records";
import { makeStore, renderWithStore } from "@/testing/store";

import ChannelAddMembers from "./ChannelAddMembers";
import type { Picker } from "./openPicker";
import { PickerList } from "./PickerList";
import type { PeopleRow } from "./rows";

jest.mock("@/navigation/askFor", () => ({ askFor: jest.fn() }));
jest.mock("./PickerList", () => ({ PickerList: jest.fn(() => null) }));

test("a member who already takes part is not added again from another task", async () => {
  const people = ["a", "b", "c"].map((id) => makeStaff({ user_id: id, name: id }));
  const store = makeStore(
    receivedStaffsDetails({ "": Object.fromEntries(people.map((staff) => [staff.user_id, staff])) }),
    receivedTasks({ t1: makeTask({ participant_ids: ["a"] }) }),
  );
  jest.mocked(askFor).mockResolvedValue([{ memberIds: ["a", "b", "c"] }]);
  const picker = { mode: "multi", add: jest.fn() } as unknown as Picker;
  renderWithStore(<ChannelAddMembers componentId="s" picker={picker} channelId="t1" />, store);

  const [copy] = jest.mocked(PickerList).mock.lastCall![0].blocks[0]!.rows;
  await (copy as Extract<PeopleRow, { kind: "entry" }>).action();
  expect(jest.mocked(picker.add).mock.lastCall![0].map(({ id }) => id)).toEqual(["b", "c"]);
});
