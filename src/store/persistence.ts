import { General } from "@/constants/general";
import { getAppState, onAppStateChange } from "@/platform/appState";
import type { DocumentStorage } from "@/platform/documentStorage";

import type { StoredDocument } from "./storedDocument";
import { documentToText, isSameDocument, textToDocument, toDocument } from "./storedDocument";
import { openDrafts } from "./storedDrafts";
import type { AppStore } from "./types";
import { openUnsentPosts } from "./unsentPosts";

const KEY = "root";
const READ_TIMEOUT = 60_000;
const PAUSE = 100;
/** The first text has to be made whole, and a launch has better to do. */
const FIRST_PAUSE = 3000;

export interface Persistor {
  /** Writes what has changed without waiting any longer. */
  flush(): Promise<void>;
  /** Leaves the stored state as it is, until `resume`. */
  hold(): void;
  resume(): void;
}

/** Restores the state that the last run left, then keeps writing the present one. */
export function persistStore(store: AppStore, storage: DocumentStorage): Persistor {
  const unsentPosts = openUnsentPosts(storage);
  const drafts = openDrafts(storage);
  const complete = async (document: StoredDocument) => drafts.addTo(await unsentPosts.addTo(document));
  let written: unknown;
  let writtenChannel: unknown;
  /** The last step under way: nothing may be written before the stored state is restored. */
  let writing = readDocument(storage, complete).then((payload) => {
    store.dispatch({ type: "persist/REHYDRATE", payload });
    store.dispatch({ type: General.STORE_REHYDRATION_COMPLETE });
  });
  let timer: ReturnType<typeof setTimeout> | undefined;
  let pause = FIRST_PAUSE;
  let isHeld = false;

  const flush = () => {
    clearTimeout(timer);
    timer = undefined;
    if (isHeld) return writing;
    writing = writing.then(write).catch(() => undefined);
    return writing;
  };

  const write = async () => {
    const state = store.getState();
    const document = toDocument(state);
    const { channel } = state.views;
    const isNew = !isSameDocument(document, written);
    if (!isNew && channel === writtenChannel) return;
    const start = Date.now();
    await Promise.all([
      drafts.write(channel),
      isNew && unsentPosts.write(document.entities.posts),
      isNew && storage.setItem(KEY, documentToText(document)),
    ]);
    written = document;
    writtenChannel = channel;
    // A large document is written less often: never for more than a tenth of the time.
    if (isNew) pause = Math.max(PAUSE, 10 * (Date.now() - start));
  };

  const onChange = () => {
    // On Android timers stand still in the background, where the process may end at any moment.
    if (getAppState() === "background") void flush();
    else timer ??= setTimeout(flush, pause);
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

/** Nothing when there is no document or it cannot be read: the app then starts from an empty store. */
async function readDocument(
  storage: DocumentStorage,
  complete: (document: StoredDocument) => Promise<StoredDocument>,
) {
  let timer;
  const timeout = new Promise<null>((resolve) => (timer = setTimeout(resolve, READ_TIMEOUT, null)));
  try {
    const text = await Promise.race([storage.getItem(KEY), timeout]);
    if (!text) return undefined;
    return await complete(textToDocument(text));
  } catch {
    return undefined;
  } finally {
    clearTimeout(timer);
  }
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
