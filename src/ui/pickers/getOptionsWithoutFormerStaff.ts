import { createSelector } from "reselect";

import { getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import { getSelectionOptions } from "@/store/views/selectors";

/** Returns the chosen options without people who have left the company since they were chosen. */
export const getOptionsWithoutFormerStaff = createSelector(
  [getSelectionOptions, getCurrentEnterpriseAllStaffs],
  (options, staffs) => {
    const present = options.filter(({ id }) => !staffs[id]?.delete_at);
    // Returning the same array avoids a re-render when anything else about people changes.
    return present.length < options.length ? present : options;
  },
);
