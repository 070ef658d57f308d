/*
 * Walks one configuration down the ladder of sponsors. Each call changes the driver or one part of
 * the context, so that a different rung is the first to answer.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { type DriverSponsorContext, driverSponsor } from './driverSponsor.ts';

test('the first rung that says something decides on the sponsor, also when it says nobody', () => {
  const config = mergeSceneConfig(defaultSceneConfig, {
    partners: [
      { id: 'a', name: 'A', logo: 'data:,' },
      { id: 'b', name: 'B', logo: 'data:,' },
    ],
    sponsors: { images: ['/x.png'] },
    driverSponsors: {
      byDriver: { 1: ['a'], 2: ['gone'] },
      byChampionship: { cup: { default: null, drivers: { 1: ['b'], 3: [] } } },
      event: { sessionKey: '9:1', default: ['a'], drivers: {} },
    },
  });
  // The session differs from the event's "9:1", so the event's rungs stay silent until a case
  // changes the key.
  const context: DriverSponsorContext = {
    config,
    championshipId: 'cup',
    sessionKey: '9:2',
    profile: { sponsor: ' S ' },
  };
  const rung = (custId: number, changes: Partial<DriverSponsorContext> = {}) =>
    driverSponsor(custId, { ...context, ...changes })?.rung;
  expect(rung(1)).toBe('champDriver');
  expect(rung(1, { championshipId: null })).toBe('byDriver');
  expect(rung(1, { sessionKey: '9:1' })).toBe('eventDefault');
  // "gone" is no partner's id, so that rung is passed over and the trimmed profile text answers.
  expect(rung(2)).toBe('profileText');
  expect(rung(2, { profile: null })).toBe('broadcast');
  // The empty list in the cup ends the search, though profile text and broadcast images are there.
  expect(driverSponsor(3, context)).toBeNull();
  expect(driverSponsor(0, context)).toBeNull();
});
