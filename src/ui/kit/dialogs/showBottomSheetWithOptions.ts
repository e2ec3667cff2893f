import { showModalOverCurrentContext } from "@/navigation/helpers";

import type { OptionsModalProps } from "./OptionsModal";

interface Config {
  /** Translated already. */
  options: string[];
  /** The options before it are shown; the sheet has a cancel entry of its own. */
  cancelButtonIndex: number;
}

/** Opens the options sheet; `callback` gets the index of the chosen option and is not called on a cancel. */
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
