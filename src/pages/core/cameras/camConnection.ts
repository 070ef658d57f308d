// How a relayed camera is doing, told by its frame's messages and by its silence.
import { isRecord } from '#common/lib/isRecord.ts';

export interface CamConnection {
  readonly status: 'idle' | 'connecting' | 'live' | 'offline' | 'error';
  readonly lastSeenMs: number;
  /** In a row. */
  readonly failures: number;
}

export interface CamEvent {
  readonly kind: 'mount' | 'connected' | 'disconnected' | 'ping' | 'error' | 'tick';
  readonly now: number;
}

export const camAtRest: CamConnection = { status: 'idle', lastSeenMs: 0, failures: 0 };

const SILENCE_MS = 8000;

export function camConnection(state: CamConnection, { kind, now }: CamEvent): CamConnection {
  const isUp = state.status === 'live' || state.status === 'connecting';
  const failed = (status: 'offline' | 'error'): CamConnection =>
    // The relay says more than once that a stream has ended.
    state.status === status ? state : { ...state, status, failures: state.failures + 1 };
  switch (kind) {
    case 'mount':
      return { ...state, status: 'connecting', lastSeenMs: now };
    case 'connected':
      return { status: 'live', lastSeenMs: now, failures: 0 };
    case 'disconnected':
      return failed('offline');
    case 'error':
      return failed('error');
    case 'ping':
      return isUp ? { ...state, lastSeenMs: now } : state;
    case 'tick':
      return isUp && now - state.lastSeenMs >= SILENCE_MS ? failed('offline') : state;
  }
}

/** What a message of the relay's frame says; null for one that says nothing. */
export function readCamMessage(data: unknown): CamEvent['kind'] | null {
  if (!isRecord(data)) return null;
  if (data.action === 'end-view-connection') return 'disconnected';
  if (data.action === 'view-connection' || data.action === 'push-connection') {
    return data.value === true ? 'connected' : 'disconnected';
  }
  return 'ping';
}

const waitsSec = [5, 10, 20, 40, 60];

/** How long to wait before the next attempt, after so many failures in a row. */
export function camRetryMs(failures: number): number {
  return 1000 * (waitsSec[Math.min(Math.max(failures, 1), waitsSec.length) - 1] ?? 60);
}
