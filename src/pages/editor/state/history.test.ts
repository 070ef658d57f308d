/*
 * Strings and numbers stand in for documents, and times are passed in where the one-second rule
 * decides, so no result hangs on the clock.
 */
import { expect, test } from 'vitest';
import { addStep, endStep, redoStep, startHistory, undoStep } from './history.ts';

test('what is typed in one go is one step, until something else comes between', () => {
  // Typed at 5000, 5900 and 6800 ms: each gap of 900 is within the limit of 1000, though the whole
  // takes longer.
  const typed = ['P', 'PI', 'PIT'].reduce(
    (history, text, index) => addStep(history, text, 'text', 5000 + index * 900),
    startHistory(''),
  );
  expect(typed.past).toEqual(['']);
  // PIT came at 6800. Only the pause (1200 ms) parts the steps by time; at 7000 the mark must
  // differ or be gone.
  const cases = {
    'a pause': addStep(typed, 'PITS', 'text', 8000),
    'another field': addStep(typed, 'PITS', 'colour', 7000),
    'no mark': addStep(typed, 'PITS', undefined, 7000),
    'an end, as publishing is one': addStep(endStep(typed), 'PITS', 'text', 7000),
    'an undo': addStep(redoStep(undoStep(typed)), 'PITS', 'text', 7000),
  };
  for (const [name, { past }] of Object.entries(cases)) expect(past, name).toEqual(['', 'PIT']);
});

test('undo and redo walk the steps, of which a new one ends the way forward', () => {
  const steps = [1, 2, 3].reduce((history, step) => addStep(history, step), startHistory(0));
  const back = undoStep(undoStep(steps));
  // The third redo finds nothing ahead and stays at 3.
  expect([back.now, redoStep(back).now, redoStep(redoStep(redoStep(back))).now]).toEqual([1, 2, 3]);
  expect(redoStep(addStep(back, 9)).now).toBe(9);
  expect(addStep(back, back.now)).toBe(back);
  const start = startHistory(0);
  expect(undoStep(start)).toBe(start);
});

test('the oldest of more than a hundred steps are forgotten', () => {
  let history = startHistory(0);
  for (let step = 1; step <= 130; step += 1) history = addStep(history, step);
  // 0 to 129 were pushed; the last hundred begin at 30.
  expect([history.past.length, history.past[0]]).toEqual([100, 30]);
});
