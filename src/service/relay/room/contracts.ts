// What the room for guests and its ways out (channels, storage, publishing) know of each other.
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import type { ChatCommand } from '#common/domain/chat.ts';
import type { OverlayCueMode } from '#common/domain/enums.ts';
import type { RemoteFlag, StewardMessageClass } from '#common/domain/remote.ts';
import type { CameraSituation, CameraType } from '#common/domain/scene/autoDirector.ts';
import type { HorizontalLeaderboard } from '#common/domain/scene/horizontalLeaderboard.ts';

export interface PresentGuest {
  guestId: string;
  label: string;
  role: 'viewer' | 'controller';
}

/** A controller's commands, or a steward's. */
export type GuestChannel = 'cmd' | 'scmd';

export interface RelayListener {
  presence(guests: readonly PresentGuest[]): void;
  command(guestId: string, payload: unknown, channel: GuestChannel): void;
  control(payload: unknown): void;
}

/** One connection to the room's guests. Every call rejects when the backend refuses it. */
export interface RelayTransport {
  connect(roomId: string, token: string, on: RelayListener): Promise<void>;
  setToken(token: string): Promise<void>;
  send(channel: 'state' | 'status', payload: object): Promise<void>;
  attach(guestId: string, channel: GuestChannel): Promise<void>;
  detach(guestId: string, channel: GuestChannel): Promise<void>;
  tell(guestId: string, event: 'ack' | 'guest-event', payload: object): Promise<void>;
  close(): Promise<void>;
}

/** What the backend lets the room write for viewers. */
export interface ViewerGrant {
  bucket?: string;
  prefix?: string;
  token?: string;
  expiresAtMs?: number;
}

export interface ViewerPublisher {
  /** Throws without a token, and goes on with the one it has. */
  open(roomId: string, grant: ViewerGrant): void;
  write(name: string, content: object): Promise<void>;
  close(): Promise<void>;
}

/** The room, as its publishing sees it. */
export interface RoomView {
  readonly status: RelayStatus;
  readonly presence: readonly PresentGuest[];
  readonly transport: RelayTransport | null;
  readonly viewers: ViewerPublisher | null;
  emit(patch: Partial<RelayStatus>): void;
  reconnect(error: unknown): void;
}

export interface RoomPublishing {
  readonly seq: number;
  /** 0 when it never happened. */
  readonly lastKeyAtMs: number;
  /** The last board written for viewers; 0 when there was none. */
  readonly lastWriteAtMs: number;
  /** Guests may have boards up to this one from an earlier run: an older number looks late to them. */
  goOnAfter(seq: number): void;
  start(): void;
  stop(): void;
  /** Guests came or left, or the rate or who sets it changed. */
  restart(): void;
  forceKey(): void;
  /** Over a new connection: guests may have missed the last one. */
  repeatStatus(): void;
  /** What controllers are told of the room and the show. */
  describeStatus(): object;
  greetController(): void;
  setIncidents(list: readonly object[]): void;
  setNarration(record: object | null): void;
  /** Nothing written so far stands under the new room's prefix. */
  startNewRoom(): void;
}

/** What the room is built on. Each call makes a new one. */
export interface RoomParts {
  transport(): RelayTransport;
  viewers(): ViewerPublisher;
  publishing(room: RoomView): RoomPublishing;
}

/** What a guest asks for, once `parseRemoteCommand` has checked it: nothing else is left in it. */
export type RemoteCommand =
  | { kind: 'cam'; action: 'number'; carNumber: string }
  | { kind: 'cam'; action: 'group'; group: number }
  | { kind: 'cam'; action: 'leader' | 'next' | 'prev' | 'onTrackNext' | 'onTrackPrev' }
  | { kind: 'replay'; action: 'play' | 'pause' | 'live' }
  | { kind: 'replay'; action: 'seek'; frame: number }
  | { kind: 'replay'; action: 'speed'; value: number; slow: boolean }
  | { kind: 'overlay'; action: 'show' | 'hide'; key: string }
  | { kind: 'bumper'; action: 'play'; id: string }
  | { kind: 'bumper'; action: 'clear' }
  | { kind: 'autoDirector'; action: 'arm' | 'disarm' }
  | {
      kind: 'autoDirector';
      action: 'config';
      scope?: 'constrain' | 'favour';
      includeClassLeaders?: boolean;
      cameraAuto?: boolean;
    }
  | { kind: 'autoDirector'; action: 'selectClasses'; classNames: string[] }
  | { kind: 'autoDirector'; action: 'selectCars' | 'selectDrivers' | 'selectTeams'; values: string[] }
  | {
      kind: 'autoDirector';
      action: 'setSituationCamera';
      situation: CameraSituation;
      camera?: CameraType;
      enabled?: boolean;
      dwellSec?: number;
    }
  | { kind: 'flag'; action: 'clear' }
  | { kind: 'flag'; action?: undefined; flag: RemoteFlag }
  | { kind: 'sting'; id: string }
  | { kind: 'popout'; action: 'hide' }
  | { kind: 'popout'; action: 'show' | 'fire'; column: string }
  | { kind: 'customGraphic'; action: 'show' | 'hide' | 'toggle' | 'take'; docId: string }
  | ({ kind: 'hLeaderboard' } & Partial<HorizontalLeaderboard>)
  | { kind: 'incident'; action: 'jump'; sessionTime: number; carNumber?: string }
  | { kind: 'stewardMessage'; text: string; cls: StewardMessageClass; hold?: boolean; rc?: true }
  | { kind: 'stewardChat'; text: string; important?: boolean; replyToId?: number }
  | { kind: 'stewardDirectAir'; text: string }
  | { kind: 'theme'; themeId: string }
  | { kind: 'overlayCue'; key: string; mode: OverlayCueMode }
  | { kind: 'raceAdmin'; command: ChatCommand };
