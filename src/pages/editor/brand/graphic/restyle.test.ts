import { expect, test } from 'vitest';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { resolveThemeColours } from '../../../core/theme/themeContrast.ts';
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

test.each(requests)('every template takes on %s whole: a second time changes nothing', (_, request) => {
  const again = templates.flatMap((doc) => {
    const once = restyle(request, look)(doc);
    const twice = restyle(request, look)(once);
    return once === twice && faultOf(once) === null ? [] : [doc.name];
  });
  expect(again).toEqual([]);
});
