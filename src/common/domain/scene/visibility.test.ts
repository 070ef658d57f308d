import { describe, expect, it, test } from 'vitest';
import { keepLatestFullPicture } from './fullPicture.ts';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from './sceneConfig.ts';
import { clearStaleSourcePicks } from './sourcePicks.ts';
import { type LivePicture, notOnAirReason } from './visibility.ts';

const shown = mergeSceneConfig(defaultSceneConfig, { features: { telemetry: true } });
const replay = { reason: 'replay' };
const heldResults = {
  features: { results: true },
  overlayCues: { results: { mode: 'hold', nonce: 1, session: '9:2' } },
} as const;
const whileResults = { autoHideRules: [{ enabled: true, when: 'results', hide: ['telemetry'] }] };

describe('why an overlay is not on air', () => {
  it.each<[ScenePatch, LivePicture, unknown]>([
    [{}, {}, null],
    [{ overlaysHidden: true, features: null }, {}, { reason: 'kill' }],
    [{ features: { telemetry: false } }, {}, { reason: 'off' }],
    [{ layout: { telemetry: { hidden: true } } }, {}, { reason: 'hidden' }],
    [
      { features: { ticker: true }, autoHideRules: [{ enabled: true, when: 'ticker', hide: ['telemetry'] }] },
      {},
      { reason: 'autoHide', by: 'ticker' },
    ],
    [{ autoHideRules: [{ enabled: true, when: 'ticker', hide: ['telemetry'] }] }, {}, null],
    [{ features: { results: true }, ...whileResults }, {}, null],
    [
      { features: { results: true }, ...whileResults },
      { raceOver: true },
      { reason: 'autoHide', by: 'results' },
    ],
    [{ features: { grid: true }, grid: { active: true } }, {}, { reason: 'takeover', by: 'grid' }],
    [{ features: { grid: true }, grid: { active: true }, takeoverKeepUp: ['telemetry'] }, {}, null],
    [{ features: { grid: true, results: true } }, {}, null],
    [{ features: { results: true } }, { raceOver: true }, { reason: 'takeover', by: 'results' }],
    [heldResults, { session: '9:2' }, { reason: 'takeover', by: 'results' }],
    [heldResults, { session: '9:3' }, null],
    [
      { cameraRules: { telemetry: { mode: 'only', match: ['Cockpit'] } } },
      { cameraGroup: 'TV1' },
      { reason: 'camera', camera: 'TV1' },
    ],
    [
      { cameraRules: { telemetry: { mode: 'only', match: ['Cockpit'] } } },
      { cameraGroup: 'cockpit 2' },
      null,
    ],
    [{ cameraRules: { telemetry: { mode: 'only', match: ['Cockpit'] } } }, {}, null],
    [
      { cameraRules: { telemetry: { mode: 'hide', match: ['tv'] } } },
      { cameraGroup: 'TV1' },
      { reason: 'camera', camera: 'TV1' },
    ],
    [{}, { replay: true }, replay],
  ])('%j with %j', (patch, live, reason) => {
    expect(notOnAirReason(mergeSceneConfig(shown, patch), 'telemetry', live)).toEqual(reason);
  });

  it('lets an overlay be when its own camera rule is switched off', () => {
    const config = mergeSceneConfig(defaultSceneConfig, { features: { 'hot-lap-cards': true } });
    expect(notOnAirReason(config, 'hot-lap-cards', { cameraGroup: 'TV1' })).toMatchObject({
      reason: 'camera',
    });
    const free = mergeSceneConfig(config, { cameraRules: { 'hot-lap-cards': { mode: 'off' } } });
    expect(notOnAirReason(free, 'hot-lap-cards', { cameraGroup: 'TV1' })).toBeNull();
  });
});

describe('the picked session of a board', () => {
  const pick = { subSessionId: 9, sessionNum: 1 };
  const off = mergeSceneConfig(defaultSceneConfig, { results: { sourcePick: pick } });

  it.each<[string, ScenePatch, unknown]>([
    ['goes when the board comes up again', { features: { results: true } }, null],
    ['stays when it is picked anew', { features: { results: true }, results: { sourcePick: pick } }, pick],
    ['stays while the board is off', { features: { podium: true } }, pick],
  ])('%s', (_, patch, expected) => {
    const merged = clearStaleSourcePicks(off, mergeSceneConfig(off, patch), patch);
    expect(merged.results.sourcePick).toEqual(expected);
  });
});

test('of grid and results, the one that was called up last has the picture', () => {
  const cue = (nonce: number) => ({
    features: { results: true },
    overlayCues: { results: { mode: 'hold' as const, nonce } },
  });
  const step = (before: SceneConfig, patch: ScenePatch) =>
    keepLatestFullPicture(before, mergeSceneConfig(before, patch));
  const shownOf = ({ grid, overlayCues }: SceneConfig) => [grid.active, overlayCues.results !== undefined];
  const results = step(defaultSceneConfig, cue(1));
  const grid = step(results, { grid: { active: true } });
  expect(
    [results, grid, step(grid, { features: { telemetry: true } }), step(grid, cue(2))].map(shownOf),
  ).toEqual([
    [false, true],
    [true, false],
    [true, false],
    [false, true],
  ]);
});
