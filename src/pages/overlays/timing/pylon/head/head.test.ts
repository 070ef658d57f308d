/*
 * Checks the pure functions behind the head with fixed numbers, without rendering: the segments
 * and stage boxes of the bar, the leader's position and the restart latch.
 */
import { expect, test } from 'vitest';
import { leaderLapPosition } from '../../../../logic/tower/leaderLapPosition.ts';
import { pylonProgressSegments, pylonStageBoxes, stageBoxWinner } from './progressSegments.ts';
import { stepRestartLatch } from './useRestartLatch.ts';

test('the bar shows under which flags the laps were run, and where the stages end', () => {
  const race = { totalLaps: 200, liveKind: 'green', boundaries: [60, 120] } as const;
  // On lap 51 and halfway round, 50.5 of 200 laps are done: 25.25 %. The stage ends 60 and 120
  // become ticks at 30 and 60 %.
  const early = pylonProgressSegments({ ...race, leaderLap: 51, lapShare: 0.5 });
  expect(early).toEqual({ segments: [{ kind: 'live', pct: 25.25, liveKind: 'green' }], ticks: [30, 60] });
  expect(pylonStageBoxes(early).map((box) => box.state)).toEqual(['live', 'next', 'next']);

  const late = pylonProgressSegments({
    ...race,
    leaderLap: 61,
    lapShare: 0,
    countedFromLap: 11,
    lapRuns: [
      { kind: 'green', laps: 30 },
      { kind: 'caution', laps: 40 },
    ],
  });
  // 60 laps are done. The 10 before lap 11 are unknown, 30 are green, and of the 40 caution laps
  // only the 20 that remain are drawn.
  expect(late.segments.map(({ kind, pct }) => `${kind} ${pct}`)).toEqual([
    'unknown 5',
    'green 15',
    'caution 10',
  ]);
  const [first] = pylonStageBoxes(late);
  const top = [{ position: 1, custId: 1, name: 'Dag', carNumber: '10', country: null }];
  expect(first && stageBoxWinner(first, 200, [{ stage: 1, endLap: 60, top }])).toBe('10');
  expect(pylonProgressSegments({ ...race, leaderLap: 0, lapShare: 0.98 }).segments).toEqual([]);
  expect(pylonProgressSegments({ ...race, totalLaps: null, leaderLap: 3, lapShare: 0 }).segments).toEqual([]);
});

test('near the line the car itself tells which lap it is on', () => {
  expect(leaderLapPosition(51, { lap: 52, lapDistPct: 0.1 })).toEqual({ lap: 52, share: 0.1 });
  expect(leaderLapPosition(51, { lap: 50, lapDistPct: 0.98 })).toEqual({ lap: 50, share: 0.98 });
  // One lap of difference is believed, two are not: the count stays at 51, though the share still
  // comes from the car.
  expect(leaderLapPosition(51, { lap: 53, lapDistPct: 0.1 })).toEqual({ lap: 51, share: 0.1 });
});

test('a restart is one from the green on, not when the race ends under caution', () => {
  const caution = stepRestartLatch({ underCaution: false, restartedOn: null }, 'caution', 30);
  // Both outcomes start from the same caution, so only the next flag decides.
  expect(stepRestartLatch(caution, 'green', 34).restartedOn).toBe(34);
  expect(stepRestartLatch(caution, 'checkered', 34).restartedOn).toBeNull();
});
