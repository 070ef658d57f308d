/*
 * Runs each template through the brand and through every colour preset. A result must be stable,
 * valid and as readable as its palette allows.
 */
import { expect, test } from 'vitest';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { resolveThemeColours } from '../../../core/theme/resolveThemeColours.ts';
import { textContrastFindings } from '../../checks/textContrast.ts';
import { faultOf } from '../../doc/check.ts';
import { colourPresets } from '../colourPresets.ts';
import { brandId, restyle, type StyleRequest } from './restyle.ts';

const look = resolveThemeColours({});
const templates = templateRegistry.map((entry) => createOverlayFromTemplate(entry, entry.id));
const fonts = { heading: 'bebas-neue', label: 'inter' } as const;
const requests: readonly [string, StyleRequest][] = [
  ['the brand', { paint: brandId, font: brandId }],
  ...colourPresets.map(({ id }) => [id, { paint: id, font: fonts }] as [string, StyleRequest]),
];

test.each(requests)('every template takes on %s whole, and is as readable as that can be', (_, request) => {
  // The preset's colours lie over those of the look, in the same order as `withReadableTexts`
  // merges them.
  const { text, panel } = { ...look, ...colourPresets.find(({ id }) => id === request.paint)?.colors };
  const wrong = templates.flatMap((doc) => {
    const once = restyle(request, look)(doc);
    // Restyling a second time must give back the same object.
    const isDone = restyle(request, look)(once) === once;
    // Poor contrast alone is no failure; it is one if plain text or panel colour would do better.
    // At a ratio of 3, a possible 3.2 fails, while 3.005 is within the tolerance.
    const hard = textContrastFindings(once, look)
      .filter(({ ratio, contrastOf }) => Math.max(contrastOf(text), contrastOf(panel)) > ratio + 0.01)
      .map(({ element }) => element.id);
    return isDone && faultOf(once) === null && hard.length === 0 ? [] : [[doc.name, isDone, ...hard]];
  });
  expect(wrong).toEqual([]);
});
