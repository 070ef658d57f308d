/*
 * Sets one colour on a small look, row by row, and compares nothing but the strip colour that
 * comes out. The titles read on from one another as rules with their exceptions. An expected
 * undefined means that the look has no strip colour of its own afterwards.
 */
import { expect, test } from 'vitest';
import { setLookColour } from './setLookColour.ts';

type Colours = Readonly<Record<string, string>>;

// Each row holds a title, the look's own colours, the slot that is set, its new colour and the
// expected strip.
test.each<[string, Colours, string, string | undefined, string | undefined]>([
  ['the strips of the theme go with new plates', {}, 'panel', '#000000', '#0c0c0c'],
  [
    'so do those that went with the old ones',
    { panel: '#ffffff', strip: '#feffff' },
    'panel',
    '#000000',
    '#0c0c0c',
  ],
  ['and those of the same colour', { panel: '#10213f', strip: '#10213f' }, 'panel', '#000000', '#0c0c0c'],
  ['which other texts leave alone', { panel: '#10213f', strip: '#10213f' }, 'text', '#eeeeee', '#10213f'],
  ['a colour chosen for them stays', { panel: '#10213f', strip: '#5a0000' }, 'panel', '#000000', '#5a0000'],
  [
    'until the texts can’t be read on it',
    { panel: '#ffffff', text: '#ffffff', strip: '#5a0000' },
    'text',
    '#000000',
    '#f2f2f2',
  ],
  ['other colours leave them alone', { strip: '#eef2f6' }, 'accent', '#ff0000', '#eef2f6'],
  ['and so does their own', { panel: '#000000', strip: '#0c0c0c' }, 'strip', '#ffffff', '#ffffff'],
  [
    'the theme’s plates bring its strips back',
    { panel: '#000000', strip: '#0c0c0c' },
    'panel',
    undefined,
    undefined,
  ],
])('%s', (_, colors, slot, colour, strip) => {
  // setLookColour answers an edit, so it is called on a plain look here, without an editor.
  const look = setLookColour(slot, colour)({ id: 'cup', name: 'Cup', colors });
  expect(look.colors?.strip).toBe(strip);
});
