import { WebsocketEvents } from "@/constants/domain";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { makeStore } from "@/testing/store";

import { handlerMap } from "./handlerMap";
import { normalizeEvent } from "./normalizeEvent";

const read = (event: string, data: unknown) => normalizeEvent({ event, data } as never);

test("null values of an event are dropped, except those of changed fields", () => {
  const data = { objective_id: "a", rooted_objective_ids: null };
  expect(read("objective_leave", data).data).toEqual({ objective_id: "a" });
  expect(read("files_normal", { files_normal: [{ id: 1, history_ids: null }] }).data).toEqual({
    files_normal: [{ id: 1, history_ids: [] }],
  });
  expect(read("enterprise_field_updated", { id: "e", phone: null }).data).toEqual({ id: "e", phone: null });
});

test.each(Object.values(WebsocketEvents))("%s without data causes no error", (name) => {
  const { getState } = makeStore(checkoutEnterprise("e1"));
  const message = normalizeEvent({ event: name, data: null, broadcast: { enterprise_id: "e1" } } as never);
  expect(() => handlerMap[message.event]?.change?.(message as never, getState())).not.toThrow();
});
