/*
 * Checks when groundPatch changes the letter colour along with the ground, and when it leaves that
 * colour alone.
 */
import { expect, test } from 'vitest';
import type { Declarations } from '../../../core/theme/cssRules.ts';
import { groundPatch } from './partStyle.ts';

/**
 * The letters here are the readable ink for white, so they count as brought by the ground and
 * change or go with it.
 */
const light = { 'background-color': '#ffffff', color: '#0c1016' };

test.each<[string | undefined, Declarations, Declarations, object]>([
  ['#102030', {}, { color: 'rgb(12, 16, 22)' }, { color: '#ffffff' }],
  ['#102030', {}, { color: 'rgb(255, 255, 255)' }, {}],
  ['#102030', { color: '#ffcc00' }, { color: '#ffcc00' }, {}],
  ['#102030', light, {}, { color: '#ffffff' }],
  ['transparent', light, {}, { color: undefined }],
  [undefined, light, {}, { color: undefined }],
  [undefined, { ...light, color: '#ff0000' }, {}, {}],
])('on the ground %s of a part with %j letters can be read', (colour, declared, drawn, ink) => {
  const {
    'background-color': _,
    'background-image': __,
    ...letters
  } = groundPatch(colour, { declared, drawn });
  // Strict equality tells a colour that is to be removed, present as undefined, from one that is
  // not mentioned.
  expect(letters).toStrictEqual(ink);
});
