/*
 * Checks the pure text and row helpers of the standings panels without rendering anything.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { remainingText, stintRows } from './EnduranceInfoPanel.tsx';
import { placeText } from './fieldRow.ts';

// Both 0 and 999 mean no place. Of the flags here, only a disqualification replaces the number.
test.each([
  [{ position: 1, carFlag: 'dsq' }, 'DSQ'],
  [{ position: 4, carFlag: 'blue' }, '4'],
  [{ position: 999, carFlag: 'none' }, '—'],
  [{ position: 0, carFlag: 'none' }, '—'],
] as const)('the place of %o is %s', (car, text) => expect(placeText(car)).toBe(text));

/**
 * Holds both a time and laps, so each case below shows which of the two wins.
 */
const laps = {
  sessionKind: 'race' as const,
  countdownBinding: null,
  isTimedSession: false,
  sessionTimeRemainingSec: 90,
  sessionLapsRemaining: 12,
  sessionLapsTotal: 40,
};
test.each([
  [laps, '12 / 40'],
  [{ ...laps, sessionLapsTotal: null }, '12'],
  [{ ...laps, sessionLapsRemaining: null }, '—'],
  [{ ...laps, isTimedSession: true }, '1:30'],
  [{ ...laps, countdownBinding: 'time' as const }, '1:30'],
  [{ ...laps, sessionKind: 'qualifying' as const }, '1:30'],
  [{ ...laps, isTimedSession: true, sessionTimeRemainingSec: null }, '—'],
])('what is left of %o is %s', (session, text) => expect(remainingText(session)).toBe(text));

// The list index becomes carIdx, so cars 0 and 2 are the ones without a place.
test('cars without a place stand behind the field', () => {
  const cars = [0, 2, 999, 1].map((position, carIdx) => ({ ...simCar(carIdx), position }));
  expect(stintRows(cars, false).map(({ place }) => place)).toEqual(['1', '2', '—', '—']);
});
