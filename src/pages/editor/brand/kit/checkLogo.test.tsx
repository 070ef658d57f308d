/*
 * Runs checkLogo on files made in memory and pins its answers: refused by type, by content that
 * can't be read or by the shared limit, or taken with or without a notice. The translate function
 * hands back its key, so the results name text keys, not wording. The pictures are drawn on an
 * OffscreenCanvas, so the tests need an environment that really has one.
 */
import { expect, test } from 'vitest';
import { themeLimits } from '#common/document/theme/validateThemeDoc.ts';
import { leagueLogoSize } from '../../../forms/kit/leagueLogoSize.ts';
import type { CustomTheme } from '../../state/look.ts';
import { checkLogo } from './checkLogo.ts';

async function picture(width: number): Promise<File> {
  const canvas = new OffscreenCanvas(width, 40);
  canvas.getContext('2d')?.fillRect(0, 0, width, 40);
  return new File([await canvas.convertToBlob()], 'logo.png', { type: 'image/png' });
}
const drawing = new File(
  ['<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><path d="M0 0h24v24z"/></svg>'],
  'logo.svg',
  { type: 'image/svg+xml' },
);
/**
 * Leaves room for 100 characters under the limit, fewer than the data URL of the picture tested
 * with it.
 */
const large = 'x'.repeat(themeLimits.images - 100);
/**
 * The cast is enough because checkLogo reads only the brand and the team table of a look.
 */
const look = { id: 'a', name: 'A' } as CustomTheme;
const check = (file: File, of: Partial<CustomTheme> = {}) =>
  checkLogo(
    file,
    leagueLogoSize,
    () => ({ ...look, ...of }),
    'leagueLogo',
    (key) => key,
  );

test('a logo is taken, or refused with the reason', async () => {
  expect(await check(new File(['%PDF'], 'logo.pdf', { type: 'application/pdf' }))).toEqual({
    ok: false,
    problem: 'control.themes.logoErrType',
  });
  // The type passes the first check, so this refusal comes from the catch around logoToPng.
  expect(await check(new File(['no picture'], 'logo.png', { type: 'image/png' }))).toEqual({
    ok: false,
    problem: 'control.themes.logoErrRead',
  });
  expect(await check(await picture(400))).toEqual({
    ok: true,
    dataUrl: expect.stringMatching(/^data:image.png/),
  });
  // Its longest side of 80 is under 240, so it is taken with a notice; the one of 400 gets none.
  expect(await check(await picture(80))).toMatchObject({ notice: 'control.studio.kit.logoSmall' });
  // However small a drawing says it is, it is sharp.
  expect(await check(drawing)).toEqual({ ok: true, dataUrl: expect.any(String) });
});

test('all logos of a look together have a limit, and the one that goes doesn’t count', async () => {
  const file = await picture(400);
  const refused = { ok: false, problem: 'control.studio.kit.logoBudget' };
  expect(await check(file, { teamTable: { byClassName: { PRO: { logo: large } } } })).toEqual(refused);
  expect(await check(file, { brand: { teamLogo: large } })).toEqual(refused);
  // The long logo sits in the very slot that is being filled, so it is left out of the sum.
  expect(await check(file, { brand: { leagueLogo: large } })).toMatchObject({ ok: true });
});
