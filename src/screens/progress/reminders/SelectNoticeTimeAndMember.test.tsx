import { fireEvent, screen } from "@testing-library/react-native";

import { MINUTE } from "@/constants/general";
import { renderWithStore } from "@/testing/store";

import SelectNoticeTimeAndMember from "./SelectNoticeTimeAndMember";

const onChange = jest.fn();

test.each([
  ["begin_notice", 20, 600, "15分钟", "30分钟"],
  ["end_notice", 20, 65, "30分钟", "1小时"],
  ["another", 0, 0, undefined, "不提醒"],
])("reminder times that are too early cannot be chosen: %s", (field, begin, end, open, closed) => {
  const now = Math.floor(Date.now() / MINUTE) * MINUTE;
  const times = { beginMil: now + begin * MINUTE, endMil: now + end * MINUTE };
  const rows = { timeSelect: 1, memberSelect: 0, onChangeTime: onChange, onChangeMember: onChange };
  renderWithStore(
    <SelectNoticeTimeAndMember componentId="s" title="开始提醒" field={field} {...times} {...rows} />,
  );
  if (open) fireEvent.press(screen.getByText(open));
  fireEvent.press(screen.getByText(closed));
  fireEvent.press(screen.getByText("所有人"));
  fireEvent.press(screen.getByText("确定"));
  const time = ["不提醒", "0分钟", "15分钟", "30分钟"].indexOf(open ?? "0分钟");
  expect(onChange.mock.calls.slice(-2)).toEqual([
    [field, time],
    [field, 1],
  ]);
});
