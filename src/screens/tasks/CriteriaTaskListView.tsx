import { useEffect, useState, type ComponentType } from "react";

import { loadCriteriaTaskList, modifyCriteriaTaskListCriteria } from "@/actions/work/taskListPages";
import { hasFinalResult } from "@/common/result";
import type { FilterCondition } from "@/records/filters";
import { useDispatch, useSelector } from "@/store/hooks";
import { checkIfTaskCriteriaMeetTime } from "@/store/tasks/lists/taskLists";
import type { TaskListCriteria } from "@/store/tasks/reducer";
import { getCriteriaTaskList } from "@/store/tasks/selectors";
import { useLoader } from "@/ui/kit/pages/useLoader";
import { useStoredPages } from "@/ui/kit/pages/useStoredPages";
import { useToday } from "@/ui/lists/useToday";

import { SearchableTaskList } from "./SearchableTaskList";
import { TaskRows, type TaskRowProps } from "./TaskRows";

interface Props {
  /** The key of the entrance, under which the store keeps the list. */
  listKey: string;
  /** The filter of the entrance. When omitted, all tasks of its type are shown. */
  conditions?: FilterCondition;
  /** Whether the user can choose a filter. */
  filterOn?: boolean;
  Row: ComponentType<TaskRowProps>;
}

const SEARCH_DELAY = 300;

/** Shows the tasks of an entrance. The service filters them page by page, then the store keeps them up to date. */
export function CriteriaTaskListView({ listKey, conditions, filterOn = false, Row }: Props) {
  const [text, setText] = useState("");
  const [term, setTerm] = useState("");
  useEffect(() => {
    const timer = setTimeout(() => setTerm(text.trim()), SEARCH_DELAY);
    return () => clearTimeout(timer);
  }, [text]);
  const [chosen, setChosen] = useState<FilterCondition>();

  const criteria = { conditions: filterOn ? chosen : conditions, term: term || undefined };
  return (
    <SearchableTaskList
      searchTerm={text}
      onChangeSearchTerm={setText}
      onFilterSelected={filterOn ? setChosen : undefined}
    >
      {/* The key remounts the rows, so that new criteria never wait for the response to the previous ones. */}
      <CriteriaRows key={JSON.stringify(criteria)} listKey={listKey} criteria={criteria} Row={Row} />
    </SearchableTaskList>
  );
}

interface RowsProps extends Pick<Props, "listKey" | "Row"> {
  /** Only the initial value is used. */
  criteria: TaskListCriteria;
}

function CriteriaRows({ listKey, criteria, Row }: RowsProps) {
  const dispatch = useDispatch();
  const list = useSelector((state) => getCriteriaTaskList(state, listKey));
  const [ownCriteria] = useState(criteria);
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    void dispatch(modifyCriteriaTaskListCriteria({ [listKey]: { criteria: ownCriteria } })).then(() =>
      setReady(true),
    );
  }, [dispatch, listKey, ownCriteria]);

  // After midnight, the conditions that contain "today" refer to another day.
  const today = useToday();
  const refresher = useLoader(async () => {
    if (!list || checkIfTaskCriteriaMeetTime(list.criteria)) return true;
    return hasFinalResult(await dispatch(loadCriteriaTaskList(listKey)));
  });
  useEffect(() => refresher.start(), [refresher, today]);

  const pages = useStoredPages(
    isReady ? list?.ids : null,
    () => dispatch(loadCriteriaTaskList(listKey)),
    isReady && !!list?.criteria.load_ended,
  );
  return <TaskRows pages={pages} Row={Row} />;
}
