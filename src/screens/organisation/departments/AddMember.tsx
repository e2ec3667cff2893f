import { Colors, ElementColors } from "@/constants/theme";
import type { Answer } from "@/navigation/askFor";
import { showModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { useDispatch } from "@/store/hooks";
import { Page } from "@/ui/kit/pages/Page";
import { EntryRow } from "@/ui/kit/rows/EntryRow";
import { chooseStaff } from "@/ui/pickers/choose";

interface Props {
  answer: Answer<StaffView[]>;
  parentDepartment?: { id: number; name: string };
  /** The people who already belong to the department. */
  selectedValue: ReadonlySet<Id>;
  /** Called with the chosen people while the picker is still open. The picker closes once they are accepted. */
  accept?: (people: StaffView[]) => Promise<boolean>;
}

/** Adds people to a department: members of the company, or someone new. */
export default function AddMember({ answer, parentDepartment, selectedValue, accept }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const choose = async () => {
    const people = await dispatch(chooseStaff({ mode: "multi", fixed: selectedValue, accept }));
    if (people) await answer.submit(people);
  };
  return (
    <Page title="添加成员">
      <EntryRow text="添加成员" icon="address_book" color={ElementColors.people} onPress={choose} />
      <EntryRow
        text="手动输入添加"
        icon="manual_add"
        color={Colors.primary}
        onPress={() => showModal("CreateProfile", { parentDepartment })}
      />
    </Page>
  );
}
