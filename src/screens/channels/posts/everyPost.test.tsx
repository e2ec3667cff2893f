import { render, type RenderResult } from "@testing-library/react-native";
import { Provider } from "react-redux";
import { legacy_createStore as createStore } from "redux";

import { Types } from "@/constants/posts";
import { reportScreenError } from "@/navigation/nav";
import type { StoredPost } from "@/store/posts/types";
import { createInitialState } from "@/store/rootReducer";

import { PostItem } from "./PostItem";
import { data, fixedId } from "../../../../service/core/data";
import { postView } from "../../../../service/core/posts";
import { seedDemo } from "../../../../service/demo/demo";
import { who } from "../../../../service/demo/people";

jest.mock("@/navigation/nav");

// The demo has a channel with posts of every type that the service can send.
seedDemo("demo");
const channel = data.channels.get(fixedId("mobile"))!;
const posts = channel.posts.map((row): StoredPost => postView(row, who.wangwu));

const state = createInitialState();
state.entities.users.currentUserId = who.wangwu;
const store = { ...createStore(() => state), dispatch: jest.fn().mockResolvedValue({}) };

function getRenderedText(post: StoredPost) {
  const row = render(
    <Provider store={store}>
      <PostItem channelId={channel.id} post={post} />
    </Provider>,
  );
  const text = textOf(row.toJSON());
  row.unmount();
  return text;
}

function textOf(node: ReturnType<RenderResult["toJSON"]> | string): string {
  if (!node || typeof node === "string") return node ?? "";
  return [node]
    .flat()
    .flatMap(({ children }) => children ?? [])
    .map(textOf)
    .join(" ");
}

type Change = (props: object) => object;
const onlyValue = (value: unknown): [string, Change] => [
  `all ${JSON.stringify(value)}`,
  (props) => Object.fromEntries(Object.keys(props).map((key) => [key, value])),
];

test.each<[string, Change]>([
  ["complete", (props) => props],
  ["empty", () => ({})],
  ...[null, -1, "?", {}, [null, {}], [{ name: {}, user_id: [] }]].map(onlyValue),
])("a post of any type is shown without errors when its props are %s", (_, change) => {
  for (const post of posts) {
    const text = getRenderedText({ ...post, props: { ...change(post.props) } });
    expect(text).not.toMatch(/undefined|null|NaN|Invalid|\[object/);
  }
  expect(reportScreenError).not.toHaveBeenCalled();
});

test("every system event has a text of its own", () => {
  const known = new Set<string>(Object.values(Types));
  const events = posts.filter(({ type }) => type.startsWith("system_") && known.has(type));
  expect(events.length).toBeGreaterThan(40);
  expect(events.filter((post) => getRenderedText(post).includes("版本过低"))).toEqual([]);
});
