// Starting grid, results and podium each fill the picture: the one that was called up last has it.
import equal from 'fast-deep-equal';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import type { SceneConfig, ScenePatch } from './sceneConfig.ts';

const boards = ['results', 'podium'] as const;

/**
 * Ends what another one has been called up over. Told here, where all calls come together: two windows may call up theirs at
 * once, and neither knows of the other's.
 */
export function keepLatestFullPicture(previous: SceneConfig, next: SceneConfig): SceneConfig {
  if (next.grid.active && !previous.grid.active) {
    const { results, podium, ...overlayCues } = next.overlayCues;
    // Left switched on, they would come up by themselves at the end of the race.
    const held = boards.filter((key) => next.overlayCues[key]?.mode === 'hold');
    return {
      ...next,
      features: { ...next.features, ...Object.fromEntries(held.map((key) => [key, false])) },
      overlayCues,
      results: { ...next.results, sourcePick: null, sessionLatch: null },
      podium: { ...next.podium, sourcePick: null },
    };
  }
  const called = boards.find((key) => {
    const cue = next.overlayCues[key];
    return cue && !equal(cue, previous.overlayCues[key]);
  });
  if (!called) return next;
  const other = called === 'results' ? 'podium' : 'results';
  const { [called]: cue, [other]: ended, ...others } = next.overlayCues;
  // A hold outlasts the other's single showing.
  const isKept = cue?.mode === 'show' && ended?.mode === 'hold';
  return {
    ...next,
    ...(ended && !isKept && { overlayCues: { ...others, [called]: cue } }),
    ...(next.grid.active && { grid: { ...next.grid, active: false } }),
  };
}

/** The configuration as the service will have it, but for what it refuses: for desks that show their changes at once. */
export function withChange(config: SceneConfig, patch: ScenePatch): SceneConfig {
  return keepLatestFullPicture(config, mergeSceneConfig(config, patch));
}
