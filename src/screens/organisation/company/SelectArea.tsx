import { useMemo, useState } from "react";

import { getAreaChoice, type Area } from "@/common/areas";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { WheelPicker } from "@/ui/kit/forms/WheelPicker";
import { WheelSheet } from "@/ui/kit/forms/WheelSheet";

interface Props {
  /** The whole path, from the province down. */
  answer: Answer<Area[]>;
  /** Where the wheels stand at first. */
  code?: string;
}

/** A province, a city and an area of it. */
export default function SelectArea({ componentId, answer, code }: ScreenProps<Props>) {
  const [chosen, setChosen] = useState(code);
  const { lists, path } = useMemo(() => getAreaChoice(chosen), [chosen]);
  const columns = useMemo(
    () => lists.map((list) => list.map((area) => ({ value: area.code, label: area.name }))),
    [lists],
  );
  const value = path.map((area) => area.code);
  /** The lists after a wheel that was turned begin anew. */
  const turn = (next: string[]) => setChosen(next.find((one, i) => one !== value[i]) ?? chosen);
  return (
    <WheelSheet componentId={componentId} label="选择地区" onConfirm={() => void answer.submit(path)}>
      <WheelPicker labels={["省", "市", "区"]} columns={columns} value={value} onChange={turn} />
    </WheelSheet>
  );
}

// The table of areas is large. It comes with this screen alone: what two of them share is loaded at the start.
export { getAreaPath } from "@/common/areas";
