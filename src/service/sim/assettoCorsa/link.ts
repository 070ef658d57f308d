// The connection to a server of Assetto Corsa: it sends to one address, and listens beside it.
import { createSocket, type RemoteInfo, type Socket } from 'node:dgram';
import { lookup } from 'node:dns/promises';
import equal from 'fast-deep-equal';
import type { SimulatorLink } from '#common/domain/settings.ts';
import type { Log } from '../../lib/log.ts';
import { type Message, readMessage } from './messages.ts';

export interface LinkOptions {
  /** As the settings have it now: the server's host, and the port that it sends to. */
  address(): SimulatorLink;
  log: Pick<Log, 'warn'>;
  onMessage(message: Message): void;
}

const RECEIVE_BYTES = 1 << 20;

export class AssettoCorsaLink {
  readonly #options: LinkOptions;
  #socket: Socket | null = null;
  #isOpening = false;
  #address: SimulatorLink | null = null;
  #host = '';
  #lastTrouble = '';
  readonly #unreadable = new Set<number>();

  constructor(options: LinkOptions) {
    this.#options = options;
  }

  /** Begins to listen, if it doesn't yet, at the address that the settings have now. */
  async open(): Promise<void> {
    const address = this.#options.address();
    if (this.#isOpening || (this.#socket && equal(address, this.#address))) return;
    this.#isOpening = true;
    this.close();
    this.#address = address;
    try {
      this.#host = (await lookup(address.host, { family: 4 })).address;
      // Meanwhile it may have been closed.
      if (this.#address === address) this.#listen(address.port);
    } catch (error) {
      this.#noteTrouble(error);
    }
    this.#isOpening = false;
  }

  send(bytes: Buffer): void {
    // What can't be sent is lost, as any datagram may be.
    if (this.#address) this.#socket?.send(bytes, this.#address.port + 1, this.#host, () => {});
  }

  close(): void {
    this.#socket?.removeAllListeners('message').close();
    this.#socket = null;
    this.#address = null;
  }

  #listen(port: number): void {
    const socket = createSocket({ type: 'udp4', recvBufferSize: RECEIVE_BYTES });
    socket.on('message', (bytes, from) => this.#take(bytes, from));
    // Another program has the port, or the server is away; some systems then close their ears: begin anew.
    socket.on('error', (error) => {
      this.#noteTrouble(error);
      if (this.#socket === socket) this.close();
    });
    socket.bind(port, this.#host.startsWith('127.') ? '127.0.0.1' : undefined);
    this.#socket = socket;
  }

  #take(bytes: Buffer, from: RemoteInfo): void {
    if (from.address !== this.#host) return;
    const message = readMessage(bytes);
    const type = bytes[0] ?? 0;
    if (message) this.#options.onMessage(message);
    else if (!this.#unreadable.has(type)) {
      this.#unreadable.add(type);
      this.#options.log.warn('[sim] Assetto Corsa sent something unknown', { type });
    }
  }

  #noteTrouble(error: unknown): void {
    const reason = String(error);
    if (reason !== this.#lastTrouble) {
      this.#options.log.warn('[sim] Assetto Corsa can not be listened to', { reason });
    }
    this.#lastTrouble = reason;
  }
}
