// The link's end on the simulator's machine: lets receivers in by their code, and keeps each of them up to date at the
// pace that it can take.
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { createServer, type IncomingMessage, type Server } from 'node:http';
import { type WebSocket, WebSocketServer } from 'ws';
import { type DataLinkSenderStatus, LINK_PORT, type LinkRole } from '#common/domain/bridge/dataLink.ts';
import { encodeFrame } from '#common/domain/live/codec.ts';
import { CONTRACT_VERSION, type ObsSources } from '#common/domain/live/payloads.ts';
import type { Log } from '../../lib/log.ts';
import { pickLanAddress } from '../../lib/pickLanAddress.ts';
import { createRunApart } from '../../lib/runApart.ts';
import { completeRaceState } from '../../race/model/completeRaceState.ts';
import type { RememberedRace } from '../../race/model/raceMemory.ts';
import { packRace } from '../../race/store/raceMemoryStore.ts';
import type { DataLinkSender, LinkEvents } from '../contracts.ts';
import {
  HARD_CAP_BYTES,
  LINK_PATH,
  LINK_PROTOCOL,
  MAX_MESSAGE_BYTES,
  PING_MS,
  SILENCE_MS,
  SOFT_CAP_BYTES,
} from './constants.ts';
import { createLinkBeacon } from './discovery.ts';
import { type LinkMessage, readLinkMessage, textFrames } from './linkCodec.ts';
import { addLinkFirewallRule } from './linkFirewallRule.ts';
import { DEFAULT_ROLE } from './linkIdentity.ts';
import { type RouteHooks, serveLinkRoutes } from './linkRoutes.ts';
import { metaFrames, nothingYet, type SharedMeta, sharedMeta } from './metaFrames.ts';
import { createPairing } from './pairing.ts';
import { readSources } from './readSources.ts';
import { proofKey } from './senderProof.ts';

export interface DataLinkSenderOptions {
  port?: number;
  name?: string;
  appVersion?: string;
  senderId?: string;
  role?: LinkRole;
  /** The program that the firewall must let in. */
  exePath?: string;
  skipFirewall?: boolean;
  /** Nobody has pressed anything: the system's question would hold up the start until somebody answers. */
  isResumed?: boolean;
  skipDiscovery?: boolean;
  bindHost?: string;
}

export interface SenderHooks extends RouteHooks {
  /** What was counted along the race before a receiver joins. */
  raceSoFar?(): RememberedRace | null;
  /** What a receiver asks for. It comes from another machine: check it before use. */
  onUp?(message: LinkMessage, receiverId: string): void;
  /** A receiver has come or gone. */
  onReceivers?(change: 'joined' | 'gone'): void;
  /** What viewers see on the receivers: all of them that have told it. */
  onSources?(sources: readonly ObsSources[]): void;
}

export interface StartedDataLinkSender extends DataLinkSender {
  /** Rejects when the port can't be had. Wait for it before the next start or stop. */
  start(options: DataLinkSenderOptions, code: string): Promise<DataLinkSenderStatus>;
  /** Receivers that are connected already keep the old one. */
  setRole(role: LinkRole): void;
}

/**
 * Kinds of which only the newest message counts, so a slow receiver may skip some. The hello and
 * the race so far go out once, in welcome.
 */
type Kind = Exclude<keyof LinkEvents, 'hello' | 'race' | 'customData' | 'designs' | 'leagueHistory'>;

/**
 * Kept in the receivers map from welcome until its socket closes or the whole sender stops.
 */
interface Receiver {
  socket: WebSocket;
  /** Kinds that it is too slow for at the moment. */
  missed: Set<Kind>;
  /** The operator state that it has. */
  knows: SharedMeta;
  /** What viewers see there; null until it tells. */
  sources: ObsSources | null;
}

/** The last message of a kind, encoded when the first receiver needs it. */
interface Latest {
  /**
   * Takes the receiver because meta frames depend on what that one already has; other kinds give
   * the same bytes to everybody.
   */
  framesFor(receiver: Receiver): readonly Uint8Array[];
}

export function createDataLinkSender(
  hooks: SenderHooks,
  log: Pick<Log, 'info' | 'warn'>,
  now: () => number = Date.now,
  { pingMs = PING_MS, silenceMs = SILENCE_MS } = {},
): StartedDataLinkSender {
  // Non-null is what active means. It is set together with sockets and code, only once the port is
  // really listening.
  let server: Server | null = null;
  let sockets: WebSocketServer | null = null;
  // The pairing reads this through a function, so a new start brings in its new code without a new
  // pairing.
  let code: string | null = null;
  let options: DataLinkSenderOptions | null = null;
  let firewall: Pick<DataLinkSenderStatus, 'firewall' | 'firewallError'> = {
    firewall: 'na',
    firewallError: null,
  };
  let lastMeta: object | null = null;
  const receivers = new Map<string, Receiver>();
  // A Map keeps the order of first insertion, so a newcomer gets the kinds in the order in which
  // they were first pushed.
  const latest = new Map<Kind, Latest>();
  const pairing = createPairing(() => code, log, now);
  const beacon = createLinkBeacon(log);
  const runApart = createRunApart(log.warn);

  // Sends what is cached for the kind at this moment. A kind that was never pushed sends nothing.
  function send(receiver: Receiver, kind: Kind) {
    for (const frame of latest.get(kind)?.framesFor(receiver) ?? []) {
      receiver.socket.send(frame, (error) => {
        if (error) log.warn(`[datalink:server] send failed: ${error.message}`);
      });
    }
  }

  // Caches first, even with no receivers, so that whoever joins later is painted from the cache.
  function cacheAndBroadcast(kind: Kind, message: Latest) {
    latest.set(kind, message);
    for (const receiver of receivers.values()) {
      const { socket, missed } = receiver;
      if (socket.readyState !== socket.OPEN) continue;
      // Bytes that are queued but not yet sent decide. Above the hard cap the receiver is dropped;
      // between the caps the kind is only noted as missed; at or below the soft cap it gets what
      // it missed and then this message.
      const waiting = socket.bufferedAmount;
      if (waiting > HARD_CAP_BYTES) {
        log.warn(
          `[datalink:server] receiver ${Math.round(waiting / 1024)} KB behind; dropping it (it reconnects and repaints)`,
        );
        missed.clear();
        socket.terminate();
      } else if (waiting > SOFT_CAP_BYTES) {
        missed.add(kind);
      } else {
        // The kind being pushed is left out, as it follows anyway. With state and split missed, a
        // push of split sends the latest state and then split, once each, however many were
        // skipped.
        const late = [...missed].filter((one) => one !== kind);
        missed.clear();
        for (const one of late) send(receiver, one);
        send(receiver, kind);
      }
    }
  }

  // The fields come as a function and are encoded once, for the first receiver that needs them.
  // That may be long after the push, when somebody joins, so a pushed value must not be changed
  // afterwards.
  function push<K extends Kind>(kind: K, fields: () => LinkEvents[K]) {
    let frames: Uint8Array[] | null = null;
    cacheAndBroadcast(kind, {
      framesFor() {
        // An empty list from a failed encode is kept too, since it isn't null. The warning
        // therefore comes once per message, not once per receiver.
        frames ??= encoded(kind, () => [encodeFrame({ t: kind, ...fields() })]);
        return frames;
      },
    });
  }

  // A message that can't be encoded costs only itself: the caller gets no frames and goes on with
  // the others.
  function encoded(kind: Kind, encode: () => Uint8Array[]): Uint8Array[] {
    try {
      return encode();
    } catch (error) {
      log.warn(`[datalink:server] dropped a ${kind} frame, encode failed: ${(error as Error).message}`);
      return [];
    }
  }

  // Sends each receiver the operator state relative to what it already has. A receiver that is
  // skipped for being slow isn't asked for frames, so its knows stays behind and its next frames
  // start from there.
  function pushMeta(meta: SharedMeta) {
    // Most receivers have the same, and so get the same bytes.
    const frames = new Map<SharedMeta, Uint8Array[]>();
    cacheAndBroadcast('meta', {
      framesFor(receiver) {
        const { knows } = receiver;
        // The key is the object itself, not its content. Receivers that took the same last push
        // hold the same object, and newcomers share nothingYet, so each such group is encoded
        // once.
        const known = frames.get(knows) ?? encoded('meta', () => metaFrames(knows, meta));
        frames.set(knows, known);
        receiver.knows = meta;
        return known;
      },
    });
  }

  // The order on the wire is hello, then the race so far, then the last message of each cached
  // kind. It all runs without a pause, so no broadcast can slip in between.
  function welcome(socket: WebSocket) {
    const id = randomUUID();
    const shortId = id.slice(0, 8);
    const receiver: Receiver = { socket, missed: new Set(), knows: nothingYet, sources: null };
    receivers.set(id, receiver);
    log.info(`[datalink:server] receiver connected (${shortId}); ${receivers.size} total`);
    // Taken from the options as they are now, so a role set since the start reaches those who join
    // after it.
    const { name, appVersion = '', senderId, role = DEFAULT_ROLE } = options ?? {};
    const hello: LinkEvents['hello'] & { controlOwner: null } = {
      name: name || 'QOR',
      appVersion,
      contractVersion: CONTRACT_VERSION,
      protocol: LINK_PROTOCOL,
      time: now(),
      controlOwner: null,
      ...(senderId && { senderId }),
      role,
    };
    socket.send(encodeFrame({ t: 'hello', ...hello }));
    const race = hooks.raceSoFar?.();
    // The packed race travels as base64 text, in as many frames as textFrames makes of it.
    if (race) for (const frame of textFrames('race', packRace(race).toString('base64'))) socket.send(frame);
    for (const kind of latest.keys()) send(receiver, kind);

    // Counted, not timed: after a hitch of this machine what receivers have sent meanwhile is still to be read.
    let silentPings = 0;
    const watch = setInterval(() => {
      silentPings += 1;
      // With pings of 5 seconds and 15 seconds of allowed silence, ticks one to three pass, as 15
      // is not more than 15, and the fourth drops the receiver after 20 seconds.
      if (silentPings * pingMs <= silenceMs) return;
      log.warn(`[datalink:server] receiver silent (${shortId}); dropping it (it reconnects and repaints)`);
      socket.terminate();
    }, pingMs);
    // An error event without a listener would be thrown. Ending the socket leads to close, where
    // the clearing up is done.
    socket.on('error', () => socket.terminate());
    socket.on('message', (data) => {
      // Any message counts as a sign of life, even one that can't be read or has expired.
      silentPings = 0;
      const message = readLinkMessage(data);
      // The other operator has been told that it was lost, and may have asked for it again.
      if (!message || (typeof message.until === 'number' && now() > message.until)) return;
      // The receiver's own ts goes back untouched, next to the time of this machine.
      if (message.t === 'ping') socket.send(encodeFrame({ t: 'pong', ts: message.ts, time: now() }));
      else if (message.t === 'sources') {
        receiver.sources = readSources(message.sources);
        tellSources();
      }
      // After an error the socket would read nothing more.
      else runApart(`doing "${message.t}" for a receiver`, () => hooks.onUp?.(message, id));
    });
    socket.on('close', () => {
      clearInterval(watch);
      // False when stop has already emptied the map. Then stop has told about the sources itself,
      // and nothing is reported here for each socket.
      if (!receivers.delete(id)) return;
      // Comes after the delete, so the new list lacks this receiver. One that never told its
      // sources changes nothing in the list.
      if (receiver.sources) tellSources();
      hooks.onReceivers?.('gone');
      log.info(`[datalink:server] receiver gone (${shortId}); ${receivers.size} total`);
    });
    hooks.onReceivers?.('joined');
  }

  function tellSources() {
    // Receivers that have not told yet count for nothing, so the list can be shorter than the
    // number of receivers.
    const all = [...receivers.values()].flatMap(({ sources }) => sources ?? []);
    runApart('telling what viewers of receivers see', () => hooks.onSources?.(all));
  }

  // Runs during the handshake, so a refused client never reaches welcome. Locked out gives 429,
  // any other refusal 401.
  function admit(
    { url, socket }: IncomingMessage,
    answer: (ok: boolean, status?: number, text?: string) => void,
  ) {
    // A request's url is only a path, so it needs some base to be parsed. An unreadable url or a
    // missing code becomes an empty string, which goes through the same check.
    const offered = URL.parse(url ?? '', 'http://link')?.searchParams.get('code') ?? '';
    const verdict = pairing.check(socket.remoteAddress ?? '', offered);
    if (verdict === 'ok') answer(true);
    else if (verdict === 'locked') answer(false, 429, 'Too many attempts');
    else answer(false, 401, 'Unauthorized');
  }

  async function openFirewall({
    skipFirewall,
    isResumed,
    exePath = process.execPath,
  }: DataLinkSenderOptions) {
    // It tries again every few seconds until its port is free.
    if (isResumed && firewall.firewall !== 'na') return;
    firewall = { firewall: 'na', firewallError: null };
    if (skipFirewall || process.platform !== 'win32') return;
    const { ok, error = null } = await addLinkFirewallRule(exePath, { mayAsk: !isResumed });
    // Declining the system's question isn't an error: it gives missing, without a text. Other
    // failures keep theirs.
    const state = ok ? 'ok' : error === 'cancelled' ? 'missing' : 'error';
    firewall = { firewall: state, firewallError: state === 'error' ? error : null };
  }

  async function stop() {
    // Taken over and set to null before the first await, so status says inactive at once and a
    // second stop returns early.
    const [closing, closingSockets] = [server, sockets];
    server = null;
    sockets = null;
    code = null;
    if (!closing) return;
    beacon.stop();
    for (const { socket } of receivers.values()) socket.terminate();
    // Must be read before the map is cleared. Telling comes after it, so the hook gets an empty
    // list.
    const hadSources = receivers.values().some(({ sources }) => sources !== null);
    receivers.clear();
    if (hadSources) tellSources();
    latest.clear();
    lastMeta = null;
    pairing.clear();
    // Closing the WebSocket server leaves the HTTP server open, as that was made outside it, so it
    // is closed separately. Its remaining connections are cut first, or close would wait for them.
    await new Promise((resolve) => closingSockets?.close(resolve));
    closing.closeAllConnections();
    await new Promise((resolve) => closing.close(resolve));
    log.info('[datalink:server] stopped');
  }

  // The options outlive a stop, so port, name and role still show the last start. Before the first
  // one the role is null.
  const status = (): DataLinkSenderStatus => ({
    active: server !== null,
    port: options?.port ?? LINK_PORT,
    code,
    name: options?.name ?? '',
    host: pickLanAddress() ?? '',
    receivers: receivers.size,
    ...firewall,
    senderId: options?.senderId ?? null,
    role: options && (options.role ?? DEFAULT_ROLE),
  });

  return {
    status,
    stop,
    get active() {
      return server !== null;
    },
    async start(next, nextCode) {
      // A running sender is taken down first, so a start is also the way to change port or code.
      await stop();
      options = next;
      const { port = LINK_PORT, bindHost = '0.0.0.0', role = DEFAULT_ROLE, senderId, skipDiscovery } = next;
      await openFirewall(next);
      const key = skipDiscovery ? undefined : await proofKey(nextCode);
      const opened = createServer(serveLinkRoutes(hooks, pairing, log));
      const openedSockets = new WebSocketServer({
        server: opened,
        path: LINK_PATH,
        maxPayload: MAX_MESSAGE_BYTES,
        perMessageDeflate: false,
        verifyClient: ({ req }, answer) => admit(req, answer),
      });
      openedSockets.on('connection', welcome);
      // It hears those of the server too, which reach the caller.
      openedSockets.on('error', () => {});
      try {
        // If an error comes before listening, once rejects, and a port in use ends up in the
        // catch. Server, sockets and code are still null then, so the sender stays inactive.
        await once(opened.listen(port, bindHost), 'listening');
      } catch (error) {
        openedSockets.close();
        const { message } = error as Error;
        throw new Error(`Data Link could not listen on ${bindHost}:${port}: ${message}`, { cause: error });
      }
      // The listener that once had is gone by now, and a later error with no listener would be
      // thrown.
      opened.on('error', (error) => log.warn(`[datalink:server] ${error.message}`));
      server = opened;
      sockets = openedSockets;
      code = nextCode;
      if (!skipDiscovery) {
        const host = pickLanAddress() ?? '127.0.0.1';
        const appVersion = next.appVersion ?? '';
        const info = { name: next.name ?? '', host, port, appVersion, senderId, role };
        beacon.start(info, pickLanAddress, key);
      }
      log.info(
        `[datalink:server] listening on ${bindHost}:${port}${LINK_PATH}; firewall=${firewall.firewall}; id=${senderId ?? '-'} role=${role}${skipDiscovery ? '; discovery off' : ''}`,
      );
      return status();
    },
    setRole(role) {
      // A copy, because the object belongs to whoever called start.
      if (options) options = { ...options, role };
      beacon.update({ role });
    },
    pushState: (state) => push('state', () => ({ state: completeRaceState(state) })),
    pushMeta(meta) {
      // Compares the object, not its content: a caller must pass a new object for a change to go
      // out. Stop resets lastMeta, so the first push after a restart always counts.
      if (meta === lastMeta) return;
      lastMeta = meta;
      pushMeta(sharedMeta(meta));
    },
    pushSplit: (split) => push('split', () => ({ split })),
    pushHealth: (health) => push('health', () => ({ health })),
    pushShowcaller: (payload) => push('showcaller', () => ({ payload })),
    pushRaceControl: (block) => push('raceControl', () => ({ block })),
    pushRaceLists: (lists) => push('raceLists', () => ({ lists })),
    pushStatus: (sourceStatus) => push('status', () => ({ status: sourceStatus })),
  };
}
