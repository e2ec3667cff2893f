import { loadObjectiveTree } from "@/actions/work/objectives";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { getObjective } from "@/store/objectives/selectors";
import { AnchorTabScrollView } from "@/ui/kit/pages/AnchorTabScrollView";
import { Loaded } from "@/ui/kit/pages/Loaded";

import { ObjectiveDetailTab } from "./ObjectiveDetailTab";
import { ObjectivePlanTab } from "./ObjectivePlanTab";
import { ObjectiveSummaryTab } from "./ObjectiveSummaryTab";
import { ObjectiveContext } from "./useObjective";

type Props = ScreenProps<{
  /** The channel of the objective. Both have the same id. */
  channelId: Id;
  /** The section to show first. */
  anchor?: string;
}>;

const sections = [
  { key: "detail", text: "目标详情", component: ObjectiveDetailTab },
  { key: "summary", text: "子目标/关联任务", component: ObjectiveSummaryTab },
  { key: "plan", text: "目标计划", component: ObjectivePlanTab },
];

/** Shows everything about one objective, next to the messages of its channel. */
export default function ObjectiveDetail({ channelId, anchor }: Props) {
  const dispatch = useDispatch();
  const stored = useSelector((state) => getObjective(state, channelId));
  return (
    <Loaded
      value={stored}
      load={async () => (stored ? { data: stored } : dispatch(loadObjectiveTree(channelId)))}
      emptyText="目标"
    >
      {(objective) => (
        <ObjectiveContext value={objective}>
          <AnchorTabScrollView tabList={sections} anchor={anchor} />
        </ObjectiveContext>
      )}
    </Loaded>
  );
}
