import type { RacePhase, SessionKind, SimFlag } from '../domain/enums.ts';
import { isFlagOut, isUnderWay } from './raceStates.ts';

export interface FinalLapInput {
  kind: SessionKind;
  phase: RacePhase;
  flag: SimFlag;
  lapsRemaining: number | null;
  /** The clock of a timed race has run out. */
  timedFinalLap?: boolean;
}

/** "cue": the last lap has begun; "finishing": cars are coming home. */
export type FinalLapReading = 'none' | 'cue' | 'finishing';

export function finalLapReading(race: FinalLapInput): FinalLapReading {
  const { flag, phase } = race;
  if (race.kind !== 'race') return 'none';
  if (flag === 'white') return 'cue';
  if (flag === 'caution' || flag === 'red' || flag === 'checkered') return 'none';
  if (!isUnderWay(phase)) return 'none';
  if (isFlagOut(phase)) return 'finishing';
  if (race.lapsRemaining === 1 || race.timedFinalLap) return 'cue';
  return race.lapsRemaining === 0 ? 'finishing' : 'none';
}

/** The flag that the race is under: on its last lap the white one, also while the green of a restart is still out. */
export function flagOfLap(race: FinalLapInput): SimFlag {
  const isGreen = race.flag === 'green' || race.flag === 'none';
  return isGreen && finalLapReading(race) === 'cue' ? 'white' : race.flag;
}
