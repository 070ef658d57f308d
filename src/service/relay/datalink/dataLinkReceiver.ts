// The link's end on the machine that shows another machine's race: holds the connection, and comes back whenever it breaks.
import { WebSocket } from 'ws';
import type { DataLinkReceiverStatus } from '#common/domain/bridge/dataLink.ts';
import { encodeFrame } from '#common/domain/live/codec.ts';
import { CONTRACT_VERSION, type ObsSources } from '#common/domain/live/payloads.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { type Changes, changesBetween, withChanges } from '#common/lib/changes.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { Log } from '../../lib/log.ts';
import { createRunApart } from '../../lib/runApart.ts';
import { defaultHubMeta } from '../../race/hubMeta.ts';
import { unpackRace } from '../../race/store/raceMemoryStore.ts';
import type { DataLinkReceiver, LinkEvents, LinkHello, LinkUpMessage } from '../contracts.ts';
import {
  HANDSHAKE_MS,
  HARD_CAP_BYTES,
  LINK_PATH,
  LINK_PROTOCOL,
  MAX_MESSAGE_BYTES,
  PING_MS,
  RECONNECT_MS,
  SILENCE_MS,
} from './constants.ts';
import { type LinkMessage, readLinkMessage } from './linkCodec.ts';
import { isLinkRole, isSenderId, senderIdOf } from './linkIdentity.ts';
import { nothingYet, type SharedMeta } from './metaFrames.ts';
import { soundMeta } from './soundMeta.ts';

export interface ConnectedDataLinkReceiver extends DataLinkReceiver {
  /** With every change, and after each greeting. */
  onStatus(listener: (status: DataLinkReceiverStatus) => void): () => void;
}

type Greeting = Pick<
  DataLinkReceiverStatus,
  'senderName' | 'sender' | 'senderId' | 'senderIdFallback' | 'senderRole'
>;

const nobodyYet: Greeting = {
  senderName: '',
  sender: null,
  senderId: null,
  senderIdFallback: false,
  senderRole: null,
};
const refusals: Readonly<Record<string, DataLinkReceiverStatus['refused']>> = { 401: 'code', 429: 'locked' };

export function createDataLinkReceiver(
  log: Pick<Log, 'warn'>,
  { pingMs = PING_MS, silenceMs = SILENCE_MS } = {},
): ConnectedDataLinkReceiver {
  const runApart = createRunApart(log.warn);
  let target = { host: '', port: 0, code: '' };
  let socket: WebSocket | null = null;
  let state: DataLinkReceiverStatus['state'] = 'idle';
  let greeting = nobodyYet;
  let lastError: string | null = null;
  let refused: DataLinkReceiverStatus['refused'] = null;
  let delay: number = RECONNECT_MS.first;
  let retry: NodeJS.Timeout | undefined;
  let heartbeat: NodeJS.Timeout | undefined;
  let lastHeardMs = 0;
  let lastPing = 0;
  /** How far the sender's clock is ahead; null while it tells no time. */
  let senderAheadMs: number | null = null;
  /** Each message went out with a ping behind it: whoever answers that one has the message, too. */
  let underway: readonly { ping: number; settle: (hasArrived: boolean) => void }[] = [];
  /** Of a message in several parts. */
  let pieces: string[] = [];
  /** Over this connection. */
  let arrived = nothingYet;
  let told = nothingYet;
  /** What viewers see on this machine. */
  let ownSources: ObsSources | null = null;
  const statuses = listeners<DataLinkReceiverStatus>();
  const events = new Map<string, ((message: never) => void)[]>();

  function status(): DataLinkReceiverStatus {
    const { sender } = greeting;
    const isSame = sender?.contractVersion === CONTRACT_VERSION && sender.protocol === LINK_PROTOCOL;
    const { host, port } = target;
    return {
      state,
      host,
      port,
      ...greeting,
      lastError,
      refused,
      versionMismatch: sender !== null && !isSame,
    };
  }
  function setState(next: typeof state) {
    if (next === state) return;
    state = next;
    statuses.emit(status());
  }
  function emit<E extends keyof LinkEvents>(event: E, message: LinkEvents[E]) {
    for (const listener of events.get(event) ?? []) listener(message as never);
  }

  function open() {
    const { host, port, code } = target;
    if (!host || !port) return;
    setState(delay === RECONNECT_MS.first ? 'connecting' : 'reconnecting');
    let opened: WebSocket;
    try {
      const address = host.includes(':') ? `[${host}]` : host;
      opened = new WebSocket(`ws://${address}:${port}${LINK_PATH}?code=${encodeURIComponent(code)}`, {
        maxPayload: MAX_MESSAGE_BYTES,
        handshakeTimeout: HANDSHAKE_MS,
        perMessageDeflate: false,
      });
    } catch (error) {
      lastError = (error as Error).message;
      scheduleReconnect();
      return;
    }
    socket = opened;
    const isCurrent = () => socket === opened;
    opened.on('open', () => {
      if (!isCurrent()) return;
      delay = RECONNECT_MS.first;
      lastError = null;
      refused = null;
      arrived = nothingYet;
      pieces = [];
      lastHeardMs = Date.now();
      heartbeat = setInterval(() => {
        if (Date.now() - lastHeardMs > silenceMs) opened.terminate();
        else ping();
      }, pingMs);
      setState('connected');
      writeSources();
    });
    opened.on('message', (data) => {
      lastHeardMs = Date.now();
      const message = isCurrent() && readLinkMessage(data);
      // After an error the socket would read nothing more.
      if (message) runApart(`taking "${message.t}" from the sender`, () => hear(message));
    });
    opened.on('error', ({ message }) => {
      if (!isCurrent()) return;
      lastError = message;
      const refusal = refusals[/Unexpected server response: (\d+)/.exec(message)?.[1] ?? ''] ?? null;
      const isNews = refusal !== refused;
      refused = refusal;
      if (isNews) statuses.emit(status());
    });
    opened.on('close', (closeCode) => {
      if (!isCurrent()) return;
      clearInterval(heartbeat);
      socket = null;
      settleUpTo(Infinity);
      if (closeCode === 1006 && state !== 'connected') lastError ??= 'could not reach sender (or wrong code)';
      scheduleReconnect();
    });
  }

  function scheduleReconnect() {
    clearTimeout(retry);
    retry = setTimeout(open, delay);
    delay = Math.min(delay * 2, RECONNECT_MS.most);
    setState('reconnecting');
    runApart('losing the sender', loseViewers);
  }

  /** What is done here doesn't reach them any more. The sender tells of them again as soon as it is back. */
  function loseViewers() {
    const { obsSources } = defaultHubMeta;
    if (told.obsSources && told.obsSources !== obsSources) standIn({ obsSources });
  }

  function standIn(meta: SharedMeta) {
    if (state === 'connected') return;
    told = { ...told, ...meta };
    emit('meta', { meta });
  }

  function hear(message: LinkMessage) {
    switch (message.t) {
      case 'pong':
        return hearPong(Number(message.ts), message.time);
      case 'hello':
        return greet(message as unknown as LinkHello);
      case 'meta':
      case 'race': {
        pieces.push(String(message.part));
        // No sender has that much to say; this one would fill the memory.
        if (pieces.reduce((sum, { length }) => sum + length, 0) > HARD_CAP_BYTES) {
          pieces = [];
          socket?.terminate();
          return;
        }
        if (message.more === true) return;
        const text = pieces.join('');
        pieces = [];
        return message.t === 'meta' ? hearMeta(JSON.parse(text)) : hearRace(text);
      }
      case 'state':
        // Another version may leave out what this one asks for.
        return emit('state', { state: { ...emptySimState(), ...(message.state as SimState) } });
      default:
        emit(message.t as keyof LinkEvents, message as never);
    }
  }

  function greet(hello: LinkHello) {
    const { name, appVersion, contractVersion, protocol, time, senderId, role } = hello;
    senderAheadMs = time === undefined ? null : time - Date.now();
    const isNamed = isSenderId(senderId);
    greeting = {
      senderName: String(name),
      sender: { appVersion, contractVersion, protocol },
      senderId: isNamed ? senderId : senderIdOf(target.host, target.port),
      senderIdFallback: !isNamed,
      senderRole: isLinkRole(role) ? role : null,
    };
    emit('hello', hello);
    statuses.emit(status());
  }

  /** Tells the fields that are new, also after the link was down and all of them came again. */
  function hearMeta(changes: Changes) {
    arrived = withChanges(arrived, changes);
    // What is the same again stays the same object.
    const next = withChanges(told, changesBetween(told, arrived));
    const news = changedFields(told, next);
    arrived = next;
    told = next;
    const { customData, designs, leagueHistory, ...meta } = news;
    if (customData) emit('customData', { data: customData });
    if (designs) emit('designs', { designs });
    if ('leagueHistory' in news) emit('leagueHistory', { history: leagueHistory ?? null });
    if (Object.keys(meta).length > 0) emit('meta', { meta: soundMeta(meta) });
  }

  /** Another version may count otherwise: then this machine counts from here on. */
  function hearRace(text: string) {
    const race = unpackRace(Buffer.from(text, 'base64'));
    if (race) emit('race', { race });
  }

  function hearPong(ping: number, time: unknown) {
    // After a hitch it tells the time of long ago. Clocks are set right in the middle of a show, too.
    if (typeof time === 'number' && Date.now() - ping < pingMs) senderAheadMs = time - Date.now();
    settleUpTo(ping);
  }

  /** The sender reads in order: what came before this ping and wasn't answered for itself, it has let go. */
  function settleUpTo(last: number) {
    const settled = underway.filter(({ ping }) => ping <= last);
    underway = underway.filter(({ ping }) => ping > last);
    for (const { ping, settle } of settled) settle(ping === last);
  }

  function sendUp(message: LinkUpMessage): Promise<boolean> {
    const until = senderAheadMs === null ? {} : { until: lastHeardMs + silenceMs + senderAheadMs };
    if (!write({ ...message, ...until }) || !ping(until)) return Promise.resolve(false);
    return new Promise((settle) => {
      underway = [...underway, { ping: lastPing, settle }];
    });
  }

  function ping(until = {}): boolean {
    lastPing = Math.max(lastPing + 1, Date.now());
    return write({ t: 'ping', ts: lastPing, ...until });
  }

  function writeSources() {
    if (ownSources) write({ t: 'sources', sources: ownSources });
  }

  function write(message: object): boolean {
    if (socket?.readyState !== WebSocket.OPEN) return false;
    try {
      socket.send(encodeFrame(message));
      return true;
    } catch {
      return false;
    }
  }

  function close() {
    clearTimeout(retry);
    clearInterval(heartbeat);
    const closing = socket;
    socket = null;
    settleUpTo(Infinity);
    closing?.on('error', () => {});
    closing?.close();
    setState('idle');
  }

  return {
    status,
    sendUp,
    tellSources(sources) {
      ownSources = sources;
      writeSources();
    },
    standIn,
    close,
    onStatus: statuses.subscribe,
    on: (event, listener) => void events.set(event, [...(events.get(event) ?? []), listener]),
    connect(host, port, code) {
      close();
      // Whatever was known of the sender before says nothing of this one.
      [greeting, lastError, refused] = [nobodyYet, null, null];
      target = { host, port, code };
      delay = RECONNECT_MS.first;
      open();
    },
  };
}

/** A field that went is undefined. */
function changedFields(before: SharedMeta, after: SharedMeta): SharedMeta {
  const keys = new Set([...Object.keys(before), ...Object.keys(after)]) as Set<keyof SharedMeta>;
  return Object.fromEntries(
    [...keys].filter((key) => before[key] !== after[key]).map((key) => [key, after[key]]),
  );
}
