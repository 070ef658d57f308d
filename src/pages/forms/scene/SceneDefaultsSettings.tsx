/*
 * Builds the settings that hold for the whole scene, from update mode and units to transitions,
 * battles and labels. Values that stand alone in the config get rows by hand with their own
 * setter; the transition and the battles are sections, so `sectionRows` ties their fields to one
 * setter each. Choices come mostly from the words of the scalar definitions, and a text key is
 * made from each word, so a new word there also needs a text.
 */
import { scalars } from '#common/domain/scene/scalars.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { FormRows } from '../kit/FormRows.tsx';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import './sceneFormTexts.ts';

/** What holds for all graphics until one of them says otherwise. */
export function SceneDefaultsSettings() {
  // The rows are declared further down. That works because they are read on rendering, when the
  // module has already run.
  return <FormRows overlayKey="" rows={sceneDefaultRows} />;
}

const transition = sectionRows(
  scalars.defaultTransition,
  (config) => config.defaultTransition,
  (part, { setDefaultTransition }) => setDefaultTransition(part),
);
const battles = sectionRows(
  scalars.battles,
  (config) => config.battles,
  (part, { setBattles }) => setBattles(part),
);

/**
 * A cut takes no time, so duration and easing are shown for every other mode.
 */
const moves = ({ defaultTransition: { mode } }: SceneConfig) => mode !== 'cut';
/**
 * Only these two modes come from a side. For any other mode the choice of `from` is hidden, though
 * its stored value stays.
 */
const hasDirection = ({ defaultTransition: { mode } }: SceneConfig) => mode === 'slide' || mode === 'wipe';

/** A word out of those that the row itself offers. */
const word = <W extends string>(value: string) => value as W;
/**
 * Shared by the selects for class labels and nation flags, which therefore offer the same choices
 * with the same texts.
 */
const fieldLabels = scalars.classLabels.words.map((value) => ({
  value,
  labelKey: `control.settings.scene.fieldLabel.${value}`,
}));

export const sceneDefaultRows: readonly FormRow[] = [
  {
    kind: 'select',
    labelKey: 'control.settings.scene.perf.label',
    get: (config) => config.updateMode,
    // A select hands back a plain string. `word` only changes its type and checks nothing at run
    // time, so the options below must stay within what the setter takes.
    set: (mode, { setUpdateMode }) => setUpdateMode(word(mode)),
    options: [
      { value: 'normal', labelKey: 'control.settings.scene.perf.normal' },
      { value: 'power-saver', labelKey: 'control.settings.scene.perf.powerSaver' },
    ],
  },
  {
    kind: 'select',
    labelKey: 'control.settings.scene.units.label',
    get: (config) => config.units,
    set: (units, { setUnits }) => setUnits(word(units)),
    options: scalars.units.words.map((value) => ({
      value,
      labelKey: `control.settings.scene.units.${value}`,
    })),
  },
  {
    kind: 'select',
    labelKey: 'control.settings.scene.countdown.label',
    get: (config) => config.sessionCountdownMode,
    set: (mode, { setSessionCountdownMode }) => setSessionCountdownMode(word(mode)),
    options: scalars.sessionCountdownMode.words.map((value) => ({
      value,
      labelKey: `control.settings.scene.countdown.${value}`,
    })),
  },
  {
    kind: 'stepper',
    labelKey: 'control.settings.scene.lapsToGoFrom.label',
    get: (config) => config.sessionLapsToGoFrom,
    // A stepper gives a number, so no cast is needed; the limits come from the same definition as
    // the value.
    set: (laps, { setSessionLapsToGoFrom }) => setSessionLapsToGoFrom(laps),
    min: scalars.sessionLapsToGoFrom.min,
    max: scalars.sessionLapsToGoFrom.max,
  },
  transition.select('mode', 'control.settings.transition.label', 'control.settings.transition.'),
  transition.stepper('ms', 'control.settings.transition.ms', { step: 50, unit: 'ms', show: moves }),
  transition.select('ease', 'control.settings.transition.ease', 'control.settings.transition.ease.', {
    tipKey: 'control.settings.transition.ease.hint',
    show: moves,
  }),
  transition.select('from', 'control.settings.transition.from', 'control.settings.transition.', {
    show: hasDirection,
  }),
  battles.stepper('closenessSec', 'control.settings.scene.battle.label', {
    tipKey: 'control.settings.scene.battle.hint',
    step: 0.1,
    decimals: 1,
    unit: 's',
  }),
  {
    kind: 'select',
    labelKey: 'control.settings.scene.classLabels.label',
    tipKey: 'control.settings.scene.classLabels.hint',
    // The choices are those of `fieldLabels`; the row after this one offers to apply the
    // `class-labels` section.
    get: (config) => config.classLabels,
    set: (choice, { setClassLabels }) => setClassLabels(word(choice)),
    options: fieldLabels,
  },
  { kind: 'own', Content: () => <StudioApplyRow section="class-labels" /> },
  {
    kind: 'select',
    labelKey: 'control.settings.scene.nationFlags.label',
    tipKey: 'control.settings.scene.nationFlags.hint',
    get: (config) => config.nationFlags,
    set: (choice, { setNationFlags }) => setNationFlags(word(choice)),
    options: fieldLabels,
  },
];
