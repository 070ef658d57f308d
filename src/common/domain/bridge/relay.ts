// The relay room, in which guests watch, and stewards and remote directors work.
import type { RelayOptions, Settings } from '../settings.ts';
import type { Subscribe } from './bridgeTypes.ts';

export interface RelayBridge {
  relayGetStatus(): Promise<RelayStatus>;
  onRelayStatus: Subscribe<RelayStatus>;
  relayGetHealth(): Promise<RelayHealth>;
  /** With which the room opened last. */
  relayGetOptions(): Promise<RelayOptions>;
  relayOpen(options: RelayOptions): Promise<RelayStatus>;
  relayClose(): Promise<RelayStatus>;
  relayManage(action: RelayManageAction): Promise<RelayAnswer<unknown>>;
  relaySetPublicListed(on: boolean, name?: string): Promise<RelayAnswer<unknown>>;
  /** Null gives the guest full control. */
  relaySetGuestRole(guestId: string, role: RelayControlRole | null): Promise<void>;
  relaySetStewardGrants(epoch: string, guestId: string, grants: StewardGrants): Promise<RelayDone>;
  relaySetControlFrozen(on: boolean): Promise<void>;
  relaySetPublicColumns(on: boolean): Promise<void>;
  relaySetStewardChatMuted(on: boolean): Promise<void>;
  relayStewardChat(): Promise<StewardChat>;
  onRelayStewardChat: Subscribe<StewardChat>;
  /** As the stewards read it in the chat. */
  relayGetOperator(): Promise<Settings['stewardOperator']>;
  relaySetOperator(operator: Settings['stewardOperator']): Promise<void>;
  relaySendOperatorChat(
    epoch: string,
    text: string,
    replyToId?: number,
  ): Promise<RelayAnswer<{ entry: StewardChatEntry }>>;
  relayAcknowledgeStewardChat(epoch: string, id: number): Promise<RelayDone>;
  relaySetIncidentLog(incidents: readonly object[]): Promise<void>;
  relaySetAutoDirectorNarration(narration: object): Promise<void>;
  getAllowRemoteRaceAdmin(): Promise<boolean>;
  setAllowRemoteRaceAdmin(on: boolean): Promise<void>;
}

export type RelayDone = { ok: true } | { ok: false; error: string };
export type RelayAnswer<T> = { ok: true; data: T } | { ok: false; error: string };
export type RelayControlRole = 'director' | 'timing' | 'replay';
export interface RelayManageAction {
  action: string;
  [field: string]: unknown;
}

export interface RelayStatus {
  state: 'closed' | 'opening' | 'open' | 'error';
  /** Also carries the notices of a re-open. */
  lastError: string | null;
  /** Why the guests of the open room get nothing new: the line to them is cut, or the room's right has run out. */
  cut: string | null;
  roomId: string;
  roomCode: string;
  codeVersion: number;
  viewerLink: string;
  accessMode: string;
  /** The board carries the rating columns for everybody. */
  publicColumns: boolean;
  publicListed: boolean;
  publicName: string | null;
  controlFrozen: boolean;
  rateCeilingHz: number;
  rateAuthority: 'admin' | 'viewer_derived';
  capsVersion: number;
  guests: RelayGuestInfo[];
  /** Nothing is being published. */
  paused: boolean;
  effectiveRateHz: number;
  estimatedMsgsPerSec: number;
  publishingQuality: 'normal' | 'limited' | 'degraded' | 'paused';
  cdnPublishing: boolean;
  cdnError: string | null;
  stewardChatMuted: boolean;
  /** Not from the room's own panel, but with the key for going live, or by itself with the session. */
  openedWith?: 'key' | 'session';
  /** Guests who don't get in by themselves: the room can't open again yet, or has another link than theirs. */
  stranded: 'waiting' | 'oldLink' | null;
}

export interface RelayGuestInfo {
  guestId: string;
  label: string;
  role: 'viewer' | 'controller';
  /** Absent: full control. */
  controlRole?: 'steward' | RelayControlRole;
  capabilities?: string[];
  steward?: true;
  grants?: StewardGrants;
  connection: 'connected' | 'reconnecting';
}

/** Ages are whole seconds, null when it never happened. */
export interface RelayHealth {
  state: RelayStatus['state'];
  realtime: 'idle' | 'reconnecting' | 'connected' | 'failed';
  uptimeSec: number;
  hostTokenExpiresInSec: number | null;
  lastHeartbeatAgeSec: number | null;
  lastPublishAgeSec: number | null;
  lastKeyframeAgeSec: number | null;
  seq: number;
  controllers: number;
  subscribers: number;
  commandCount: number;
  rejectedCount: number;
  refreshFailures: number;
  reconnects: number;
  effectiveHz: number;
  heapUsedMb: number;
}

export interface StewardGrants {
  chat: boolean;
  important: boolean;
  approvalMessage: boolean;
  directAir: boolean;
  raceAdmin: boolean;
}

/** "request": a guest asks for it. "crawl", "sim" and "both": where the operator sent it. */
export type RaceControlPlace = 'request' | 'aired' | 'sim' | 'crawl';

export interface StewardChat {
  epoch: string;
  entries: StewardChatEntry[];
}
export interface StewardChatEntry {
  /** Null for the operator. */
  guestId: string | null;
  senderLabel: string;
  senderColor?: string;
  fromOperator?: boolean;
  kind?: 'system' | 'aired';
  text: string;
  /** Of a message of race control, whose `text` says the same in English. */
  raceControl?: { place: RaceControlPlace; text: string };
  important?: true;
  id: number;
  atMs: number;
  replyToId?: number;
  ackedAtMs?: number;
}
