import { useEffect, useState } from "react";

import { loadDepartmentFullPaths, loadStaffDepartmentFullPaths } from "@/actions/organisation/departments";
import type { Id } from "@/records/common";
import type { DepartmentView } from "@/records/organisation";
import { makeGetDepartmentsByUserId } from "@/store/departments/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { useLoad } from "@/ui/kit/pages/useLoad";

const none: DepartmentView[] = [];

/** Returns the departments of a member. Missing ones, and missing parents of theirs, are loaded. */
export function useStaffDepartments(userId: Id): DepartmentView[] {
  const dispatch = useDispatch();
  const [getDepartments] = useState(makeGetDepartmentsByUserId);
  const { userDepartments = none, missingIds } = useSelector((state) => getDepartments(state, userId));
  const { loader } = useLoad(() =>
    missingIds
      ? dispatch(loadDepartmentFullPaths(missingIds))
      : dispatch(loadStaffDepartmentFullPaths(userId)),
  );
  useEffect(() => {
    if (!missingIds || missingIds.length) loader.start();
  }, [loader, missingIds, userId]);
  return userDepartments;
}
