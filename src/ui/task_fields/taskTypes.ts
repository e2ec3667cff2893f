import type { DataMeta, FieldOption } from "@/records/definitions";

/**
 * Returns the types to choose from: the recently used ones in their order, then tasks before projects, newest first.
 */
export function getTypeOptions(
  dataMetas: Record<string, DataMeta | undefined>,
  lruTypes: readonly string[] = [],
): FieldOption[] {
  const recent = lruTypes.flatMap((type) => dataMetas[type] ?? []);
  const others = Object.values(dataMetas)
    .flatMap((dataMeta) => (dataMeta && !recent.includes(dataMeta) ? dataMeta : []))
    .sort((one, other) =>
      one.module === other.module ? other.create_at - one.create_at : one.module > other.module ? -1 : 1,
    );
  return [...recent, ...others].map(({ type, name, icon }) => ({ value: type, label: name, icon }));
}
