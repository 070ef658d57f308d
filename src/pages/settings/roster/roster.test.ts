/*
 * Tests the rows of the exclusions, the reading of a league number, and the way of a settings copy
 * from its text to the service. The tests that apply a copy use small fake clients, which have
 * just the methods their copy needs. Each fake merges what it is sent into a local scene, and the
 * checks look at that scene afterwards.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneInLook } from '#common/domain/scene/sceneInLook.ts';
import { studioTheme, studioTower } from '#common/domain/scene/studioPlaces.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { OverlayHubClient } from '../../core/live/hubClient.ts';
import {
  type FieldCar,
  rosterExclusionByDriver,
  rosterExclusionByNumber,
  suggestedHides,
} from './exclusionRows.ts';
import { leagueIdOf } from './RosterSourcesSettings.tsx';
import { applyConfigFile, readConfigFile } from './readConfigFile.ts';

const car = (carNumber: string, custId: number, driverName: string, isSpectator = false): FieldCar => ({
  carNumber,
  custId,
  driverName,
  isSpectator,
  classId: 1,
  className: 'GT3',
});
/**
 * Kim and Lee share number 7, and Ray has no number, so he can only appear in the list by driver.
 */
const cars = [car('12', 1, 'Ann'), car('7', 2, 'Kim'), car('7', 3, 'Lee'), car('', 4, 'Ray')];

test('hidden cars can be shown again after they have left', () => {
  const results = [{ carNumber: '99', custId: 9, driverName: 'Gone' }];
  // 99 gets its name from the results, while 5 is known from the stored list alone and stays
  // without one. The order is by value, so 12 comes after 7.
  expect(rosterExclusionByNumber(cars, results, { drivers: ['99', '5'] })).toEqual([
    { num: '5', names: [], stored: true },
    { num: '7', names: ['Kim', 'Lee'], stored: false },
    { num: '12', names: ['Ann'], stored: false },
    { num: '99', names: ['Gone'], stored: true },
  ]);
  // Nothing names 10, so its ID stands in, and the hash sorts before the letters.
  expect(rosterExclusionByDriver(cars, results, { custIds: [9, 10] })).toEqual([
    { custId: 10, name: '#10', stored: true },
    { custId: 9, name: 'Gone', stored: true },
    { custId: 4, name: 'Ray', stored: false },
  ]);
});

test('nobody who races is suggested to be hidden', () => {
  // 12 is left out because Ann races with it, although somebody else only watches under that
  // number. 0 counts as a number, not as a blank.
  const field = [...cars, car('12', 5, 'Watches', true), car('0', 6, 'Camera', true)];
  expect(suggestedHides(field, { drivers: [] })).toEqual(['0']);
});

test.each([
  ['12.7', 12],
  ['#4711', 4711],
  ['-3', 0],
  ['', 0],
  ['x', 0],
])('"%s" is league %d', (text, id) => {
  expect(leagueIdOf(text)).toBe(id);
});

test('a copy of the settings arrives whole, and can set nothing else in this window', async () => {
  // More names than the 200 messages the fake service takes at once, so sending them without a
  // pause would lose some.
  const classNames = Object.fromEntries(Array.from({ length: 300 }, (_, id) => [id + 1, `Class ${id}`]));
  // The stored entries cover four cases: a mode that belongs in the scene, a layout text that is
  // kept, a text under a key that is no layout key, and a value that isn't text.
  const file = readConfigFile(
    JSON.stringify({
      _format: 'qor-tv-config-v7',
      settings: { classNames, sceneConfig: { overlayThemes: { leaderboard: 'qor-mono' } } },
      localStorage: {
        qorIncidentMode: 'live',
        'qor.dock.layout': '{}',
        'qor.session.token': 'x',
        'qor.dock.size': 3,
      },
    }),
  );
  if (typeof file === 'string') throw new Error(file);
  expect(file.layout).toEqual([['qor.dock.layout', '{}']]);
  // As the service does it: two hundred at once, then a hundred a second.
  let tokens = 200;
  const taken: number[] = [];
  const now = mergeSceneConfig(defaultSceneConfig, { overlayThemes: { 'driver-card': 'qor-mono' } });
  let restored = now;
  const client = {
    lastPayload: () => ({ sceneConfig: now }),
    setSceneConfig(patch: object) {
      restored = mergeSceneConfig(now, patch);
      return true;
    },
    setClassName(id: number) {
      // A message without a token is dropped, yet the answer is still true. The loss shows only in
      // the list of taken IDs.
      if (tokens >= 1) taken.push(id);
      tokens = Math.max(0, tokens - 1);
      return true;
    },
  } as unknown as OverlayHubClient;
  await applyConfigFile(file, client, async (ms) => {
    // No real time passes. A pause of 15 ms gives back 1.5 tokens, more than the one each message
    // costs, so the supply never runs out.
    tokens = Math.min(200, tokens + ms / 10);
  });
  expect(taken).toHaveLength(300);
  // The entry for driver-card was set before and isn't in the copy, so the patch has to take it
  // away and not just add the leaderboard.
  expect(restored.overlayThemes).toEqual({ leaderboard: 'qor-mono' });
  // Older copies have it beside the scene.
  expect(restored.incidentDetection.mode).toBe('live');
});

test('the places of a copy win over those that its look brings', async () => {
  const copied = { layout: { leaderboard: studioTower } };
  const file = readConfigFile(
    JSON.stringify({
      _format: 'qor-tv-config-v7',
      settings: { theme: { themeId: 'zeb' }, sceneConfig: copied },
    }),
  );
  if (typeof file === 'string') throw new Error(file);
  let scene = mergeSceneConfig(defaultSceneConfig, copied);
  // Stays the same object throughout, so lastPayload goes on giving the state from before the
  // theme was set. applyConfigFile has to work out by itself what the new look does to the scene.
  const before = { sceneConfig: scene, theme: { themeId: studioTheme } };
  const client = {
    lastPayload: () => before,
    setTheme(theme: ThemeState) {
      // Plays the service's part: a new look may bring its own places and move the leaderboard,
      // and the scene patch that follows has to put it back.
      scene = sceneInLook(scene, studioTheme, theme);
      return true;
    },
    setSceneConfig(patch: object) {
      scene = mergeSceneConfig(scene, patch);
      return true;
    },
  } as unknown as OverlayHubClient;
  await applyConfigFile(file, client, async () => {});
  expect(scene.layout.leaderboard).toMatchObject(studioTower);
});

// The first three lack the format mark. The fourth is cut off and can't be parsed, but the mark
// near its start gives it away. The last parses, yet has text where the default scene has a
// record.
test.each([
  ['{"settings":{}}', 'notExport'],
  ['[]', 'notExport'],
  ['{"_format":"other"}', 'notExport'],
  ['{\n  "_format": "qor-tv-config-v1",\n  "settings": {"theme', 'damaged'],
  ['{"_format":"qor-tv-config-v1","settings":{"sceneConfig":{"features":"on"}}}', 'damaged'],
])('%s can’t be taken for a copy of the settings: %s', (text, why) => {
  expect(readConfigFile(text)).toBe(why);
});
