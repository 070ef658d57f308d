// What the board of a qualifying session says.
import { isPlaced, type RacePhase, type SimFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { QualifyingBlock } from '#common/domain/live/raceRecords.ts';
import { clamp } from '#common/lib/clamp.ts';
import { clockText } from '#common/lib/timeText.ts';
import { isCooldown, isFlagOut } from '#common/race/raceStates.ts';

export interface QualifyingClock {
  readonly state: 'remaining' | 'finalLaps' | 'complete';
  /** "05:02", "1:02:05"; null when not known, and after the flag. */
  readonly remaining: string | null;
  /** The part of the session that has gone. */
  readonly progress: number | null;
}

interface ClockMoment {
  readonly flag: SimFlag;
  readonly racePhase: RacePhase;
  readonly sessionTime: number | null;
  readonly remainingSec: number | null;
  /** Null when nobody counts them. */
  readonly hotLaps: number | null;
}

/**
 * Once the flag is out the countdown no longer matters: no time is given and progress is 1. With a
 * count of hot laps the session is complete at 0, so 2 still gives finalLaps; without a count it
 * stays finalLaps until the cooldown.
 */
export function qualifyingClock(moment: ClockMoment): QualifyingClock {
  const { flag, racePhase, sessionTime, remainingSec, hotLaps } = moment;
  if (isFlagOut(racePhase, flag)) {
    const isComplete = hotLaps === null ? isCooldown(racePhase) : hotLaps === 0;
    return { state: isComplete ? 'complete' : 'finalLaps', remaining: null, progress: 1 };
  }
  // Null, NaN, infinite and negative values count as not known, so neither the text nor the
  // progress is made from them.
  const left =
    remainingSec !== null && Number.isFinite(remainingSec) && remainingSec >= 0 ? remainingSec : null;
  // Elapsed plus left: 898 s and 302.4 s make 1200.4 s, a progress of 0.748. The 0 for an unknown
  // part turns progress into null below and avoids a division by 0.
  const whole = sessionTime === null || left === null ? 0 : sessionTime + left;
  return {
    state: 'remaining',
    remaining: left === null ? null : clockText(left).padStart(5, '0'),
    progress: sessionTime !== null && whole > 0 ? clamp(sessionTime / whole, 0, 1) : null,
  };
}

export type QualifyingCarState = 'hotLap' | 'lapComplete' | 'outLap' | 'inLap' | 'inPits';

const phaseStates: Readonly<Record<string, QualifyingCarState>> = {
  hot: 'hotLap',
  out: 'outLap',
  in: 'inLap',
  pit: 'inPits',
};

/**
 * A result comes before the phase, so a car with one reads lapComplete even while its phase is
 * hot. A phase outside the table gives null.
 */
export function qualifyingCarState(
  block: Pick<QualifyingBlock, 'cars'> | null,
  carIdx: number | null,
): QualifyingCarState | null {
  const car = block?.cars.find((one) => one.carIdx === carIdx);
  if (!car) return null;
  return car.result ? 'lapComplete' : (phaseStates[car.phase] ?? null);
}

/**
 * Null without a block, not 0: after the flag qualifyingClock takes 0 as the end of the session.
 */
export function countHotLaps(block: Pick<QualifyingBlock, 'cars'> | null): number | null {
  return block?.cars.filter(({ phase, halt }) => phase === 'hot' && !halt).length ?? null;
}

export function countOnTrack(cars: readonly StandingsCar[]): number {
  const places = new Set<StandingsCar['trackLoc']>(['on-track', 'off-track', 'approaching-pits']);
  return cars.filter((car) => !car.onPitRoad && places.has(car.trackLoc)).length;
}

export function poleCar(cars: readonly StandingsCar[]): StandingsCar | null {
  // A car without a place can have position 0, which would sort ahead of the real first.
  const timed = cars.filter(
    ({ position, bestLapTimeSec }) => isPlaced(position) && (bestLapTimeSec ?? 0) > 0,
  );
  return timed.toSorted((a, b) => a.position - b.position)[0] ?? null;
}
