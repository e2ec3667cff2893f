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
 * Networks forget a connection that is quiet, or was made in another one, and nobody tells. So the service is asked this
 * often for a sign of life; when none has come by the next time, the connection is dead. Behind a large upload on a slow
 * line an answer may take long.
 */
const HEARTBEAT = 30 * SECOND;

/** A socket to the service that is opened again whenever it breaks, until `close`. */
export class SocketConnection {
  private socket?: Socket;
  private retry?: ReturnType<typeof setTimeout>;
  private heartbeat?: ReturnType<typeof setInterval>;
  /** The service owes a sign of life: it greets each connection, and replies to a "ping". */
  private isReplyDue = false;
  /** It has replied to a "ping" before: one that never does is not given up for that. */
  private hasAnsweredPing = false;
  private failures = 0;
  private sequence = 1;

  constructor(
    private readonly url: string,
    private readonly origin: string,
    /** The service may have renewed it when the socket opens again. */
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
        // The first reply is to the token.
        this.hasAnsweredPing ||= (message.seq_reply ?? 0) > 1;
        // Nothing waits for the service's replies.
        if (!message.seq_reply) this.listener.onEvent(message);
      },
      onError: (message) => this.listener.onError(message),
      onClose: () => this.socket === socket && this.lose(),
    });
    this.socket = socket;
    this.isReplyDue = true;
    this.heartbeat = setInterval(() => this.checkHeartbeat(), HEARTBEAT);
  }

  private checkHeartbeat() {
    if (this.isReplyDue) return this.renew();
    this.isReplyDue = this.hasAnsweredPing;
    this.sendMessage("ping", null);
  }

  private lose() {
    clearInterval(this.heartbeat);
    this.socket = undefined;
    this.failures++;
    this.retry = setTimeout(() => this.open(), getRetryDelay(this.failures));
    this.listener.onClosed(this.failures);
  }

  /** Without an open socket the message is lost. */
  sendMessage(action: string, data: object | null) {
    if (this.socket?.state !== "open") return;
    this.socket.send(JSON.stringify({ action, seq: this.sequence++, data }));
  }

  /** Gives up a socket that may be open in name only. */
  renew() {
    if (!this.socket) return;
    this.socket.close();
    this.lose();
  }

  close() {
    clearTimeout(this.retry);
    clearInterval(this.heartbeat);
    this.socket?.close();
    this.socket = undefined;
  }
}

const getRetryDelay = (failures: number) => 3 * SECOND * (failures < 4 ? 1 : Math.min(failures, 100));
