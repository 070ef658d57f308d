import type { FastestSectorEvent } from '../../../logic/race/fastestSectorTracker.ts';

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
