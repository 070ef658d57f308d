// The connection to Competizione: it listens, and sends to whoever has registered.
import { createSocket, type Socket } from 'node:dgram';
import equal from 'fast-deep-equal';
import type { SimulatorLink } from '#common/domain/settings.ts';
import type { Log } from '../../lib/log.ts';
import { type Message, readMessage } from './messages.ts';
import { askForEntries, askForTrack, register, unregister } from './requests.ts';

export interface LinkOptions {
  /** As the settings have it now. */
  address(): SimulatorLink;
  log: Pick<Log, 'info' | 'warn'>;
  onMessage(message: Message): void;
  /** A new connection, on which the simulator may take commands or not. */
  onConnect(mayCommand: boolean): void;
  /** Milliseconds, rising. */
  now: () => number;
}

const INTERVAL_MS = 100;
/** While it loads the simulator answers nothing, and then everything. */
const REGISTER_AGAIN_MS = 10_000;
/** A simulator that still refuses has said so again by then. */
const REFUSAL_HOLDS_MS = 2.5 * REGISTER_AGAIN_MS;
const ASK_AGAIN_MS = 5000;
/** A whole reading of a full field comes at once. */
const RECEIVE_BYTES = 1 << 20;

export class CompetizioneLink {
  readonly #options: LinkOptions;
  #socket: Socket | null = null;
  #connection: number | null = null;
  #address: SimulatorLink | null = null;
  #registeredAt = Number.NEGATIVE_INFINITY;
  #refusedAt = Number.NEGATIVE_INFINITY;
  #askedAt = { entries: Number.NEGATIVE_INFINITY, track: Number.NEGATIVE_INFINITY };
  #lastTrouble = '';
  readonly #unreadable = new Set<number>();

  constructor(options: LinkOptions) {
    this.#options = options;
  }

  get isConnected(): boolean {
    return this.#connection !== null;
  }

  /** The simulator is there and won't talk to us, as with a wrong password. */
  get isRefused(): boolean {
    return this.#options.now() - this.#refusedAt < REFUSAL_HOLDS_MS;
  }

  /** The settings name another simulator than the one that is connected. */
  get isMoved(): boolean {
    return this.#address !== null && !equal(this.#address, this.#options.address());
  }

  /** Asks the simulator for a connection, again only after a while. */
  connect(): void {
    const now = this.#options.now();
    if (now - this.#registeredAt < REGISTER_AGAIN_MS) return;
    this.#registeredAt = now;
    if (this.#connection !== null) this.#send(unregister(this.#connection));
    this.#connection = null;
    const socket = this.#socket ?? this.#open();
    const { password, commandPassword } = this.#address ?? this.#options.address();
    const request = register({ name: 'QOR-TV', password, commandPassword, intervalMs: INTERVAL_MS });
    if (isConnected(socket)) this.#send(request);
    else socket.once('connect', () => this.#send(request));
  }

  askForTrack(): void {
    this.#ask('track', askForTrack);
  }

  askForEntries(): void {
    this.#ask('entries', askForEntries);
  }

  /** Nothing happens while there is no connection. */
  command(request: (connection: number) => Buffer): void {
    if (this.#connection !== null) this.#send(request(this.#connection));
  }

  /** Without a farewell the simulator would go on sending until it ends. */
  async close(): Promise<void> {
    const socket = this.#socket;
    this.#socket = null;
    const connection = this.#connection;
    this.#connection = null;
    this.#registeredAt = Number.NEGATIVE_INFINITY;
    this.#refusedAt = Number.NEGATIVE_INFINITY;
    if (!socket) return;
    socket.removeAllListeners();
    socket.on('error', () => {});
    if (connection !== null && isConnected(socket)) {
      await new Promise((resolve) => socket.send(unregister(connection), resolve));
    }
    socket.close();
  }

  #open(): Socket {
    const address = this.#options.address();
    const { host, port } = address;
    this.#address = address;
    const socket = createSocket({
      type: host.includes(':') ? 'udp6' : 'udp4',
      recvBufferSize: RECEIVE_BYTES,
    });
    this.#socket = socket;
    socket.on('message', (bytes) => this.#take(bytes));
    // Nobody listens there yet, or the network has gone. Some systems then close their ears: begin anew.
    socket.on('error', (error: NodeJS.ErrnoException) => {
      if (error.code !== 'ECONNREFUSED') this.#noteTrouble('Competizione can not be reached', String(error));
      if (this.#socket !== socket) return;
      this.#socket = null;
      this.#connection = null;
      socket.removeAllListeners('message');
      socket.close();
    });
    // Only this address is heard from then on.
    socket.connect(port, host);
    return socket;
  }

  #take(bytes: Buffer): void {
    const message = readMessage(bytes);
    if (message?.type === 'registered') this.#welcome(message);
    else if (message) this.#options.onMessage(message);
    else this.#noteUnreadable(bytes[0] ?? 0);
  }

  #welcome({ connection, isAccepted, mayCommand, reason }: Message & { type: 'registered' }): void {
    const { log, onConnect } = this.#options;
    if (!isAccepted) {
      this.#refusedAt = this.#options.now();
      this.#noteTrouble('Competizione refuses the connection', reason);
    } else if (this.#connection === null) {
      this.#connection = connection;
      this.#refusedAt = Number.NEGATIVE_INFINITY;
      this.#lastTrouble = '';
      this.#askedAt = { entries: Number.NEGATIVE_INFINITY, track: Number.NEGATIVE_INFINITY };
      if (!mayCommand) log.info('[sim] Competizione can be watched, but takes no commands');
      onConnect(mayCommand);
      this.askForEntries();
      this.askForTrack();
    } else if (connection !== this.#connection) this.#send(unregister(connection));
  }

  #ask(what: 'entries' | 'track', request: (connection: number) => Buffer): void {
    const now = this.#options.now();
    if (this.#connection === null || now - this.#askedAt[what] < ASK_AGAIN_MS) return;
    this.#askedAt[what] = now;
    this.#send(request(this.#connection));
  }

  #send(bytes: Buffer): void {
    // What can't be sent is lost, as any datagram may be.
    if (this.#socket && isConnected(this.#socket)) this.#socket.send(bytes, () => {});
  }

  /** It is tried again and again, and told once. */
  #noteTrouble(what: string, reason: string): void {
    if (reason !== this.#lastTrouble) this.#options.log.warn(`[sim] ${what}`, { reason });
    this.#lastTrouble = reason;
  }

  #noteUnreadable(type: number): void {
    if (this.#unreadable.has(type)) return;
    this.#unreadable.add(type);
    this.#options.log.warn('[sim] Competizione sent something unknown', { type });
  }
}

function isConnected(socket: Socket): boolean {
  try {
    return socket.remoteAddress().port > 0;
  } catch {
    return false;
  }
}
