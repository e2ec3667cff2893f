import { createSelector } from "reselect";

import { getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import { getSelectionOptions } from "@/store/views/selectors";

/** What is chosen, without those who have left the company since. */
export const getPresentOptions = createSelector(
  [getSelectionOptions, getCurrentEnterpriseAllStaffs],
  (options, staffs) => {
    const present = options.filter(({ id }) => !staffs[id]?.delete_at);
    // Any other news about people redraws nothing.
    return present.length < options.length ? present : options;
  },
);
