// What the backend grants when it opens a room.
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { HostedReply } from '../../league/hosted/contracts.ts';
import { numberOf, textOf } from '../../league/hosted/fields.ts';
import type { ViewerGrant } from './contracts.ts';

/** Lets this machine into its own room, for a while. */
export interface HostToken {
  access: string;
  /** Empty when it can't be renewed. */
  refresh: string;
  /** 0 when unknown: it is then taken to last. */
  expiresAtMs: number;
}

export interface RoomLease {
  token: HostToken;
  room: Pick<RelayStatus, 'roomId' | 'roomCode' | 'codeVersion'> & RoomRate;
}

export type RoomRate = Pick<RelayStatus, 'rateCeilingHz' | 'rateAuthority' | 'capsVersion'>;

/** Null when it can't be used. */
export function readRoomLease(reply: Fields): RoomLease | null {
  const token = readHostToken(reply);
  const roomId = textOf(reply.roomId);
  const roomCode = textOf(reply.roomCode);
  if (!token || !roomId || !roomCode) return null;
  return {
    token,
    room: { roomId, roomCode, codeVersion: numberOf(reply.codeVersion), ...readRoomRate(reply) },
  };
}

/** Null without a new token. What is missing stays as `before`. */
export function readHostToken(reply: Fields, before?: HostToken): HostToken | null {
  const access = textOf(reply.accessToken);
  if (!access) return null;
  return {
    access,
    refresh: textOf(reply.refreshToken) || (before?.refresh ?? ''),
    expiresAtMs: timeOf(reply.expiresAt) ?? before?.expiresAtMs ?? 0,
  };
}

export function readRoomRate({ rateCeilingHz, rateAuthority, capsVersion }: Fields): RoomRate {
  return {
    rateCeilingHz: numberOf(rateCeilingHz),
    rateAuthority: rateAuthority === 'admin' ? 'admin' : 'viewer_derived',
    capsVersion: numberOf(capsVersion),
  };
}

export function readViewerGrant(reply: Fields): ViewerGrant {
  const [bucket, prefix, token] = [reply.bucket, reply.prefix, reply.token].map(textOf);
  const expiresAtMs = timeOf(reply.expiresAt);
  return {
    ...(bucket && { bucket }),
    ...(prefix && { prefix }),
    ...(token && { token }),
    ...(expiresAtMs !== null && { expiresAtMs }),
  };
}

function timeOf(value: unknown): number | null {
  const time = typeof value === 'string' ? Date.parse(value) : Number.NaN;
  return Number.isNaN(time) ? null : time;
}

/** The code, and after it what the backend says of it. */
export function describeFailure(reply: HostedReply): string {
  if (reply.ok) return 'bad response';
  return reply.message ? `${reply.error}: ${reply.message}` : reply.error;
}
