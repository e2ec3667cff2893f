import { parseJson } from "@/common/parse";
import { SECOND } from "@/constants/general";
import type { Socket } from "@/platform/socket";
import { openSocket } from "@/platform/socket";

import type { WebsocketMessage } from "./eventFamily";

interface ConnectionListener {
  onConnecting(): void;
  onConnected(): void;
  onEvent(message: WebsocketMessage): void;
  onError(message: string): void;
  /** `failures`: how often the socket has closed since it was last open. */
  onClosed(failures: number): void;
}

/**
 * How often the service is pinged. Networks silently drop connections that are idle or were opened in another network.
 * When no message has arrived by the next ping, the connection counts as dead. The interval is long because a large
 * upload on a slow line can delay the reply.
 */
const HEARTBEAT = 30 * SECOND;

/** A socket to the service that reconnects whenever it breaks, until `close` is called. */
export class SocketConnection {
  private socket?: Socket;
  private reconnectTimer?: ReturnType<typeof setTimeout>;
  private heartbeatTimer?: ReturnType<typeof setInterval>;
  /** Whether a message is expected: the service greets each connection and replies to pings. */
  private isReplyDue = false;
  /**
   * Whether the service has ever replied to a ping. If not, a missing reply does not mean that the connection is dead.
   */
  private hasAnsweredPing = false;
  private failures = 0;
  private sequence = 1;

  constructor(
    private readonly url: string,
    private readonly origin: string,
    /** Called each time the socket opens, because the token may have been renewed. */
    private readonly getToken: () => string,
    private readonly listener: ConnectionListener,
  ) {
    this.open();
  }

  private open() {
    this.listener.onConnecting();
    this.sequence = 1;
    const socket = openSocket(this.url, this.origin, {
      onOpen: () => {
        this.sendMessage("authentication_challenge", { token: this.getToken() });
        this.sendMessage("ping", null);
        this.failures = 0;
        this.listener.onConnected();
      },
      onMessage: (text) => {
        this.isReplyDue = false;
        let message: WebsocketMessage & { seq_reply?: number };
        try {
          message = parseJson(text);
        } catch {
          return this.listener.onError("A message is not JSON.");
        }
        // The first reply is to the token, not to a ping.
        this.hasAnsweredPing ||= (message.seq_reply ?? 0) > 1;
        // The service's replies are not used.
        if (!message.seq_reply) this.listener.onEvent(message);
      },
      onError: (message) => this.listener.onError(message),
      onClose: () => this.socket === socket && this.handleDisconnect(),
    });
    this.socket = socket;
    this.isReplyDue = true;
    this.heartbeatTimer = setInterval(() => this.checkHeartbeat(), HEARTBEAT);
  }

  private checkHeartbeat() {
    if (this.isReplyDue) return this.renew();
    this.isReplyDue = this.hasAnsweredPing;
    this.sendMessage("ping", null);
  }

  private handleDisconnect() {
    clearInterval(this.heartbeatTimer);
    this.socket = undefined;
    this.failures++;
    this.reconnectTimer = setTimeout(() => this.open(), getRetryDelay(this.failures));
    this.listener.onClosed(this.failures);
  }

  /** Sends a message, or drops it when the socket is not open. */
  sendMessage(action: string, data: object | null) {
    if (this.socket?.state !== "open") return;
    this.socket.send(JSON.stringify({ action, seq: this.sequence++, data }));
  }

  /** Replaces a socket that may only seem to be open. */
  renew() {
    if (!this.socket) return;
    this.socket.close();
    this.handleDisconnect();
  }

  close() {
    clearTimeout(this.reconnectTimer);
    clearInterval(this.heartbeatTimer);
    this.socket?.close();
    this.socket = undefined;
  }
}

const getRetryDelay = (failures: number) => 3 * SECOND * (failures < 4 ? 1 : Math.min(failures, 100));
