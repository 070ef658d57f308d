/*
 * Checks the word and colour that a session gets under a flag, and the count and unit that go with
 * it. Both tables lay a few changed fields over one running race. The translator used here gives
 * back only the end of a key, so the expected words are key endings, while round labels and counts
 * stand as they are.
 */
import { expect, test } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { type StatusProgressInput, statusLabel, statusProgress } from './statusReadout.ts';

const lastWord = (key: string) => key.split('.').at(-1) ?? '';
/**
 * The changed fields are spread last, so that a row can replace the kind and phase set here.
 */
const session = (fields: Partial<SessionPayload>) =>
  ({ ...emptySimState(), sessionKind: 'race', racePhase: 'racing', ...fields }) as unknown as SessionPayload;

test.each([
  ['green', { roundLabel: 'Heat 1' }, 'green', '#2ed573'],
  ['none', { roundLabel: 'Heat 1' }, 'Heat 1', '#9aa3b0'],
  ['none', { roundLabel: 'Heat 1', racePhase: 'pre' }, 'raceStart', '#9aa3b0'],
  ['none', { sessionKind: 'practice', warmup: true }, 'warmup', '#9aa3b0'],
  ['checkered', {}, 'chequered', '#eef2f6'],
  ['checkered', { sessionKind: 'qualifying' }, 'qualifying', '#eef2f6'],
  ['none', { sessionKind: 'unknown' }, 'track', '#9aa3b0'],
] as const)('under %s with %j the status reads %s', (flag, fields, label, color) => {
  expect(statusLabel(session(fields), flag, lastWord)).toEqual({ label, color });
});

// In the fourth row the laps are named as binding, yet qualifying in `auto` mode still reads 300 s
// as 5:00. With `lapsToGoFrom` at 5, a race with 3 laps left counts them down; with 12 left and no
// `leaderLap` it tells its length, 40.
test.each<[Partial<SessionPayload>, Partial<StatusProgressInput>, string | null, string]>([
  [{ sessionKind: 'practice' }, { flag: 'checkered' }, 'endOfPractice', ''],
  [{ sessionKind: 'practice', sessionTimeRemainingSec: 65 }, {}, '1:05', 'toGoShort'],
  [{ sessionKind: 'qualifying', sessionLapsRemaining: 1 }, {}, '1', 'lapToGo'],
  [
    {
      sessionKind: 'qualifying',
      sessionLapsRemaining: 2,
      sessionTimeRemainingSec: 300,
      countdownBinding: 'laps',
    },
    {},
    '5:00',
    'toGoShort',
  ],
  [{ racePhase: 'cooldown' }, {}, 'endOfRace', ''],
  [{ sessionLapsTotal: 40, sessionLapsRemaining: 12 }, { flag: 'white' }, 'finalLap', ''],
  [{ sessionLapsTotal: 40, sessionLapsRemaining: 3 }, {}, '3', 'lapsToGo'],
  [{ sessionLapsTotal: 40, sessionLapsRemaining: 12 }, {}, '40', 'lapShort'],
  [{}, {}, null, 'toGoShort'],
])('%j with %j counts %s %s', (fields, changes, main, sub) => {
  const status = { session: session(fields), flag: 'green', mode: 'auto', lapsToGoFrom: 5 } as const;
  const input = { ...status, finishSeen: false, ...changes };
  expect(statusProgress(input, lastWord)).toEqual({ main, sub });
});
