import type { DataMeta } from "@/records/definitions";
import { receivedCollaborationDataMetas } from "@/store/data_metas/actions";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { receivedEntrances } from "@/store/entrances/actions";
import { makeStore } from "@/testing/store";

import type { WebsocketMessage } from "../eventFamily";
import { handleEvent } from "../handlerMap";

const dataMeta = (type: string, delete_at?: number) =>
  ({ type, module: "Tasks", application: "Collaboration", delete_at }) as DataMeta;

test("a task type's entrance is added and removed with the type", async () => {
  const store = makeStore();
  store.dispatch(checkoutEnterprise("here"));
  const change = async (data_meta: DataMeta) => {
    const data = { enterprise_id: "here", data_meta };
    await store.dispatch(handleEvent({ event: "data_meta_updated", data } as WebsocketMessage));
    const { dataMetas, entrances } = store.getState().entities;
    return [dataMetas.collaboration, entrances.collaborationEntrances].map((map) => map && Object.keys(map));
  };
  expect(await change(dataMeta("Bug"))).toEqual([null, null]);

  store.dispatch(receivedCollaborationDataMetas([]));
  store.dispatch(receivedEntrances([]));
  expect(await change(dataMeta("Bug"))).toEqual([["Bug"], ["Bug"]]);
  expect(store.getState().entities.entrances.collaborationEntrances?.Bug).toMatchObject({ enable: false });
  expect(await change(dataMeta("Bug", 1))).toEqual([["Bug"], []]);
  expect(await change(dataMeta("Old", 1))).toEqual([["Bug", "Old"], []]);
});
