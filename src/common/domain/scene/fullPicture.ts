// Starting grid, results and podium each fill the picture: the one that was called up last has it.
import type { SceneConfig } from './sceneConfig.ts';

const boards = ['results', 'podium'] as const;

/** Ends the grid when a board is called up over it, and the boards that were called up when the grid comes. */
export function keepLatestFullPicture(previous: SceneConfig, next: SceneConfig): SceneConfig {
  if (!next.grid.active) return next;
  if (!previous.grid.active) {
    const { results, podium, ...overlayCues } = next.overlayCues;
    return {
      ...next,
      overlayCues,
      results: { ...next.results, sourcePick: null, sessionLatch: null },
      podium: { ...next.podium, sourcePick: null },
    };
  }
  const isCalled = boards.some((key) => {
    const cue = next.overlayCues[key];
    return cue && cue.nonce !== previous.overlayCues[key]?.nonce;
  });
  return isCalled ? { ...next, grid: { ...next.grid, active: false } } : next;
}
