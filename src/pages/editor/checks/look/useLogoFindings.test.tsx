/*
 * Draws the hook once for each pair of look and logos and prints its number of findings, so that
 * one string of six digits checks the cases in their order.
 */
import { expect, test } from 'vitest';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { useLogoFindings } from './useLogoFindings.ts';

const word = (colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64"><path fill="${colour}" d="M0 16h64v24H0z"/></svg>`,
  )}`;
const pale = word('#ffffff');
const navy = word('#001030');

test('the logo is looked at that stands on such plates', async () => {
  const cases = [
    ['qor-broadcast', { leagueLogo: pale }],
    ['qor-broadcast', { leagueLogo: navy }],
    ['qor-daylight', { leagueLogo: pale }],
    ['qor-daylight', { leagueLogo: pale, leagueLogoOnLight: navy }],
    // Dark panels, and a light plate under the logo.
    ['drovan', { leagueLogo: pale }],
    ['drovan', { leagueLogo: pale, leagueLogoOnLight: navy }],
  ] as const;
  // A component for each case gives each call of the hook its own state.
  const Found = ({ of: [themeId, logos] }: { of: (typeof cases)[number] }) => {
    const brand = { ...defaultThemeState.brand, ...logos };
    return useLogoFindings({ ...defaultThemeState, themeId, brand }).length;
  };
  const { host } = show(cases.map((one, index) => <Found key={String(index)} of={one} />));
  // Without an analysis no logo counts as lost, so the digits may all start as 0 and have to be
  // polled.
  await expect.poll(() => host.textContent).toBe('011010');
});
