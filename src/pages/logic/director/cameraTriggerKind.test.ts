/*
 * Runs `cameraTriggerKind` over moments in which several reasons hold at once, to pin their order:
 * an incident beats the final lap, a caution beats the start light, and a fastest sector has no
 * name of its own.
 */
import { expect, test } from 'vitest';
import { cameraTriggerKind } from './cameraTriggerKind.ts';

test('the gravest reason names a move of the camera', () => {
  const calm = {
    trigger: 'battle',
    startLight: false,
    onPitRoad: false,
    flag: 'green',
    finalLap: false,
  } as const;
  const kinds = [
    calm,
    { ...calm, onPitRoad: true },
    { ...calm, flag: 'caution', startLight: true },
    { ...calm, flag: 'white' },
    { ...calm, trigger: 'incident', finalLap: true },
    { ...calm, trigger: 'fastestSector' },
    { ...calm, trigger: 'lead' },
  ] as const;
  expect(kinds.map(cameraTriggerKind)).toEqual([
    'battle',
    'pit',
    'caution',
    'finalLap',
    'incident',
    'default',
    'leader',
  ]);
});
