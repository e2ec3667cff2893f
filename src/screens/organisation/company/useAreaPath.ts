import { useEffect, useState } from "react";

import type { Area } from "@/common/areas";
import type { EnterpriseInfo } from "@/records/organisation";

/**
 * Returns the area of a company, from the province down. `area_code` decides, because `area_list` may still contain the
 * previous area.
 */
export function useAreaPath({
  area_code,
  area_list,
}: Pick<EnterpriseInfo, "area_code" | "area_list">): Area[] {
  const listedPath = [...(area_list ?? [])].reverse();
  const isUpToDate = !area_code || listedPath.at(-1)?.code === area_code;
  const [loaded, setLoaded] = useState<{ code: string; path: Area[] }>();
  useEffect(() => {
    if (isUpToDate) return;
    import("./SelectArea").then(
      ({ getAreaPath }) => setLoaded({ code: area_code, path: getAreaPath(area_code) }),
      () => {},
    );
  }, [isUpToDate, area_code]);
  return isUpToDate || loaded?.code !== area_code ? listedPath : loaded.path;
}
