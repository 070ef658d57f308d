/*
 * Varies one valid look and checks which text keys and variables validateTheme answers. Errors are
 * compared as a whole list, so their order counts too.
 */
import { expect, test } from 'vitest';
import type { CustomTheme } from '../state/look.ts';
import { validateTheme } from './validateTheme.ts';

const look: CustomTheme = { id: 'look', name: 'Night race', base: 'qor', fontId: 'saira' };

test('a look tells all that keeps it off air, and nothing about keys that it doesn’t use', () => {
  expect(validateTheme({ ...look, colors: { brandNew: 'no colour' } as never }, ['qor']).ok).toBe(true);
  // Four faults at once, since the check collects them all instead of stopping at the first; a
  // name of blanks is empty once trimmed.
  const wrong = { ...look, name: ' ', fontId: 'comic', base: 'gone', colors: { accent: '#ff' } };
  expect(validateTheme(wrong, ['qor']).errors).toEqual([
    { key: 'control.te.validate.nameRequired' },
    { key: 'control.te.validate.fontUnknown', vars: { font: 'comic' } },
    { key: 'control.te.validate.baseUnusable', vars: { base: 'gone' } },
    { key: 'control.te.validate.colourInvalid', vars: { slot: 'accent', value: '#ff' } },
  ]);
  expect(validateTheme({ ...look, base: 'gone' }, []).ok).toBe(true);
});

test('a contrast that just misses its minimum doesn’t read as if it met it', () => {
  // 4.47 : 1.
  const { warnings } = validateTheme({ ...look, colors: { text: '#777777', panel: '#ffffff' } }, []);
  // Rounding would turn 4.47 into 4.5, the very minimum, so the ratio is cut down to 4.4.
  expect(warnings[0]).toEqual({
    key: 'control.te.validate.contrast.text-panel',
    vars: { ratio: 4.4, min: 4.5 },
  });
});

test.each([
  ['supercars', '#f5a800', true],
  ['norvane', '#2e63e6', false],
])(
  'a look based on "%s" is held against the colours of that theme: %s is like its other accent: %s',
  (base, accent, isAlike) => {
    // The empty list only skips the check of the base among the errors; readabilityNotes still
    // gets it to compare colours.
    const { warnings } = validateTheme({ ...look, base, colors: { accent } }, []);
    expect(warnings.some(({ key }) => key === 'control.te.validate.alike.accent')).toBe(isAlike);
  },
);
