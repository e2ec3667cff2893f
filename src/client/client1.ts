import { rest } from "./requests";
import { objectiveRoutes } from "./routes/objectives";
import { postRoutes } from "./routes/posts";
import { progressRoutes } from "./routes/progress";
import { systemRoutes } from "./routes/system";

/** The REST client with its session, and the routes that have no client object of their own. */
export const Client1 = Object.assign(rest, {
  ...systemRoutes,
  ...postRoutes,
  ...objectiveRoutes,
  ...progressRoutes,
});
