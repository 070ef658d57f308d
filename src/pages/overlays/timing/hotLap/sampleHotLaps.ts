// Five cars in the middle of a qualifying, to place and style the cards by.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { LapResult, QualifyingBlock, ShowcallerCar } from '#common/domain/live/raceRecords.ts';
import { demoCars } from '../../../core/live/demoField.ts';

/** The session clock of the sample, seconds: it stands still. */
export const SAMPLE_TIME = 1048.3;

/**
 * They add up to 83.9, the pole time of the sample class and of the first result.
 */
const classSplits = [24.1, 31.6, 28.2];
const result = (patch: Pick<LapResult, 'seq' | 'kind' | 'lapTime' | 'pos' | 'delta'>): LapResult => ({
  splits: [24.1, 31.6, 28.2],
  states: ['overall', 'pb', 'overall'],
  ...patch,
});

/**
 * One entry for each row of `sampleRows`, matched by index: two running laps, a pole, an
 * improvement and a stopped car, so every phase of a card is seen. The starts fit SAMPLE_TIME:
 * 48.3 s and 18.3 s are driven.
 */
const laps: readonly Partial<ShowcallerCar>[] = [
  {
    lapStart: 1000,
    sector: 1,
    splits: [23.98, null, null],
    states: ['overall', 'live', 'unset'],
    onPace: { pos: 1, poleDelta: -0.12, improving: true, pbDelta: -0.31 },
  },
  {
    lapStart: 1030,
    states: ['live', 'unset', 'unset'],
    onPace: { pos: 6, poleDelta: 0.41, improving: false, pbDelta: 0.09 },
  },
  { phase: 'in', result: result({ seq: 3, kind: 'pole', lapTime: 83.9, pos: 1, delta: 0.214 }) },
  { phase: 'in', result: result({ seq: 2, kind: 'improved', lapTime: 84.466, pos: 4, delta: 0.566 }) },
  {
    phase: 'hot',
    halt: {
      seq: 1,
      kind: 'stopped',
      sector: 1,
      elapsed: 41.2,
      splits: [24.9, null, null],
      states: ['slower', 'void', 'unset'],
    },
  },
];

/**
 * As many as there are laps, so that each car gets its own.
 */
export const sampleRows: readonly StandingsCar[] = demoCars.slice(0, laps.length);

/**
 * Only the first two cars are on a running lap, so only they come to the line. The class is that
 * of the first car.
 */
export const sampleBlock: QualifyingBlock = {
  active: true,
  mode: 'on',
  sectors: classSplits.length,
  cars: laps.map((lap, index) => sampleCar(sampleRows[index] as StandingsCar, lap)),
  nextToLine: sampleRows.slice(0, 2).map(({ carIdx }) => carIdx),
  classes: sampleRows
    .slice(0, 1)
    .map(({ classId }) => ({ classId, splits: classSplits, poleCarIdx: null, pole: 83.9 })),
};

/**
 * A function declaration, because the block above calls it while the module loads. The lap is
 * spread last and overrides the defaults.
 */
function sampleCar({ carIdx, custId, classId }: StandingsCar, lap: Partial<ShowcallerCar>): ShowcallerCar {
  return {
    carIdx,
    custId,
    classId,
    phase: 'hot',
    lapStart: null,
    sector: 0,
    splits: [null, null, null],
    states: ['unset', 'unset', 'unset'],
    deltas: [null, null, null],
    onPace: null,
    best: 84.2,
    result: null,
    ...lap,
  };
}
