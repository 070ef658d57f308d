/*
 * Gives the tracker two frames of a field and checks which passes it reports for the second. The
 * first frame only sets the places to compare with, so the cases differ in the second frame or in
 * the patched input.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { createOvertakeTracker, type OvertakeInput, stepOvertakes } from './overtakes.ts';

/**
 * Everybody is on lap 8 unless patched, because only cars on the same lap can pass each other.
 */
const placed = (carIdx: number, place: number, patch: Partial<SimCar> = {}) =>
  simCar(carIdx, { position: place, classPosition: place, lap: 8, ...patch });
const green = { sessionKey: '1:0:2', sessionKind: 'race', racePhase: 'racing', underCaution: false } as const;

function passes(before: SimCar[], after: SimCar[], patch: Partial<OvertakeInput> = {}): string[] {
  const tracker = createOvertakeTracker();
  // The time comes after the patch here but before it in the second call, so a patched time of 60
  // makes a gap of 59 seconds between the frames.
  stepOvertakes(tracker, { ...green, ...patch, sessionTime: 1, cars: before });
  const events = stepOvertakes(tracker, { ...green, sessionTime: 2, ...patch, cars: after });
  // Holds without passes too: the block is still null and the list is empty, so both sides are
  // undefined.
  expect(tracker.block?.latest).toBe(events.at(-1));
  return events.map(({ seq, attackerCarIdx, defenderCarIdx, classPosition }) =>
    [seq, `${attackerCarIdx}>${defenderCarIdx}`, `P${classPosition}`].join(' '),
  );
}

// Turning eight cars round gives four of them a better place at once, more than the tracker
// accepts as real passes.
test.each<[string, SimCar[], SimCar[], Partial<OvertakeInput>, string[]]>([
  ['a pass', [placed(0, 1), placed(1, 2)], [placed(0, 2), placed(1, 1)], {}, ['1 1>0 P1']],
  ['a lapped car', [placed(0, 1), placed(1, 2)], [placed(0, 2, { lap: 7 }), placed(1, 1)], {}, []],
  ['a pit stop', [placed(0, 1), placed(1, 2)], [placed(0, 2, { onPitRoad: true }), placed(1, 1)], {}, []],
  ['a caution', [placed(0, 1), placed(1, 2)], [placed(0, 2), placed(1, 1)], { underCaution: true }, []],
  [
    'a replay in between',
    [placed(0, 1), placed(1, 2)],
    [placed(0, 2), placed(1, 1)],
    { sessionTime: 60 },
    [],
  ],
  ['the grid', [placed(0, 1), placed(1, 2)], [placed(0, 2), placed(1, 1)], { racePhase: 'pre' }, []],
  [
    'a new order of the whole field',
    Array.from({ length: 8 }, (_, i) => placed(i, i + 1)),
    Array.from({ length: 8 }, (_, i) => placed(i, 8 - i)),
    {},
    [],
  ],
])('%s', (_name, before, after, patch, expected) => {
  expect(passes(before, after, patch)).toEqual(expected);
});
