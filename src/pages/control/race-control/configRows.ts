// What the operator sets for automatic race control, a table a block.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SceneSetters } from '../../core/scene/sceneSetters.ts';
import type { SceneSetting } from '../../forms/kit/rows.ts';

/**
 * `configSummary` switches over these ids without a default, so a new block needs a case there,
 * too. A group without `headKey` simply follows with its rows.
 */
export interface ConfigBlockDef {
  readonly id:
    | 'caution'
    | 'pits'
    | 'waveby'
    | 'penalties'
    | 'jumpStart'
    | 'scheduler'
    | 'restart'
    | 'stewardMessages';
  /** A heading before each further group. */
  readonly groups: readonly { readonly headKey?: string; readonly rows: readonly SceneSetting[] }[];
}

/** `path` leads through `autoRaceControl.config`, and to the words: "caution.minLap". */
function value<V>(path: string) {
  // The one path serves label, reading and writing. `V` is only asserted, so the compiler can't
  // catch a misspelt path: a missing last part reads as undefined, a missing one before it throws.
  return {
    labelKey: `control.arc.cfg.${path}`,
    // Goes one level deeper with each part: "scheduler.stageCautions.laps" reads `scheduler`, in
    // it `stageCautions`, in that `laps`.
    get: (config: SceneConfig) =>
      path
        .split('.')
        .reduce<unknown>(
          (at, key) => (at as Record<string, unknown>)[key],
          config.autoRaceControl.config,
        ) as V,
    set: (next: V, { setAutoRaceControl }: SceneSetters) => {
      // Built from the inside out: "caution.minLap" with 3 becomes { minLap: 3 }, then { caution:
      // { minLap: 3 } }. The neighbours of the value aren't in it, so the setter has to merge in
      // depth, not replace.
      const config = path.split('.').reduceRight<unknown>((inner, key) => ({ [key]: inner }), next);
      setAutoRaceControl({ config: config as object });
    },
  };
}
const check = (path: string): SceneSetting => ({ kind: 'check', ...value<boolean>(path) });
/**
 * 0 is the usual minimum because it has a meaning of its own in many places: a penalty tier at 0
 * is left out of the summary, `defaultPacelaps` at 0 sends no pace laps, and `openAfterSec` at 0
 * makes the pit lane due to open at once. A minimum of 1 is passed where 0 isn't to be offered.
 * Without a unit the property is absent, not undefined.
 */
const count = (path: string, min = 0, unit?: string): SceneSetting => ({
  kind: 'stepper',
  ...value<number>(path),
  min,
  max: 9999,
  ...(unit && { unit }),
});
const text = (path: string): SceneSetting => ({ kind: 'text', ...value<string>(path), max: 100 });
/**
 * The words hang on the option alone, not on the path: the same option in two selects would share
 * one label.
 */
const select = (path: string, options: readonly string[]): SceneSetting => ({
  kind: 'select',
  ...value<string>(path),
  options: options.map((option) => ({ value: option, labelKey: `control.arc.opt.${option}` })),
});

/**
 * The config holds numbers but the row edits text, so this pair is wrapped below instead of being
 * spread into the row as the others are.
 */
const laps = value<readonly number[]>('scheduler.stageCautions.laps');
/** "10, 20, 30". */
const stageLaps: SceneSetting = {
  kind: 'text',
  max: 200,
  labelKey: laps.labelKey,
  // An empty list gives an empty field, and an empty field is read back as an empty list.
  get: (config) => laps.get(config).join(', '),
  // Each run of digits counts as a lap, whatever stands between: "10; 20 / 0" gives [10, 20], as
  // lap 0 is dropped. The same goes for signs and points: "2.5" gives 2 and 5. Order and
  // duplicates stay as typed. Without any digit `match` returns null, hence the fallback to an
  // empty list.
  set: (typed, setters) =>
    laps.set(
      (typed.match(/\d+/g) ?? []).map(Number).filter((lap) => lap > 0),
      setters,
    ),
};

/**
 * Blocks, groups and rows are listed in the order given here. The scheduler's heading keys are
 * also what `configSummary` names the active kinds by, so both change together. Of the restart
 * modes, "inherit" makes `cautionSteps` send no restart command at all.
 */
export const configBlocks: readonly ConfigBlockDef[] = [
  {
    id: 'caution',
    groups: [
      {
        rows: [
          check('caution.enabled'),
          count('caution.minCarsInvolved', 1),
          count('caution.severityPoints'),
          count('caution.clusterWindowSec', 0, 's'),
          check('caution.stoppedOnTrack'),
          count('caution.cooldownSec', 0, 's'),
          count('caution.minLap'),
          count('caution.noCautionFinalLaps'),
          count('caution.maxPerRace'),
          text('caution.message'),
        ],
      },
    ],
  },
  {
    id: 'pits',
    groups: [
      { rows: [check('pits.enabled'), check('pits.closeOnCaution'), count('pits.openAfterSec', 0, 's')] },
    ],
  },
  {
    id: 'waveby',
    groups: [
      {
        rows: [
          check('waveby.enabled'),
          count('waveby.minLapsDown', 1),
          count('waveby.maxPerCaution', 1),
          check('waveby.perClass'),
        ],
      },
    ],
  },
  {
    id: 'penalties',
    groups: [
      {
        rows: [
          check('penalties.enabled'),
          count('penalties.warnPoints'),
          count('penalties.driveThroughPoints'),
          count('penalties.dqPoints'),
          count('penalties.windowSec', 0, 's'),
        ],
      },
    ],
  },
  {
    id: 'jumpStart',
    groups: [
      {
        rows: [
          check('jumpStart.enabled'),
          count('jumpStart.positionsGained', 1),
          select('jumpStart.penalty', ['eol', 'driveThrough', 'stopGo']),
        ],
      },
    ],
  },
  {
    id: 'scheduler',
    groups: [
      {
        headKey: 'control.arc.cfg.scheduler.stageCautions',
        rows: [
          check('scheduler.stageCautions.enabled'),
          stageLaps,
          count('scheduler.stageCautions.everyNLaps'),
          count('scheduler.stageCautions.pacelaps'),
          text('scheduler.stageCautions.message'),
        ],
      },
      {
        headKey: 'control.arc.cfg.scheduler.timedCautions',
        rows: [
          check('scheduler.timedCautions.enabled'),
          count('scheduler.timedCautions.intervalMin', 1, 'min'),
          count('scheduler.timedCautions.jitterSec', 0, 's'),
          count('scheduler.timedCautions.lapsToGoCutoff'),
          count('scheduler.timedCautions.maxPerRace'),
          text('scheduler.timedCautions.message'),
        ],
      },
      {
        headKey: 'control.arc.cfg.scheduler.randomCautions',
        rows: [
          check('scheduler.randomCautions.enabled'),
          count('scheduler.randomCautions.count', 1),
          count('scheduler.randomCautions.windowStartLap'),
          count('scheduler.randomCautions.windowEndLap'),
          count('scheduler.randomCautions.minGapSec', 0, 's'),
          count('scheduler.randomCautions.avoidFinalLaps'),
          count('scheduler.randomCautions.avoidFinalSec', 0, 's'),
          text('scheduler.randomCautions.message'),
        ],
      },
    ],
  },
  {
    id: 'restart',
    groups: [
      {
        rows: [
          select('restart.mode', ['inherit', 'single', 'double']),
          check('restart.classSeparation'),
          count('restart.defaultPacelaps'),
          count('restart.lineupAfterPaceLaps'),
          check('restart.holdOnOneToGo'),
        ],
      },
    ],
  },
  {
    id: 'stewardMessages',
    groups: [
      {
        rows: [
          count('stewardMessages.urgentVetoSec', 0, 's'),
          count('stewardMessages.infoVetoSec', 0, 's'),
          count('stewardMessages.dwellSec', 0, 's'),
        ],
      },
    ],
  },
];
