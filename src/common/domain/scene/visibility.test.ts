/*
 * Pins down three rules of the scene: why an overlay is off air, when a board's picked session is
 * dropped, and which full-picture graphic wins. Patches go through `mergeSceneConfig` first, and
 * the function under test then gets the merged configuration. The last two groups also hand over
 * the configuration from before the merge, because their rules depend on what a patch changed.
 */
import { describe, expect, it } from 'vitest';
import { keepLatestFullPicture } from './fullPicture.ts';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from './sceneConfig.ts';
import { clearStaleSourcePicks } from './sourcePicks.ts';
import { type LivePicture, notOnAirReason } from './visibility.ts';

/**
 * Telemetry is switched on here, so an empty patch yields null and each row adds only what should
 * take it off.
 */
const shown = mergeSceneConfig(defaultSceneConfig, { features: { telemetry: true } });
const replay = { reason: 'replay' };
/**
 * The hold belongs to session "9:2": live session "9:2" makes the results count as up before the
 * finish, "9:3" doesn't.
 */
const heldResults = {
  features: { results: true },
  overlayCues: { results: { mode: 'hold', nonce: 1, session: '9:2' } },
} as const;
/**
 * A switched-on `when` isn't enough. The results must also be up, through the end of the race or a
 * held cue, before telemetry gives way.
 */
const whileResults = { autoHideRules: [{ enabled: true, when: 'results', hide: ['telemetry'] }] };

describe('why an overlay is not on air', () => {
  // Each row is patch, live picture, expected reason. The kill switch is tested before the
  // features, so it wins even with `features: null`. Camera words match parts of names in either
  // case: "Cockpit" fits "cockpit 2", "tv" fits "TV1". Without a camera group no camera rule
  // applies.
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
    [{}, { covered: { telemetry: 'grid' } }, { reason: 'takeover', by: 'grid' }],
    [{ features: { grid: true }, grid: { active: true } }, { covered: { ticker: 'grid' } }, null],
    [{ ...heldResults, ...whileResults }, { session: '9:2' }, { reason: 'autoHide', by: 'results' }],
    [{ ...heldResults, ...whileResults }, { session: '9:3' }, null],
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
    [{}, { sources: ['leaderboard'] }, { reason: 'noSource' }],
    [{}, { sources: ['leaderboard', 'telemetry'] }, null],
  ])('%j with %j', (patch, live, reason) => {
    expect(notOnAirReason(mergeSceneConfig(shown, patch), 'telemetry', live)).toEqual(reason);
  });

  it('lets an overlay be when its own camera rule is switched off', () => {
    // No camera rule is set here, yet TV1 hides this overlay.
    const config = mergeSceneConfig(defaultSceneConfig, { features: { 'hot-lap-cards': true } });
    expect(notOnAirReason(config, 'hot-lap-cards', { cameraGroup: 'TV1' })).toMatchObject({
      reason: 'camera',
    });
    // Leaving the rule out would keep the overlay hidden, so "off" has to be stored explicitly.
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
    // The raw patch is passed too: picking the same session anew leaves equal values before and
    // after, and only the patch shows that it was picked.
    const merged = clearStaleSourcePicks(off, mergeSceneConfig(off, patch), patch);
    expect(merged.results.sourcePick).toEqual(expected);
  });
});

describe('of grid, results and podium, the one that was called up last has the picture', () => {
  const cue = (key: 'results' | 'podium', nonce: number, mode: 'hold' | 'show' = 'hold') => ({
    features: { [key]: true },
    overlayCues: { [key]: { mode, nonce } },
  });
  const grid = { grid: { active: true } };
  // Each result becomes the next step's `before`, so the order of the patches is the order of the
  // calls.
  const step = (before: SceneConfig, patch: ScenePatch) =>
    keepLatestFullPicture(before, mergeSceneConfig(before, patch));

  // A "show" leaves an earlier hold in place, so podium held, then results shown, keeps both cues.
  // A later "hold" drops an earlier "show".
  it.each<[string, ScenePatch[], string[]]>([
    ['the results over the grid', [grid, cue('results', 1)], ['results']],
    ['the grid over both', [cue('results', 1), cue('podium', 1), grid], ['grid']],
    ['the grid until another is called up', [grid, { features: { telemetry: true } }], ['grid']],
    ['two windows at once', [grid, cue('results', 1), cue('podium', 1)], ['podium']],
    [
      'a single showing over a hold, which comes back',
      [cue('podium', 1), cue('results', 1, 'show')],
      ['results', 'podium'],
    ],
    ['a hold over a single showing', [cue('podium', 1, 'show'), cue('results', 1)], ['results']],
  ])('%s', (_, patches, expected) => {
    const { grid, overlayCues } = patches.reduce(step, defaultSceneConfig);
    // Both sides are sorted, since only what remains matters, not its order.
    expect([...(grid.active ? ['grid'] : []), ...Object.keys(overlayCues)].sort()).toEqual(expected.sort());
  });

  it('a board that was held under the grid waits for no finish; one that was shown for a moment still does', () => {
    const patches = [cue('results', 1), cue('podium', 1, 'show'), grid];
    const { features } = patches.reduce<SceneConfig>(step, defaultSceneConfig);
    // Both patches switched their board on, so the false for results comes from the grid taking
    // over its hold.
    expect(features).toMatchObject({ results: false, podium: true });
  });
});
