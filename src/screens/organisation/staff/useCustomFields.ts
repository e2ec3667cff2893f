import { useEffect, useMemo } from "react";

import { loadStaffDataMeta } from "@/actions/messaging/dataMetas";
import { getStaffDataMeta } from "@/store/data_metas/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { useLoad } from "@/ui/kit/pages/useLoad";

import { getCustomFields } from "./staffFields";

/** The company's own staff fields; none until they are loaded. */
export function useCustomFields() {
  const dispatch = useDispatch();
  const dataMeta = useSelector(getStaffDataMeta);
  const { loader } = useLoad(() => dispatch(loadStaffDataMeta()));
  useEffect(() => {
    if (!dataMeta) loader.start();
  }, [dataMeta, loader]);
  return useMemo(() => getCustomFields(dataMeta), [dataMeta]);
}
