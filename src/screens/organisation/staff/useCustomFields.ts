import { useMemo } from "react";

import { loadStaffDataMeta } from "@/actions/system/dataMetas";
import { getStaffDataMeta } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

import { getCustomFields } from "./staffFields";

/** The company's own staff fields; none until they are loaded. */
export function useCustomFields() {
  const dispatch = useDispatch();
  const dataMeta = useSelector(getStaffDataMeta);
  useLoadMissing(!dataMeta, () => dispatch(loadStaffDataMeta()));
  return useMemo(() => getCustomFields(dataMeta), [dataMeta]);
}
