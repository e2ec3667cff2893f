import { rest } from "./requests";
import { objectiveRoutes } from "./routes/objectives";
import { postRoutes } from "./routes/posts";
import { progressRoutes } from "./routes/progress";
import { systemRoutes } from "./routes/system";

/** The session with the service, and those of its routes that belong to no family. */
export const Client1 = Object.assign(rest, {
  ...systemRoutes,
  ...postRoutes,
  ...objectiveRoutes,
  ...progressRoutes,
});
