/*
 * Checks which links a driver's entries turn into, which photo addresses are refused, and which
 * demo drivers get a profile.
 */
import { expect, test } from 'vitest';
import { socialLinks } from './driverProfiles.ts';
import { demoDriverProfiles, headshotUrl } from './headshot.ts';

test('drivers are found where they say, and nowhere unsafe', () => {
  // The blank entry and the plain http one drop out, while "lap" gets its @ from the page.
  const socials = { youtube: '@kestering', discord: 'http://discord.example/x', x: ' ', tiktok: 'lap' };
  expect(socialLinks({ socials }).map(({ label, url }) => [label, url])).toEqual([
    ['YouTube', 'https://www.youtube.com/@kestering'],
    ['TikTok', 'https://www.tiktok.com/@lap'],
  ]);
  expect(headshotUrl(31, 'a/b')).toBe('http://localhost:7878/assets/headshot/31?v=a%2Fb');
  expect([headshotUrl(0, 'a'), headshotUrl(31, ''), headshotUrl(1.5, 'a')]).toEqual([null, null, null]);
  // Indexes 3 and 6 are skipped, so ids 4 and 7 are missing.
  expect(Object.keys(demoDriverProfiles([1, 2, 3, 4, 5, 6, 7]))).toEqual(['1', '2', '3', '5', '6']);
});
