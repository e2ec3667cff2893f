import "react-native-gesture-handler/jestSetup";

import { fireEvent, screen } from "@testing-library/react-native";

import { InviteClient } from "@/client/routes/organisation";
import type { Invite } from "@/records/organisation";
import { renderWithStore } from "@/testing/store";

import InviteList from "./InviteList";

jest.useFakeTimers();

test("an invitation can be sent again", async () => {
  const resend = jest.spyOn(InviteClient, "resendInvite").mockResolvedValue({ status: "OK" });
  // In lists, invitations may have no `id`.
  const inviteList = [{ invite_id: "i", props: { username: "周一", phone: "13800000005" } }] as Invite[];
  renderWithStore(<InviteList componentId="" inviteList={inviteList} />);
  fireEvent.press(screen.getByText("再邀请"));
  expect(await screen.findByText("已邀请")).toBeVisible();
  expect(resend).toHaveBeenCalledWith("i");
});
