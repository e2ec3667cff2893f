import { act } from "@testing-library/react-native";

import { DepartmentClient } from "@/client/routes/organisation";
import type { DepartmentView } from "@/records/organisation";
import { makeStore, renderWithStore } from "@/testing/store";

import { useDepartment } from "./useDepartment";

function Page() {
  useDepartment(7, false);
  return null;
}

test("an incomplete department path is not requested over and over", async () => {
  const load = jest
    .spyOn(DepartmentClient, "getDepartmentFullPaths")
    .mockImplementation(async () => ({ 7: { id: 7, parent_id: 3, member_ids: ["a"] } as DepartmentView }));
  jest.spyOn(DepartmentClient, "getDepartmentChildren").mockResolvedValue({});
  renderWithStore(<Page />, makeStore());
  await act(() => new Promise((resolve) => setTimeout(resolve, 500)));
  expect(load.mock.calls.length).toBeLessThan(4);
});
