import { useEffect } from "react";

import { loadAllCollaborationEntrances } from "@/actions/work/entrances";
import { loadAllFilters } from "@/actions/work/filters";
import { loadTaskWatches } from "@/actions/work/taskWatches";
import { ScreenPart } from "@/navigation/Frame";
import type { CollaborationEntrance } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { getAllCollaborationEntrances, getQuickCollaborationEntrances } from "@/store/entrances/selectors";
import { getFilterById } from "@/store/filters/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTaskWatches } from "@/store/tasks/selectors";
import { setCurrentCriteriaKey } from "@/store/views/actions";
import { getCurrentCriteriaKey } from "@/store/views/selectors";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { CollaborationHeader } from "@/ui/tasks/CollaborationHeader";
import { DefaultQuickEntrances, DepartmentEntrances, isDefaultEntranceKey } from "@/ui/tasks/entrances";
import { TaskFloat } from "@/ui/tasks/TaskFloat";
import { TaskTreeItem } from "@/ui/tasks/TaskTreeItem";

import { CriteriaTaskListView } from "./CriteriaTaskListView";
import { CriteriaTaskRow } from "./CriteriaTaskRow";
import { WatchedTaskList } from "./WatchedTaskList";

/** The first tab, which shows the list or view of the current entrance. */
export default function Collaboration() {
  const dispatch = useDispatch();
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  const entrances = useSelector(getAllCollaborationEntrances);
  return (
    <ScreenContainer>
      <WatchLoader key={enterpriseId} />
      <Loaded
        value={entrances}
        reloadKey={enterpriseId}
        load={async () => (entrances ? { data: true } : dispatch(loadAllCollaborationEntrances()))}
      >
        {(loadedEntrances) => <CurrentContent entrances={loadedEntrances} />}
      </Loaded>
    </ScreenContainer>
  );
}

/** Loads the user's watches, on which the actions of the rows depend. The tab does not wait for them. */
function WatchLoader() {
  const dispatch = useDispatch();
  const isMissing = useSelector((state) => !getTaskWatches(state, "My"));
  useLoadMissing(isMissing, () => dispatch(loadTaskWatches()));
  return null;
}

type Entrances = Record<string, CollaborationEntrance | undefined>;

function CurrentContent({ entrances }: { entrances: Entrances }) {
  const dispatch = useDispatch();
  const key = useSelector(getCurrentCriteriaKey);
  const defaultKey = useSelector(
    (state) => (getQuickCollaborationEntrances(state)?.[0] ?? DefaultQuickEntrances[0]).id,
  );
  // The entrance can be deleted while its content is shown.
  const isKnown = !!key && (!!entrances[key] || isDefaultEntranceKey(key));
  useEffect(() => {
    if (!isKnown) dispatch(setCurrentCriteriaKey(defaultKey));
  }, [dispatch, isKnown, defaultKey]);
  if (!isKnown) return null;
  return (
    <>
      {!hasOwnHeader(key) && <CollaborationHeader />}
      <Content key={key} contentKey={key} entrance={entrances[key]} />
      <TaskFloat />
    </>
  );
}

/** Returns whether the content has its own header, with a filter beside the name. */
const hasOwnHeader = (key: string) => DepartmentEntrances.some(({ id }) => id === key);

interface ContentProps {
  contentKey: string;
  entrance: CollaborationEntrance | undefined;
}

function Content({ contentKey, entrance }: ContentProps) {
  if (entrance?.id) return <QuickEntranceList entrance={entrance} />;
  switch (contentKey) {
    case "calendar":
      return <ScreenPart name="MonthCalendar" props={{}} />;
    case "watch":
      return <WatchedTaskList />;
    case "report":
      return <ScreenPart name="ReportOverview" props={{}} />;
    case "overview":
      return <ScreenPart name="TeamOverview" props={{}} />;
    case "workHours":
      return <ScreenPart name="ResourceView" props={{}} />;
    case "template":
      return <ScreenPart name="TaskTemplateLibrary" props={{ safeAreaViewOn: false }} />;
  }
  if (!entrance?.data_meta_type && !isDefaultEntranceKey(contentKey)) return <NoDataPlaceholder />;
  return <CriteriaTaskListView filterOn listKey={contentKey} Row={TaskTreeItem} />;
}

/** Shows the tasks of a saved filter. Waits until the filter is loaded: without it, the list would show all tasks. */
function QuickEntranceList({ entrance: { id, filter_id } }: { entrance: CollaborationEntrance }) {
  const dispatch = useDispatch();
  const filter = useSelector((state) => getFilterById(state, filter_id));
  if (!filter_id) return <CriteriaTaskListView listKey={id} Row={CriteriaTaskRow} />;
  return (
    <Loaded value={filter} load={async () => (filter ? { data: true } : dispatch(loadAllFilters()))}>
      {({ conditions }) => (
        <CriteriaTaskListView listKey={id} conditions={conditions} Row={CriteriaTaskRow} />
      )}
    </Loaded>
  );
}
