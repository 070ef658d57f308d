/*
 * Stages patches for stings and for the show on top of the default settings, then checks which
 * lines `stagedChanges` makes of them.
 */
import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { stagePatch } from '../../look/staged.ts';
import { stagedChanges } from './stagedChanges.ts';

const t = (key: string, vars = {}) =>
  [key.replace(/^control\.publish\.look\.change\./, ''), ...Object.values(vars)].join(' ');

test('what waits beside a look is said once for each kind of sting and each graphic', () => {
  const config = defaultSceneConfig;
  // `holdMs` matches none of the narrower areas and falls to `band`. It comes last because lines
  // follow the order of the areas, not of staging.
  let staged = stagePatch(config, {}, 'sting', { stings: { holdMs: 1500, replayTakeover: 'tunnel' } });
  staged = stagePatch(config, staged, 'sting', { flagStings: { enabled: true } });
  // This patch and the next both come from `grid`, so they share one line.
  staged = stagePatch(config, staged, 'raceDay', { grid: { style: 'lanes' } }, 'grid');
  staged = stagePatch(config, staged, 'raceDay', { results: { style: 'cards' } }, 'grid');
  staged = stagePatch(config, staged, 'raceDay', { overlayThemes: { relative: 'kelp' } }, 'relative');
  expect(stagedChanges(staged, t).map(({ id, group }) => [id, group])).toEqual([
    ['sting:replay', 'stings'],
    ['sting:flags', 'stings'],
    ['sting:band', 'stings'],
    ['raceDay:settings:grid', 'graphic:grid'],
    ['raceDay:look:relative', 'graphic:relative'],
  ]);
});
