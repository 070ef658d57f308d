/*
 * Puts one state into a single line of text: the connection, the session, the field and the
 * replay. It reads its input without changing it, and what is absent shows as "?" or "—" instead
 * of breaking the line.
 */
import type { SimState } from '#common/domain/live/simState.ts';

/** One line that tells what the simulator sends, for finding out why a graphic doesn't show. */
export function diagnosticLine(status: string, state: SimState | null): string {
  if (!state) return `[diag] status=${status} (no snapshot yet)`;
  const { trackName, sessionKind, sessionNum, flag, cars, focusedCarIdx, replay } = state;
  // Cars with position 0 have no place yet and would otherwise sort ahead of the leader.
  // `toSorted` makes a copy, so the state's own order stands.
  const byPlace = cars.filter((car) => car.position > 0).toSorted((a, b) => a.position - b.position);
  const { carNumber = '?', driverName = '?' } = byPlace[0] ?? {};
  // Looks for position 2 itself, not for the second car of the list. A gap of 1.234 is written as
  // 1.23, and a missing car or gap as "—".
  const gap = cars.find((car) => car.position === 2)?.gapToLeaderSec?.toFixed(2) ?? '—';
  const session = `track="${trackName}" kind=${sessionKind} sessionNum=${sessionNum} flag=${flag}`;
  const field = `cars=${cars.length} focus=${focusedCarIdx} leader=#${carNumber} ${driverName} gapP2=${gap}`;
  const tape = `replay=${replay.state} frame=${replay.frame ?? '—'} ftl=${replay.framesToLive} spd=${replay.speed}`;
  return `[diag] status=${status} ${session} ${field} | ${tape}`;
}
