import { useMemo } from "react";

import { getCollaborationDataMetas, getExistDataMetas } from "@/store/data_metas/selectors";
import { useSelector } from "@/store/hooks";

import { SelectFieldEditor } from "./SelectFieldEditor";
import type { TaskFieldProps } from "./TaskField";
import { getTypeOptions } from "./taskTypes";

interface Props extends TaskFieldProps {
  /** The recently used types, which come first in the list. */
  lruTypes?: readonly string[];
}

export function TaskTypeFieldEditor({ lruTypes, ...props }: Props) {
  const dataMetas = useSelector(getCollaborationDataMetas);
  const options = useMemo(
    () => getTypeOptions(getExistDataMetas(dataMetas) ?? {}, lruTypes),
    [dataMetas, lruTypes],
  );
  return <SelectFieldEditor {...props} options={options} forceRequired iconFontType="TaskIconType" />;
}
