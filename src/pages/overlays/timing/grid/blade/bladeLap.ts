import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { areAllLapsTold } from '#common/race/laps.ts';

/** Times that the simulator gives twice differ by less, seconds. */
const SAME_SEC = 0.0005;

export interface BladeLap {
  stat: 'best' | 'last';
  sec: number;
  /** Best of the session, best of the driver, or just a lap. */
  state: 'sbest' | 'pbest' | 'ok';
}

type TimedCar = Pick<StandingsCar, 'bestLapTimeSec' | 'lapTimesUntold'>;

/** The lap that stands out on the card: the best one where it is among the statistics, else the last. */
export function bladeLap(
  car: Pick<StandingsCar, 'bestLapTimeSec' | 'lastLapTimeSec'>,
  stats: readonly string[],
  field: readonly TimedCar[],
): BladeLap | null {
  const best = car.bestLapTimeSec ?? 0;
  const last = car.lastLapTimeSec ?? 0;
  if (stats.includes('best') && best > 0) {
    return { stat: 'best', sec: best, state: isFieldBest(best, field) ? 'sbest' : 'ok' };
  }
  if (!stats.includes('last') || last <= 0) return null;
  const isOwnBest = Math.abs(last - best) <= SAME_SEC;
  const state = !isOwnBest ? 'ok' : isFieldBest(best, field) ? 'sbest' : 'pbest';
  return { stat: 'last', sec: last, state };
}

/** Alone on the track, nobody has set the fastest lap. */
function isFieldBest(sec: number, field: readonly TimedCar[]): boolean {
  const laps = field.flatMap(({ bestLapTimeSec }) =>
    bestLapTimeSec && bestLapTimeSec > 0 ? [bestLapTimeSec] : [],
  );
  return areAllLapsTold(field) && laps.length >= 2 && sec - Math.min(...laps) <= SAME_SEC;
}
