import { General } from "@/constants/general";
import { getAppState, onAppStateChange } from "@/platform/appState";
import type { DocumentStorage } from "@/platform/documentStorage";

import type { StoredDocument } from "./storedDocument";
import { documentToText, isSameDocument, textToDocument, toDocument } from "./storedDocument";
import type { AppStore } from "./types";
import { openUnsentPosts } from "./unsentPosts";

const KEY = "root";
/** They are short enough to be kept safe while a page is being left, see the storage of browsers. */
const DRAFTS = "drafts";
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
  let written: unknown;
  let writtenDrafts: unknown;
  /** The last step under way: nothing may be written before the stored state is restored. */
  let writing = readDocument(storage, unsentPosts.addTo).then((payload) => {
    store.dispatch({ type: "persist/REHYDRATE", payload });
    store.dispatch({ type: General.STORE_REHYDRATION_COMPLETE });
    writtenDrafts = store.getState().views.channel.drafts;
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
    const document = toDocument(store.getState());
    if (isSameDocument(document, written)) return;
    const start = Date.now();
    const { channel } = document.views;
    const areDraftsNew = channel.drafts !== writtenDrafts;
    await Promise.all([
      unsentPosts.write(document.entities.posts),
      areDraftsNew && storage.setItem(DRAFTS, documentToText({ views: { channel }, entities: {} })),
      storage.setItem(KEY, documentToText(document)),
    ]);
    written = document;
    writtenDrafts = channel.drafts;
    // A large document is written less often: never for more than a tenth of the time.
    pause = Math.max(PAUSE, 10 * (Date.now() - start));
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
    const document = await complete(textToDocument(text));
    const drafts = await storage.getItem(DRAFTS);
    return drafts ? { ...document, views: { ...document.views, ...textToDocument(drafts).views } } : document;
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
