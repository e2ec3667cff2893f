import { EnterpriseTypes, UserTypes } from "@/constants/actionTypes";

import type { Action } from "../action";
import type { Dispatch, RootState } from "../types";
import {
  addRecentEmoji,
  handleLoginIdChanged,
  setCurrentCriteriaKey,
  setCurrentYear,
  setFirstRegistered,
  setSelectionOptions,
  setServerUrl,
} from "./actions";
import { reducer } from "./reducer";
import { batchSelect, chooseSelectionOption } from "./selection";

const after = (...actions: Action[]) => actions.reduce(reducer, reducer(undefined, { type: "@@INIT" }));

test("an enterprise switch and a logout reset only the views that belong to them", () => {
  const used = after(
    setServerUrl("https://work.example.com"),
    setSelectionOptions([{ id: "u1", value: "小王" }]),
    addRecentEmoji("smile"),
    handleLoginIdChanged("138"),
    setFirstRegistered(true),
    setCurrentYear("2020"),
    setCurrentCriteriaKey("Tasks-all"),
  );

  const switched = reducer(used, { type: EnterpriseTypes.CHECKOUT_ENTERPRISE, data: "e2" });
  expect(switched).toEqual({ ...used, task: { currentCriteriaKey: null } });

  const left = reducer(used, { type: UserTypes.LOGOUT_SUCCESS });
  expect(left).toEqual({
    ...switched,
    login: { loginId: "", password: "", verifyCode: "", currentViewName: "" },
    objective: { currentYear: "", exprRefs: {} },
    user: { firstRegistered: false, profileImageUri: "" },
  });
});

test("the emoji used last comes first and is listed once", () => {
  const used = after(...["a", "b", "c", "a"].map(addRecentEmoji));
  expect(used.recentEmojis).toEqual(["a", "c", "b"]);
});

test("selection options are toggled one by one or added together, each once", () => {
  let views = after();
  const dispatch = ((action: Action) => (views = reducer(views, action))) as unknown as Dispatch;
  const getState = () => ({ views }) as RootState;
  const [one, two, three] = ["1", "2", "3"].map((id) => ({ id, value: `成员${id}` }));
  const chosen = () => views.selection.options.map(({ id }) => id).join("");

  chooseSelectionOption(one!)(dispatch, getState);
  chooseSelectionOption(two!)(dispatch, getState);
  chooseSelectionOption({ ...one! })(dispatch, getState);
  expect(chosen()).toBe("2");
  batchSelect([three!, two!, three!], "add")(dispatch, getState);
  expect(chosen()).toBe("23");
  batchSelect([two!, one!], "delete")(dispatch, getState);
  expect(chosen()).toBe("3");
});
