/** Templates for whole task trees. The enterprise "all" is the public library. */
import type { TaskTemplate } from "../../../src/records/tasks";
import { assertStaff } from "../../core/access";
import { data } from "../../core/data";
import { route } from "../../core/http";
import { termQuery } from "../../core/shapes";

/** The newest first. */
function templatesOf(enterpriseId: string, userId: string): TaskTemplate[] {
  if (enterpriseId !== "all") assertStaff(enterpriseId, userId);
  return [...data.templates.values()]
    .filter((template) => template.enterprise_id === enterpriseId)
    .sort((a, b) => b.update_at - a.update_at);
}

route("GET /enterprises/:e/templates/:time/before/:n", ({ userId, params: { e, time, n } }) =>
  templatesOf(e, userId)
    .filter((template) => !Number(time) || template.update_at < Number(time))
    .slice(0, Number(n)),
);

route("POST /enterprises/:e/search/templates", ({ userId, params, body }) => {
  const { term, start, count } = body(termQuery);
  return templatesOf(params.e, userId)
    .filter((template) => template.name.toLowerCase().includes(term.toLowerCase()))
    .slice(start, start + count);
});
