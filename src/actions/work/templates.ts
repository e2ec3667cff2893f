import { TaskTemplateClient } from "@/client/routes/work";

import { ask } from "../request";

const getOwner = (isPublic: boolean, enterpriseId: string) => (isPublic ? "all" : enterpriseId);

/** `start` is the `update_at` of the last template held; 0 asks for the newest. */
export const getTaskTemplateList = (start: number, count: number, isPublic: boolean) =>
  ask((enterpriseId) =>
    TaskTemplateClient.getTaskTemplateList(getOwner(isPublic, enterpriseId), start, count),
  );

/** `start` is the number of templates held. */
export const searchTaskTemplateList = (term: string, start: number, count: number, isPublic: boolean) =>
  ask((enterpriseId) =>
    TaskTemplateClient.searchTaskTemplateList(getOwner(isPublic, enterpriseId), term, start, count),
  );
