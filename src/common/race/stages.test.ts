/*
 * Tables for the two halves of stage racing: which laps end a stage, and where a given lap falls
 * between those ends.
 */
import { expect, test } from 'vitest';
import { stageLaps, stagePosition } from './stages.ts';

const auto = { stageMode: 'auto', stageLaps: [] } as const;

// An interval outranks listed laps, so the 5 is ignored, and lap 60 of 60 is no stage end. By
// hand, 40.4 rounds to 40, the double 20 counts once, and 0, -3 and 120 fall outside the race.
test.each([
  ['every 20 of 60', auto, { laps: [5], everyNLaps: 20 }, 60, [20, 40]],
  ['every 25 of 100', auto, { laps: [], everyNLaps: 25 }, 100, [25, 50, 75]],
  ['every 25 without a distance', auto, { laps: [], everyNLaps: 25 }, null, []],
  ['the laps of the cautions', auto, { laps: [30, 15], everyNLaps: 0 }, null, [15, 30]],
  ['no cautions', auto, null, 60, []],
  ['laps by hand', { stageMode: 'manual', stageLaps: [40.4, 20, 20, 0, -3, 120] }, null, 100, [20, 40]],
  ['off', { stageMode: 'off', stageLaps: [20] }, { laps: [30], everyNLaps: 0 }, 100, []],
] as const)('%s', (_, pylon, cautions, lapsTotal, ends) => {
  expect(stageLaps(pylon, cautions, lapsTotal)).toEqual(ends);
});

// Lap 0 counts as lap 1. Lap 61 is 21 laps past the end at 40, but the laps left stop at 0.
test.each([
  [0, 60, { stage: 1, lapInStage: 1, stageLen: 20, lapsToStageEnd: 19, isFinalStage: false }],
  [20, 60, { stage: 1, lapInStage: 20, stageLen: 20, lapsToStageEnd: 0, isFinalStage: false }],
  [21, 60, { stage: 2, lapInStage: 1, stageLen: 20, lapsToStageEnd: 19, isFinalStage: false }],
  [45, 60, { stage: 3, lapInStage: 5, stageLen: 20, lapsToStageEnd: 15, isFinalStage: true }],
  [61, 60, { stage: 3, lapInStage: 21, stageLen: 20, lapsToStageEnd: 0, isFinalStage: true }],
  [45, null, { stage: 3, lapInStage: 5, stageLen: null, lapsToStageEnd: null, isFinalStage: true }],
])('lap %s of %s', (lap, total, position) => expect(stagePosition([20, 40], lap, total)).toEqual(position));
