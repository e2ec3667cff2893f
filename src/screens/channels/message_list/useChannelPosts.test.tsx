import { act, renderHook } from "@testing-library/react-native";

import { getPostsBefore, getPostsNearby } from "@/actions/messaging/postPages";
import type { RequestError } from "@/common/result";
import { GeneralTypes } from "@/constants/actionTypes";
import { showOperateResult } from "@/navigation/helpers";
import { batchActions } from "@/store/batchActions";
import { receivedPostIds, receivedPosts, removePostsInChannel } from "@/store/posts/actions";
import type { StoredPost } from "@/store/posts/types";
import type { AppStore, Thunk } from "@/store/types";
import { makeStore, makeStoreWrapper } from "@/testing/store";

import { useChannelPosts } from "./useChannelPosts";

jest.mock("@/actions/messaging/postPages");
jest.mock("@/navigation/helpers");

const channel = "c";
/** The responses to the next requests: the ids of a page, or an error. */
let answers: (number[] | Partial<RequestError>)[];
const requests: string[] = [];

const mockRequest =
  (name: string, isNewest: boolean) =>
  (_: string, id: number): Thunk<Promise<object>> =>
  async (dispatch) => {
    requests.push(`${name} ${id}`);
    const answer = answers.shift() ?? [];
    if (!Array.isArray(answer)) return { error: answer };
    const posts = answer.map((postId) => ({ id: postId, channel_id: channel, type: "custom_generic" }));
    dispatch(
      batchActions([
        receivedPosts(posts as StoredPost[], ""),
        receivedPostIds(channel, answer, isNewest, false),
      ]),
    );
    return { data: answer };
  };

let store: AppStore;
beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(getPostsBefore).mockImplementation(mockRequest("newest", true) as never);
  jest.mocked(getPostsNearby).mockImplementation(mockRequest("around", false) as never);
  requests.length = 0;
  store = makeStore();
});

const open = async (focusedPostId = 0) => {
  const wrapper = makeStoreWrapper(store);
  const { result } = renderHook(() => useChannelPosts(channel, focusedPostId), { wrapper });
  await act(async () => {});
  return result;
};

it("opens at a focused post and has the newest ones ready", async () => {
  answers = [
    [52, 51, 50],
    [99, 98],
  ];
  const posts = await open(51);
  expect(posts.current.block?.order).toEqual([52, 51, 50]);
  expect(posts.current.start.postId).toBe(51);
  await act(() => posts.current.openAt(0));
  expect(posts.current.block?.order).toEqual([99, 98]);
  expect(requests).toEqual(["around 51", "newest 0"]);
});

it("shows the newest posts when the focused one is refused", async () => {
  answers = [{ status_code: 404 }, [99, 98]];
  expect((await open(51)).current.block?.order).toEqual([99, 98]);
});

it("finds the focused post when the connection is back", async () => {
  answers = [{}, [52, 51, 50], [99]];
  const posts = await open(51);
  expect(posts.current).toMatchObject({ block: undefined, hasFailed: true });
  await act(async () => store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: 1 }));
  expect(posts.current.block?.order).toEqual([52, 51, 50]);
});

it("requests refused posts again only when the reader retries", async () => {
  answers = [{ status_code: 403 }, [99]];
  const posts = await open();
  await act(() => jest.advanceTimersByTimeAsync(1e6));
  expect([posts.current.hasFailed, requests.length]).toEqual([true, 1]);
  await act(async () => posts.current.retry());
  expect(posts.current.block?.order).toEqual([99]);
});

it("keeps the reader's place when many new posts leave a gap", async () => {
  answers = [[50, 49, 48]];
  const posts = await open();
  const { key } = posts.current.start;
  const receiveNewPosts = () =>
    act(async () => {
      answers = [[99, 98]];
      await store.dispatch(getPostsBefore(channel, 0, 30));
    });

  await act(async () => posts.current.moveTo(key, 49));
  await receiveNewPosts();
  expect(posts.current.block?.order).toEqual([50, 49, 48]);
  expect(posts.current.start.key).toBe(key);

  await act(() => posts.current.openAt(0));
  expect(posts.current.block?.order).toEqual([99, 98]);
  expect(posts.current.start.key).not.toBe(key);
});

it("opens the latest post that was sought, even if an earlier one fails to load", async () => {
  answers = [[99, 98], {}, [52, 51, 50]];
  const posts = await open();
  await act(() => Promise.all([posts.current.openAt(20), posts.current.openAt(51)]));
  expect(posts.current.block?.order).toEqual([52, 51, 50]);
  expect(showOperateResult).not.toHaveBeenCalled();
});

it("stays at the newest posts when older ones that were sought before arrive late", async () => {
  answers = [
    [99, 98],
    [52, 51, 50],
  ];
  const posts = await open();
  await act(() => Promise.all([posts.current.openAt(51), posts.current.openAt(0)]));
  expect(posts.current.block?.order).toEqual([99, 98]);
});

it("keeps the shown posts up to date while others are being loaded", async () => {
  answers = [
    [99, 98],
    [52, 51, 50],
    [100, 99, 98],
  ];
  const posts = await open();
  act(() => void posts.current.openAt(51));
  act(() => void store.dispatch(getPostsBefore(channel, 0, 30)));
  expect(posts.current.block?.order).toEqual([100, 99, 98]);
  await act(async () => {});
  expect(posts.current.block?.order).toEqual([52, 51, 50]);
});

it("reloads posts that another screen has removed", async () => {
  answers = [[50], [50]];
  const posts = await open();
  await act(async () => store.dispatch(removePostsInChannel([channel])));
  expect(posts.current.block?.order).toEqual([50]);
});
