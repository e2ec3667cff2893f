import { Keyboard } from "react-native";

import { loadObjectiveChildren } from "@/actions/work/objectives";
import { alert } from "@/navigation/alert";
import type { Id } from "@/records/common";
import { getChannelRelationsByParentId } from "@/store/channels/selectors";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { getObjective } from "@/store/objectives/selectors";
import type { Dispatch, Thunk } from "@/store/types";
import { alertUnsavedText } from "@/ui/kit/dialogs/copyAndShowResult";

import { createObjectiveByName, renameObjective } from "../changes";
import type { Direction } from "./treeLayout";
import type { Viewport } from "./viewport";

/** The prefix of the key of an objective that has no name yet. The id of its parent follows. */
const NEW_PREFIX = "new/";

export const getNewNodeKey = (parentKey: string) => NEW_PREFIX + parentKey;

/** How the tree is shown. This state is lost when the page unmounts. */
export interface TreeView {
  direction: Direction;
  folded: Readonly<Record<string, boolean>>;
  selected: string;
  /** The objective whose operations bar is open, provided that it is also the selected one. */
  operating: string;
  naming: string;
  /** The key of the objective that is being added. */
  added: string;
}

export type NodeActions = ReturnType<typeof makeNodeActions>;

/** Makes the actions for the nodes of a tree. */
export function makeNodeActions(
  dispatch: Dispatch,
  viewport: Viewport,
  setView: (next: (view: TreeView) => TreeView) => void,
) {
  /** Names that the service did not accept, kept so that the user does not have to type them again. */
  const drafts = new Map<string, string>();
  const getEnterpriseId = () => dispatch((_, getState) => getCurrentEnterpriseId(getState()));
  const enterpriseId = getEnterpriseId();
  const updateView = (part: Partial<TreeView>) => setView((view) => ({ ...view, ...part }));
  const fold = (key: string, isFolded: boolean) => {
    viewport.setAnchor(key);
    setView((view) => ({ ...view, folded: { ...view.folded, [key]: isFolded } }));
  };

  const unfold = async (key: string) => {
    fold(key, false);
    if (dispatch(areChildrenLoaded(key))) return;
    const { error } = await dispatch(loadObjectiveChildren(key));
    // Waits until the alert is closed, because the caller may focus a field next, and an open alert would keep the
    // focus.
    if (error) await new Promise<void>((onPress) => alert("子目标加载失败", "", [{ text: "确定", onPress }]));
  };

  /** Offers a typed name for copying if a colleague has deleted its node. Returns whether the node is gone. */
  const alertIfDeleted = (key: string, name: string) => {
    const isNew = key.startsWith(NEW_PREFIX);
    const isNodeDeleted = dispatch(isDeleted(isNew ? key.slice(NEW_PREFIX.length) : key));
    if (isNodeDeleted) alertUnsavedText(isNew ? "上级目标已被删除" : "目标已被删除", name);
    return isNodeDeleted || getEnterpriseId() !== enterpriseId;
  };

  return {
    /** Selects a node and opens its operations bar, or closes the bar if it is open. */
    press(key: string) {
      Keyboard.dismiss();
      setView((view) => ({ ...view, selected: key, operating: view.operating === key ? "" : key }));
    },
    fold: (key: string) => fold(key, true),
    unfold,
    closeBar: () => setView((view) => (view.operating ? { ...view, operating: "" } : view)),
    clearSelection() {
      Keyboard.dismiss();
      updateView({ selected: "", operating: "" });
    },

    startNaming: (key: string) => updateView({ naming: key, operating: "" }),
    getDraft: (key: string) => drafts.get(key),
    /** The name is "" if nothing new was typed. */
    async endNaming(key: string, name: string) {
      setView((view) => ({
        ...view,
        naming: view.naming === key ? "" : view.naming,
        added: view.added === key ? "" : view.added,
      }));
      const isNew = key.startsWith(NEW_PREFIX);
      if (!name && !isNew) return void drafts.delete(key);
      const id = isNew
        ? await dispatch(createObjectiveByName(name, key.slice(NEW_PREFIX.length)))
        : (await dispatch(renameObjective(key, name))) && key;
      if (!id) {
        drafts.set(key, name);
        return void alertIfDeleted(key, name);
      }
      drafts.delete(key);
      // Selects the new objective, which scrolls it into view.
      if (isNew) setView((view) => (view.selected === key ? { ...view, selected: id } : view));
    },
    alertIfDeleted,
    /** Adds an objective that is named in place. Without a parent, it is a root. */
    async add(parentId: Id | "" = "") {
      if (parentId) await unfold(parentId);
      const key = getNewNodeKey(parentId);
      updateView({ added: key, naming: key, selected: key });
    },
  };
}

const areChildrenLoaded =
  (id: Id): Thunk<boolean> =>
  (_, getState) => {
    const childIds = getChannelRelationsByParentId(getState(), id);
    const count = getObjective(getState(), id)?.children_num;
    return !!childIds && (childIds.length > 0 || !count);
  };

/** Whether this objective was deleted, in contrast to a sign-out, which removes all of them. */
const isDeleted =
  (id: Id): Thunk<boolean> =>
  (_, getState) =>
    !!id && !!getCurrentEnterpriseId(getState()) && !getObjective(getState(), id);
