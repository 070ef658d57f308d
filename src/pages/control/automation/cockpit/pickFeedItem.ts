import type { AutoRaceControlLogEntry } from '../../race-control/actionLog.ts';

/** So long something that is over stays in the picture. */
const RECENT_MS = 12_000;

/** What the operator should see of race control now: what acts soon, what waits for him, what was just done. */
export function pickFeedItem(
  log: readonly AutoRaceControlLogEntry[],
  now: number,
): AutoRaceControlLogEntry | null {
  const [newest] = log;
  return (
    log.find(({ status, fireAt = 0 }) => status === 'armed' && fireAt > now) ??
    log.find(({ status }) => status === 'pending') ??
    (newest && now - newest.wall < RECENT_MS ? newest : null)
  );
}
