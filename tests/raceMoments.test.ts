// Where a race stands has one place that knows it: the questions in `raceStates.ts`. A graphic that compares the phase by
// itself forgets a case: practice, a flag before the winner is home, a race that is run again.
import { globSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';

/** They look for the step from one phase to the next. */
const mayCompare = ['flagEdgeStep.ts', 'sessionTriggers.ts'];

const phases = "'(?:pre|racing|checkered|cooldown)'";
const comparison = new RegExp(`\\b(?:racePhase|phase)\\b\\)? [=!]== ${phases}`);

test('graphics and desks ask where the race stands, and never compare its phase', () => {
  const files = globSync('src/{pages/{overlays,logic,control,partners},common/race}/**/*.{ts,tsx}').filter(
    (file) => !/\.test\.tsx?$/.test(file) && basename(file) !== 'raceStates.ts',
  );
  expect(files.length).toBeGreaterThan(0);
  const raw = files.filter((file) => comparison.test(readFileSync(file, 'utf8')));
  expect(raw.filter((file) => !mayCompare.includes(basename(file)))).toEqual([]);
});
