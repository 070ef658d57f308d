/*
 * Pins down the wording and the priority of the progress line, one moment of a race per row. Each
 * row changes a green race on lap 12 of 60, and the whole chain runs with the real English texts,
 * so a changed translation fails here too. A second test covers how a template is cut into parts.
 */
import { expect, test } from 'vitest';
import { emptySimState } from '#common/domain/live/simState.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { translateIn } from '../../../../core/texts/translate.ts';
import { templateParts } from '../../../../logic/race/templateParts.ts';
import { type ProgressInput, progressLine } from './progressLine.ts';
import { pylonProgressText } from './pylonProgressText.ts';

/**
 * The label replaces the standard word for a caution, which is why the rows expect YELLOW.
 */
const words = pylonProgressText((key, vars) => translateIn('en', key, vars), { caution: 'YELLOW' });

/**
 * Lets a row name fields of the session and of the input side by side, without nesting.
 */
type Changes = Partial<Omit<ProgressInput, 'session'>> & Partial<ProgressInput['session']>;

/** Lap 12 of 60 of a green race. */
function read(changes: Changes) {
  // The changes are spread into the session here and into the input below. There `session` comes
  // last, so that the merged one is used.
  const session = {
    ...emptySimState(),
    sessionKind: 'race',
    racePhase: 'racing',
    sessionLapsTotal: 60,
    sessionLapsScheduled: 60,
    ...changes,
  } as const;
  const line = progressLine(
    {
      flag: 'green',
      leaderLap: 12,
      finishSeen: false,
      timedFinalLap: false,
      resultsLatched: false,
      stageEnds: [],
      isRestart: false,
      lapLines: true,
      lapsToGoFrom: 5,
      format: defaultSceneConfig.ovalPylon.headerFormat,
      preRaceText: '',
      ...changes,
      session,
    },
    words,
  );
  return [line.state, line.sub, line.text];
}

// biome-ignore format: one moment a line
test.each<[Changes, ReturnType<typeof read>]>([
  [{}, ['racing', null, 'LAP 12/60']],
  [{ format: { lapLine: 'pipe', stageLine: 'lapInStage' } }, ['racing', null, 'LAP 12 | 60']],
  [{ stageEnds: [20, 40], leaderLap: 25 }, ['racing', null, 'STAGE 2 - LAP 5/20']],
  [{ stageEnds: [20, 40], leaderLap: 25, format: { lapLine: 'default', stageLine: 'toGo' } }, ['racing', null, 'LAP 25/60 | STAGE 2 - 16 TO GO']],
  [{ racePhase: 'pre', leaderLap: 0, preRaceText: 'Cup' }, ['prerace', null, 'Cup']],
  [{ sessionKind: 'practice', preRaceText: 'Practice' }, ['prerace', null, 'Practice']],
  [{ flag: 'caution' }, ['caution', null, 'YELLOW | LAP 12/60']],
  [{ flag: 'caution', oneToGreen: true }, ['onetogreen', null, 'ONE TO GREEN']],
  [{ flag: 'caution', stageEnds: [10], leaderLap: 12 }, ['stagecomplete', null, 'STAGE 1 COMPLETE']],
  [{ flag: 'caution', stageEnds: [10], leaderLap: 13 }, ['caution', null, 'YELLOW | STAGE 2 - LAP 3/50']],
  [{ flag: 'red', stageEnds: [10], lapLines: false }, ['red', null, 'RED FLAG']],
  [{ isRestart: true }, ['racing', 'restart', 'RESTART']],
  [{ leaderLap: 57 }, ['racing', 'togo', '4 LAPS TO GO']],
  [{ leaderLap: 60, isRestart: true }, ['white', null, 'FINAL LAP']],
  [{ flag: 'white' }, ['white', null, 'FINAL LAP']],
  [{ leaderLap: 61, sessionLapsTotal: 62 }, ['racing', 'overtime', 'OVERTIME']],
  [{ racePhase: 'checkered', finishSeen: true }, ['unofficial', null, 'UNOFFICIAL']],
  [{ sessionLapsTotal: null, sessionLapsScheduled: null }, ['racing', null, 'RACE']],
])('with %j the line is %j', (changes, expected) => {
  // The numbers include the current lap: with stages ending at 20 and 40, lap 25 is the 5th of 20,
  // and 40 - 25 + 1 = 16 are to go. On lap 60 the final lap wins over a restart.
  expect(read(changes)).toEqual(expected);
});

// The third argument names the value that is styled as a countdown: toGo comes out as `go`, the
// others as `num`. A placeholder without a value stays in the text as written.
test('a template is cut up into what is styled apart', () => {
  const parts = templateParts(
    'LAP {lap}/{total} - {toGo} TO GO | {what}',
    { lap: 3, total: 9, toGo: 7 },
    'toGo',
  );
  expect(parts.map(({ kind, text }) => `${kind}:${text}`)).toEqual([
    'text:LAP ',
    'num:3',
    'cut:/',
    'num:9',
    'sep: - ',
    'go:7',
    'text: TO GO',
    'brk: | ',
    'text:{what}',
  ]);
});
