import type { SessionPayload, StandingsCar } from '../domain/live/payloads.ts';
import { isHome } from './raceStates.ts';

type Laps = number | null | undefined;

export type LapCount = Pick<SessionPayload, 'sessionLapsTotal' | 'sessionLapsRemaining' | 'liveLap'>;

/**
 * The lap that the race is on, in a replay too; null while nobody runs. The running lap counts as remaining, so 40 in all
 * and 29 to go is lap 12. `leadersLap`: as the car on the track tells it.
 */
export function leaderLap(session: LapCount | null | undefined, leadersLap: Laps): number | null {
  const { sessionLapsTotal: total, sessionLapsRemaining: remaining, liveLap } = session ?? {};
  if (isNumber(total) && isNumber(remaining)) return total - remaining + 1;
  const lap = liveLap === undefined ? leadersLap : liveLap;
  return isNumber(lap) && lap > 0 ? lap : null;
}

/** The laps that the leader has behind him, as the race model counts them. */
export function leaderLapsDone(
  session: Pick<SessionPayload, 'sessionLapsTotal' | 'sessionLapsRemaining'>,
  leader: { readonly lapsCompleted: number } | null | undefined,
): number | null {
  const { sessionLapsTotal, sessionLapsRemaining } = session;
  if (sessionLapsTotal !== null && sessionLapsRemaining !== null)
    return sessionLapsTotal - sessionLapsRemaining;
  return leader?.lapsCompleted ?? null;
}

/** The lap that the car is on; once it is home, the last one that it has driven. */
export function lapOf(car: Pick<StandingsCar, 'lap' | 'lapsCompleted' | 'finish'>): number {
  return isHome(car) ? car.lapsCompleted : car.lap;
}

/** With the lap that is being driven; null before the first stop. */
export function lapsSincePit(
  car: Pick<StandingsCar, 'lap' | 'lapsCompleted' | 'finish' | 'lastPitLap'>,
): number | null {
  return car.lastPitLap === null || car.lap <= 0 ? null : Math.max(0, lapOf(car) - car.lastPitLap);
}

/** How long a lap takes this car. On the first lap of a race only qualifying tells it. */
export function usualLapSec({
  avgLapTimeSec,
  bestLapTimeSec,
  bestQualLapTimeSec,
}: Pick<StandingsCar, 'avgLapTimeSec' | 'bestLapTimeSec' | 'bestQualLapTimeSec'>): number | null {
  return avgLapTimeSec ?? bestLapTimeSec ?? bestQualLapTimeSec;
}

/** Some simulators tell the lap times of a few cars only: nobody knows then whose is the fastest. */
export function areAllLapsTold(cars: readonly Pick<StandingsCar, 'lapTimesUntold'>[]): boolean {
  return !cars.some(({ lapTimesUntold }) => lapTimesUntold);
}

export interface TimedLap {
  readonly sec: number;
  /** The lap on which it was driven; null where the simulator doesn't tell. */
  readonly lap: number | null;
}

/**
 * For sorting, the fastest first. Of equal times the one that was driven first counts: in a race the laps tell, wherever
 * the cars are by now. Outside races everybody counts his own, but the places tell, and so the order stays.
 */
export function lapTimeOrder(
  cars: readonly Pick<StandingsCar, 'startPosition'>[],
): (a: TimedLap, b: TimedLap) => number {
  const isRace = cars.some(({ startPosition }) => startPosition !== null);
  return (a, b) => a.sec - b.sec || (isRace && (a.lap ?? Infinity) - (b.lap ?? Infinity)) || 0;
}

/** Seconds between two lap times as viewers read them, in thousandths: who subtracts them himself comes to the same. */
export function lapTimesApart(lapSec: number, otherSec: number): number {
  return (Math.round(lapSec * 1000) - Math.round(otherSec * 1000)) / 1000;
}

/** As columns, statistics and bindings call it. */
const lastLap: ReadonlySet<string> = new Set(['last', 'lastLap', 'lastLapTimeSec']);

/** Whether this figure tells of a lap that was deleted: it counts for nothing, however fast it was. */
export function isDeletedLap(figure: string, car: Pick<StandingsCar, 'lastLapDeleted'>): boolean {
  return car.lastLapDeleted === true && lastLap.has(figure);
}

/** What the last lap lacks to the best one; null where one of them is missing, and of a deleted lap. */
export function lastToBestSec(
  car: Pick<StandingsCar, 'lastLapTimeSec' | 'bestLapTimeSec' | 'lastLapDeleted'>,
): number | null {
  const { lastLapTimeSec: last, bestLapTimeSec: best } = car;
  return last && best && !isDeletedLap('last', car) ? lapTimesApart(last, best) : null;
}

function isNumber(value: Laps): value is number {
  return typeof value === 'number' && Number.isFinite(value);
}
