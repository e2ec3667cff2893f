import type { Action } from "../action";
import { addedGuideItemIdsInCategory, receivedGuideItemIdsInCategory } from "./actions";
import { reducer } from "./reducer";

it("puts the latest guide items of a category first", () => {
  const actions: Action[] = [
    addedGuideItemIdsInCategory("Web-Tips", [1]),
    receivedGuideItemIdsInCategory("Web-Video", [1, 3]),
    receivedGuideItemIdsInCategory("Web-Video", [3, 4]),
    receivedGuideItemIdsInCategory("Web-Video", []),
    receivedGuideItemIdsInCategory("Web-New", []),
  ];
  const state = actions.reduce(reducer, undefined as never);
  expect(state.guideItemIdsInCategory).toEqual({ "Web-Video": [3, 4, 1], "Web-New": [] });
});
