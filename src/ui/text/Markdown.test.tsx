import { fireEvent, screen, userEvent, waitFor } from "@testing-library/react-native";
import { Linking } from "react-native";

import { GeneralTypes } from "@/constants/actionTypes";
import { alert } from "@/navigation/alert";
import { showModal, showModalOverCurrentContext } from "@/navigation/helpers";
import { ManagedConfigModule } from "@/platform/managedConfig";
import { makeStore, renderWithStore } from "@/testing/store";
import { DoubleTapTouchable } from "@/ui/kit/buttons/DoubleTapTouchable";

import { Markdown } from "./Markdown";

jest.mock("@/navigation/alert");
jest.mock("@/navigation/helpers");
const openURL = jest.spyOn(Linking, "openURL").mockResolvedValue();
const openMenu = jest.fn();

beforeEach(() => jest.clearAllMocks());

function show(value: string) {
  const store = makeStore(
    { type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: { CustomUrlSchemes: "crm" } },
    { type: GeneralTypes.RECEIVED_APP_CREDENTIALS, data: { url: "https://own.example" } },
  );
  const members = { 张三: { user_id: "u1" }, 所有人: { user_id: "All" } };
  renderWithStore(
    <DoubleTapTouchable onLongPress={openMenu}>
      <Markdown value={value} mentionMembers={members} />
    </DoubleTapTouchable>,
    store,
  );
}

test("a web link opens in the app, an allowed scheme in its own app", async () => {
  show("https://a.example/b crm://7");
  fireEvent.press(screen.getByText("https://a.example/b"));
  await waitFor(() => expect(showModal).toHaveBeenCalledTimes(1));
  expect(jest.mocked(showModal).mock.calls[0]).toMatchObject(["WebPage", { uri: "https://a.example/b" }]);
  fireEvent.press(screen.getByText("crm://7"));
  await waitFor(() => expect(openURL.mock.calls).toEqual([["crm://7"]]));
  expect(alert).not.toHaveBeenCalled();
});

test("a link without a scheme opens as a web page", async () => {
  show("example.com/b");
  fireEvent.press(screen.getByText("example.com/b"));
  await waitFor(() => expect(openURL.mock.calls).toEqual([["http://example.com/b"]]));
});

test("a link can be copied unless the phone's administrator forbids it", async () => {
  const getConfig = jest.spyOn(ManagedConfigModule, "getConfig");
  getConfig.mockResolvedValueOnce({ copyAndPasteProtection: "true" }).mockResolvedValueOnce({});
  show("https://a.example");
  const link = screen.getByText("https://a.example");
  fireEvent(link, "longPress");
  await getConfig.mock.results[0]!.value;
  expect(showModalOverCurrentContext).not.toHaveBeenCalled();
  fireEvent(link, "longPress");
  await waitFor(() => expect(showModalOverCurrentContext).toHaveBeenCalledTimes(1));
});

test("a mention opens the member's profile once, and an unknown name opens nothing", () => {
  show("@张三 @李四 @所有人 @constructor");
  for (const name of ["@张三", "@张三", "@李四", "@所有人", "@constructor"])
    fireEvent.press(screen.getByText(name));
  expect(jest.mocked(showModal).mock.calls).toEqual([["StaffProfile", { userId: "u1" }]]);
});

test("a long press on a mention opens the menu of the message", async () => {
  show("@张三 你好");
  // Unlike `fireEvent`, this gives a press only to the innermost element that takes presses, as phones do.
  await userEvent.longPress(screen.getByText("@张三"));
  expect(openMenu).toHaveBeenCalledTimes(1);
});

test("an unknown emoji name stays as it was written", () => {
  show("见 :constructor: 与 :nothing:");
  expect(screen.getByText("见 :constructor: 与 :nothing:")).toBeTruthy();
});
