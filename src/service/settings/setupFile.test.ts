/*
 * Runs validateSetupFile over a hand-built file and checks both of its answers: the cleaned
 * bundle, or a refusal with one exact message. The shared fixture mixes good members with bad
 * ones, so that the accepting test shows what is dropped without refusing the file. The refusing
 * cases, apart from null, spread that same file and spoil one part of it.
 */
import { expect, test } from 'vitest';
import { setupLimits, validateSetupFile } from './setupFile.ts';

const image = { ref: '/assets/carnum/a.png', kind: 'carnum', mime: 'image/png', data: 'AAAA' };
const profile = {
  name: ' Spring Cup ',
  savedAt: '2026-05-01T10:00:00Z',
  theme: { themeId: 'road' },
  sceneConfig: { driverCams: { 12: { streamId: 'abcdef' } }, leaderboard: {} },
  localStorage: {
    'qor.dock.layout.v8': '{}',
    'qorIncidentCfg:road': '{"stopKph":20}',
    'qor.account': 'x',
    'qor.dock.size': 244,
  },
  roster: { csv: 'custid' },
  standingsLeagueId: -1,
  activeChampionshipId: ' c1 ',
  classes: { names: { 4: 'Gold', five: 'Silver' }, colors: { 4: 'yellow' } },
  league: { id: 'spring', name: 'Spring', dataScope: 'spring', cloudLeagueId: 'no-uuid' },
};
const file = { format: 'qor-tv-league-setup', version: 1, profile, assets: [image] };

test('reads a set-up and leaves out what does not belong into it', () => {
  const result = validateSetupFile(file);
  if (!result.ok) throw new Error(result.error);
  expect(result.bundle).toMatchObject({ assets: [image], cameraIds: false });
  // Takes the two large parts out, so that toEqual can prove that nothing else is left in the
  // rest: the league goes because of its cloud id, standingsLeagueId because -1 is below 0.
  const { sceneConfig, theme, ...rest } = result.bundle.profile;
  expect(rest).toEqual({
    name: 'Spring Cup',
    savedAt: profile.savedAt,
    localStorage: { 'qor.dock.layout.v8': '{}' },
    roster: { csv: 'custid' },
    activeChampionshipId: 'c1',
    classes: { names: { 4: 'Gold' }, colors: {} },
  });
  // The old incident key isn't kept in localStorage; its JSON text has moved into the scene
  // config.
  expect(sceneConfig.incidentDetection.road).toEqual({ stopKph: 20 });
  expect(theme.themeId).toBe('road');
  expect(sceneConfig.driverCams).toBeUndefined();
});

test('keeps camera links only when asked for', () => {
  const result = validateSetupFile({ ...file, cameraIds: true });
  expect(result.ok && result.bundle.profile.sceneConfig.driverCams).toHaveProperty('12');
});

/**
 * 2,097,152 × 4 / 3 rounds up to 2,796,203 characters, which decode to exactly 2 MiB. Four more
 * characters add three bytes and pass the limit.
 */
const big = 'A'.repeat(Math.ceil((setupLimits.imageBytes * 4) / 3));
/**
 * Numbered refs keep the images from being refused as duplicates. Thirteen of 2,097,146 bytes make
 * 27,262,898, above 24 MiB (25,165,824); twelve would still fit.
 */
const images = (count: number, data = 'AAAA') =>
  Array.from({ length: count }, (_, i) => ({ ...image, ref: `/assets/carnum/${i}.png`, data }));

test.each([
  [null, 'not a setup file'],
  [{ ...file, format: 'other' }, 'not a setup file'],
  [{ ...file, version: 2 }, 'unsupported setup file version'],
  [{ ...file, profile: { ...profile, theme: 'road' } }, 'setup is missing its name, theme or scene config'],
  [{ ...file, profile: { ...profile, name: 'n'.repeat(81) } }, 'setup name too long'],
  [{ ...file, assets: images(65) }, 'too many images'],
  [{ ...file, assets: [null] }, 'bad image entry'],
  [{ ...file, assets: [{ ...image, ref: '/assets/carnum/../a' }] }, 'bad image reference'],
  [{ ...file, assets: [{ ...image, kind: 'bumper' }] }, 'bad image reference'],
  [{ ...file, assets: [image, image] }, 'bad image reference'],
  [{ ...file, assets: [{ ...image, mime: 'image/svg+xml' }] }, 'unsupported image type'],
  [{ ...file, assets: [{ ...image, data: '' }] }, 'image too large or unreadable'],
  [{ ...file, assets: [{ ...image, data: `${big}AAAA` }] }, 'image too large or unreadable'],
  [{ ...file, assets: images(13, big.slice(0, -8)) }, 'setup file too large'],
])('refuses a bad file (%#): %s', (value, error) => {
  expect(validateSetupFile(value)).toEqual({ ok: false, error });
});
