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

/** A socket to the service that is opened again whenever it breaks, until `close`. */
export class SocketConnection {
  private socket?: Socket;
  private retry?: ReturnType<typeof setTimeout>;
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
        this.failures = 0;
        this.listener.onConnected();
      },
      onMessage: (text) => {
        let message: WebsocketMessage & { seq_reply?: number };
        try {
          message = parseJson(text);
        } catch {
          return this.listener.onError("A message is not JSON.");
        }
        // Nothing waits for the service's replies.
        if (!message.seq_reply) this.listener.onEvent(message);
      },
      onError: (message) => this.listener.onError(message),
      onClose: () => this.socket === socket && this.lose(),
    });
    this.socket = socket;
  }

  private lose() {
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
    this.socket?.close();
    this.socket = undefined;
  }
}

const getRetryDelay = (failures: number) => 3 * SECOND * (failures < 4 ? 1 : Math.min(failures, 100));
