import { expect, test } from 'vitest';
import { translateIn } from '../../../core/texts/translate.ts';
import { ferroFlagLabel, ferroFlagTone } from './ferroFlags.ts';

test.each([
  ['green', false, [], 'Green flag'],
  ['green', true, [], 'Final lap'],
  ['yellow', true, [1, 3], 'Yellow S1/S3'],
  ['yellow', false, [], 'Yellow flag'],
  ['caution', false, [2], 'Safety car'],
  ['none', true, [], null],
] as const)('a %s flag, timed final lap %s, yellow sectors %j: %s', (flag, finalLap, sectors, label) => {
  const tone = ferroFlagTone(flag, finalLap);
  expect(tone && ferroFlagLabel(tone, (key, vars) => translateIn('en', key, vars), sectors)).toBe(label);
});
