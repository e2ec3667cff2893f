import { rest } from "@/client/requests";
import { AppEventBus } from "@/common/appEventBus";
import { GeneralTypes, UserTypes } from "@/constants/actionTypes";
import { General } from "@/constants/general";
import { appVersion } from "@/platform/deviceInfo";
import { joinPath, PICKER_CACHE_PATHS } from "@/platform/files";
import type { User } from "@/records/organisation";

import type { Action } from "./action";
import { batchActions } from "./batchActions";
import { configureStore } from "./configureStore";
import { setDeviceDimensions } from "./device/actions";
import { checkoutEnterprise } from "./enterprise/actions";
import { waitForHydration } from "./persistence";
import { receivedGroupPendingIds, receivedPosts, removeGroupPendingIds } from "./posts/actions";
import type { StoredPost } from "./posts/types";
import { getStateForClear, getStateForReset } from "./resetStates";
import { receivedAuthorisedTokens } from "./roles/actions";
import { StoreHolder } from "./storeHolder";
import type { AppStore } from "./types";
import { getCurrentUser } from "./users/selectors";
import {
  addRecentEmoji,
  handleLoginIdChanged,
  handlePasswordChanged,
  handlePostDraftChanged,
  handleVerifyCodeChanged,
} from "./views/actions";
import { getChannelDraft } from "./views/selectors";

/** An in-memory storage whose functions can be mocked. */
function memoryStorage(texts: Record<string, string> = {}) {
  return {
    texts,
    getItem: jest.fn(async (key: string) => texts[key] ?? null),
    setItem: jest.fn(async (key: string, text: string) => void (texts[key] = text)),
    removeItem: jest.fn(async (key: string) => void delete texts[key]),
    getKeys: async () => Object.keys(texts),
  };
}

const hydrated = (store: AppStore) => new Promise<void>((resolve) => waitForHydration(store, resolve));

async function launch(storage = memoryStorage()) {
  const { store, persistor } = configureStore(storage);
  await hydrated(store);
  return { store, persistor, storage };
}

const user = { id: "u1", locale: "zh-CN", props: { last_enterprise_id: "e1" } } as User;
const signIn: Action[] = [
  { type: UserTypes.RECEIVED_ME, data: user },
  { type: UserTypes.RECEIVED_MY_PROFILES, data: user },
];

// Flushing clears the timer of the next write, which must not outlive the test.
afterEach(() => StoreHolder.persistor?.flush());

test("actions dispatched before hydration are applied after it, in order", async () => {
  const first = await launch();
  first.store.dispatch(addRecentEmoji("stored"));
  await first.persistor.flush();

  const { store, persistor } = configureStore(first.storage);
  void persistor.flush();
  const seen: string[][] = [];
  store.subscribe(() => seen.push(store.getState().views.recentEmojis));
  const result = store.dispatch((dispatch, getState) => {
    dispatch(addRecentEmoji("one"));
    return getState().views.recentEmojis.length;
  });
  store.dispatch(addRecentEmoji("two"));
  expect(result).toBe(0);
  expect(seen).toEqual([]);

  await hydrated(store);
  expect(seen.slice(0, 2)).toEqual([["stored"], ["two", "one", "stored"]]);
  store.dispatch(addRecentEmoji("three"));
  expect(store.getState().views.recentEmojis[0]).toBe("three");

  await persistor.flush();
  expect(first.storage.setItem.mock.calls.every(([, text]) => text.includes("stored"))).toBe(true);
});

test("a held store writes nothing until it is resumed", async () => {
  const { store, persistor, storage } = await launch();
  persistor.hold();
  store.dispatch(addRecentEmoji("shared"));
  await persistor.flush();
  expect(storage.setItem).not.toHaveBeenCalled();

  persistor.resume();
  await persistor.flush();
  expect(storage.texts.root).toContain("shared");
});

test("a launch restores the stored state without passwords and codes", async () => {
  const first = await launch();
  const draft = { message: "你好 @小王", mentionIds: new Set(["u2"]), membersMap: {} };
  const post = { id: 7, channel_id: "c1", user_id: "u1", message: "text" } as StoredPost;
  const unsent = { ...post, id: -7, status: "Init" } as StoredPost;
  first.store.dispatch(
    batchActions([
      ...signIn,
      checkoutEnterprise("e1"),
      handlePostDraftChanged("c1", draft),
      receivedAuthorisedTokens(["tokenA", "tokenB"]),
      receivedPosts([post, unsent], "u1"),
      receivedGroupPendingIds({ id: "g", pending_ids: [-7] }),
      handleLoginIdChanged(" 13800000000 "),
      handlePasswordChanged("secret1"),
      handleVerifyCodeChanged("secret2"),
      { type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: 5 },
    ]),
  );
  await first.persistor.flush();
  expect(first.storage.texts.root).not.toContain("secret");

  const { store } = await launch(first.storage);
  const { app, entities, views, websocket } = store.getState();
  expect(getCurrentUser(store.getState())).toMatchObject(user);
  expect(entities.enterprise.currentEnterpriseId).toBe("e1");
  expect(getChannelDraft(store.getState(), "c1")).toEqual(draft);
  expect(entities.roles.authorisedTokens).toEqual(new Set(["tokenA", "tokenB"]));
  expect(views.login).toMatchObject({ loginId: "13800000000", password: "", verifyCode: "" });
  expect(entities.posts).toMatchObject({ groupPendingIds: [{ pending_ids: [-7] }], postsInChannel: {} });
  expect(entities.posts.posts).toMatchObject({ "-7": unsent });
  expect(websocket).toEqual({ connected: false, lastConnectAt: 5, lastDisconnectAt: 0 });
  expect(app.previousVersion).toBe(appVersion);
});

test("an unsent picture is found after an update, which moves the cache of iPhones", async () => {
  const first = await launch();
  const local_path =
    "file:///var/mobile/Containers/Data/Application/0A-1/Library/Caches/ImagePicker/%E5%9B%BE.jpg";
  const file = { id: -1, name: "图.jpg", status: "ToSend", local_path } as const;
  first.store.dispatch(
    batchActions([
      ...signIn,
      receivedPosts([{ id: -7, channel_id: "c1", user_id: "u1", file } as StoredPost], "u1"),
      receivedGroupPendingIds({ id: "g", pending_ids: [-7] }),
    ]),
  );
  await first.persistor.flush();

  const { store } = await launch(first.storage);
  const { posts } = store.getState().entities.posts;
  expect(posts[-7]?.file?.local_path).toBe(joinPath(PICKER_CACHE_PATHS[0]!, "图.jpg"));
});

test("a browser tab keeps the unsent posts of another one", async () => {
  const { store, persistor, storage } = await launch();
  store.dispatch(batchActions(signIn));
  await persistor.flush();
  const other = await launch(storage);

  const post = {
    id: -7,
    channel_id: "c1",
    user_id: "u1",
    message: "text",
    props: {},
    status: "Init",
  } as StoredPost;
  store.dispatch(
    batchActions([receivedPosts([post], "u1"), receivedGroupPendingIds({ id: "g", pending_ids: [-7] })]),
  );
  await persistor.flush();
  other.store.dispatch(addRecentEmoji("smile"));
  await other.persistor.flush();

  const next = await launch(storage);
  const { posts, groupPendingIds } = next.store.getState().entities.posts;
  expect([posts, groupPendingIds]).toMatchObject([{ "-7": post }, [{ id: "g", pending_ids: [-7] }]]);
  expect(next.store.getState().views.recentEmojis).toEqual(["smile"]);

  next.store.dispatch(removeGroupPendingIds("g"));
  await next.persistor.flush();
  expect(Object.keys(storage.texts).filter((key) => key.startsWith("unsent"))).toEqual([]);
});

test("another tab's drafts and unsent posts do not reach the next user", async () => {
  const { store, persistor, storage } = await launch();
  store.dispatch(batchActions(signIn));
  await persistor.flush();
  const other = await launch(storage);
  const next = { ...user, id: "u2" };
  other.store.dispatch({ type: UserTypes.LOGOUT_SUCCESS });
  other.store.dispatch(
    batchActions([
      { type: UserTypes.RECEIVED_ME, data: next },
      { type: UserTypes.RECEIVED_MY_PROFILES, data: next },
    ]),
  );

  const post = {
    id: -7,
    channel_id: "c1",
    user_id: "u1",
    message: "一",
    props: {},
    status: "Init",
  } as StoredPost;
  store.dispatch(
    batchActions([receivedPosts([post], "u1"), receivedGroupPendingIds({ id: "g", pending_ids: [-7] })]),
  );
  store.dispatch(handlePostDraftChanged("c1", { message: "二", mentionIds: new Set(), membersMap: {} }));
  await persistor.flush();
  await other.persistor.flush();

  const state = (await launch(storage)).store.getState();
  expect(state.entities.users.currentUserId).toBe("u2");
  expect([state.entities.posts.groupPendingIds, getChannelDraft(state, "c1").message]).toEqual([[], ""]);
});

test("browser tabs keep each other's drafts, and a cleared draft stays cleared", async () => {
  const { store, persistor, storage } = await launch();
  store.dispatch(batchActions(signIn));
  const makeDraft = (message: string) => ({ message, mentionIds: new Set<string>(), membersMap: {} });
  store.dispatch(handlePostDraftChanged("c1", makeDraft("一")));
  await persistor.flush();
  const other = await launch(storage);
  other.store.dispatch(handlePostDraftChanged("c2", makeDraft("二")));
  await other.persistor.flush();
  store.dispatch(handlePostDraftChanged("c3", makeDraft("三")));
  store.dispatch(handlePostDraftChanged("c1", makeDraft("")));
  await persistor.flush();
  other.store.dispatch(addRecentEmoji("smile"));
  await other.persistor.flush();

  const next = await launch(storage);
  const { drafts } = next.store.getState().views.channel;
  expect(Object.entries(drafts).map(([id, draft]) => [id, draft?.message])).toEqual([
    ["c2", "二"],
    ["c3", "三"],
  ]);
});

test("a draft survives when the page closes before the whole state is written", async () => {
  const { store, persistor, storage } = await launch();
  store.dispatch(batchActions(signIn));
  await persistor.flush();
  const { root } = storage.texts;
  const draft = { message: "你好", mentionIds: new Set(["u2"]), membersMap: {} };
  store.dispatch(handlePostDraftChanged("c1", draft));
  await persistor.flush();
  const next = await launch(memoryStorage({ ...storage.texts, root: root! }));
  expect(getChannelDraft(next.store.getState(), "c1")).toEqual(draft);
});

test.each<[string, (storage: ReturnType<typeof memoryStorage>) => unknown]>([
  ["missing", ({ texts }) => delete texts.root],
  ["unreadable", ({ getItem }) => getItem.mockRejectedValueOnce(new Error("full"))],
  ["that of the previous user", ({ texts }) => (texts.root = texts.root!.replaceAll("u1", "u0"))],
])("drafts and unsent posts survive when the stored state is %s", async (_name, damage) => {
  const first = await launch();
  const draft = { message: "你好", mentionIds: new Set<string>(), membersMap: {} };
  const post = { id: -7, channel_id: "c1", user_id: "u1", message: "text", props: {} } as StoredPost;
  first.store.dispatch(
    batchActions([
      ...signIn,
      handlePostDraftChanged("c1", draft),
      receivedPosts([post], "u1"),
      receivedGroupPendingIds({ id: "g", pending_ids: [-7] }),
    ]),
  );
  await first.persistor.flush();

  damage(first.storage);
  rest.setUserId("u1");
  const { store } = await launch(first.storage);
  rest.setUserId("");
  store.dispatch(batchActions(signIn));
  expect(getChannelDraft(store.getState(), "c1")).toEqual(draft);
  expect(store.getState().entities.posts.posts).toMatchObject({ "-7": post });
});

test.each(["{broken", "null", "", undefined])(
  "an unreadable stored state (%s) gives an empty store",
  async (text) => {
    const { store, persistor, storage } = await launch(
      memoryStorage(text === undefined ? {} : { root: text }),
    );
    store.dispatch(addRecentEmoji("smile"));
    await persistor.flush();
    expect(JSON.parse(storage.texts.root!).views.recentEmojis).toEqual(["smile"]);
  },
);

test("only changes that a launch restores are written, and a failed write is repeated", async () => {
  const { store, persistor, storage } = await launch();
  await persistor.flush();
  storage.setItem.mockClear();

  store.dispatch(setDeviceDimensions(10, 20));
  store.dispatch(handlePasswordChanged("secret"));
  await persistor.flush();
  expect(storage.setItem).not.toHaveBeenCalled();

  storage.setItem.mockRejectedValueOnce(new Error("full"));
  store.dispatch(addRecentEmoji("smile"));
  await persistor.flush();
  expect(storage.texts.root).not.toContain("smile");
  await persistor.flush();
  expect(storage.texts.root).toContain("smile");
});

test("a purge keeps the user and the drafts, a cleared cache also the enterprise and the socket", async () => {
  const { store } = await launch();
  const draft = { message: "你好", mentionIds: new Set<string>(), membersMap: {} };
  store.dispatch(
    batchActions([
      ...signIn,
      { type: UserTypes.RECEIVED_MY_PROFILES, data: { ...user, id: "u2" } },
      { type: GeneralTypes.RECEIVED_LAST_EVENT_AT, lastEventAt: { queueAt: 3, overrideAt: 4 } },
      checkoutEnterprise("e1"),
      { type: GeneralTypes.RECEIVED_LAST_EVENT_AT, lastEventAt: { queueAt: 3, overrideAt: 4 } },
      addRecentEmoji("smile"),
      handlePostDraftChanged("c1", draft),
      setDeviceDimensions(10, 20),
      { type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: 5 },
    ]),
  );

  store.dispatch({ type: General.OFFLINE_STORE_PURGE, data: getStateForClear(store.getState()) });
  const cleared = store.getState();
  expect(cleared.entities.enterprise.currentEnterpriseId).toBe("e1");
  expect(cleared.websocket.connected).toBe(true);

  store.dispatch({ type: General.OFFLINE_STORE_PURGE, data: getStateForReset(cleared) });
  const { device, entities, views } = store.getState();
  expect(entities.enterprise.currentEnterpriseId).toBe("");
  expect(entities.users).toMatchObject({ currentUserId: "u1", profiles: { u1: user } });
  expect(Object.keys(entities.users.profiles)).toEqual(["u1"]);
  expect(entities.general.lastEventAt).toEqual({ queueAt: 0, overrideAt: 0 });
  expect(device.dimension).toEqual({ deviceHeight: 10, deviceWidth: 20 });
  expect(views).toMatchObject({ recentEmojis: [], root: { hydrationComplete: true } });
  expect(getChannelDraft(store.getState(), "c1")).toBe(draft);
});

test("a batch notifies once, and its logout is announced when it is complete", async () => {
  const { store } = await launch();
  store.dispatch(batchActions([...signIn, addRecentEmoji("smile"), setDeviceDimensions(10, 20)]));
  const onChange = jest.fn();
  store.subscribe(onChange);
  const emojisAtReset = new Promise((resolve) => {
    AppEventBus.on("NAVIGATION_RESET", () => resolve(store.getState().views.recentEmojis));
  });

  const inner = batchActions([{ type: UserTypes.LOGOUT_SUCCESS }]);
  store.dispatch(batchActions([inner, addRecentEmoji("late")]));
  expect(onChange).toHaveBeenCalledTimes(1);
  expect(await emojisAtReset).toEqual(["late", "smile"]);
  expect(getCurrentUser(store.getState())).toBeUndefined();
  expect(store.getState().device.dimension).toEqual({ deviceHeight: 10, deviceWidth: 20 });

  const before = store.getState();
  store.dispatch({ type: GeneralTypes.RECEIVED_APP_STATE, data: before.entities.general.appState });
  expect(store.getState()).toBe(before);
});

test("a rejected request becomes the result of its thunk, any other error is thrown", async () => {
  const { store } = await launch();
  const failure = Object.assign(new Error("gone"), { url: "http://localhost/api/v1/users" });
  await expect(store.dispatch(() => Promise.reject(failure))).resolves.toEqual({ error: failure });
  await expect(store.dispatch(() => Promise.reject(new TypeError("bug")))).rejects.toThrow("bug");
});
