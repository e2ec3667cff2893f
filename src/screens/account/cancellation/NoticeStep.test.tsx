import { act, fireEvent, screen } from "@testing-library/react-native";

import { EnterpriseClient } from "@/client/routes/organisation";
import { UserTypes } from "@/constants/actionTypes";
import { alert } from "@/navigation/alert";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { makeStore, renderWithStore } from "@/testing/store";

import { NoticeStep } from "./NoticeStep";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.useFakeTimers();

const loadAdmins = jest.spyOn(EnterpriseClient, "getEnterpriseAdmins");
const loadSummary = jest.spyOn(EnterpriseClient, "loadEnterpriseSummary");
const offline = new Error("offline");

/** Columns: title, administrators of the company, number of its employees (null: the request fails), outcome. */
test.each<[string, string[] | null, number | null, string]>([
  ["one of two administrators", ["me", "b"], null, "goes on"],
  ["no administrator", ["b"], null, "goes on"],
  ["the only employee", ["me"], 1, "goes on"],
  ["would leave others without an administrator", ["me"], 2, ""],
  ["administrators unknown", null, 2, "系统繁忙，请稍后再试"],
  ["number of colleagues unknown", ["me"], null, "系统繁忙，请稍后再试"],
])(
  "an account can be closed only if colleagues keep an administrator: %s",
  async (_, admins, staffCount, outcome) => {
    loadAdmins.mockImplementation(async () => {
      if (!admins) throw offline;
      return admins.map((user_id) => ({ user_id })) as never;
    });
    loadSummary.mockImplementation(async () => {
      if (staffCount === null) throw offline;
      return { staff_count: staffCount } as never;
    });
    jest.mocked(alert).mockReset();
    const onNext = jest.fn();
    const store = makeStore(
      { type: UserTypes.RECEIVED_ME, data: { id: "me" } as never },
      checkoutEnterprise("a"),
    );
    renderWithStore(<NoticeStep componentId="" agreed setAgreed={() => {}} onNext={onNext} />, store);
    fireEvent.press(screen.getByText("确认注销"));
    await act(() => jest.advanceTimersByTimeAsync(300));
    expect(onNext.mock.calls.length ? "goes on" : jest.mocked(alert).mock.calls[0]?.[0]).toBe(outcome);
  },
);
