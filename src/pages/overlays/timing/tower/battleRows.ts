import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { canFight, mayFight } from '#common/race/battles.ts';
import { isHome, isRaceLive } from '#common/race/raceStates.ts';
import type { TowerField } from './useTowerField.ts';

/** "next": the car in the row above fights with the one before it, too. */
export type Battle = 'first' | 'next';

/** The cars, by index, that are close behind the car in the row above. */
export function battleRows(
  { rows, session, kind, phase, flag }: Pick<TowerField, 'rows' | 'session' | 'kind' | 'phase' | 'flag'>,
  thresholdSec: number,
): ReadonlyMap<number, Battle> {
  const battles = new Map<number, Battle>();
  if (!session || !isRaceLive(kind, phase) || !mayFight(session, flag)) return battles;
  for (const [index, car] of rows.cars.entries()) {
    const ahead = rows.cars[index - 1];
    const gap = car.classIntervalSec;
    if (!ahead || gap === null || gap > thresholdSec) continue;
    const isNext = ahead.classId === car.classId && ahead.classPosition === car.classPosition - 1;
    if (!isNext || !isRacing(ahead) || !isRacing(car)) continue;
    battles.set(car.carIdx, battles.has(ahead.carIdx) ? 'next' : 'first');
  }
  return battles;
}

function isRacing(car: StandingsCar): boolean {
  return canFight(car) && !isHome(car);
}
