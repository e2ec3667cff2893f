import type { RootState } from "../types";
import { getCurrentEnterpriseId } from "../enterprise/selectors";

/** By user id, those who have left included. */
export const getCurrentEnterpriseAllStaffs = (state: RootState) =>
  state.entities.staffs.profiles[getCurrentEnterpriseId(state)];
