import { useCallback, useEffect, useRef, useState } from "react";
import { useStore } from "react-redux";
import { onAppStateChange } from "@/platform/appState";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import type { AppStore } from "@/store/types";
import { handlePostDraftChanged } from "@/store/views/actions";
import { getChannelDraft } from "@/store/views/selectors";
import { getMentionIds, getMentionText } from "./mentions";

interface Selection {
  start: number;
  end: number;
}

/** The message that is being written in a channel. What is left of it stays in the store for the next time. */
export function useDraft(channelId: Id, onChange: (text: string, before: string) => void) {
  const store = useStore() as AppStore;
  const [stored] = useState(() => getChannelDraft(store.getState(), channelId));
  const [text, setText] = useState(stored.message);
  /** Given to the field for a moment, to put the cursor behind an insertion. */
  const [selection, setSelection] = useState<Selection>();
  // Events may come faster than the component is drawn, and the last one after it has gone.
  const latest = useRef({
    text: stored.message,
    cursor: stored.message.length,
    members: new Map(
      [...stored.mentionIds].flatMap((id): [Id, StaffView][] => {
        const staff = stored.membersMap[id];
        return staff ? [[id, staff]] : [];
      }),
    ),
  });

  const save = useCallback(() => {
    const { text: message, members } = latest.current;
    if (message === getChannelDraft(store.getState(), channelId).message) return;
    const mentionIds = getMentionIds(message, members);
    const membersMap = Object.fromEntries(mentionIds.map((id) => [id, members.get(id)]));
    store.dispatch(
      handlePostDraftChanged(channelId, { message, mentionIds: new Set(mentionIds), membersMap }),
    );
  }, [store, channelId]);

  useEffect(() => {
    const stop = onAppStateChange((state) => {
      if (state !== "active") save();
    });
    return () => {
      stop();
      save();
    };
  }, [save]);

  const change = (next: string) => {
    const { text: before } = latest.current;
    latest.current.text = next;
    latest.current.cursor = Math.min(latest.current.cursor, next.length);
    setText(next);
    onChange(next, before);
  };

  /** Puts a piece at the cursor, or in place of the characters from `start` to `end`. */
  const insert = (piece: string, start = latest.current.cursor, end = start) => {
    const { text: old } = latest.current;
    const cursor = start + piece.length;
    latest.current.cursor = cursor;
    setSelection({ start: cursor, end: cursor });
    change(old.slice(0, start) + piece + old.slice(end));
  };

  return {
    text,
    selection,
    save,
    change,
    insert,
    replace: (next: string) => insert(next, 0, latest.current.text.length),

    onSelectionChange({ end }: Selection) {
      latest.current.cursor = end;
      setSelection(undefined);
    },

    mention(staffs: StaffView[], start?: number, end?: number) {
      for (const staff of staffs) latest.current.members.set(staff.user_id, staff);
      insert(staffs.map(getMentionText).join(""), start, end);
    },

    getText: () => latest.current.text,

    getMessage() {
      const { text: message, members } = latest.current;
      return { message, mention_ids: getMentionIds(message, members) };
    },

    /** Takes out what was sent; what has been written behind it meanwhile stays. */
    removeSent(message: string) {
      const { text: now } = latest.current;
      change(now.startsWith(message) ? now.slice(message.length) : now);
      save();
    },
  };
}
