// What the operator sets for the automatic director, a table a block.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SceneSetters } from '../../core/scene/sceneSetters.ts';
import type { SceneSetting } from '../../forms/kit/rows.ts';

/** `path` leads through `autoDirector`, and its end to the words. */
function value<V>(path: string) {
  // For "config.weights.leader" the label key ends in "weights.leader", while get and set still
  // walk the full path.
  return {
    labelKey: `control.ad.set.${path.replace(/^config\./, '')}`,
    // Goes down one key at a time from autoDirector. Each key before the last has to lead to an
    // object, or reading throws. The cast is unchecked, so the caller's type has to fit the path.
    get: (config: SceneConfig) =>
      path
        .split('.')
        .reduce<unknown>((at, key) => (at as Record<string, unknown>)[key], config.autoDirector) as V,
    set: (next: V, { setAutoDirector }: SceneSetters) => {
      // Builds the patch from the inside out: "config.weights.leader" with 2 becomes config around
      // weights around leader 2. It names one value, so the neighbours are not written.
      setAutoDirector(
        path.split('.').reduceRight<unknown>((inner, key) => ({ [key]: inner }), next) as object,
      );
    },
  };
}
const check = (path: string): SceneSetting => ({ kind: 'check', ...value<boolean>(path) });
/**
 * Decimals decide the step as well: with 0 it moves by whole seconds, with 1 by tenths, as for the
 * battle gaps that end at 5 seconds.
 */
const seconds = (path: string, max = 120, decimals = 0): SceneSetting => ({
  kind: 'stepper',
  ...value<number>(path),
  min: 0,
  max,
  unit: 's',
  ...{ decimals, step: decimals ? 0.1 : 1 },
});
/**
 * Steps by 0.1 but keeps two decimals, so that a value such as the 0.25 or 0.12 of a preset can be
 * shown.
 */
const factor = (path: string, max = 5): SceneSetting => ({
  kind: 'stepper',
  ...value<number>(path),
  min: 0,
  max,
  decimals: 2,
  step: 0.1,
});
const place = (path: string): SceneSetting => ({ kind: 'stepper', ...value<number>(path), min: 0, max: 64 });

/**
 * The order here is the order of blocks and rows. Every path has to exist in autoDirector, because
 * its reader and its label both come from it.
 */
export const directorBlocks: readonly { readonly id: string; readonly rows: readonly SceneSetting[] }[] = [
  {
    id: 'pace',
    rows: [
      seconds('config.dwellSec'),
      seconds('config.minOnAirSec'),
      seconds('config.maxHoldSec'),
      factor('config.cautionDwellMult'),
      seconds('config.releaseColdSec'),
      factor('config.stickyMargin', 1),
      factor('config.varietyPenalty', 1),
      seconds('config.varietyWindowSec'),
    ],
  },
  {
    id: 'stories',
    rows: [
      factor('config.weights.leader'),
      factor('config.weights.classLeader'),
      factor('config.weights.frontRunning'),
      place('config.frontRunningTo'),
      factor('config.weights.battle'),
      seconds('config.battleCloseSec', 5, 1),
      seconds('config.battleTriggerSec', 5, 1),
      factor('config.battlePositionBias', 1),
      factor('config.weights.incident'),
      check('config.followPit'),
      factor('config.weights.pit'),
      check('config.lateRace.enabled'),
      factor('config.lateRace.multiplier'),
      place('config.lateRace.fromLapsRemaining'),
    ],
  },
  {
    id: 'moments',
    rows: [
      check('config.overtakeTrigger'),
      check('followFastestLap'),
      check('useIncidentCam'),
      check('config.followRadio'),
      check('config.engineSessions.race'),
      check('config.engineSessions.qualifying'),
      check('config.engineSessions.practice'),
      check('config.suppressBattlesInQualifying'),
    ],
  },
];
