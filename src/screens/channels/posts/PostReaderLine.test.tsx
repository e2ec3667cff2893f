import { act, screen } from "@testing-library/react-native";

import { addSendingIdMappingUnconfirmedCount } from "@/store/notices/actions";
import { makeStore, renderWithStore } from "@/testing/store";

import { PostReaderLine } from "./PostReaderLine";

test("a reminder shows how many members have not handled it only after the number is loaded", async () => {
  const store = makeStore();
  await renderWithStore(<PostReaderLine sendingId={1} />, store);
  expect(screen.queryByText(/处理/)).toBeNull();
  await act(async () => store.dispatch(addSendingIdMappingUnconfirmedCount({ 1: 2 })));
  expect(screen.getByText("2人未处理")).toBeTruthy();
  await act(async () => store.dispatch(addSendingIdMappingUnconfirmedCount({ 1: 0 })));
  expect(screen.getByText("全部已处理")).toBeTruthy();
});
