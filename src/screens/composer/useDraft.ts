import { useCallback, useEffect, useRef, useState } from "react";
import { useStore } from "react-redux";

import { onAppStateChange } from "@/platform/appState";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { useSelector } from "@/store/hooks";
import type { AppStore } from "@/store/types";
import { handlePostDraftChanged } from "@/store/views/actions";
import { getChannelDraft } from "@/store/views/selectors";
import type { ChannelDraft } from "@/store/views/types";

import { getMentionIds, getMentionText } from "./mentions";

/** Who stops typing for so long has the draft saved, in ms. */
const PAUSE = 1000;

interface Selection {
  start: number;
  end: number;
}

const takeUp = ({ message, mentionIds, membersMap }: ChannelDraft) => ({
  text: message,
  cursor: message.length,
  members: new Map(
    [...mentionIds].flatMap((id): [Id, StaffView][] => (membersMap[id] ? [[id, membersMap[id]]] : [])),
  ),
  /** The text that the store holds, as far as this screen knows. */
  saved: message,
});

/** The message that is being written in a channel. What is left of it stays in the store for the next time. */
export function useDraft(channelId: Id, onChange: (text: string, before: string) => void) {
  const store = useStore() as AppStore;
  const stored = useSelector((state) => getChannelDraft(state, channelId));
  const [text, setText] = useState(stored.message);
  /** Given to the field for a moment, to put the cursor behind an insertion. */
  const [selection, setSelection] = useState<Selection>();
  // Events may come faster than the component is drawn, and the last one after it has gone.
  const latest = useRef(takeUp(stored));

  const save = useCallback(() => {
    const { text: message, members, saved } = latest.current;
    if (message === saved) return;
    latest.current.saved = message;
    const mentionIds = getMentionIds(message, members);
    const membersMap = Object.fromEntries(mentionIds.map((id) => [id, members.get(id)]));
    store.dispatch(
      handlePostDraftChanged(channelId, { message, mentionIds: new Set(mentionIds), membersMap }),
    );
  }, [store, channelId]);

  // The channel may be open on another screen too, where the draft was sent or written on.
  useEffect(() => {
    const { text: now, saved } = latest.current;
    if (stored.message === saved || now !== saved) return;
    latest.current = takeUp(stored);
    setText(stored.message);
  }, [stored]);

  useEffect(() => {
    const stop = onAppStateChange((state) => {
      if (state !== "active") save();
    });
    return () => {
      stop();
      save();
    };
  }, [save]);
  // A browser that is closed, or an app that crashes, leaves no time for it.
  useEffect(() => {
    const timer = setTimeout(save, PAUSE);
    return () => clearTimeout(timer);
  }, [save, text]);

  const change = (next: string) => {
    const { text: before } = latest.current;
    latest.current.text = next;
    latest.current.cursor = Math.min(latest.current.cursor, next.length);
    setText(next);
    onChange(next, before);
  };

  const remember = (staffs: StaffView[]) => {
    for (const staff of staffs) latest.current.members.set(staff.user_id, staff);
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

    replace(next: string, mentioned: StaffView[] = []) {
      remember(mentioned);
      insert(next, 0, latest.current.text.length);
    },

    onSelectionChange({ end }: Selection) {
      latest.current.cursor = end;
      setSelection(undefined);
    },

    mention(staffs: StaffView[], start?: number, end?: number) {
      remember(staffs);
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
