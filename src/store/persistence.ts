import { rest } from "@/client/requests";
import { General } from "@/constants/general";
import { getAppState, onAppStateChange } from "@/platform/appState";
import type { DocumentStorage } from "@/platform/documentStorage";
import type { Id } from "@/records/common";

import type { RootState } from "./rootReducer";
import type { StoredDocument } from "./storedDocument";
import { documentToText, isSameDocument, textToDocument, toDocument } from "./storedDocument";
import { openDrafts } from "./storedDrafts";
import type { AppStore } from "./types";
import { openUnsentPosts } from "./unsentPosts";

const KEY = "root";
const READ_TIMEOUT = 60_000;
const MIN_WRITE_DELAY = 100;
/** The first write is delayed longer, because it must serialize the whole state and would slow down the launch. */
const INITIAL_WRITE_DELAY = 3000;

export interface Persistor {
  /** Writes pending changes immediately. */
  flush(): Promise<void>;
  /** Stops writing to the storage until `resume` is called. */
  hold(): void;
  resume(): void;
}

/** Restores the state of the previous run, then writes the current state whenever it changes. */
export function persistStore(store: AppStore, storage: DocumentStorage): Persistor {
  const unsentPosts = openUnsentPosts(storage);
  const drafts = openDrafts(storage);
  const complete = async (document: StoredDocument) => drafts.addTo(await unsentPosts.addTo(document));
  let writtenDocument: unknown;
  let writtenChannel: unknown;
  /** The latest read or write. It begins with restoring the stored state: nothing may be written before that ends. */
  let lastWrite = readDocument(storage, store.getState(), complete).then((payload) => {
    store.dispatch({ type: "persist/REHYDRATE", payload });
    store.dispatch({ type: General.STORE_REHYDRATION_COMPLETE });
  });
  let timer: ReturnType<typeof setTimeout> | undefined;
  let writeDelay = INITIAL_WRITE_DELAY;
  let isHeld = false;

  const flush = () => {
    clearTimeout(timer);
    timer = undefined;
    if (isHeld) return lastWrite;
    lastWrite = lastWrite.then(write).catch(() => undefined);
    return lastWrite;
  };

  const write = async () => {
    const state = store.getState();
    const document = toDocument(state);
    const { channel } = state.views;
    const isNew = !isSameDocument(document, writtenDocument);
    if (!isNew && channel === writtenChannel) return;
    const start = Date.now();
    try {
      await Promise.all([
        drafts.write(channel),
        isNew && unsentPosts.write(document.entities.posts),
        isNew && storage.setItem(KEY, documentToText(document)),
      ]);
      writtenDocument = document;
      writtenChannel = channel;
    } finally {
      // A large document is written less often, so that writing takes at most a tenth of the time, even on a full disk.
      if (isNew) writeDelay = Math.max(MIN_WRITE_DELAY, 10 * (Date.now() - start));
    }
  };

  const onChange = () => {
    // On Android, timers do not fire in the background, where the process may be killed at any moment.
    if (getAppState() === "background") void flush();
    else timer ??= setTimeout(flush, writeDelay);
  };

  store.subscribe(onChange);
  onAppStateChange((state) => state === "background" && timer && flush());
  return {
    flush,
    hold: () => void (isHeld = true),
    resume: () => {
      isHeld = false;
      onChange();
    },
  };
}

/** Reads the stored document. If a signed-in user has no readable one, only drafts and unsent posts are restored. */
async function readDocument(
  storage: DocumentStorage,
  initial: RootState,
  complete: (document: StoredDocument) => Promise<StoredDocument>,
) {
  let timer;
  const timeout = new Promise<null>((resolve) => (timer = setTimeout(resolve, READ_TIMEOUT, null)));
  try {
    const stored = await Promise.race([storage.getItem(KEY), timeout])
      .then((text) => (text ? textToDocument(text) : undefined))
      .catch(() => undefined);
    const userId = rest.getUserId();
    const belongsToUser = !userId || stored?.entities?.users?.currentUserId === userId;
    const document = belongsToUser ? stored : makeDocument(initial, userId);
    return document && (await complete(document));
  } catch {
    return undefined;
  } finally {
    clearTimeout(timer);
  }
}

/**
 * Creates a document with only the user's id, to which drafts and unsent posts are added. On a full disk, the user's
 * document may be missing or still be that of the previous user, although these small separate entries were written.
 */
function makeDocument({ entities, views }: RootState, userId: Id): StoredDocument {
  const { posts, users } = entities;
  return {
    entities: { posts, users: { ...users, currentUserId: userId } },
    views: { channel: { ...views.channel, authorId: userId } },
  };
}

/** Calls back once, as soon as the stored state is restored. */
export function waitForHydration(store: AppStore, callback: () => void) {
  const isComplete = () => store.getState().views.root.hydrationComplete;
  if (isComplete()) return callback();
  const unsubscribe = store.subscribe(() => {
    if (!isComplete()) return;
    unsubscribe();
    callback();
  });
}
