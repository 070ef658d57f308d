// Live timing for a league's public: what the service sends and the control window says about it.
import type { SessionKind } from './enums.ts';

export const liveTimingLimits = {
  provisionalRows: 60,
  provisionalEveryMs: 15_000,
  /** Without telemetry for this long the simulator counts as gone. */
  staleSimMs: 30_000,
} as const;

export const relayRoomTimings = { openRetryMs: 60_000 } as const;

/** A car without a driver's name has its number in its place; the public sees "Driver". */
export function liveTimingDriverName(name: string): string {
  const trimmed = name.trim();
  return trimmed === '' || /^#\d+$/.test(trimmed) ? 'Driver' : trimmed.slice(0, 80);
}

const sessionWords: Readonly<Record<SessionKind, string>> = {
  race: 'Race',
  qualifying: 'Qualifying',
  practice: 'Practice',
  unknown: 'Practice',
};

export function liveTimingNotice(league: string, event: string, kind: SessionKind): string {
  const title = [league, event].filter(Boolean).join(' ');
  return `Publishing live timing: ${title}, ${sessionWords[kind]}`;
}

export function timingPageUrl(base: string, name: string): string {
  return `${base.replace(/\/+$/, '')}/${name}`;
}

export type RelayStatusWord = 'live' | 'opening' | 'error' | 'flash' | 'off';

/** What the go-live button shows; "flash" invites to press it. */
export function relayStatusWord(status: {
  readonly room: 'closed' | 'opening' | 'open' | 'error';
  readonly openerFailed: boolean;
  readonly inSession: boolean;
  readonly autoOpen: boolean;
}): RelayStatusWord {
  if (status.room === 'open') return 'live';
  if (status.room === 'opening') return 'opening';
  if (status.room === 'error' || status.openerFailed) return 'error';
  return status.inSession && !status.autoOpen ? 'flash' : 'off';
}
