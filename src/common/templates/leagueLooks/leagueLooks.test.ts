/*
 * Guards the league looks that are made from one another: it searches their finished elements for
 * colours and slants of the look they came from. One more test evaluates the visibility of an
 * element in the Tamsar race recap before and after the distance is run.
 */
import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { findElement } from '../kit/findElement.ts';
import { drovanLook } from './drovan.ts';
import { plovLook } from './plov.ts';
import { plovCards } from './plovCards.ts';
import { rastilLook } from './rastil.ts';
import { tamsarBoards } from './tamsarBoards.ts';

/**
 * Case counts, and the bare triplet finds the colour at whatever alpha it has.
 */
const tamsarBlue = /#6ea0ff|#2f6dff|47,109,255|#cfe0ff/;

// Plov may be italic, as its numbers are; Rastil and Drovan may not.
test.each([
  ['Plov', [...plovLook, ...plovCards], tamsarBlue],
  ['Rastil', rastilLook, /#6ea0ff|#2f6dff|47,109,255|"italic":true/],
  ['Drovan', drovanLook, /#6ea0ff|47,109,255|#7fa6ff|#8ea0b8|69,121,242|#e2452d|"italic":true/],
])('the look of %s keeps nothing of the league that it is derived from', (_, templates, foreign) => {
  // Filtering first makes a failure list the ids of the templates concerned.
  const withRemains = templates.filter(({ doc }) => foreign.test(JSON.stringify(doc.elements)));
  expect(withRemains.map(({ id }) => id)).toEqual([]);
});

test('the recap shows the lap of the leader until the distance is run', () => {
  const recap = tamsarBoards.find(({ id }) => id === 'tamsarRaceRecap')?.doc.elements ?? [];
  const { visible } = findElement(recap, 'tmrr-7');
  // Null stands for a distance not yet run; a number hides the element.
  const after = (raceDistanceCompleted: number | null) =>
    conditionHolds(visible, { session: { raceDistanceCompleted } } as unknown as BindingContext);
  expect([after(null), after(16)]).toEqual([true, false]);
});
