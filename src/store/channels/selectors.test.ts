import type { Channel, ChannelPostSummary } from "@/records/messaging";

import type { RootState } from "../types";
import {
  receivedChannelList,
  receivedPostChannelIds,
  receivedPostSummaries,
  receivedRelations,
} from "./actions";
import { reducer } from "./reducer";
import { getPostChannels, makeGetChannelSummariesByIds, makeGetOneParentsPath } from "./selectors";

const rootState = (channels: ReturnType<typeof reducer>) => ({ entities: { channels } }) as RootState;

const channel = (id: string, name = id) => ({ id, name }) as Channel;

it("returns the same list of channels until one of them changes", () => {
  const first = [
    receivedChannelList([channel("a"), channel("b")]),
    receivedPostChannelIds(["b", "a"]),
  ].reduce(reducer, undefined as never);
  const other = reducer(first, receivedChannelList([channel("c")]));
  const renamed = reducer(other, receivedChannelList([channel("a", "new")]));

  expect(getPostChannels(rootState(reducer(undefined, receivedChannelList([channel("a")]))))).toBeNull();
  const channels = getPostChannels(rootState(first));
  expect(channels).toMatchObject([channel("b"), channel("a")]);
  expect(getPostChannels(rootState(other))).toBe(channels);
  expect(getPostChannels(rootState(renamed))).toMatchObject([channel("b"), channel("a", "new")]);
});

it("builds a path through the first parent of each level", () => {
  const state = reducer(undefined, receivedRelations({ top: ["a", "b"], a: ["leaf"], b: ["leaf"] }));
  expect(makeGetOneParentsPath()(rootState(state), ["leaf", "top"])).toEqual({ leaf: ["top", "a"], top: [] });
});

it("separates stored summaries from missing ones", () => {
  const summary = { channel_id: "a" } as ChannelPostSummary;
  const state = rootState(reducer(undefined, receivedPostSummaries([summary])));
  const getSummaries = makeGetChannelSummariesByIds();
  expect(getSummaries(state, ["b", "a"])).toMatchObject({
    channelSummaries: [summary],
    absentChannelIds: ["b"],
  });
  expect(getSummaries(state, null)).toEqual({ channelSummaries: [], absentChannelIds: [] });
});
