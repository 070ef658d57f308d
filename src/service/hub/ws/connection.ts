// One connected page: what it is, what it wants, and how much it may say.
import type { IncomingMessage } from 'node:http';
import type { Socket } from 'node:net';
import type { WebSocket } from 'ws';
import type { ClientKind, HubMessageFields } from '#common/domain/live/hubMessages.ts';
import type { SourceSize, Topic, TopicEnvelope } from '#common/domain/live/payloads.ts';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import type { LocalCamViewer } from '../contracts.ts';
import { TOKENS, TOKENS_PER_SEC } from './constants.ts';
import { isCustomKey } from './messages.ts';
import { queryOf } from './peerAccess.ts';

export interface HubConnection {
  readonly socket: WebSocket;
  /** Takes whole messages of the WebSocket, past the library. */
  readonly wire: Socket;
  readonly src: ClientKind;
  /** The overlay that a browser source of its own shows. */
  readonly overlay: string | null;
  /** Puts graphics on air. */
  readonly onAir: boolean;
  /** Shows the program without the key: what viewers see there counts, and nothing else that it says. */
  readonly watches: boolean;
  /** Its state messages count. */
  readonly mayChange: boolean;
  readonly topics: Set<Topic>;
  /** Topics of which it lacks the latest frame. */
  readonly missed: Set<Topic>;
  /** Overlay keys for which it wants a screen region. */
  readonly claims: Set<string>;
  /** What its frames lack: nothing, the session's theme and configuration that it has, or all that it has. */
  leaveOut: 'nothing' | 'config' | 'known';
  /** The payload of each topic that it was sent last. */
  readonly sent: Map<Topic, TopicEnvelope['payload']>;
  /** Device pixels. */
  viewport: SourceSize | null;
  /** Keys of the overlays that can be seen on it. */
  seen: readonly string[];
  /** Those that another one lies over, and which. */
  covered: Readonly<Record<string, string>>;
  tokens: number;
  lastRefill: number;
  isAlive: boolean;
  /** Frames that it missed. */
  dropped: number;
  /** The adverts that it could not show. */
  failedBumper?: number;
  /** A control window that could do what must be done once for the show. */
  desk?: HubMessageFields<'claimDesk'>;
  localCam?: LocalCamViewer;
}

const kinds: readonly ClientKind[] = ['app', 'preview', 'obs-program', 'obs-overlay', 'localcam-view'];

export function createConnection(
  socket: WebSocket,
  request: IncomingMessage,
  mayChange: boolean,
  now: number,
): HubConnection {
  const query = queryOf(request);
  const src = kinds.find((kind) => kind === query.get('src')) ?? 'app';
  const overlay = query.get('overlay');
  return {
    socket,
    wire: request.socket,
    src,
    overlay: src === 'obs-overlay' && (isOverlayKey(overlay) || isCustomKey(overlay)) ? overlay : null,
    onAir: mayChange && (isObsSource(src) || (src === 'app' && query.get('onair') === '1')),
    watches: !mayChange && isObsSource(src),
    mayChange,
    topics: new Set(),
    missed: new Set(),
    claims: new Set(),
    leaveOut: 'nothing',
    sent: new Map(),
    viewport: null,
    seen: [],
    covered: {},
    tokens: TOKENS,
    lastRefill: now,
    isAlive: true,
    dropped: 0,
  };
}

export function isObsSource(src: ClientKind): boolean {
  return src === 'obs-program' || src === 'obs-overlay';
}

/** Whether the client may send one more frame now. */
export function takeToken(client: HubConnection, now: number): boolean {
  const refill = (Math.max(0, now - client.lastRefill) / 1000) * TOKENS_PER_SEC;
  client.tokens = Math.min(TOKENS, client.tokens + refill);
  client.lastRefill = now;
  if (client.tokens < 1) return false;
  client.tokens -= 1;
  return true;
}

/** How the log names who changed something: "obs-overlay:leaderboard". */
export function sourceOf({ src, overlay }: HubConnection): string {
  return overlay ? `${src}:${overlay}` : src;
}
