/*
 * Checks the driver's sentences in English, through the same templates that the card uses. Each
 * case lays a few fields over a simulated car and over one race context, then compares whole lines
 * in which brackets mark the emphasised part. The bare import of driverTexts.ts is there for its
 * effect alone.
 */
import { expect, test } from 'vitest';
import type { DriverCardStat } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import './driverTexts.ts';
import { driverStory, type StoryContext } from './storyLines.ts';

/**
 * A live race with no known grid place. Oval has 5 wins from 12 starts and Road 27 from 1340; the
 * career sentence expected below is Road's.
 */
const race: StoryContext = {
  t: (key, vars) => translateIn('en', key, vars),
  language: 'en',
  locale: 'en-GB',
  timeDecimals: 3,
  sessionKind: 'race',
  racePhase: 'racing',
  gridPlace: null,
  driver: {
    recentForm: [4, 1, 12].map((finish) => ({
      finish,
      start: 1,
      incidents: 0,
      irDelta: 0,
      series: '',
      track: '',
    })),
    career: [
      { category: 'Oval', starts: 12, wins: 5, poles: 0, avgFinish: 3 },
      { category: 'Road', starts: 1340, wins: 27, poles: 0, avgFinish: 8 },
    ],
  },
};

/** What stands out is in brackets. */
function story(
  fields: Partial<StandingsCar>,
  stats: DriverCardStat[] = [],
  context: Partial<StoryContext> = {},
) {
  // The context is merged one level deep, so a case that passes driver replaces all of it.
  const lines = driverStory(simCar(1, fields), stats, { ...race, ...context });
  return lines.map((line) => line.map(({ text, em }) => (em ? `[${text}]` : text)).join(''));
}

const finish = {
  status: 'finished',
  lapsDown: 0,
  gapToWinnerSec: 1,
  intervalSec: 1,
  classIntervalSec: 1,
  source: '',
} as const;

// Each case has the car's fields, the changes to the context and the lines. The car is 2nd by
// default, so grid place 5 gives 5 - 2 = 3 places up.
test.each<[Partial<StandingsCar>, Partial<StoryContext>, string[]]>([
  [{}, {}, ['Running [2nd]']],
  [{}, { gridPlace: 5 }, ['Running [2nd], up 3 from 5th']],
  [{}, { gridPlace: 1 }, ['Running [2nd], down 1 from 1st']],
  [{}, { gridPlace: 2 }, ['Running [2nd], as on the grid']],
  // Nobody runs before the start, in practice, after the finish, or out of the car.
  [{}, { racePhase: 'pre' }, []],
  [{}, { sessionKind: 'practice' }, []],
  [{ finish }, { racePhase: 'cooldown' }, []],
  [{ trackLoc: 'not-in-world' }, {}, []],
  [{ classPosition: 999 }, {}, []],
])('how the race goes: %o, %o', (fields, context, lines) => {
  expect(story(fields, [], context)).toEqual(lines);
});

test('the rest is told in the order that the operator has chosen, as far as there is anything', () => {
  // There is no last lap here, so 'last' yields no line, and neither does 'num': eight choices
  // give six lines.
  const full = { iRating: 4218, licString: 'A 3.42', bestLapTimeSec: 83.102, pitStopCount: 1 };
  expect(
    story(full, ['stops', 'ir', 'num', 'best', 'last', 'overallpos', 'form', 'career'], {
      racePhase: 'pre',
    }),
  ).toEqual([
    '[1] pit stop',
    'iRating [4,218] (A 3.42)',
    'Best lap [1:23.102]',
    '[2nd] overall',
    'Last finishes: [4, 1, 12]',
    'Career wins: [27], starts: 1,340',
  ]);
  // The running sentence has already told 2nd, so 'overallpos' isn't repeated. Before the start,
  // as above, it was told.
  expect(story({ pitStopCount: 2 }, ['stops', 'overallpos'])).toEqual(['Running [2nd]', '[2] pit stops']);
  // In a field of several classes it is another place.
  expect(story({ position: 9 }, ['overallpos'])).toEqual(['Running [2nd]', '[9th] overall']);
  expect(story({}, ['stops'], { sessionKind: 'practice' })).toEqual([]);
  const practice = { sessionKind: 'practice' } as const;
  expect(story({ lastLapTimeSec: 81.5 }, ['last'], practice)).toEqual(['Last lap [1:21.500]']);
  // A deleted lap is left out although its time is there.
  expect(story({ lastLapTimeSec: 81.5, lastLapDeleted: true }, ['last'], practice)).toEqual([]);
});
