/*
 * Checks which of a league's two logos is picked for a ground, by the file name within the
 * resulting address.
 */
import { expect, test } from 'vitest';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { brandImage } from '../../overlays/custom/elements/imageSource.ts';

const brand = { leagueLogo: 'white.png', leagueLogoOnLight: 'dark.png' } as ThemeState['brand'];

// The ground decides for the first three; a source that names the logo for light ground gets it on
// a dark one too.
test.each([
  ['brand:leagueLogo', brand, true, 'dark.png'],
  ['brand:leagueLogo', brand, false, 'white.png'],
  ['brand:leagueMark', brand, true, 'dark.png'],
  ['brand:leagueLogoOnLight', brand, false, 'dark.png'],
  ['brand:leagueLogo', { ...brand, leagueLogoOnLight: undefined }, true, 'white.png'],
] as const)('%s is the logo that can be seen on its ground', (source, ofLeague, onLight, file) => {
  expect(brandImage(source, ofLeague as ThemeState['brand'], onLight)).toContain(file);
});
