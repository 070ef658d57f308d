// The service's end of the window bridges: lets windows in by token, runs their calls and sends them events.
import { randomBytes } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type RawData, type WebSocket, WebSocketServer } from 'ws';
import type { Calls, Events, Subscribe } from '#common/domain/bridge/bridgeTypes.ts';
import {
  type BridgeName,
  bridgeOfChannel,
  channelOf,
  type EventChannels,
} from '#common/domain/bridge/qorBridge.ts';
import type { HostCapabilities, WindowInit, WindowKind } from '#common/domain/bridge/windowInit.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { listeners } from '#common/lib/listeners.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import type { Log } from '../../lib/log.ts';
import type { HostWindow } from '../host/desktopHost.ts';

/** The window that asks. */
export interface BridgeCaller {
  /** "control", "panel:incidents". */
  key: string;
  kind: WindowKind;
  /** Rejects for a hidden page. */
  window(): Promise<HostWindow>;
}

/** What carries out the calls of a slice. Arguments come from outside: check each before use. */
export type Handlers<S> = {
  [M in keyof Calls<S>]?: S[M] extends (...args: infer A) => Promise<infer R>
    ? (caller: BridgeCaller, ...args: { [I in keyof A]: unknown }) => R | Promise<R>
    : never;
};

export interface BridgeServer {
  /** Offers calls and events to the windows that open from now on. */
  register<S>(
    handlers: Handlers<S>,
    options?: { events?: readonly (keyof Events<S> & string)[]; bridge?: BridgeName },
  ): void;
  /** To the window with that key, else to all. False when no page listens there, perhaps not yet. */
  publish<C extends keyof EventChannels>(event: C, value: EventChannels[C], to?: string): boolean;
  /** The record for a new window. Its token lets the window in until it is dismissed. */
  admit(caller: BridgeCaller, title: string): WindowInit;
  dismiss(token: string): void;
  /** A window has closed, reloaded or crashed: what it had asked to last ends here. */
  onLeft: Subscribe<string>;
  /** Takes an upgrade for "/bridge" and says so; all others are left alone. */
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): boolean;
  close(): void;
}

export interface BridgeOptions {
  appVersion: string;
  capabilities: HostCapabilities;
  /** The guard against pages of other origins. */
  allowRequest(request: IncomingMessage): boolean;
  log: Log;
}

interface Guest {
  caller: BridgeCaller;
  socket: WebSocket | null;
  /** Events that its page listens to. */
  hears: Set<string>;
}

export const BRIDGE_PATH = '/bridge';
/** A copy of the settings comes back in one, with the tables of all leagues. */
const MAX_FRAME_BYTES = 128 * 1024 * 1024;
/** How long one that is turned away may take to go. */
const GOODBYE_MS = 1000;
/** Close codes that tell the page not to come back. */
const REFUSED = 4001;
const REPLACED = 4002;

export function bridgeServer(options: BridgeOptions): BridgeServer {
  const { log } = options;
  const sockets = openSockets(MAX_FRAME_BYTES);
  // They are told to go, and heard no more.
  const strangers = openSockets(1);
  const calls = new Map<string, (caller: BridgeCaller, ...args: unknown[]) => unknown>();
  const events = new Set<string>();
  const guests = new Map<string, Guest>();
  const left = listeners<string>();

  function seat(guest: Guest, socket: WebSocket) {
    const { caller } = guest;
    socket.on('error', () => socket.terminate());
    guest.socket?.close(REPLACED, 'replaced');
    guest.socket = socket;
    guest.hears = new Set();
    const { hears } = guest;
    socket.on('message', (data) => {
      const frame = parseFrame(data);
      if (typeof frame?.event === 'string') {
        if (frame.on === true && mayUse(caller.kind, frame.event)) hears.add(frame.event);
        else hears.delete(frame.event);
      } else if (frame) void answer(caller, frame, socket);
    });
    socket.once('close', () => {
      if (guest.socket === socket) guest.socket = null;
      left.emit(caller.key);
    });
  }

  async function answer(caller: BridgeCaller, frame: Record<string, unknown>, socket: WebSocket) {
    const { id, op, args } = frame;
    const run = typeof op === 'string' && mayUse(caller.kind, op) ? calls.get(op) : undefined;
    try {
      if (!run || !Array.isArray(args)) throw new Error(`"${op}" is not available in this window`);
      send(socket, { id, value: await run(caller, ...args) });
    } catch (error) {
      const message = messageOf(error);
      log.warn('[bridge] a call failed', { op, window: caller.key, error: message });
      send(socket, { id, error: message });
    }
  }

  return {
    register(handlers, { events: names = [], bridge = 'qor' } = {}) {
      for (const [name, run] of Object.entries(handlers)) calls.set(channelOf(bridge, name), run as never);
      for (const name of names) events.add(channelOf(bridge, name));
    },
    publish(event, value, to) {
      let isHeard = false;
      for (const { caller, socket, hears } of guests.values()) {
        if (!socket || !hears.has(event) || (to !== undefined && caller.key !== to)) continue;
        send(socket, { event, value });
        isHeard = true;
      }
      return isHeard;
    },
    admit(caller, title) {
      const token = randomBytes(32).toString('base64url');
      guests.set(token, { caller, socket: null, hears: new Set() });
      const { appVersion, capabilities } = options;
      const operations = [...calls.keys(), ...events].filter((channel) => mayUse(caller.kind, channel));
      return { token, kind: caller.kind, title, appVersion, capabilities, operations };
    },
    dismiss(token) {
      guests.get(token)?.socket?.close(REFUSED, 'window closed');
      guests.delete(token);
    },
    onLeft: left.subscribe,
    upgrade(request, socket, head) {
      if (request.url?.split('?')[0] !== BRIDGE_PATH) return false;
      // Pages of browsers can send no header of their own with a socket but this one.
      const guest = guests.get(request.headers['sec-websocket-protocol'] ?? '');
      if (!options.allowRequest(request)) {
        socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n');
      } else if (guest) sockets.handleUpgrade(request, socket, head, (opened) => seat(guest, opened));
      else strangers.handleUpgrade(request, socket, head, turnAway);
      return true;
    },
    close() {
      for (const { clients } of [sockets, strangers]) for (const socket of clients) socket.terminate();
      sockets.close();
      strangers.close();
    },
  };
}

function openSockets(maxPayload: number): WebSocketServer {
  return new WebSocketServer({ noServer: true, maxPayload, perMessageDeflate: false });
}

/** A window that the service no longer knows must hear so: it would come back for ever. */
function turnAway(socket: WebSocket): void {
  socket.on('error', () => socket.terminate());
  socket.close(REFUSED, 'unknown token');
  const late = setTimeout(() => socket.terminate(), GOODBYE_MS);
  socket.once('close', () => clearTimeout(late));
}

/** The camera page has its own bridge alone; all other windows have the rest. */
function mayUse(kind: WindowKind, channel: string): boolean {
  return (kind === 'capture') === (bridgeOfChannel(channel) === 'qorLocalCam');
}

function parseFrame(data: RawData): Record<string, unknown> | null {
  try {
    const frame = JSON.parse(data.toString());
    return isRecord(frame) ? frame : null;
  } catch {
    return null;
  }
}

function send(socket: WebSocket, frame: object): void {
  if (socket.readyState === socket.OPEN) socket.send(JSON.stringify(frame));
}
