import { useEffect } from "react";

import { KeyboardLayout } from "@/platform/keyboardLayout";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { setCurrentYear } from "@/store/views/actions";
import { getCurrentYear } from "@/store/views/selectors";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";

import { ObjectiveYearPage } from "./ObjectiveYearPage";

/** The second tab: the objectives of one year. */
export default function Objective() {
  const dispatch = useDispatch();
  const year = useSelector(getCurrentYear);
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  useEffect(() => {
    if (!year) dispatch(setCurrentYear(String(new Date().getFullYear())));
  }, [dispatch, year]);

  return (
    <ScreenContainer>
      <KeyboardLayout>
        {!!year && <ObjectiveYearPage key={enterpriseId} year={Number(year)} />}
      </KeyboardLayout>
    </ScreenContainer>
  );
}
