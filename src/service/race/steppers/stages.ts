// Fixes the stage plan of a race at its start and keeps the running order at the end of each stage.
import type { StageFinisher, StageResult } from '#common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';

export interface StageState {
  sessionKey: string;
  prevLeaderLap: number | null;
  /** Null while no plan is frozen. */
  planHash: string | null;
  boundaries: number[];
  results: StageResult[];
  /** The operator has switched stages off; the plan waits for him to want them back. */
  isOff: boolean;
}

export interface StageInput
  extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'racePhase' | 'cars'> {
  leaderLap: number | null;
  discontinuity: boolean;
  isOff: boolean;
  boundaries: number[];
  /** The boundaries joined by "|". */
  planHash: string;
}

export function stepStages(previous: StageState | undefined, input: StageInput): StageState {
  const { leaderLap, isOff } = input;
  const sessionKey = historySessionKey(input);
  const kept: StageState =
    previous?.sessionKey === sessionKey
      ? previous
      : { sessionKey, prevLeaderLap: leaderLap, planHash: null, boundaries: [], results: [], isOff };
  const state = kept.isOff === isOff ? kept : { ...kept, isOff };
  if (leaderLap === null) return state;
  const planned = input.sessionKind === 'race' ? withPlan(state, input) : state;
  const { prevLeaderLap, boundaries } = planned;
  if (prevLeaderLap === leaderLap) return planned;
  if (input.sessionKind !== 'race' || prevLeaderLap === null || input.discontinuity || isOff)
    return { ...planned, prevLeaderLap: leaderLap };

  const ended = boundaries.flatMap((endLap, i) =>
    prevLeaderLap < endLap && endLap <= leaderLap && !planned.results.some((r) => r.endLap === endLap)
      ? [{ stage: i + 1, endLap }]
      : [],
  );
  if (ended.length === 0) return { ...planned, prevLeaderLap: leaderLap };
  const top = runningOrder(input.cars);
  const results = [...planned.results, ...ended.map((stage) => ({ ...stage, top }))];
  return { ...planned, prevLeaderLap: leaderLap, results };
}

/** Up to the start the plan follows the settings; a race without one takes the first that is offered. */
function withPlan(state: StageState, { racePhase, boundaries, planHash }: StageInput): StageState {
  const isOpen = state.planHash === null || racePhase === 'pre';
  if (!isOpen || state.planHash === (boundaries.length > 0 ? planHash : null)) return state;
  if (boundaries.length > 0) return { ...state, planHash, boundaries: [...boundaries] };
  return { ...state, planHash: null, boundaries: [], results: [] };
}

function runningOrder(cars: readonly SimCar[]): StageFinisher[] {
  return cars
    .filter(isClassified)
    .sort((a, b) => a.position - b.position)
    .map(({ position, custId, driverName, carNumber, country }) => ({
      position,
      custId,
      name: driverName,
      carNumber,
      country,
    }));
}
