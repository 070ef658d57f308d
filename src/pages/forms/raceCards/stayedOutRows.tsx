/*
 * Builds the form of the stayed-out board: when it comes up after a pit cycle, what it lists, and
 * how a cycle is noticed. The select for when stands for two stored fields, onClose and
 * stayedOutWhen. whenOf folds them into one value, and the select's set takes it apart again. The
 * timing rows and the pit cycle rows are also exported on their own; stayedOutRows joins them with
 * the rows of the board.
 */
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { stayedOut } from '#common/domain/scene/stayedOut.ts';
import { strategy } from '#common/domain/scene/strategy.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { NoThemeSettingsNote } from '../kit/NoThemeSettingsNote.tsx';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import { PitCycleStatus } from './PitCycleStatus.tsx';
import './raceCardTexts.ts';

const { pitCycle } = strategy.fields;

const cycle = sectionRows(
  pitCycle,
  (config) => config.strategy.pitCycle,
  (part, { setStrategy }) => setStrategy({ pitCycle: part }),
);
/**
 * Actions sit inside pitCycle, so a change is wrapped in both levels. They have a binding of their
 * own next to that of the cycle, which covers the fields one level up.
 */
const actions = sectionRows(
  pitCycle.fields.actions,
  (config) => config.strategy.pitCycle.actions,
  (part, { setStrategy }) => setStrategy({ pitCycle: { actions: part } }),
);
const board = sectionRows(
  stayedOut,
  (config) => config.stayedOut,
  (part, { setStayedOut }) => setStayedOut(part),
);

const MANUAL = 'manual';
type When = SceneConfig['strategy']['pitCycle']['actions']['stayedOutWhen'];

/**
 * The one reading of the timing that the rows below rely on. Testing stayedOutWhen directly would
 * show rows for a moment that is not in force.
 */
function whenOf({ strategy: { pitCycle: settings } }: SceneConfig): string {
  const { onClose, stayedOutWhen } = settings.actions;
  // onClose decides first. With 'none' the result is manual even if stayedOutWhen still says
  // restart; with 'stayedOut' or 'stayedOut+recap' the same setting gives restart.
  return onClose === 'none' ? MANUAL : stayedOutWhen;
}

/** When the list of a pit cycle comes up, and for how long. */
export function stayedOutTimingRows(read: () => SceneConfig): readonly FormRow[] {
  return [
    {
      kind: 'select',
      labelKey: 'control.ovf.so.when',
      get: whenOf,
      set(value, { setStrategy }) {
        // Leaves stayedOutWhen out of the write. The recap is given up, though: going from
        // 'stayedOut+recap' to manual and back ends at 'stayedOut'.
        if (value === MANUAL) return setStrategy({ pitCycle: { actions: { onClose: 'none' } } });
        // What else the end of a cycle brings up stays as it is.
        const wasManual = whenOf(read()) === MANUAL;
        // onClose is written only on the way out of manual, where 'none' would otherwise keep the
        // choice without effect. Going from restart to lapsAfterRestart sends stayedOutWhen alone,
        // so 'stayedOut+recap' survives; spreading false adds nothing.
        return setStrategy({
          pitCycle: {
            actions: { stayedOutWhen: value as When, ...(wasManual && { onClose: 'stayedOut' }) },
          },
        });
      },
      options: [MANUAL, ...pitCycle.fields.actions.fields.stayedOutWhen.words].map((value) => ({
        value,
        labelKey: `control.ovf.so.when.${value}`,
      })),
    },
    actions.stepper('stayedOutAfterLaps', 'control.ovf.so.afterLaps', {
      show: (config) => whenOf(config) === 'lapsAfterRestart',
    }),
    {
      kind: 'note',
      textKey: 'control.ovf.so.when.greenNote',
      show: (config) => ['restart', 'lapsAfterRestart'].includes(whenOf(config)),
    },
    {
      kind: 'check',
      labelKey: 'control.ovf.so.withRecap',
      // The checkbox is not a field of its own but one of the values of onClose, so ticking it
      // swaps 'stayedOut' for 'stayedOut+recap' and unticking swaps it back.
      get: (config) => config.strategy.pitCycle.actions.onClose === 'stayedOut+recap',
      set: (on, { setStrategy }) =>
        setStrategy({ pitCycle: { actions: { onClose: on ? 'stayedOut+recap' : 'stayedOut' } } }),
      // Must be hidden while manual: either position writes an onClose other than 'none' and would
      // thereby switch the timing back on.
      show: (config) => whenOf(config) !== MANUAL,
    },
    actions.stepper('stayedOutHoldSec', 'control.ovf.so.hold', { unit: 's' }),
  ];
}

/** How the program notices that the field makes its stops. */
export const pitCycleRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.strategy.cycle.head' },
  cycle.stepper('thresholdPct', 'control.strategy.cycle.threshold', { unit: '%', step: 5 }),
  cycle.stepper('windowLaps', 'control.strategy.cycle.window'),
  cycle.stepper('closeAfterLaps', 'control.strategy.cycle.closeAfter'),
  cycle.select('eligible', 'control.strategy.cycle.eligible', 'control.strategy.cycle.eligible.'),
  cycle.stepper('topN', 'control.strategy.cycle.topN', {
    // The count of cars matters only when eligibility is limited to the top of the field.
    show: (config) => config.strategy.pitCycle.eligible === 'topN',
  }),
  actions.stepper('armAfterLap', 'control.strategy.cycle.armAfter'),
  actions.select('onOpen', 'control.strategy.cycle.onOpen', 'control.strategy.cycle.onOpen.', {
    // Depends on the theme instead of the settings, so the config is ignored.
    show: (_, { themeId }) => isPylonFamilyTheme(themeId),
  }),
  { kind: 'note', textKey: 'control.strategy.cycle.note' },
];

const showsStops = (config: SceneConfig) => config.stayedOut.content === 'stops';
/** Their list may stand under the tower, whatever the graphic itself shows. */
const tellsStops = (config: SceneConfig) =>
  showsStops(config) || config.ovalPylon.dock.items.includes('pitStops');

/**
 * Rows about stops ask tellsStops, which is wider than showsStops: with another content but
 * pitStops among the dock items, the metric, title and row count can still be set, while the note
 * on the stops content stays away.
 */
export const stayedOutRows = (read: () => SceneConfig): readonly FormRow[] => [
  { kind: 'head', textKey: 'control.ovf.so.timing.head' },
  ...stayedOutTimingRows(read),
  { kind: 'own', Content: PitCycleStatus },
  { kind: 'head', textKey: 'control.ovf.so.board.head' },
  board.select('content', 'control.ovf.so.content', 'control.ovf.so.content.'),
  { kind: 'note', textKey: 'control.ovf.so.stops.note', show: showsStops },
  board.select('stopsMetric', 'control.ovf.so.metric', 'control.ovf.so.metric.', { show: tellsStops }),
  board.check('greenOnly', 'control.ovf.so.greenOnly', { show: tellsStops }),
  board.text('title', 'control.ovf.so.title', {
    placeholderKey: 'control.ovf.so.titlePlaceholder',
    show: tellsStops,
  }),
  board.stepper('maxRows', 'control.ovf.so.rows', { show: tellsStops }),
  { kind: 'note', textKey: 'control.ovf.so.dock.note' },
  { kind: 'own', Content: () => <StudioApplyRow section="stayed-out" /> },
  { kind: 'own', Content: NoThemeSettingsNote },
  ...pitCycleRows,
];
