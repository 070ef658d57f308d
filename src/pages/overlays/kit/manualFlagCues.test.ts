/*
 * Runs lists of reads through `stepManualFlags` and spells out the calls that come of them.
 * `calls` lays each read over `quiet`, hands the state on from step to step and notes which nonces
 * grew; the last word tells whether a deployment is still out.
 */
import { expect, test } from 'vitest';
import { noManualFlags, stepManualFlags, type ZebSafetyCarRead } from './manualFlagCues.ts';

const quiet: ZebSafetyCarRead = {
  since: null,
  green: 3,
  mirror: true,
  bannerSec: 8,
  greenHoldSec: 6,
  finished: false,
};
const out = { ...quiet, since: 100 };
const green = { ...quiet, green: 4 };

/** The calls that the reads lead to, a word for each, and whether the safety car is out in the end. */
function calls(...reads: Partial<ZebSafetyCarRead>[]): string {
  // With `last` still null the first read only sets what later ones are compared with, so a list
  // that is to hear "deploy" begins with `quiet` or another deployment.
  let state = noManualFlags;
  const heard: string[] = [];
  for (const read of reads) {
    const next = stepManualFlags(state, { ...quiet, ...read });
    if (next.deployNonce > state.deployNonce) heard.push('deploy');
    if (next.greenNonce > state.greenNonce) heard.push('green');
    if (next.withdrawNonce > state.withdrawNonce) heard.push('withdraw');
    state = next;
  }
  return [...heard, state.last?.since ? '(out)' : '(in)'].join(' ');
}

// In the chequered case deployment 100 is remembered as ended, so the last `out` calls nothing; a
// `since` of 300 is another deployment and does.
test.each([
  ['a page that opens during a deployment plays nothing', [out], '(out)'],
  ['out and in again', [quiet, out, quiet], 'deploy withdraw (in)'],
  ['green ends a deployment', [quiet, out, green], 'deploy green (in)'],
  ['green without a safety car', [quiet, green, green], 'green (in)'],
  ['a second deployment follows at once', [out, { ...out, since: 200 }], 'deploy (out)'],
  [
    'the chequered flag brings it in for good',
    [quiet, out, { ...out, finished: true }, out],
    'deploy withdraw (in)',
  ],
  [
    'what is called after the finish is out',
    [
      { ...out, finished: true },
      { ...out, since: 300 },
    ],
    'deploy (out)',
  ],
])('%s', (_, reads, heard) => {
  expect(calls(...reads)).toBe(heard);
});
