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
  const named = [...(area_list ?? [])].reverse();
  const isNamed = !area_code || named.at(-1)?.code === area_code;
  const [found, setFound] = useState<{ code: string; path: Area[] }>();
  useEffect(() => {
    if (isNamed) return;
    import("./SelectArea").then(
      ({ getAreaPath }) => setFound({ code: area_code, path: getAreaPath(area_code) }),
      () => {},
    );
  }, [isNamed, area_code]);
  return isNamed || found?.code !== area_code ? named : found.path;
}
