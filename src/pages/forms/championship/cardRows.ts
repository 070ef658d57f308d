// The smaller boards of a championship: title race, ticker, finals, title fight, cut line.
import { championshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { board, numberRows, pointsMode, studioRow, textSize } from './sharedRows.ts';

/**
 * These settings lie one level deeper than those of `board`, so each change is wrapped in `hero`
 * before it goes to the overlay's setter.
 */
const hero = sectionRows(
  championshipOverlay.fields.hero,
  (config) => config.championshipOverlay.hero,
  (part, { setChampionshipOverlay }) => setChampionshipOverlay({ hero: part }),
);
/**
 * The dock of the cut line has a section of its own, apart from the dock fields that are kept in
 * `hero`.
 */
const dock = sectionRows(
  championshipOverlay.fields.bubbleDock,
  (config) => config.championshipOverlay.bubbleDock,
  (part, { setChampionshipOverlay }) => setChampionshipOverlay({ bubbleDock: part }),
);
const unused = isReplaced;
/**
 * The same row objects are put into every board below. They write to the shared overlay section,
 * so the text size set in one form is also the one shown in the others.
 */
const common: readonly FormRow[] = [textSize, ...numberRows, pointsMode, studioRow];
const dockTitle = 'control.ovf.champ.dock.title';
const placeholderKey = 'control.ovf.champ.dock.titlePlaceholder';

/**
 * The number of rungs is a field of the overlay itself and goes through `board`; the gap format,
 * the thousands and the dock go through `hero`.
 */
export const heroRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.champ.hero.note' },
  board.stepper('heroRungs', 'control.ovf.champ.hero.rungs', { tipKey: 'control.ovf.champ.hero.capNote' }),
  hero.select('gapFormat', 'control.ovf.champ.hero.gapFormat', 'control.ovf.champ.hero.gapFormat.', {
    unused,
  }),
  hero.check('thousands', 'control.ovf.champ.hero.thousands', { unused }),
  ...common,
  { kind: 'head', textKey: 'control.ovf.champ.dock.head' },
  { kind: 'note', textKey: 'control.ovf.champ.hero.dockNote' },
  hero.text('dockTitle', dockTitle, { placeholderKey }),
  hero.stepper('dockRows', 'control.ovf.champ.hero.dockRows'),
];

export const tickerRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.champ.ticker.note' },
  board.stepper('tickerPer', 'control.ovf.champ.ticker.per', {
    tipKey: 'control.ovf.champ.ticker.approxNote',
    unused,
  }),
  board.stepper('tickerSeconds', 'control.ovf.champ.secondsPerPage', { unit: 's', unused }),
  ...common,
];

/**
 * The finals add only a note to the common rows.
 */
export const finalsRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.champ.finals.note' },
  ...common,
];

export const titleFightRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.champ.titleFight.note' },
  board.stepper('titleFightRows', 'control.ovf.champ.titleFight.rows'),
  ...common,
];

/**
 * Uses the same label and placeholder for the dock title as the title race does, but stores the
 * text in `bubbleDock.title` instead of `hero.dockTitle`, so the two titles are set apart.
 */
export const bubbleRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.champ.bubble.note' },
  ...common,
  { kind: 'head', textKey: 'control.ovf.champ.dock.head' },
  { kind: 'note', textKey: 'control.ovf.champ.bubbleDock.note' },
  dock.text('title', dockTitle, { placeholderKey }),
  dock.check('showCutLine', 'control.ovf.champ.bubbleDock.cutLine'),
];
