// What the open-wheel tower makes of the race: it tells one thing at a time.
import { isPlaced, type RacePhase, type SessionKind, type SimFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { fastestCarsOfClasses } from '#common/race/carTables.ts';
import { finishSeen, raceIsOver } from '#common/race/raceStates.ts';
import type { FastestLapEvent } from '#common/race/stepFastestLap.ts';

/** How long the tower tells them, ms. */
export const FASTEST_LAP_HOLD_MS = 6000;
export const GREEN_FLAG_HOLD_MS = 5000;

export type HeroFastestLap = Pick<
  FastestLapEvent,
  'id' | 'carIdx' | 'carNumber' | 'driverName' | 'timeSec' | 'lap' | 'wallTime' | 'classColor'
>;

export type OpenWheelState =
  | { kind: 'race-winner'; winner: StandingsCar }
  | { kind: 'fastest-lap'; event: HeroFastestLap }
  | { kind: 'safety-car' | 'safety-car-ending' | 'green-flag' | 'neutral' };

export interface OpenWheelMoment {
  flag: SimFlag;
  racePhase: RacePhase;
  sessionKind: SessionKind;
  /** The race goes on after this lap. */
  oneToGreen: boolean;
  /** Wall clock of the change to green; 0 = none seen. */
  greenSinceMs: number;
  fastestLap: HeroFastestLap | null;
  leader: StandingsCar | null;
  nowMs: number;
  cars: readonly StandingsCar[];
}

export function openWheelState(moment: OpenWheelMoment): OpenWheelState {
  const { flag, racePhase, sessionKind, fastestLap, leader, nowMs, greenSinceMs } = moment;
  if (leader && raceIsOver(sessionKind, racePhase, flag, finishSeen(moment.cars)))
    return { kind: 'race-winner', winner: leader };
  // Under a red flag nobody follows a safety car.
  if (flag === 'caution') return { kind: moment.oneToGreen ? 'safety-car-ending' : 'safety-car' };
  if (fastestLap && isWithin(nowMs - fastestLap.wallTime, FASTEST_LAP_HOLD_MS))
    return { kind: 'fastest-lap', event: fastestLap };
  if (flag === 'green' && greenSinceMs > 0 && isWithin(nowMs - greenSinceMs, GREEN_FLAG_HOLD_MS))
    return { kind: 'green-flag' };
  return { kind: 'neutral' };
}

function isWithin(ms: number, holdMs: number): boolean {
  return ms >= 0 && ms < holdMs;
}

/** The latest new best lap of a class, if nobody in the field has ever been faster. */
export function heroFastestLap(
  events: readonly FastestLapEvent[],
  cars: readonly StandingsCar[],
): HeroFastestLap | null {
  const [newest, ...others] = events;
  if (!newest || newest.timeSec <= 0) return null;
  const isBest =
    others.every(({ timeSec }) => timeSec <= 0 || newest.timeSec < timeSec) &&
    // A lap from before this page was opened has no event.
    [...fastestCarsOfClasses(cars).values()].every(
      (car) => (car?.bestLapTimeSec ?? newest.timeSec) >= newest.timeSec,
    );
  return isBest ? newest : null;
}

/** By how much the race was won; null until the second car is home. */
export function winningMargin(cars: readonly StandingsCar[]): { sec: number } | { laps: number } | null {
  const finish = cars.find((car) => car.position === 2)?.finish;
  if (finish?.status !== 'finished') return null;
  if (finish.lapsDown) return { laps: finish.lapsDown };
  return finish.gapToWinnerSec === null ? null : { sec: finish.gapToWinnerSec };
}

/** The place of the car that has driven the fastest lap; null for one that is out. */
export function shownPlace(car: StandingsCar | undefined, isOut: boolean): number | null {
  return car && !isOut && isPlaced(car.position) ? car.position : null;
}
