import { TaskTemplateClient } from "@/client/routes/work";

import { ask } from "../request";

const getOwner = (isPublic: boolean, enterpriseId: string) => (isPublic ? "all" : enterpriseId);

/** `start` is the `update_at` of the last template already loaded; 0 requests the newest templates. */
export const getTaskTemplateList = (start: number, count: number, isPublic: boolean) =>
  ask((enterpriseId) =>
    TaskTemplateClient.getTaskTemplateList(getOwner(isPublic, enterpriseId), start, count),
  );

/** `start` is the number of templates already loaded. */
export const searchTaskTemplateList = (term: string, start: number, count: number, isPublic: boolean) =>
  ask((enterpriseId) =>
    TaskTemplateClient.searchTaskTemplateList(getOwner(isPublic, enterpriseId), term, start, count),
  );
