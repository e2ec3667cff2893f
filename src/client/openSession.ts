import { ClientError } from "./clientError";
import { rest } from "./requests";

/** Goes up with each sign-in that is sent or given up: only the newest may open a session. */
let newest = 0;
/** Browsers keep the cookies of the last reply: what was given up has to be over before the next sign-in is sent. */
let earlier: Promise<unknown> = Promise.resolve();

const runInOrder = <T>(send: () => Promise<T>): Promise<T> => {
  const sent = earlier.then(send);
  earlier = sent.catch(() => undefined);
  return sent;
};

/** Sends a sign-in and takes up the session that its reply opens. */
export function openSession<T>(method: string, path: string, body?: object): Promise<T> {
  const own = ++newest;
  const url = rest.getBaseRoute() + path;
  return runInOrder(async () => {
    const options = { method, body: body && JSON.stringify(body), opensSession: true };
    const { response, data } = await rest.doFetchWithResponse<T>(url, options);
    const { token, "x-csrf-token": csrf = "" } = response.headers;
    if (own === newest) {
      rest.openSession(response.headers);
      return data;
    }
    if (token) await logOutAtService({ Authorization: `BEARER ${token}`, "X-CSRF-Token": csrf });
    throw new ClientError(rest.getUrl(), { message: "The sign-in was given up.", url });
  });
}

/**
 * The user has turned away from a sign-in: its session, open or still to come, is ended at the service. The client
 * forgets it with `removeAppCredentials`.
 */
export function discardSession(): void {
  newest++;
  const headers = rest.getAuthHeaders(logoutUrl(), "post");
  if (headers.Authorization) void runInOrder(() => logOutAtService(headers));
}

const logoutUrl = () => `${rest.getBaseRoute()}/users/logout`;

/** Out of reach, the service ends it by itself some day. */
const logOutAtService = (headers: Record<string, string>) =>
  rest.doFetch(logoutUrl(), { method: "post", headers }).catch(() => undefined);
