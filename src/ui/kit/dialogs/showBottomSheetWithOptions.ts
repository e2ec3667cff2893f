import { showModalOverCurrentContext } from "@/navigation/helpers";

import type { OptionsModalProps } from "./OptionsModal";

interface Config {
  /** The translated texts. */
  options: string[];
  /** The index of the cancel option. Only the options before it are shown: the sheet adds its own cancel entry. */
  cancelButtonIndex: number;
}

/** Opens the options sheet. `callback` gets the index of the chosen option, and is not called on cancel. */
export function showBottomSheetWithOptions(
  { options, cancelButtonIndex }: Config,
  callback: (index: number) => void,
) {
  const items = options
    .slice(0, cancelButtonIndex)
    .map((text, index) => ({ text, action: () => callback(index) }));
  const props: OptionsModalProps = { items };
  showModalOverCurrentContext("OptionsModal", props);
}
