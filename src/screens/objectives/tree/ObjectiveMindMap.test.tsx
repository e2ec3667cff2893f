import { act, fireEvent, screen } from "@testing-library/react-native";
import { Platform, TextInput } from "react-native";

import type { TextInputRef } from "@/platform/text";
import type { ObjectiveInfo } from "@/records/objectives";
import { receivedChannelRelations } from "@/store/channels/actions";
import { receivedObjectives } from "@/store/objectives/actions";
import { makeStore, renderWithStore } from "@/testing/store";

import { createObjectiveByName } from "../changes";
import { ObjectiveMindMap } from "./ObjectiveMindMap";

jest.mock("../changes");

const press = (target: ReturnType<typeof screen.getByText>) => act(async () => void fireEvent.press(target));

test("the name of a new objective is saved when another one is added before the field has lost the focus", async () => {
  jest.mocked(createObjectiveByName).mockReturnValue(async () => undefined);
  const store = makeStore(
    receivedObjectives({ root: { id: "root", name: "营收" } as ObjectiveInfo }),
    receivedChannelRelations({ root: [] }),
  );
  renderWithStore(<ObjectiveMindMap year={2027} rootIds={["root"]} />, store);
  await press(screen.getByText("营收"));
  await press(screen.getByText("子目标"));
  fireEvent.changeText(screen.getByLabelText("目标名称"), "华东营收");
  await press(screen.getByLabelText("新建目标"));
  expect(createObjectiveByName).toHaveBeenCalledWith("华东营收", "root");
});

test("on Android, the field for a name gets the focus only once it is on the screen, where it opens the keyboard", async () => {
  jest.clearAllMocks().useFakeTimers({ doNotFake: ["queueMicrotask"] });
  const system = jest.replaceProperty(Platform, "OS", "android");
  renderWithStore(<ObjectiveMindMap year={2027} rootIds={[]} />, makeStore());
  await press(screen.getByLabelText("新建目标"));
  const { focus } = screen.UNSAFE_getByType(TextInput).instance as TextInputRef;
  expect(focus).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(50));
  expect(focus).toHaveBeenCalledTimes(1);
  system.restore();
});
