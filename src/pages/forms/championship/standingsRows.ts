/*
 * Builds the settings rows for the championship standings board as one flat, ordered list of plain
 * data. A row either carries its own `get` and `set`, or comes from a section helper that is given
 * a way to read its part of the scene config and a way to write it back. Writes go through
 * `setChampionshipOverlay` and name just the part that changed. Conditions on a row look at the
 * config they are handed, so the list itself is built once, when the module loads.
 */
import { championshipOverlay, championshipTableKind } from '#common/domain/scene/championshipOverlay.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { showWhen } from '../kit/showWhen.ts';
import { BoardTableRows } from './BoardTableRows.tsx';
import { LargeBoardRow } from './LargeBoardRow.tsx';
import { board, numberRows, pointsMode, studioRow, textSize } from './sharedRows.ts';

/**
 * The field definitions are used for more than building rows: `columns` also supplies the
 * permitted values when a choice is stored.
 */
const { columns, bubble } = championshipOverlay.fields;

/**
 * Rows made here work on the `bubble` object inside the overlay settings, so the writer has to
 * wrap each change in `bubble` again.
 */
const bands = sectionRows(
  bubble,
  (config) => config.championshipOverlay.bubble,
  (part, { setChampionshipOverlay }) => setChampionshipOverlay({ bubble: part }),
);
/**
 * One level deeper than `bands`: a new heading for `in` is written as `{ bubble: { groupHeaders: {
 * in: ... } } }`.
 */
const headings = sectionRows(
  bubble.fields.groupHeaders,
  (config) => config.championshipOverlay.bubble.groupHeaders,
  (part, { setChampionshipOverlay }) => setChampionshipOverlay({ bubble: { groupHeaders: part } }),
);
/**
 * Named after the row property so that rows can take it in shorthand.
 */
const unused = isReplaced;
/**
 * Takes the key first and returns the condition, which suits a row's `show`:
 * `isOn('showSponsors')` reads that switch from whatever config it is given later.
 */
const isOn = (key: 'takeover' | 'showSponsors') => (config: SceneConfig) => config.championshipOverlay[key];

/**
 * Entries are in reading order, and a `head` belongs to the rows after it, so moving a row can put
 * it under another heading.
 */
export const standingsRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.champ.board.note' },
  { kind: 'own', Content: BoardTableRows },
  pointsMode,
  board.check('takeover', 'control.ovf.champ.board.takeover', {
    tipKey: 'control.ovf.champ.board.takeoverNote',
  }),
  studioRow,

  { kind: 'head', textKey: 'control.ovf.champ.board.layoutHead' },
  { kind: 'own', Content: LargeBoardRow },
  board.stepper('standingsRows', 'control.ovf.champ.board.rows', {
    tipKey: 'control.ovf.champ.board.rowsTip',
  }),
  board.stepper('pageSize', 'control.ovf.champ.board.pageSize', {
    tipKey: 'control.ovf.champ.board.pageSizeTip',
  }),
  board.stepper('pageSeconds', 'control.ovf.champ.secondsPerPage', {
    unit: 's',
    // Seconds per page mean something only with pages: at a page size of 0 this row is hidden,
    // from 1 on it is shown.
    show: (config) => config.championshipOverlay.pageSize > 0,
  }),
  textSize,
  {
    kind: 'select',
    labelKey: 'control.ovf.grid.columnsLabel',
    // Options are compared as text while the setting need not be text, so a stored 2 has to become
    // '2' to match its option.
    get: (config) => String(config.championshipOverlay.columns),
    // The way back from text: '2' looks up the entry of `columns.words` that prints as '2' and
    // stores that entry, not the string. An option added below must therefore also exist in
    // `columns.words`, or the lookup yields undefined.
    set: (value, { setChampionshipOverlay }) =>
      setChampionshipOverlay({ columns: columns.words.find((word) => String(word) === value) }),
    options: [
      { value: 'auto', labelKey: 'control.ovf.champ.board.columnsAuto' },
      { value: '1', labelKey: 'control.ovf.champ.board.columnsOne' },
      { value: '2', labelKey: 'control.ovf.champ.board.columnsTwo' },
      { value: '3', labelKey: 'control.ovf.champ.board.columnsThree' },
    ],
    unused,
  },
  {
    kind: 'select',
    labelKey: 'control.ovf.champ.board.density',
    get: (config) => config.championshipOverlay.density,
    // The row hands over a plain string, so the comparison narrows it to the two permitted words;
    // whatever isn't 'compact' is stored as 'full'.
    set: (value, { setChampionshipOverlay }) =>
      setChampionshipOverlay({ density: value === 'compact' ? 'compact' : 'full' }),
    options: [
      { value: 'full', labelKey: 'control.ovf.champ.board.densityFull' },
      { value: 'compact', labelKey: 'control.ovf.champ.board.densityCompact' },
    ],
    unused,
  },
  board.stepper('expandTop', 'control.ovf.champ.board.expandTop', {
    tipKey: 'control.ovf.champ.board.expandTopTip',
    unused,
  }),
  board.check('classSplit', 'control.ovf.champ.board.classSplit', {
    // Teams have cars in several.
    show: (config) => championshipTableKind(config.championshipOverlay) !== 'teams',
    unused,
  }),

  { kind: 'head', textKey: 'control.ovf.champ.board.rowHead' },
  ...numberRows,
  board.check('showTeam', 'control.ovf.grid.showTeam'),
  board.check('showClass', 'control.ovf.otw.showClass'),
  board.check('showFlag', 'control.ovf.champ.showFlag'),
  board.check('showWins', 'control.ovf.champ.board.showWins'),
  {
    kind: 'note',
    textKey: 'control.ovf.champ.board.flagWinsNote',
    // One note serves both switches, so it stays as long as either of them is on.
    show: ({ championshipOverlay: { showFlag, showWins } }) => showFlag || showWins,
  },
  board.check('showMovers', 'control.ovf.champ.board.showMovers'),
  board.check('showSponsors', 'control.ovf.champ.board.sponsors', { unused }),
  { kind: 'note', textKey: 'control.ovf.champ.board.sponsorsNote', show: isOn('showSponsors') },

  { kind: 'head', textKey: 'control.champ.bubble' },
  bands.check('enabled', 'control.champ.bubble.show', { unused }),
  ...showWhen(
    ({ championshipOverlay: settings }) => settings.bubble.enabled,
    [
      bands.stepper('bubbleSize', 'control.champ.bubble.size', { unused }),
      bands.check('showToCut', 'control.champ.bubble.toCut', { unused }),
      bands.select('mode', 'control.champ.bubble.mode', 'control.champ.bubble.mode.', { unused }),
      ...(['in', 'bubble', 'out'] as const).map((band) =>
        headings.text(band, `control.champ.bubble.label.${band}`, {
          placeholderKey: `overlay.champ.bubble.${band}`,
          unused,
        }),
      ),
      { kind: 'note', textKey: 'control.champ.bubble.note' },
    ],
  ),
];
