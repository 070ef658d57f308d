import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { billboardMark, partnerMarks } from './partnerMarks.ts';

test('partners show their marks in the order asked for; a billboard needs a logo', () => {
  const partner = (id: string, logo: string) => ({ id, name: id, logo, knockout: true });
  const partners = [partner('a', '/a.png'), partner('b', '')];
  expect(partnerMarks(['b', 'x', 'a'], partners).map((mark) => mark.partnerId)).toEqual(['b', 'a']);
  const card = (partnerId: string | null, enabled = true) => {
    const { venue } = defaultSceneConfig.raceInfo;
    return { venue: { ...venue, billboard: { ...venue.billboard, enabled, partnerId } } };
  };
  expect(billboardMark(card('a'), partners)).toMatchObject({ logo: '/a.png', scale: 1, caption: '' });
  expect([card('b'), card(null), card('a', false)].map((one) => billboardMark(one, partners))).toEqual([
    null,
    null,
    null,
  ]);
});
