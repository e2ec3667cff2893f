/** The error that tells the app that the service no longer knows the session. */
export const SESSION_REFUSED = "received bad response code from server 401";

/** Browsers hide the status of a refused connection, so the service accepts it and closes it with this code. */
const SESSION_REFUSED_CODE = 4401;

/** The code of a connection that broke or was never established. */
const FAILED = 1006;

export interface SocketListener {
  onOpen(): void;
  onMessage(text: string): void;
  onError(message: string): void;
  /** Called once, whether or not the socket was ever open. */
  onClose(): void;
}

export interface Socket {
  readonly state: "connecting" | "open" | "closing" | "closed";
  send(text: string): void;
  /** Closes the socket. The listener is not called any more. */
  close(): void;
}

/** React Native's sockets accept custom headers; browsers set their own and ignore the third argument. */
type SocketWithHeaders = new (
  url: string,
  protocols: string[],
  options: { headers: Record<string, string> },
) => WebSocket;

/** Opens a WebSocket. Phones send `origin` to the service, browsers the address of the page. */
export function openSocket(url: string, origin: string, listener: SocketListener): Socket {
  const socket = new (WebSocket as SocketWithHeaders)(url, [], { headers: { origin } });
  socket.onopen = () => listener.onOpen();
  socket.onmessage = ({ data }) => listener.onMessage(String(data));
  socket.onerror = (event) => {
    const message = "message" in event ? String(event.message) : "";
    listener.onError(/\b401\b/.test(message) ? SESSION_REFUSED : message);
  };
  socket.onclose = ({ code, reason }) => {
    // React Native reports the cause of a failure here, and not with the error.
    const isRefused = code === FAILED && /\b401\b/.test(reason);
    if (isRefused || code === SESSION_REFUSED_CODE) listener.onError(SESSION_REFUSED);
    listener.onClose();
  };
  return {
    get state() {
      return (["connecting", "open", "closing", "closed"] as const)[socket.readyState] ?? "closed";
    },
    send: (text) => socket.send(text),
    close() {
      socket.onopen = socket.onmessage = socket.onclose = null;
      // Closing a connecting socket emits an error. Without a handler, Node ends the test that runs.
      socket.onerror = () => {};
      socket.close();
    },
  };
}
