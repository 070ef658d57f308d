/*
 * Steps the pure state function through one caution and one fire by hand, with the time passed in
 * as a number, so that no clock or timer is needed.
 */
import { expect, test } from 'vitest';
import { normaliseResultsPane } from '#common/domain/scene/ovalPylon/resultsPane.ts';
import { noResultsPane, type ResultsPaneInputs, stepResultsPane } from './usePylonResultsPane.ts';

test('results of a stage stand through the caution; those from before the page opened don’t', () => {
  const entry = { stage: 1, endLap: 20, top: [] };
  let inputs: ResultsPaneInputs = {
    settings: normaliseResultsPane({ holdSec: 0 }),
    session: { sessionKind: 'race', racePhase: 'racing', stageResults: [entry] },
    flag: 'caution',
    ready: true,
    raceLatched: false,
  };
  let state = noResultsPane;
  // Changes pile up: what one call sets stays for the calls after it. 0 means that no results
  // show.
  const shown = (change: Partial<ResultsPaneInputs>, now: number) => {
    inputs = { ...inputs, ...change };
    state = stepResultsPane(state, inputs, now);
    return state.shown?.entry.stage ?? 0;
  };
  const second = { ...inputs.session, stageResults: [entry, { ...entry, stage: 2, endLap: 40 }] };
  expect(shown({}, 0)).toBe(0);
  expect(shown({ session: second }, 1000)).toBe(2);
  expect(shown({}, 90_000)).toBe(2);
  expect(shown({ flag: 'green' }, 91_000)).toBe(0);
  // The key of stage 2 is already seen, so only the changed fire brings it back: from 100,000 for
  // 20 s, gone at exactly 120,000.
  const settings = { ...inputs.settings, fire: 1, holdSec: 20 };
  expect(shown({ settings }, 100_000)).toBe(2);
  expect([shown({}, 119_999), shown({}, 120_000)]).toEqual([2, 0]);
});
