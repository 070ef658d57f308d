import type { FastestLapRecord } from '#common/race/cardContent.ts';

/** A fastest lap on air. */
export interface FastestLapCard extends FastestLapRecord {
  /** The number of its event; -1 for the sample, from -1000 down when the operator has called it. */
  readonly key: number;
  /** The lap that it beat; absent where nobody saw it. */
  readonly prevSec?: number;
}

export const sampleLap: FastestLapCard = {
  key: -1,
  classId: 0,
  carIdx: -1,
  custId: 0,
  className: 'GT3',
  classColor: '#f0c000',
  carNumber: '7',
  driverName: 'A. DRIVER',
  team: 'Sample Team',
  timeSec: 92.456,
};

/** What the operator calls up gets a card of its own each time. */
export function cuedCardKey(shot: number): number {
  return -1000 - shot;
}
