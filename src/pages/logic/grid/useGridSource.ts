// Which cars a starting grid shows: the live field, or a finished session that the operator picked.
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { resolveGridSourcePick } from '#common/domain/scene/sourcePicks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sessionResultsOf } from '../boards/podiumGroups.ts';
import { paceOrder } from '../race/gridOrder.ts';
import { classGridRanks } from '../race/places.ts';
import { buildPickedGrid } from './buildPickedGrid.ts';
import type { HeatInvert } from './heatInvertFor.ts';

type Cars = readonly StandingsCar[];

/** What the live field is ordered by: the line behind the pace car, the simulator's grid, or the running order. */
export type GridSourceStatus = 'lineup' | 'grid' | 'live' | 'none';

export interface GridSourceResult {
  cars: Cars;
  /** The picked session; null while the live field is shown. */
  picked: string | null;
  /** Of the live field, whatever is shown. */
  auto: GridSourceStatus;
  pickInvert: HeatInvert | null;
}

const noCars: Cars = [];

export function useGridSource(cars: Cars | null | undefined): GridSourceResult {
  const live = cars ?? noCars;
  const { sourcePick, invert } = useSceneValue(selectSettings, equal);
  const event = useTopic('session', selectEvent, equal);
  const sessionResults = useTopic('results', sessionResultsOf);
  const pick = resolveGridSourcePick(sourcePick, event?.subSessionId, event?.sessionNum);
  const sessionNum = pick?.sessionNum ?? null;
  const heatEvent = event?.heatEvent ?? false;
  return useMemo(() => {
    const options = { invert, heatEvent };
    const picked =
      sessionNum === null ? null : buildPickedGrid(live, sessionNum, sessionResults ?? [], options);
    return {
      cars: picked?.cars ?? live,
      picked: picked?.label ?? null,
      auto: gridSourceStatus(live),
      pickInvert: picked?.invert ?? null,
    };
  }, [live, sessionNum, sessionResults, invert, heatEvent]);
}

export function useGridCars(cars: Cars | null | undefined): Cars {
  return useGridSource(cars).cars;
}

export function gridSourceStatus(cars: Cars): GridSourceStatus {
  if (paceOrder(cars)) return 'lineup';
  if (classGridRanks(cars).size > 0) return 'grid';
  return cars.some((car) => isPlaced(car.position)) ? 'live' : 'none';
}

function selectSettings({ grid }: SceneConfig) {
  return { sourcePick: grid.sourcePick, invert: grid.invert };
}

function selectEvent({ subSessionId, sessionNum, roundResults }: SessionPayload) {
  return { subSessionId, sessionNum, heatEvent: Boolean(roundResults) };
}
