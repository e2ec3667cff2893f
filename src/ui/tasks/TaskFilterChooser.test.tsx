import { act, fireEvent, screen } from "@testing-library/react-native";

import type { SavedFilter } from "@/records/tasks";
import { deletedFilters, receivedFilters, updatedFilters } from "@/store/filters/actions";
import { makeStore, renderWithStore } from "@/testing/store";
import { askInPopover } from "@/ui/kit/dialogs/askInPopover";

import { TaskFilterChooser } from "./TaskFilterChooser";

jest.mock("@/ui/kit/dialogs/askInPopover");

const filter = (value: string) =>
  ({
    id: "f",
    name: "本组的",
    type: "Standalone",
    conditions: { field: "status", operator: "EQ", value },
  }) as SavedFilter;

test("a chosen filter follows its changes until it is deleted", async () => {
  const store = makeStore(receivedFilters([filter("Init")]));
  const select = jest.fn();
  await renderWithStore(<TaskFilterChooser onFilterSelected={select} />, store);
  jest.mocked(askInPopover).mockResolvedValue("f");
  await act(async () => fireEvent.press(screen.getByText("全部")));
  expect(select).toHaveBeenLastCalledWith(filter("Init").conditions);

  await act(async () => store.dispatch(updatedFilters([filter("Finished")])));
  expect(select).toHaveBeenLastCalledWith(filter("Finished").conditions);

  await act(async () => store.dispatch(deletedFilters(["f"])));
  expect(select).toHaveBeenLastCalledWith(undefined);
  expect(screen.getByText("全部")).toBeTruthy();
});
