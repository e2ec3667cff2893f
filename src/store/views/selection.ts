import type { Thunk } from "../types";
import { addSelectionOption, deleteSelectionOption, setSelectionOptions } from "./actions";
import { getSelectionOptions } from "./selectors";
import type { SelectionOption } from "./types";

/** Adds the option to the selection, or removes it if it is already selected. */
export const chooseSelectionOption =
  (option: SelectionOption): Thunk<void> =>
  (dispatch, getState) => {
    const chosen = getSelectionOptions(getState()).some(({ id }) => id === option.id);
    dispatch(chosen ? deleteSelectionOption(option.id) : addSelectionOption(option));
  };

export const batchSelect =
  (items: SelectionOption[], mode: "add" | "delete"): Thunk<void> =>
  (dispatch, getState) => {
    const options = new Map(getSelectionOptions(getState()).map((option) => [option.id, option]));
    for (const item of items) {
      if (mode === "delete") options.delete(item.id);
      else if (!options.has(item.id)) options.set(item.id, item);
    }
    dispatch(setSelectionOptions([...options.values()]));
  };
