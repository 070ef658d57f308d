/*
 * Checks that freeFontId gives each family an id of its own and finds that id again.
 */
import { expect, test } from 'vitest';
import { customFontId } from '#common/domain/themes/fonts.ts';
import { freeFontId } from './uploadFont.ts';

test('a font replaces its own family, and never one of another name', () => {
  // With 46 letters it is longer than the 36 of a stem, so the two families differ only behind the
  // cut.
  const long = 'Grand Prix Condensed Extra Bold Italic Display';
  const known: { id: string; family: string }[] = [];
  for (const family of ['Race Sans', 'race-sans', 'Гонка', 'レース', `${long} A`, `${long} B`]) {
    known.push({ id: freeFontId(family, known), family });
  }
  const ids = known.map(({ id }) => id);
  expect(new Set(ids).size).toBe(known.length);
  // The service takes only ids that give themselves again.
  expect(ids.map((id) => customFontId(id.slice('font-'.length)))).toEqual(ids);
  expect(known.map(({ family }) => freeFontId(family, known))).toEqual(ids);
});
