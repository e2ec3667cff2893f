import { useCallback, useEffect, useRef, useState } from "react";

import { AppEventBus } from "@/common/appEventBus";
import { dropLastCharacter } from "@/common/characters";
import { onAppStateChange } from "@/platform/appState";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { arrToIdProfileRecord } from "@/store/dataHelpers";
import { useSelector, useStore } from "@/store/hooks";
import { handlePostDraftChanged } from "@/store/views/actions";
import { getChannelDraft } from "@/store/views/selectors";
import type { ChannelDraft } from "@/store/views/types";
import { dropLastEmoji } from "@/ui/text/emojis";

import {
  findTypedAtSign,
  findUnchangedEnds,
  getMentionsAfterEdit,
  getMentionIds,
  getMentionText,
} from "./mentions";

/** The pause in typing after which the draft is saved, in ms. */
const SAVE_DELAY_MS = 1000;

interface Selection {
  start: number;
  end: number;
}

const restoreDraft = ({ message, mentionIds, membersMap }: ChannelDraft) => ({
  text: message,
  cursor: message.length,
  /** The mentioned members, in the order of the text. */
  members: [...mentionIds].flatMap((id) => membersMap[id] ?? []),
  /** Those whose mentions were deleted, the last one first. Undoing or pasting can bring their names back. */
  removed: [] as StaffView[],
  /** The text that the store holds, as far as this screen knows. */
  saved: message,
});

/** Manages the message that the user is writing in a channel. The store keeps an unfinished message as a draft. */
export function useDraft(channelId: Id, onChange: (text: string, before: string) => void) {
  const store = useStore();
  const stored = useSelector((state) => getChannelDraft(state, channelId));
  const [text, setText] = useState(stored.message);
  /** Set for a moment after an insertion, to move the cursor to the end of the inserted text. */
  const [selection, setSelection] = useState<Selection>();
  // A ref, because events may arrive faster than the component renders, and the last one after it has unmounted.
  const latest = useRef(restoreDraft(stored));

  const save = useCallback(() => {
    const { text: message, members, saved } = latest.current;
    if (message === saved) return;
    latest.current.saved = message;
    const mentionIds = new Set(getMentionIds(message, members));
    const membersMap = arrToIdProfileRecord(members, ({ user_id }) => user_id);
    store.dispatch(handlePostDraftChanged(channelId, { message, mentionIds, membersMap }));
  }, [store, channelId]);

  // The channel may also be open on another screen, where the draft was sent or continued.
  useEffect(() => {
    const { text: currentText, saved } = latest.current;
    if (stored.message === saved || currentText !== saved) return;
    latest.current = restoreDraft(stored);
    setText(stored.message);
  }, [stored]);

  useEffect(() => {
    const stopWatching = onAppStateChange((state) => {
      if (state !== "active") save();
    });
    const stopListening = AppEventBus.on("save_drafts", save);
    return () => {
      stopWatching();
      stopListening();
      save();
    };
  }, [save]);
  // Also saves during pauses, because there is no time to save when the browser is closed or the app crashes.
  useEffect(() => {
    const timer = setTimeout(save, SAVE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [save, text]);

  /** Changes the text. `mentioned` lists the members whom the edit has added. */
  const change = (next: string, mentioned: StaffView[] = []) => {
    const { text: before, cursor, members, removed } = latest.current;
    const edit = { before, after: next, cursor };
    const known = [...members, ...removed];
    const left = getMentionsAfterEdit(edit, known, mentioned);
    Object.assign(latest.current, {
      text: next,
      // Pasting and dictation move the cursor without a selection event.
      cursor: next.length - findUnchangedEnds(edit).end,
      members: left,
      removed: [...new Set(known)].filter((member) => !left.includes(member)),
    });
    setText(next);
    onChange(next, before);
  };

  /** Inserts a text at the cursor, or replaces the characters from `start` to `end` with it. */
  const insert = (piece: string, mentioned: StaffView[] = [], start = latest.current.cursor, end = start) => {
    const { text: old } = latest.current;
    latest.current.cursor = end;
    change(old.slice(0, start) + piece + old.slice(end), mentioned);
    const cursor = start + piece.length;
    latest.current.cursor = cursor;
    setSelection({ start: cursor, end: cursor });
  };

  return {
    text,
    selection,
    save,
    change,
    insert,

    replace: (next: string) => insert(next, [], 0, latest.current.text.length),

    /** Deletes the character before the cursor. An emoji, which is written as its name, is deleted as a whole. */
    deleteBack() {
      const { text: old, cursor } = latest.current;
      const head = old.slice(0, cursor);
      const rest = dropLastEmoji(head) ?? dropLastCharacter(head);
      insert("", [], rest.length, cursor);
    },

    onSelectionChange({ end }: Selection) {
      latest.current.cursor = end;
      setSelection(undefined);
    },

    mention: (staffs: StaffView[]) => insert(staffs.map(getMentionText).join(""), staffs),

    /** Returns the position of an at sign that was just typed, or -1. To be called before `change`. */
    findTypedAtSign: (next: string) =>
      findTypedAtSign({ before: latest.current.text, after: next, cursor: latest.current.cursor }),

    getMessage() {
      const { text: message, members } = latest.current;
      return { message, mention_ids: getMentionIds(message, members) };
    },

    /** Removes the text that was sent. Text that was written after it in the meantime stays. */
    removeSent(message: string) {
      const { text: writtenText } = latest.current;
      change(writtenText.startsWith(message) ? writtenText.slice(message.length) : writtenText);
      latest.current.removed = [];
      save();
    },
  };
}
