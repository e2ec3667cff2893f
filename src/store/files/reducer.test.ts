import type { FileInfo } from "@/records/messaging";

import type { Action } from "../action";
import {
  receivedFiles,
  receivedFilesDeleted,
  receivedFilesHistoryIds,
  receivedFilesIds,
  receivedFilesNormal,
  receivedImages,
} from "./actions";
import { reducer } from "./reducer";
import { leaveChannel } from "../channels/actions";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const file = (id: number, version: number, status: FileInfo["status"] = "History") =>
  ({ id, version, status, channel_id: "c" }) as FileInfo;

/** File 30 with two older versions, and another file. */
const loaded = [
  receivedFiles("c", [file(30, 3, "Normal"), file(20, 2), file(10, 1), file(25, 1, "Normal")]),
  receivedFilesIds("c", [25, 30]),
  receivedFilesHistoryIds("c", 30, [20, 10]),
];

it("replaces a deleted file with its previous version", () => {
  const state = reduce(...loaded, receivedFilesDeleted("c", [{ id: 30, recover_id: 20 }]));
  expect(state.files[30]).toBeUndefined();
  expect(state.files[20]!.status).toBe("Normal");
  expect(state.fileIdsInChannel).toEqual({ c: [25, 20] });
  expect(state.fileVersionIds).toEqual({ 20: [20, 10] });
});

it("removes a deleted older version from the versions", () => {
  const state = reduce(...loaded, receivedFilesDeleted("c", [{ id: 20, recover_id: 0 }]));
  expect(state.fileIdsInChannel).toEqual({ c: [30, 25] });
  expect(state.fileVersionIds).toEqual({ 30: [30, 10] });
});

it("replaces older versions with a new one", () => {
  const newest = file(40, 4, "Normal");
  const state = reduce(
    ...loaded,
    receivedFiles("c", [newest]),
    receivedFilesNormal("c", [{ id: 40, file: newest, history_ids: [30, 20, 10] }]),
  );
  expect(state.files[30]!.status).toBe("History");
  expect(state.fileIdsInChannel).toEqual({ c: [40, 25] });
  expect(state.fileVersionIds).toEqual({ 40: [40, 30, 20, 10] });
});

it("keeps the images of a left channel", () => {
  const state = reduce(...loaded, receivedImages("c", [file(50, 1, "Normal")]), leaveChannel("c"));
  expect(Object.keys(state.files)).toEqual(["10", "20", "50"]);
  expect(state).toMatchObject({ fileIdsInChannel: {}, fileVersionIds: {}, imageIdsInChannel: { c: [50] } });
});
