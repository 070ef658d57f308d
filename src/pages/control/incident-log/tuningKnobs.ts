/*
 * Describes the numbers of the incident detector that an operator can tune, sorted into four
 * groups. Small builders give each sort of value its range, step, unit and scale, and `knobGroups`
 * calls them with the detector's keys.
 */
import type { IncidentTuning } from '#common/race/incidents/incidentTuning.ts';

/**
 * Keys whose value isn't a number map to `never` and drop out of the union, so a knob for such a
 * key doesn't compile.
 */
type NumberKey = {
  [K in keyof IncidentTuning]: IncidentTuning[K] extends number ? K : never;
}[keyof IncidentTuning];

export interface Knob {
  readonly key: NumberKey;
  /** As the operator reads it: the detector's value times `scale`. */
  readonly min: number;
  readonly max: number;
  readonly step: number;
  readonly unit: string;
  readonly scale: number;
  readonly decimals: number;
}

const kph = (key: NumberKey, max = 300): Knob => ({
  key,
  min: 0,
  max,
  step: 5,
  unit: 'km/h',
  scale: 1,
  decimals: 0,
});
/**
 * The detector counts in milliseconds: a stored 2500 reads as 2.5 s, and `max` is given in
 * seconds.
 */
const seconds = (key: NumberKey, max: number): Knob => ({
  key,
  min: 0,
  max,
  step: 0.1,
  unit: 's',
  scale: 0.001,
  decimals: 1,
});
/**
 * The detector holds a fraction: 0.25 reads as 25 %. With decimals the step shrinks from 5 to
 * 0.01.
 */
const percent = (key: NumberKey, decimals = 0): Knob => ({
  ...{ key, min: 0, max: 100, step: decimals ? 0.01 : 5, unit: '%', scale: 100, decimals },
});
const count = (key: NumberKey, max: number): Knob => ({
  key,
  min: 0,
  max,
  step: 1,
  unit: '',
  scale: 1,
  decimals: 0,
});

/**
 * Where a builder's result is spread, the fields after it win. `startGraceSec` is in seconds
 * already, so it takes `count` with another unit; `seconds` would scale it by 0.001.
 */
export const knobGroups: readonly { readonly id: string; readonly knobs: readonly Knob[] }[] = [
  {
    id: 'speed',
    knobs: [
      ...[kph('movingKph'), kph('stopKph'), kph('mechMaxKph')],
      ...[kph('decelKph'), kph('cumulativeDecelKph'), percent('spinPaceFloor')],
    ],
  },
  {
    id: 'contact',
    knobs: [
      ...[percent('proximityPct', 2), seconds('contactWindowMs', 10), seconds('pairCoolMs', 10)],
      ...[count('bigOneMinCars', 20), kph('bigOneDecelKph'), seconds('bigOneWindowMs', 5)],
    ],
  },
  {
    id: 'hold',
    knobs: [
      ...[seconds('offHoldMs', 10), seconds('stoppedHoldMs', 20), seconds('mechHoldMs', 30)],
      ...[seconds('dnfHoldMs', 60), seconds('perCarCooldownMs', 30), seconds('upgradeMs', 30)],
    ],
  },
  {
    id: 'field',
    knobs: [
      ...[count('revealMinCars', 60), count('cascadeMinCars', 60), percent('cascadeFieldFraction')],
      ...[percent('minConfidence'), { ...count('startGraceSec', 120), unit: 's' }],
      { ...count('slowLapFactor', 5), step: 0.05, decimals: 2, unit: '×' },
    ],
  },
];
