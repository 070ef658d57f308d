// Who wins and loses places after a restart on an oval: the order at the green is compared with the live one, and after
// some laps, or by the next restart, the comparison stands still.
import {
  isPacing,
  isRestartPace,
  type PaceMode,
  type RacePhase,
  type SimFlag,
} from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** After so many laps places have more to do with pace and tyres than with the restart. */
export const FREEZE_LAPS = 5;

/** Car index → place. */
export type PositionsSnapshot = ReadonlyMap<number, number>;

export interface RestartTrackerState {
  readonly phase: 'idle' | 'armed' | 'live' | 'frozen';
  /** At the last green. */
  readonly snapshot?: PositionsSnapshot;
  /** At the end of the comparison; absent while it runs. */
  readonly endPositions?: PositionsSnapshot;
  /** The leader's lap at the green. */
  readonly sinceLap?: number;
}

export interface RestartFrame {
  readonly paceMode: PaceMode | null;
  readonly flag: SimFlag;
  readonly racePhase: RacePhase;
  readonly cars: readonly StandingsCar[];
  readonly leaderLap: number | null;
}

export function ovalRestartReducer(state: RestartTrackerState, frame: RestartFrame): RestartTrackerState {
  const { paceMode, flag, racePhase, cars, leaderLap } = frame;
  const paces = isPacing(paceMode, flag, racePhase);
  const arms = paces && isRestartPace(paceMode);
  switch (state.phase) {
    case 'idle':
    case 'frozen':
      return arms ? { ...state, phase: 'armed' } : state;
    case 'armed':
      if (flag !== 'green' || paces) return state;
      return { phase: 'live', snapshot: positionsOf(cars), sinceLap: leaderLap ?? undefined };
    case 'live':
      if (arms) return { ...state, phase: 'armed', endPositions: positionsOf(cars) };
      if (leaderLap === null) return state;
      if (state.sinceLap === undefined) return { ...state, sinceLap: leaderLap };
      if (leaderLap < state.sinceLap + FREEZE_LAPS) return state;
      return { ...state, phase: 'frozen', endPositions: positionsOf(cars) };
  }
}

export function positionsOf(cars: readonly StandingsCar[]): PositionsSnapshot {
  return new Map(cars.map(({ carIdx, position }) => [carIdx, position]));
}
