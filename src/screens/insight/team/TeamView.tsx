import { useMemo, useState, type ReactNode } from "react";
import { View, StyleSheet } from "react-native";

import { loadTasksViewRange } from "@/actions/work/teamTasks";
import { ElementColors } from "@/constants/theme";
import { askFor } from "@/navigation/askFor";
import { transparentModalOptions } from "@/navigation/helpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentUserId } from "@/store/users/selectors";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { useSeenAgain } from "@/ui/lists/useSeenAgain";
import { useToday } from "@/ui/lists/useToday";
import { CollaborationHeader } from "@/ui/tasks/CollaborationHeader";

import { getValidChoice, makeSources, type MemberSources } from "./memberSources";
import { makeTeamFilter, type FilterField, type TeamFilter } from "./teamFilter";

interface Props {
  /** The filters that the user can change, in display order. */
  fields: FilterField[];
  /** When `loads` changes, the user has returned, and the content should refresh its data: no event updates it. */
  children: (filter: TeamFilter, loads: number) => ReactNode;
}

/**
 * A page of the first tab that shows the work of chosen people. The choice belongs to one company, and ends when the
 * view is unmounted.
 */
export const TeamView = (props: Props) => (
  <FilteredView key={useSelector(getCurrentEnterpriseId)} {...props} />
);

function FilteredView({ fields, children }: Props) {
  const dispatch = useDispatch();
  const userId = useSelector(getCurrentUserId);
  const today = useToday();
  const defaults = useMemo(() => makeTeamFilter(today), [today]);
  const [choice, setChoice] = useState<Partial<TeamFilter>>({});
  const [sources, setSources] = useState<MemberSources>();
  const people = sources && getValidChoice(sources, choice.members);
  // While the people are the same, the views under this one keep their content.
  const [members, setMembers] = useState(people);
  if (JSON.stringify(people) !== JSON.stringify(members)) setMembers(people);
  const filter = { ...defaults, ...choice, members };
  const [visits, setVisits] = useState(0);
  useSeenAgain(() => setVisits((count) => count + 1));
  const [loads, setLoads] = useState(0);

  const load = async () => {
    const result = await dispatch(loadTasksViewRange());
    if (!result.data) return result;
    setSources(makeSources(result.data, userId));
    setLoads((count) => count + 1);
    return result;
  };
  const openFilter = async () => {
    const changes = await askFor(
      "OverviewTeamFilter",
      { fields, filter, sources },
      undefined,
      transparentModalOptions,
    );
    if (changes) setChoice((previous) => ({ ...previous, ...changes }));
  };
  return (
    <View style={styles.view}>
      <CollaborationHeader
        rightComponent={
          <IconButton
            accessibilityLabel="筛选"
            iconName="shaixuan"
            iconSize={18}
            iconColor={ElementColors.entranceName}
            onPress={openFilter}
          />
        }
      />
      <Loaded value={sources} load={load} reloadKey={visits}>
        {() => children(filter, loads)}
      </Loaded>
    </View>
  );
}

const styles = StyleSheet.create({ view: { flex: 1, backgroundColor: ElementColors.taskPanel } });
