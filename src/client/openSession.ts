import { ClientError } from "./clientError";
import { rest } from "./requests";

/** Increases with each sign-in that is sent or abandoned: only the newest one may open a session. */
let latestAttempt = 0;
/** Browsers keep the cookies of the last response, so an abandoned sign-in must be over before the next one is sent. */
let lastRequest: Promise<unknown> = Promise.resolve();

const runInOrder = <T>(send: () => Promise<T>): Promise<T> => {
  const sent = lastRequest.then(send);
  lastRequest = sent.catch(() => undefined);
  return sent;
};

/** Sends a sign-in and starts to use the session that its response opens. */
export function openSession<T>(method: string, path: string, body?: object): Promise<T> {
  const attempt = ++latestAttempt;
  const url = rest.getBaseRoute() + path;
  return runInOrder(async () => {
    const options = { method, body: body && JSON.stringify(body), opensSession: true };
    const { response, data } = await rest.doFetchWithResponse<T>(url, options);
    const { token, "x-csrf-token": csrf = "" } = response.headers;
    if (attempt === latestAttempt) {
      rest.openSession(response.headers);
      return data;
    }
    if (token) await logOutAtService({ Authorization: `BEARER ${token}`, "X-CSRF-Token": csrf });
    throw new ClientError(rest.getUrl(), { message: "The sign-in was given up.", url });
  });
}

/**
 * Ends the session of an abandoned sign-in at the service, whether it is already open or still being opened.
 * `removeAppCredentials` removes it from the client.
 */
export function discardSession(): void {
  latestAttempt++;
  const headers = rest.getAuthHeaders(logoutUrl(), "post");
  if (headers.Authorization) void runInOrder(() => logOutAtService(headers));
}

const logoutUrl = () => `${rest.getBaseRoute()}/users/logout`;

/** Ends a session at the service. Failures are ignored, because a session expires by itself in the end. */
const logOutAtService = (headers: Record<string, string>) =>
  rest.doFetch(logoutUrl(), { method: "post", headers }).catch(() => undefined);
