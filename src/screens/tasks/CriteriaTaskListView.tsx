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
  /** What the entrance shows; undefined: all of its kind. */
  conditions?: FilterCondition;
  /** Lets the user choose among filters. */
  filterOn?: boolean;
  Row: ComponentType<TaskRowProps>;
}

const SEARCH_DELAY = 300;

/** The tasks of an entrance, page by page as the service filters them; from then on the store keeps them right. */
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
      {/* Another question never waits for the answer to the one before. */}
      <CriteriaRows key={JSON.stringify(criteria)} listKey={listKey} criteria={criteria} Row={Row} />
    </SearchableTaskList>
  );
}

interface RowsProps extends Pick<Props, "listKey" | "Row"> {
  /** Those at the opening count. */
  criteria: TaskListCriteria;
}

function CriteriaRows({ listKey, criteria, Row }: RowsProps) {
  const dispatch = useDispatch();
  const list = useSelector((state) => getCriteriaTaskList(state, listKey));
  const [ownCriteria] = useState(criteria);
  const [isBegun, setBegun] = useState(false);
  useEffect(() => {
    void dispatch(modifyCriteriaTaskListCriteria({ [listKey]: { criteria: ownCriteria } })).then(() =>
      setBegun(true),
    );
  }, [dispatch, listKey, ownCriteria]);

  // After midnight "today" means another day.
  const today = useToday();
  const refresher = useLoader(async () => {
    if (!list || checkIfTaskCriteriaMeetTime(list.criteria)) return true;
    return hasFinalResult(await dispatch(loadCriteriaTaskList(listKey)));
  });
  useEffect(() => refresher.start(), [refresher, today]);

  const pages = useStoredPages(
    isBegun ? list?.ids : null,
    () => dispatch(loadCriteriaTaskList(listKey)),
    isBegun && !!list?.criteria.load_ended,
  );
  return <TaskRows pages={pages} Row={Row} />;
}
