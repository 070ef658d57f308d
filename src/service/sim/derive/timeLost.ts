// Whoever is less than a lap behind was seen to be; further back a gap is reckoned in laps of the usual pace. The two have to
// meet: after a slow lap of the leader cars a lap down would stand nearer to him than those on his own.
import { type LapDistRing, latestLapSec } from './lapDistRing.ts';

/** From where on a car has been followed at racing speed. */
export interface PaceStart {
  at: number;
  /** Laps driven, measured in time. */
  progress: number;
}

/** Undefined while the field is lined up or gets up to speed. */
export function startOfPace(
  { ring, paceStart }: { ring?: LapDistRing | undefined; paceStart?: PaceStart | undefined },
  progress: number | null,
  atPaceSince: number | null,
): PaceStart | undefined {
  if (atPaceSince === null || !ring || progress === null || ring.lastTime < atPaceSince) return undefined;
  return paceStart ?? { at: ring.lastTime, progress };
}

interface Followed {
  car: { lastLapTimeSec: number | null };
  progress: number | null;
  /** Once it has finished. */
  home: { laps: number; secAgo: number } | null;
  ring: LapDistRing | undefined;
  paceStart: PaceStart | undefined;
}

/** Seconds that a car has lost to laps of `lapSec` since it was followed, or in its latest lap: 0 for whoever is nearer. */
export function timeLost(
  { car, progress, home, ring, paceStart }: Followed,
  lapsBehind: number,
  lapSec: number,
): number {
  if (!ring || !paceStart || progress === null) return 0;
  // After the line it drives as it likes.
  const [end, secAgo] = home ? [home.laps + 1, home.secAgo] : [progress, 0];
  const followed = Math.min(1, end - paceStart.progress);
  if (followed < 0 || lapsBehind < followed + secAgo / lapSec) return 0;
  const latestLap = home ? car.lastLapTimeSec : latestLapSec(ring);
  const took = followed < 1 ? ring.lastTime - secAgo - paceStart.at : latestLap;
  return took === null ? 0 : took - followed * lapSec;
}
