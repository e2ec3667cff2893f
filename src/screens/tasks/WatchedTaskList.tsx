import { useEffect, useState } from "react";

import { loadTasksIfNeed } from "@/actions/work/tasks";
import { loadTaskWatches } from "@/actions/work/taskWatches";
import { isSameArray } from "@/store/dataHelpers";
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
  const found = useSelector(
    (state) => watchedIds?.filter((id) => getTaskById(state, id)?.name.includes(text)) ?? [],
    isSameArray,
  );
  const { status, loader, retry } = useLoad(async () =>
    watchedIds ? dispatch(loadTasksIfNeed(watchedIds)) : dispatch(loadTaskWatches()),
  );
  useEffect(() => loader.start(), [watchedIds, loader]);

  const isKnown = found.length > 0 || (watchedIds && status === "loaded");
  return (
    <SearchableTaskList searchTerm={text} onChangeSearchTerm={setText}>
      <TaskRows
        pages={{ items: isKnown ? found : null, hasFailed: status === "failed", more: () => {}, retry }}
        Row={TaskTreeItem}
      />
    </SearchableTaskList>
  );
}
