import { useEffect, useState } from 'react';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { carByIdx } from '../../../../common/race/carTables.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import {
  type FastestSectorEvent,
  freshFastestSectorState,
  stepFastestSector,
} from '../../../logic/shared/fastestSectorTracker.ts';
import { usePopupQueue } from './usePopupQueue.ts';

/** A fastest sector on air. `sectorNum` counts from 0. */
export interface FastestSectorCard
  extends Pick<
    FastestSectorEvent,
    'classId' | 'sectorNum' | 'className' | 'classColor' | 'carNumber' | 'driverName' | 'team' | 'timeSec'
  > {
  /** As of a fastest lap. */
  readonly key: number;
  readonly custId: number;
}

export const sampleSector: FastestSectorCard = {
  key: -1,
  classId: 0,
  sectorNum: 1,
  className: 'GT3',
  classColor: '#f0c000',
  custId: 0,
  carNumber: '7',
  driverName: 'A. DRIVER',
  team: null,
  timeSec: 23.418,
};

const sectorOfClass = ({ classId, sectorNum }: FastestSectorCard) => `${classId}.${sectorNum}`;

/** The new fastest sector to show now. Another session takes all cards off at once. */
export function useFastestSectorQueue(cars: readonly StandingsCar[]): FastestSectorCard | null {
  const [tracker] = useState(() => ({ state: freshFastestSectorState() }));
  const { shown, add, clear } = usePopupQueue(sectorOfClass);
  useEffect(() => {
    if (cars.length === 0) return;
    add(stepFastestSector(tracker.state, cars, 0, 0).map((event) => sectorCard(event, cars)));
  }, [cars, tracker, add]);
  useSessionReset(() => {
    tracker.state = freshFastestSectorState();
    clear();
  });
  return shown;
}

export function sectorCard(
  { id, ...event }: FastestSectorEvent,
  cars: readonly StandingsCar[],
  key = id,
): FastestSectorCard {
  return { ...event, key, custId: carByIdx(cars, event.carIdx)?.custId ?? 0 };
}
