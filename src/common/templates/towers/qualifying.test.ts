/*
 * Checks that the red zone of the cut line tower ends level with its list, or is off, for the row
 * counts on offer, by comparing the patches of the rows control.
 */
import { expect, test } from 'vitest';
import type { Frame } from '../../document/format/style.ts';
import { qualifyingTowers } from './qualifying.ts';

test('the places below the cut are marked down to the last row, whatever the number of rows', () => {
  const tower = qualifyingTowers.find(({ id }) => id === 'qualifyingCutline');
  const rows = tower?.doc.controls?.find(({ id }) => id === 'rows');
  const options = rows?.kind === 'choice' ? rows.options : [];
  const ends = options.map(({ id, patches }) => {
    // An element without a patch gives an empty object, so a missing frame throws below instead of
    // passing.
    const setOf = (elementId: string) => patches.find((patch) => patch.elementId === elementId)?.set ?? {};
    const [list, zone] = [setOf('qc-rows'), setOf('qc-zone')];
    const bottom = (frame: unknown) => (frame as Frame).y + (frame as Frame).h;
    return [id, zone.off === true ? 'none' : bottom(zone.frame) - bottom(list.frame)];
  });
  expect(Object.fromEntries(ends)).toEqual({
    'rows-8': 'none',
    'rows-10': 'none',
    'rows-12': 0,
    'rows-15': 0,
    'rows-18': 0,
    'rows-20': 0,
  });
});
