/*
 * Lists the form rows for the pylon tower: panes, head, series line, sponsor, row contents and the
 * flags that cross it. Most rows come from section bindings that know how to read a field and wrap
 * its change for setOvalPylon; those whose stored form differs from the control are built by hand.
 * Small predicates on the config decide which rows show, mainly by tower style. Groups are
 * exported on their own and joined into larger lists, so a change to a small group also reaches
 * the lists that spread it. Rows that must merge with stored state take a read function.
 */
import '../../core/texts/pylon/pylonProgressTexts.ts';
import { ovalPylon, PANE_SIZES } from '#common/domain/scene/ovalPylon/section.ts';
import { stateWipeOn } from '#common/domain/scene/ovalPylon/stateWipes.ts';
import { PYLON_WORDS } from '#common/domain/scene/ovalPylon/words.ts';
import { RACE_STATES, type RaceState } from '#common/domain/scene/raceStates.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { foldedRows } from '../kit/foldedRows.tsx';
import { OverlayGlowRows } from '../kit/OverlayGlowRows.tsx';
import type { FormRow, ValueRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { pylon } from '../kit/sharedSections.ts';
import { showWhen } from '../kit/showWhen.ts';
import { stageRows } from '../raceCards/stageRows.ts';
import { HeaderLineRows } from './HeaderLineRows.tsx';
import { PylonRotationControls } from './PylonRotationControls.tsx';
import { PylonSponsorSettings } from './PylonSponsorSettings.tsx';
import { stateNameKey } from './stateNameKey.ts';
import './towerFormTexts.ts';

const { fields } = ovalPylon;
const headerStates = sectionRows(
  fields.headerStates,
  (config) => config.ovalPylon.headerStates,
  (part, { setOvalPylon }) => setOvalPylon({ headerStates: part }),
);
const progressBar = sectionRows(
  fields.progressBar,
  (config) => config.ovalPylon.progressBar,
  (part, { setOvalPylon }) => setOvalPylon({ progressBar: part }),
);

/**
 * Builds the select for the size of one pane. The tip's text key is the label's key with .title
 * added, so both texts must exist.
 */
function paneRow(pane: 'top' | 'page', labelKey: string): FormRow {
  return {
    kind: 'select',
    labelKey,
    tipKey: `${labelKey}.title`,
    options: PANE_SIZES.map((size) => ({ value: String(size), label: String(size) })),
    // A select deals in strings while the config holds one of PANE_SIZES. The setter turns the
    // string back by looking it up in that list, so the stored value keeps its original type.
    get: (config) => String(config.ovalPylon.panes[pane]),
    set: (value, { setOvalPylon }) =>
      setOvalPylon({ panes: { [pane]: PANE_SIZES.find((size) => String(size) === value) } }),
  };
}

/**
 * One text field per word the pylon can show. The placeholder is the text key of the word itself,
 * save for lapWord, whose text lies under another key.
 */
const wordRows = PYLON_WORDS.map(
  (word): FormRow => ({
    kind: 'text',
    labelKey: `control.pylonVar.word.${word}`,
    placeholderKey: word === 'lapWord' ? 'overlay.pylon.lapped.lap' : `overlay.pylon.${word}`,
    max: 24,
    get: (config) => config.ovalPylon.labels[word] ?? '',
    // Sends the one changed word, not the whole set of labels.
    set: (text, { setOvalPylon }) => setOvalPylon({ labels: { [word]: text } }),
  }),
);

/**
 * Several rows below depend on this style: the top slot, the logo height, the event placeholder
 * and the sponsor settings.
 */
const isBroadcast = ({ ovalPylon: { towerStyle } }: SceneConfig) => towerStyle === 'broadcast';
/**
 * The top slot setting can stay at series after the style was changed, so the style is asked as
 * well.
 */
const hasSeries = (config: SceneConfig) => isBroadcast(config) && config.ovalPylon.topSlot === 'series';
const hasBar = ({ ovalPylon: { progressBar: bar } }: SceneConfig) => bar.enabled;

/** How many rows stand in the panes. */
export const pylonPaneRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.pylonVar.head' },
  pylon.select('towerStyle', 'control.pylonVar.style', 'control.pylonVar.style.'),
  paneRow('top', 'control.pylonVar.topPane'),
  paneRow('page', 'control.pylonVar.page'),
];

/** What the head says as the race goes on. */
export const pylonHeadLineRows: readonly FormRow[] = [
  { kind: 'own', Content: HeaderLineRows },
  headerStates.check('restart', 'control.pylonVar.restart', { tipKey: 'control.pylonVar.restart.title' }),
  headerStates.stepper('restartLaps', 'control.pylonVar.restartLaps', {
    // The number of restart laps matters only while the restart line is on, so the stepper hides
    // with it.
    show: (config) => config.ovalPylon.headerStates.restart,
  }),
];

/**
 * The result is one row that folds the others away, which is why it is listed without a spread
 * further down.
 */
export const pylonWordRows = foldedRows('control.pylonVar.words', [
  ...wordRows,
  { kind: 'note', textKey: 'control.pylonVar.words.note' },
]);

/** How many rows stand in the panes, how they turn, and what the head says. */
export const pylonHeadRows: readonly FormRow[] = [
  ...pylonPaneRows,
  { kind: 'own', Content: PylonRotationControls },
  ...pylonHeadLineRows,
  ...stageRows,
  pylonWordRows,
];

/** Whose race it is: series, event and sponsor. */
export const pylonSeriesRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.pylonSeries.head' },
  pylon.select('topSlot', 'control.pylonVar.topSlot', 'control.pylonVar.topSlot.', { show: isBroadcast }),
  { kind: 'note', textKey: 'control.pylonVar.topSlot.note', show: hasSeries },
  pylon.text('seriesText', 'control.pylonSeries.series', {
    placeholderKey: 'control.pylonSeries.fromSession',
  }),
  {
    ...pylon.text('eventTitle', 'control.pylonSeries.event'),
    // The other style leaves the line out.
    depends: (config) => (isBroadcast(config) ? { placeholderKey: 'control.pylonSeries.fromSession' } : {}),
  },
  {
    kind: 'stepper',
    labelKey: 'control.pylonSeries.logoHeight',
    get: (config) => config.ovalPylon.headerLogo.heightPx,
    // Wrapped by hand because the height lies one level deeper, in headerLogo; the limits come
    // from the same field's definition.
    set: (heightPx, { setOvalPylon }) => setOvalPylon({ headerLogo: { heightPx } }),
    min: fields.headerLogo.fields.heightPx.min,
    max: fields.headerLogo.fields.heightPx.max,
    step: 10,
    unit: 'px',
    // A sponsor's logo has a size of its own.
    show: (config) => !isBroadcast(config),
  },
  progressBar.check('enabled', 'control.pylonSeries.bar'),
  progressBar.check('showLabel', 'control.pylonSeries.barLabel', { show: hasBar }),
  progressBar.stepper('heightPx', 'control.pylonSeries.barHeight', { unit: 'px', step: 2, show: hasBar }),
];

/** Whose logo stands at the head. */
export const pylonBandRows: readonly FormRow[] = [{ kind: 'own', Content: PylonSponsorSettings }];

/** One style has a place for it. */
export const pylonSponsorRows: readonly FormRow[] = [
  ...showWhen(isBroadcast, pylonBandRows),
  { kind: 'note', textKey: 'control.pylon.sponsor.noPlace', show: (config) => !isBroadcast(config) },
];

/** What each row says. */
export const pylonRowRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.pylonRows.head' },
  pylon.select('rowDataMode', 'control.pylonRows.data', 'control.pylonRows.data.'),
  pylon.stepper('carImageScalePct', 'control.pylonRows.carImage', {
    unit: '%',
    step: 5,
    // The image scale is offered only while the rows show car images; in the other modes there is
    // nothing to scale.
    show: (config) => config.ovalPylon.rowDataMode === 'carImage',
  }),
  pylon.check('fastestLapBadge', 'control.pylonRows.stopwatch'),
  pylon.select('rowChevrons', 'control.pylonRows.chevrons', 'control.pylonRows.chevrons.'),
  pylon.select('lappedFormat', 'control.pylonRows.lapped', 'control.pylonRows.lapped.'),
  pylon.check('pitCells', 'control.pylonRows.pit'),
  pylon.check('outCells', 'control.pylonRows.out'),
  pylon.check('finishMargins', 'control.pylonRows.margins'),
  pylon.check('reducedMotion', 'control.pylonRows.calm'),
  { kind: 'own', Content: OverlayGlowRows },
];

/** Without it no flag crosses the tower. */
export const pylonWipeSwitch = pylon.check('cautionTakeover', 'control.pylon.wipes.on');

/** Whether the flag of this state crosses the tower. */
export const stateWipeRow = (state: RaceState, read: () => SceneConfig): ValueRow => ({
  kind: 'check',
  labelKey: stateNameKey(state),
  // The shown state comes from stateWipeOn rather than straight from stateWipes, so the checkbox
  // follows the same rule as other callers of that function.
  get: (config) => stateWipeOn(config.ovalPylon, state),
  // The states already stored are read at the time of the change and spread first, so switching
  // one flag leaves the others as they are.
  set: (on, { setOvalPylon }) =>
    setOvalPylon({ stateWipes: { ...read().ovalPylon.stateWipes, [state]: on } }),
});

/**
 * Shared by the list with a checkbox per race state and the one for towers that treat all flags
 * alike. Both show these rows only while cautionTakeover is on.
 */
export const pylonWipeLookRows: readonly FormRow[] = [
  pylon.select('takeoverStyle', 'control.pylon.takeoverStyle', 'control.pylon.takeoverStyle.', {
    // The style row goes by the caution state alone: with that flag off it hides, even if flags of
    // other states still cross.
    show: (config) => stateWipeOn(config.ovalPylon, 'caution'),
  }),
  pylon.stepper('flagAnimationSec', 'control.pylon.flagSpeed', {
    step: 0.1,
    decimals: 1,
    tipKey: 'control.pylon.flagSpeed.title',
  }),
  pylon.stepper('flagHoldSec', 'control.pylon.flagHold', {
    unit: 's',
    step: 0.5,
    decimals: 1,
    tipKey: 'control.pylon.flagHold.title',
  }),
];

/** The flags that cross the tower. */
export const pylonWipeRows = (read: () => SceneConfig): readonly FormRow[] => [
  { kind: 'head', textKey: 'control.pylon.wipes.head' },
  pylonWipeSwitch,
  ...showWhen(
    (config) => config.ovalPylon.cautionTakeover,
    [...RACE_STATES.map((state) => stateWipeRow(state, read)), ...pylonWipeLookRows],
  ),
];

/** For towers that all flags cross alike. */
export const towerFlagRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.pylon.wipes.head' },
  pylonWipeSwitch,
  ...showWhen((config) => config.ovalPylon.cautionTakeover, pylonWipeLookRows),
];
