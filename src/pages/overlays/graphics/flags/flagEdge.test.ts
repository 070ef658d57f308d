/*
 * Tells short stories of flags to `stepFlagEdge` and checks which of them it calls news. The edge
 * from each step goes into the next one, since the function keeps no state itself.
 */
import { expect, test } from 'vitest';
import type { BannerFlag } from './flagCopy.ts';
import { noFlagSeen, stepFlagEdge } from './flagEdge.ts';

/**
 * One sighting; `racing` counts as true when it is left out.
 */
type Seen = [sec: number, flag: BannerFlag | null, racing?: boolean];

// biome-ignore format: one story a line
test.each<[string, Seen[], BannerFlag[]]>([
  ['the first flag is no news, each other one is', [[0, 'green'], [60, 'caution'], [62, 'red'], [90, 'green']], ['caution', 'red', 'green']],
  ['a flag that is taken in and shown again is the same', [[0, 'green'], [1, null], [2, 'green'], [3, 'yellow'], [4, null], [5, 'yellow']], ['yellow']],
  ['a race without a flag runs under green', [[0, null], [4, 'caution']], ['caution']],
  ['for less than three seconds it may be anything', [[0, null], [2, 'caution']], []],
  ['before the race nothing runs', [[0, null, false], [9, 'caution']], []],
  ['the second incident is news as the first one was', [[0, 'green'], [5, 'yellow'], [13, null], [60, 'yellow']], ['yellow', 'yellow']],
  ['green is news when the restart takes its time', [[0, 'green'], [5, 'red'], [9, null], [90, 'green']], ['red', 'green']],
])('%s', (_, seen, news) => {
  // In the third story the race is flagless from 0 to 4000 ms, past the limit of 3000, so caution
  // follows an implied green and is news. In the fourth it is only 2000 ms, and caution is the
  // first flag.
  let edge = noFlagSeen;
  const called = seen.flatMap(([sec, flag, racing = true]) => {
    const step = stepFlagEdge(edge, { flag, racing, now: sec * 1000 });
    edge = step.edge;
    return step.isNews && flag ? flag : [];
  });
  expect(called).toEqual(news);
});
