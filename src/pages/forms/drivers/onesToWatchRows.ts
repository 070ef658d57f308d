/*
 * Lists the settings of the overlay with drivers to watch, which shows either a board of several
 * or a single featured driver. The style decides between the two, and groups of rows come and go
 * with it, while the rows on how things are drawn are there for both. Most rows come from one
 * section helper over `onesToWatch`; those that need to convert a value or edit a list have their
 * own `get` and `set`.
 */
import { columnOn } from '#common/domain/columns/registry.ts';
import { watchKeys } from '#common/domain/columns/surfaces.ts';
import { type OnesToWatch, onesToWatch } from '#common/domain/scene/onesToWatch.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import type { FormRow } from '../kit/rows.ts';
import { SharedNumbers } from '../kit/SharedNumbers.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import { showWhen } from '../kit/showWhen.ts';
import { spotlightRows, subjectRow } from './spotlightRows.ts';
import './driverFormTexts.ts';

/**
 * Shortens the text keys. A name with a dot at its end, like 'source.', gives the prefix for the
 * labels of a select's options.
 */
const word = (name: string) => `control.ovf.otw.${name}`;
const watch = sectionRows(
  onesToWatch,
  (config) => config.onesToWatch,
  (part, { setOnesToWatch }) => setOnesToWatch(part),
);

/**
 * The single test on which the others build: each style but 'feature' counts as a board.
 */
const isSingle = ({ onesToWatch: { style } }: SceneConfig) => style === 'feature';
const isBoard = (config: SceneConfig) => !isSingle(config);
/** A single driver may also be the followed one. */
const isPicked = (config: SceneConfig) => isBoard(config) || config.onesToWatch.feature.subject === 'manual';
/**
 * Only these three sources use the least number of places moved, so `minMove` is hidden for the
 * rest.
 */
const movesCount = ({ onesToWatch: { source } }: SceneConfig) =>
  source === 'gainers' || source === 'losers' || source === 'swing';

/**
 * Calls `SharedNumbers` as a plain function, which needs no JSX in this file. It still has to be a
 * component itself, because it uses a hook to follow the typed numbers.
 */
function WatchedNumbers() {
  return SharedNumbers({ numbers: useSceneValue(({ onesToWatch }) => onesToWatch.manualCars) });
}

const manualCars: FormRow = {
  kind: 'text',
  labelKey: word('manualCars'),
  tipKey: word('manualCarsTip'),
  placeholderKey: word('manualCars.ph'),
  max: 400,
  // Shows the list in one uniform form, whichever separators were typed.
  get: (config) => config.onesToWatch.manualCars.join(', '),
  // Splits at any run of spaces, commas and semicolons and takes one leading # off each piece:
  // '#7, 12;;44' becomes 7, 12 and 44. Separators at either end and a lone # leave empty pieces,
  // which the filter drops. The numbers stay text, so '07' isn't turned into '7', and repeated
  // ones are kept.
  set: (text, { setOnesToWatch }) =>
    setOnesToWatch({
      manualCars: text
        .split(/[\s,;]+/)
        .map((number) => number.replace(/^#/, ''))
        .filter(Boolean),
    }),
  show: (config) => config.onesToWatch.source === 'manual',
};

/**
 * The text field and `WatchedNumbers` belong together: both appear only when the source is
 * 'manual'.
 */
const pickRows: readonly FormRow[] = [
  watch.select('source', word('source'), word('source.')),
  manualCars,
  { kind: 'own', Content: WatchedNumbers, show: ({ onesToWatch }) => onesToWatch.source === 'manual' },
  watch.check('sameClassOnly', word('sameClassOnly')),
  watch.stepper('minMove', word('minMove'), { show: movesCount }),
  watch.stepper('holdSec', word('hold'), { unit: 's', tipKey: word('holdTip') }),
];

/**
 * For the board only, since a single driver has neither a count nor pages to turn.
 */
const boardRows: readonly FormRow[] = [
  watch.stepper('count', word('count')),
  // A page can't have more of them than there are.
  { ...watch.stepper('pool', word('pool')), depends: ({ onesToWatch }) => ({ min: onesToWatch.count }) },
  watch.stepper('rotateSec', word('rotate'), { unit: 's', tipKey: word('rotateTip') }),
];

/**
 * Applies to both styles, so it isn't wrapped in a condition. The figures take their labels from
 * the column registry, and one without an entry there shows its bare key.
 */
const drawnRows: readonly FormRow[] = [
  { kind: 'head', textKey: word('drawnHead') },
  {
    kind: 'order',
    labelKey: word('stats'),
    items: watchKeys.map((value) => ({ value, labelKey: columnOn('watch', value)?.labelKey ?? value })),
    get: (config) => config.onesToWatch.stats,
    // The cast is needed because the order row hands back plain strings; its items are the
    // `watchKeys`.
    set: (stats, { setOnesToWatch }) => setOnesToWatch({ stats: stats as OnesToWatch['stats'] }),
  },
  watch.check('showTitle', word('showTitle')),
  watch.text('subtitle', word('subtitle'), { show: (config) => config.onesToWatch.showTitle }),
  watch.check('showRank', word('showRank')),
  watch.check('showDelta', word('showDelta')),
  watch.check('showCar', word('showCar')),
  watch.stepper('carScale', word('carScale'), {
    as: 'percent',
    step: 5,
    show: (config) => config.onesToWatch.showCar,
  }),
  watch.check('showNumberArt', word('showNumberArt')),
  watch.check('showMfr', word('showMfr')),
  watch.check('showTeam', word('showTeam')),
  watch.check('showFlag', word('showFlag')),
  watch.check('showClass', word('showClass')),
  watch.check('showDivision', word('showDivision')),
  watch.select('accent', word('accent'), word('accent.')),
  {
    kind: 'colour',
    labelKey: word('accentColor'),
    get: (config) => config.onesToWatch.accentColor,
    set: (accentColor, { setOnesToWatch }) => setOnesToWatch({ accentColor }),
    // The colour keeps its stored value while another accent is chosen; the row is merely hidden.
    show: (config) => config.onesToWatch.accent === 'custom',
  },
  watch.select('corner', word('corner'), word('corner.')),
  watch.select('density', word('density'), word('density.')),
];

/**
 * With a single driver whose subject isn't 'manual', neither the pick rows nor the board rows are
 * shown: after the style come the subject, the spotlight rows and the drawn ones.
 */
export const onesToWatchRows = (read: () => SceneConfig): readonly FormRow[] => [
  watch.select('style', word('style'), word('style.')),
  { ...subjectRow(read), show: isSingle },
  ...showWhen(isPicked, pickRows),
  ...showWhen(isBoard, boardRows),
  watch.text('title', word('title'), {
    placeholderKey: word('title.ph'),
    // Needs both: the board style and the title switch, which stands further down among the drawn
    // rows.
    show: (config) => isBoard(config) && config.onesToWatch.showTitle,
  }),
  ...showWhen(isSingle, spotlightRows(read)),
  ...drawnRows,
];
