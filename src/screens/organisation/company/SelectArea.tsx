import { useMemo, useState } from "react";

import { getAreaChoice, type Area } from "@/common/areas";
import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { WheelPicker } from "@/ui/kit/forms/WheelPicker";
import { WheelSheet } from "@/ui/kit/forms/WheelSheet";

interface Props {
  /** Receives the whole path, from the province down. */
  answer: Answer<Area[]>;
  /** The code of the area that is selected at first. */
  code?: string;
}

/** Lets the user choose a province, a city and an area of the city. */
export default function SelectArea({ componentId, answer, code }: ScreenProps<Props>) {
  const [chosen, setChosen] = useState(code);
  const { lists, path } = useMemo(() => getAreaChoice(chosen), [chosen]);
  const columns = useMemo(
    () => lists.map((list) => list.map((area) => ({ value: area.code, label: area.name }))),
    [lists],
  );
  const value = path.map((area) => area.code);
  /** Turning a wheel resets the wheels after it. */
  const handleChange = (next: string[]) => setChosen(next.find((one, i) => one !== value[i]) ?? chosen);
  return (
    <WheelSheet componentId={componentId} label="选择地区" onConfirm={() => void answer.submit(path)}>
      <WheelPicker labels={["省", "市", "区"]} columns={columns} value={value} onChange={handleChange} />
    </WheelSheet>
  );
}

// The table of areas is large. Exporting it from here keeps it in the bundle of this screen, because modules that two
// screens share are loaded at the start of the app.
export { getAreaPath } from "@/common/areas";
