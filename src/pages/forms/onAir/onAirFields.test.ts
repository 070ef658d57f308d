/*
 * Checks the pure helpers behind the override forms: what typing leaves of a text, and how drafts
 * and roster rows become an override.
 */
import { expect, test } from 'vitest';
import type { OnAirDifference } from '#common/domain/bridge/roster.ts';
import { overrideOf, rowsToOverride, typedValue } from './onAirFields.ts';

/**
 * A fixed time lets setAt be compared exactly.
 */
const now = new Date('2026-05-01T18:00:00Z');
const setAt = now.toISOString();

// The name keeps its outer spaces here, as trimming while someone types would swallow the space
// between two names; overrideOf trims later.
test.each([
  ['country', 'de-1', 'DE-'],
  ['number', '#7a', '7a'],
  ['name', ' Ana #1 ', ' Ana #1 '],
] as const)('typing into %s: %j stays %j', (field, typed, kept) =>
  expect(typedValue(field, typed)).toBe(kept),
);

test('blank fields are never stored: they would blank a name on air', () => {
  expect(overrideOf({ name: '  ', team: '' }, now)).toBeNull();
  expect(overrideOf({ name: ' Ana ', team: ' ' }, now)).toEqual({ name: 'Ana', setAt });
});

test('an override brings the old values back, on top of what is overridden already', () => {
  const row = (field: OnAirDifference['field'], before: string) =>
    ({ field, before, after: 'New' }) as OnAirDifference;
  const rows = [row('team', 'Old'), row('number', '7')];
  expect(rowsToOverride(rows, { name: 'Ana', team: 'Other', setAt: 'then' }, now)).toEqual({
    name: 'Ana',
    team: 'Old',
    number: '7',
    setAt,
  });
});
