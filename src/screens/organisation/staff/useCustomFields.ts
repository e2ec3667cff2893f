import { useMemo } from "react";

import { loadStaffDataMeta } from "@/actions/system/dataMetas";
import { getStaffDataMeta } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

import { getCustomFields } from "./staffFields";

/** Returns the company's own staff fields. The list is empty until they are loaded. */
export function useCustomFields() {
  const dispatch = useDispatch();
  const dataMeta = useSelector(getStaffDataMeta);
  useLoadMissing(!dataMeta, () => dispatch(loadStaffDataMeta()));
  return useMemo(() => getCustomFields(dataMeta), [dataMeta]);
}
