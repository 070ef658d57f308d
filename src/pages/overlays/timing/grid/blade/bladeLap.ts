import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { SAME_LAP_SEC } from '#common/race/bestLapDriver.ts';
import { fastestCar } from '#common/race/carTables.ts';
import { hasBestLap } from '../../../../logic/tower/untimedCars.ts';

export interface BladeLap {
  stat: 'best' | 'last';
  sec: number;
  /** Best of the session, best of the driver, or just a lap. */
  state: 'sbest' | 'pbest' | 'ok';
}

/** The lap that stands out on the card: the best one where it is among the statistics, else the last. */
export function bladeLap(
  car: Pick<StandingsCar, 'bestLapTimeSec' | 'lastLapTimeSec'>,
  stats: readonly string[],
  field: readonly StandingsCar[],
): BladeLap | null {
  const best = car.bestLapTimeSec ?? 0;
  const last = car.lastLapTimeSec ?? 0;
  if (stats.includes('best') && best > 0) {
    return { stat: 'best', sec: best, state: isFieldBest(best, field) ? 'sbest' : 'ok' };
  }
  if (!stats.includes('last') || last <= 0) return null;
  const isOwnBest = Math.abs(last - best) <= SAME_LAP_SEC;
  const state = !isOwnBest ? 'ok' : isFieldBest(best, field) ? 'sbest' : 'pbest';
  return { stat: 'last', sec: last, state };
}

/** Alone on the track, nobody has set the fastest lap. */
function isFieldBest(sec: number, field: readonly StandingsCar[]): boolean {
  const fastestSec = fastestCar(field)?.bestLapTimeSec ?? 0;
  return field.filter(hasBestLap).length >= 2 && Math.abs(sec - fastestSec) <= SAME_LAP_SEC;
}
