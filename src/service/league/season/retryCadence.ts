import type { SourceState } from '#common/domain/live/championshipSources.ts';

export interface CadenceStatus {
  state: SourceState;
  /** Wall clock, milliseconds, like all times here. */
  lastSuccessAt?: number;
}

interface Entry {
  busy: boolean;
  lastAttempt: number;
  /** One after another. */
  failures: number;
  status: CadenceStatus;
}

const SHORTEST_MS = 5000;
const LONGEST_MS = 120_000;
const DOUBLINGS = 4;

/** When a source on the internet is asked again: after its interval, and ever more rarely while it fails. */
export function createRetryCadence() {
  const entries = new Map<string, Entry>();
  /** Null for a source that was never asked. */
  function nextAt(key: string, intervalMs: number): number | null {
    const entry = entries.get(key);
    if (!entry) return null;
    const base = Math.max(SHORTEST_MS, intervalMs);
    const wait = Math.min(LONGEST_MS, base * 2 ** Math.min(entry.failures, DOUBLINGS));
    return entry.lastAttempt + Math.max(base, wait);
  }
  return {
    nextAt,
    due: (key: string, intervalMs: number, now: number): boolean =>
      !entries.get(key)?.busy && now >= (nextAt(key, intervalMs) ?? now),
    /** Somebody has changed how it is asked: earlier failures say nothing any more. */
    forget: (key: string): void => void entries.delete(key),
    /** False while somebody else asks. */
    begin(key: string, now: number): boolean {
      const { busy = false, failures = 0, status } = entries.get(key) ?? {};
      if (busy) return false;
      entries.set(key, {
        busy: true,
        lastAttempt: now,
        failures,
        status: status?.lastSuccessAt ? status : { state: 'syncing' },
      });
      return true;
    },
    finish(key: string, ok: boolean, now: number) {
      const entry = entries.get(key);
      if (!entry) return;
      const { lastSuccessAt } = entry.status;
      const failed: CadenceStatus = lastSuccessAt ? { state: 'stale', lastSuccessAt } : { state: 'error' };
      entries.set(key, {
        ...{ busy: false, lastAttempt: now, failures: ok ? 0 : entry.failures + 1 },
        status: ok ? { state: 'ready', lastSuccessAt: now } : failed,
      });
    },
    status: (key: string): CadenceStatus | null => entries.get(key)?.status ?? null,
  };
}
