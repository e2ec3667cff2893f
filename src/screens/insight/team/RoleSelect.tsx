import { ChoiceList } from "./ChoiceList";
import { FilterSection } from "./FilterSection";
import type { Role } from "./teamFilter";

const options: { value: Role; title: string }[] = [
  { value: "Admin", title: "他负责的" },
  { value: "Participant", title: "他参与的" },
];

interface Props {
  value: Role;
  onChange: (role: Role) => void;
}

export const RoleSelect = ({ value, onChange }: Props) => (
  <FilterSection title={options.find((option) => option.value === value)!.title}>
    <ChoiceList options={options} isCurrent={(role) => role === value} onChoose={onChange} />
  </FilterSection>
);
