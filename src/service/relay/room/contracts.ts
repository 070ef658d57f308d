// What the room for guests and its ways out (channels, storage, publishing) know of each other.
import type { RelayStatus } from '#common/domain/bridge/relay.ts';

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
  /** Throws without a token. */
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
  start(): void;
  stop(): void;
  /** Guests came or left, or the rate or who sets it changed. */
  restart(): void;
  forceKey(): void;
  publishStatus(): void;
  greetController(): void;
  setIncidents(list: readonly object[]): void;
  setNarration(record: object | null): void;
  /** Nothing written so far stands under the new room's prefix. */
  startNewRoom(): void;
}
