import { useEffect, useState } from "react";

import { loadTasksIfNeed } from "@/actions/work/tasks";
import { loadTaskWatches } from "@/actions/work/taskWatches";
import { isSameArray } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskById, makeGetTaskWatchTaskIds } from "@/store/tasks/selectors";
import { useLoad } from "@/ui/kit/pages/useLoad";
import { TaskTreeItem } from "@/ui/tasks/TaskTreeItem";

import { SearchableTaskList } from "./SearchableTaskList";
import { TaskRows } from "./TaskRows";

const getWatched = makeGetTaskWatchTaskIds();

/** The tasks that the user watches, the latest first. */
export function WatchedTaskList() {
  const dispatch = useDispatch();
  const [text, setText] = useState("");
  const watchedIds = useSelector((state) => getWatched(state, "My"));
  // The service returns the watched tasks of all companies, but may leave out which company a task belongs to.
  const matchingIds = useSelector((state) => {
    const enterpriseId = getCurrentEnterpriseId(state);
    const tasks = watchedIds?.flatMap((id) => getTaskById(state, id) ?? []) ?? [];
    return tasks.flatMap(({ id, enterprise_id, name }) =>
      (!enterprise_id || enterprise_id === enterpriseId) && name.includes(text) ? id : [],
    );
  }, isSameArray);
  const { status, loader, retry } = useLoad(async () =>
    watchedIds ? dispatch(loadTasksIfNeed(watchedIds)) : dispatch(loadTaskWatches()),
  );
  useEffect(() => loader.start(), [watchedIds, loader]);

  const isKnown = matchingIds.length > 0 || (watchedIds && status === "loaded");
  return (
    <SearchableTaskList searchTerm={text} onChangeSearchTerm={setText}>
      <TaskRows
        pages={{ items: isKnown ? matchingIds : null, hasFailed: status === "failed", more: () => {}, retry }}
        Row={TaskTreeItem}
      />
    </SearchableTaskList>
  );
}
