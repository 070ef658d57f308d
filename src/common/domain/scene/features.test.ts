/*
 * Checks which sections have to change along with an overlay switch, and that a tower class view
 * survives being written as a patch and read back. Both tables work on merged configurations, so
 * the patches are tried against complete settings.
 */
import { expect, it } from 'vitest';
import { featureSideEffects } from './features.ts';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { defaultSceneConfig } from './sceneConfig.ts';
import { type TowerClassView, towerClassView, towerClassViewPatch } from './towerClassView.ts';

/**
 * The card has to be up already for its end to be seen: switching it off while inactive gives an
 * empty patch.
 */
const infoUp = mergeSceneConfig(defaultSceneConfig, { raceInfo: { active: true } });
const racing = { preRaceSession: null, gridReady: false };
const linedUp = { preRaceSession: '9:2', gridReady: true };

it.each([
  [
    'starts the info card before the race',
    defaultSceneConfig,
    { 'race-info': true },
    linedUp,
    { raceInfo: { active: true, autoFiredFor: '9:2' } },
  ],
  [
    'leaves the info card for its moment during the race',
    defaultSceneConfig,
    { 'race-info': true },
    racing,
    {},
  ],
  ['ends the info card', infoUp, { 'race-info': false }, linedUp, { raceInfo: { active: false } }],
  ['starts the grid', defaultSceneConfig, { grid: true }, linedUp, { grid: { active: true } }],
  [
    'starts no grid that nobody knows',
    defaultSceneConfig,
    { grid: true },
    racing,
    { grid: { active: false } },
  ],
  ['shows the sponsors', defaultSceneConfig, { sponsors: true }, racing, { sponsors: { enabled: true } }],
  ['touches nothing else', infoUp, { ticker: true }, linedUp, {}],
])('switching overlays %s', (_, config, changed, moment, patch) => {
  // The whole patch is compared, so a change to an unrelated section fails the case as well.
  expect(featureSideEffects(config, changed, moment)).toEqual(patch);
});

it.each<TowerClassView>([
  { kind: 'class', classId: 0 },
  { kind: 'top3' },
  { kind: 'followed' },
  { kind: 'all' },
])('the tower shows the class view that was chosen: %j', (view) => {
  // Starts with both cycling and a single class set, so each view's patch has to clear what would
  // contradict it.
  const paged = mergeSceneConfig(defaultSceneConfig, { leaderboard: { cycleBottom: true, classOnly: 5 } });
  const { leaderboard } = mergeSceneConfig(paged, { leaderboard: towerClassViewPatch(view) });
  expect(towerClassView(leaderboard)).toEqual(view);
  expect(leaderboard.cycleBottom).toBe(view.kind === 'all');
});
