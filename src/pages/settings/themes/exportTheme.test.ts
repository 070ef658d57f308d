/*
 * Checks which graphics `packTheme` asks the service to export, with a fake sender that records
 * the bodies and refuses.
 */
import { expect, test } from 'vitest';
import { packTheme } from './exportTheme.ts';

test('a look leaves with the graphics that stand in for built-in ones', async () => {
  const sent: unknown[] = [];
  const refuse = async (_path: string, body: unknown) => {
    sent.push(body);
    return { ok: false, error: 'overlay_missing:tower' };
  };
  const look = {
    id: 'night',
    name: 'Night',
    pageOverrides: { leaderboard: 'tower' },
    sceneOverrides: { leaderboard: 'tower', driverCard: 'strap', flagBanner: '' },
  };
  // Without a draft the stored look counts. "tower" is named twice but sent once, and the empty
  // override is dropped.
  expect(await packTheme(look as never, refuse, async () => null)).toEqual({
    ok: false,
    error: 'overlay_missing:tower',
  });
  // With a draft, its overrides replace those of the stored look.
  const draft = { ...look, pageOverrides: {}, sceneOverrides: { leaderboard: 'new-tower' } };
  await packTheme(look as never, refuse, async () => ({ ok: true, draft }));
  expect(sent).toMatchObject([
    { bundleName: 'Night', themeIds: ['night'], overlayIds: ['tower', 'strap'] },
    { overlayIds: ['new-tower'] },
  ]);
});
