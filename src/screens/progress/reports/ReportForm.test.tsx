import { act, fireEvent, screen } from "@testing-library/react-native";
import { Platform } from "react-native";

import { Client1 } from "@/client/client1";
import { alert } from "@/navigation/alert";
import { renderWithStore } from "@/testing/store";

import ReportForm from "./ReportForm";

jest.mock("@/navigation/alert");

test("the user learns which text of a report a mention has made too long", async () => {
  jest.replaceProperty(Platform, "OS", "android");
  const send = jest.spyOn(Client1, "addChannelReport").mockRejectedValue(new Error());
  renderWithStore(<ReportForm componentId="form" title="新建汇报" taskId="t" />);
  fireEvent.changeText(screen.getByLabelText("进展及汇报"), "合同已经签订完毕");
  fireEvent.changeText(screen.getByLabelText("风险"), "长".repeat(321));
  await act(async () => void fireEvent.press(screen.getByText("保存")));
  expect(alert).toHaveBeenCalledWith("风险不能多于320个字");
  expect(send).not.toHaveBeenCalled();
});
