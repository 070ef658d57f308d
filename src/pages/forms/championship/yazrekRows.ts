// What the overlays with the scoring service's standings show.
import { yazrekMovers } from '#common/domain/scene/yazrek/movers.ts';
import { yazrekNextRound } from '#common/domain/scene/yazrek/nextRound.ts';
import {
  yazrekSeasonCard,
  yazrekSeasonStatOrder,
  yazrekStatOn,
} from '#common/domain/scene/yazrek/seasonCard.ts';
import { yazrekTitleFight } from '#common/domain/scene/yazrek/titleFight.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import type { RowsOf } from '../kit/settingsForm.tsx';
import { LeftPinRow, RightPinRow, SeasonClassRow, TitleFightClassRow } from './StandingsPickRows.tsx';
import './championshipFormTexts.ts';

/**
 * Shared by the rows of all four overlays below, under the name of the property it fills.
 */
const unused = isReplaced;
/**
 * Options of the text size rows, changed in steps of 5. `as const` keeps 'percent' a literal type
 * instead of widening it to string.
 */
const percent = { as: 'percent', step: 5, unused } as const;
const TEXT_SIZE = 'control.ovf.rel.fontScale';
/**
 * The movers and the title fight both have the `hideWhenBehind` setting, so its tip is kept in one
 * place.
 */
const staleTip = { tipKey: 'control.ovf.yazrek.stale.note', unused };
/**
 * The same sharing for the `showAsOf` switch of those two overlays.
 */
const asOfTip = { tipKey: 'control.ovf.yazrek.stale.asOfNote', unused };

/**
 * The movers' settings may be absent from a config. Reading then gives the field's fallback, so
 * the rows have values to show before anything was stored. The writer passes on just the changed
 * part, not the fallback around it.
 */
const movers = sectionRows(
  yazrekMovers.of,
  (config) => config.yazrekMovers ?? yazrekMovers.of.fallback,
  (part, { setYazrekMovers }) => setYazrekMovers(part),
);

/**
 * The `mode` row spreads what `movers.select` returns and then sets `options` itself, because its
 * labels don't share a common key prefix. The spread has to come first, or its own options would
 * replace these.
 */
export const yazrekMoversRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.yazrek.movers.note' },
  movers.text('headline', 'control.ovf.yazrek.movers.headline', {
    placeholderKey: 'control.ovf.yazrek.movers.headlinePh',
    unused,
  }),
  {
    ...movers.select('mode', 'control.ovf.mv.showLabel', ''),
    options: [
      { value: 'both', labelKey: 'control.ovf.yazrek.movers.modeBoth' },
      { value: 'gains', labelKey: 'control.ovf.yazrek.movers.modeGains' },
      { value: 'losses', labelKey: 'control.ovf.yazrek.movers.modeLosses' },
    ],
    unused,
  },
  movers.stepper('rows', 'control.ovf.yazrek.movers.rows', { unused }),
  movers.check('showPoints', 'control.ovf.yazrek.movers.showPoints', { unused }),
  movers.check('showFlag', 'control.ovf.champ.showFlag', { unused }),
  movers.stepper('textScale', TEXT_SIZE, percent),
  movers.stepper('hideWhenBehind', 'control.ovf.yazrek.stale.hide', staleTip),
  movers.check('showAsOf', 'control.ovf.yazrek.stale.asOf', asOfTip),
  { kind: 'note', textKey: 'control.ovf.yazrek.movers.missingNote' },
];

/**
 * Falls back like `movers`, but conditions further down read the raw config, where the card can
 * still be undefined, and have to deal with that themselves.
 */
const next = sectionRows(
  yazrekNextRound.of,
  (config) => config.yazrekNextRound ?? yazrekNextRound.of.fallback,
  (part, { setYazrekNextRound }) => setYazrekNextRound(part),
);

/**
 * Both selects here replace their options after the spread, as the movers' `mode` does.
 */
export const yazrekNextRoundRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.yazrek.next.note' },
  next.text('eyebrow', 'control.ovf.yazrek.next.eyebrow', {
    placeholderKey: 'overlay.yazrek.nextRound',
    unused,
  }),
  next.check('showArt', 'control.ovf.yazrek.next.showArt', { unused }),
  {
    ...next.select('artVariant', 'control.ovf.yazrek.next.artVariant', ''),
    options: [
      { value: 'light', labelKey: 'control.ovf.yazrek.next.artLight' },
      { value: 'dark', labelKey: 'control.ovf.yazrek.next.artDark' },
    ],
    // Compares with false rather than testing for truth: without a stored card the value is
    // undefined, which isn't false, so the row is shown. Only a switch that was turned off hides
    // it.
    show: ({ yazrekNextRound: card }) => card?.showArt !== false,
    unused,
  },
  next.check('showBroadcast', 'control.ovf.yazrek.next.showBroadcast', { unused }),
  next.check('showRaceLength', 'control.ovf.yazrek.next.showRaceLength', { unused }),
  next.check('showSponsor', 'control.ovf.yazrek.next.showSponsor', {
    tipKey: 'control.ovf.yazrek.next.sponsorNote',
    unused,
  }),
  {
    ...next.select('sponsorLogos', 'control.ovf.yazrek.next.sponsorLogos', ''),
    options: [
      { value: 'off', labelKey: 'control.ovf.yazrek.next.logosOff' },
      { value: 'footer', labelKey: 'control.ovf.yazrek.next.logosFooter' },
      { value: 'header', labelKey: 'control.ovf.yazrek.next.logosHeader' },
      { value: 'corner', labelKey: 'control.ovf.yazrek.next.logosCorner' },
    ],
    unused,
  },
  {
    kind: 'note',
    textKey: 'control.ovf.yazrek.next.logosNote',
    // Here a missing card counts as 'off', so the note stays hidden until logos are placed
    // somewhere: undefined hides it, 'footer' shows it.
    show: ({ yazrekNextRound: card }) => (card?.sponsorLogos ?? 'off') !== 'off',
  },
  next.stepper('textScale', TEXT_SIZE, percent),
];

/**
 * The same fallback applies to the title fight, so its rows also work on a config that has no such
 * section.
 */
const fight = sectionRows(
  yazrekTitleFight.of,
  (config) => config.yazrekTitleFight ?? yazrekTitleFight.of.fallback,
  (part, { setYazrekTitleFight }) => setYazrekTitleFight(part),
);

/**
 * The class and the two pins are components of their own rather than section rows, so they get
 * `unused` directly on the row and do their own reading and writing.
 */
export const yazrekTitleFightRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.yazrek.tf.note' },
  fight.text('title', 'control.ovf.yazrek.tf.title', {
    placeholderKey: 'overlay.champ.titleFight',
    unused,
  }),
  { kind: 'own', Content: TitleFightClassRow, unused },
  { kind: 'own', Content: LeftPinRow, unused },
  { kind: 'own', Content: RightPinRow, unused },
  fight.stepper('strip', 'control.ovf.yazrek.tf.strip', { unused }),
  fight.check('showCars', 'control.ovf.yazrek.tf.showCars', { unused }),
  fight.check('showFlag', 'control.ovf.champ.showFlag', { unused }),
  fight.check('showFacts', 'control.ovf.yazrek.tf.showFacts', {
    tipKey: 'control.ovf.yazrek.tf.factsNote',
    unused,
  }),
  fight.stepper('textScale', TEXT_SIZE, percent),
  fight.stepper('hideWhenBehind', 'control.ovf.yazrek.stale.hide', staleTip),
  fight.check('showAsOf', 'control.ovf.yazrek.stale.asOf', asOfTip),
];

/**
 * Serves the plain settings of the card. The figures don't go through it, since they sit one level
 * deeper, in `statsShown`.
 */
const season = sectionRows(
  yazrekSeasonCard.of,
  (config) => config.yazrekSeasonCard ?? yazrekSeasonCard.of.fallback,
  (part, { setYazrekSeasonCard }) => setYazrekSeasonCard(part),
);

/**
 * Last part of each figure's text key. Five are named like the figure, four are shorter:
 * `averageFinish` gives `overlay.yazrek.season.avg`. The map is indexed with the entries of
 * `yazrekSeasonStatOrder`, so a figure added there needs a line here for its label.
 */
const figureLabels = {
  wins: 'wins',
  poles: 'poles',
  podiums: 'podiums',
  top5: 'top5',
  top10: 'top10',
  bestFinish: 'best',
  averageFinish: 'avg',
  incidents: 'inc',
  roundsCounted: 'rounds',
} as const;

/**
 * A function rather than a list like the others, because switching a figure needs the config as it
 * is at that moment, which `read` supplies. The figures follow `yazrekSeasonStatOrder`, so their
 * order is changed there and not here.
 */
export const yazrekSeasonRows: RowsOf = (read) => [
  { kind: 'note', textKey: 'control.ovf.yazrek.season.note' },
  { kind: 'own', Content: SeasonClassRow },
  season.stepper('textScale', TEXT_SIZE, percent),
  season.check('showCar', 'control.ovf.cc.showCar'),
  season.check('showFlag', 'control.ovf.champ.showFlag'),
  season.check('showCarNumber', 'control.ovf.champ.showCarNumber'),
  season.check('showTeam', 'control.ovf.grid.showTeam'),
  season.check('showClass', 'control.ovf.otw.showClass'),
  { kind: 'head', textKey: 'control.ovf.yazrek.season.figuresHead' },
  ...yazrekSeasonStatOrder.map(
    (stat): FormRow => ({
      kind: 'check',
      labelKey: `overlay.yazrek.season.${figureLabels[stat]}`,
      // Passes the stored card on without a fallback, so `yazrekStatOn` decides what a figure
      // counts as when nothing was stored for it.
      get: (config) => yazrekStatOn(stat, config.yazrekSeasonCard),
      // Copies the switches stored so far and then sets this one, so the others go along in the
      // same write. With `{ wins: false }` stored, turning poles off writes `{ wins: false, poles:
      // false }`. Calling `read` inside the setter matters: a copy taken when the rows were built
      // could bring back older switches. Spreading undefined adds nothing, so a first change works
      // too.
      set: (on, { setYazrekSeasonCard }) =>
        setYazrekSeasonCard({ statsShown: { ...read().yazrekSeasonCard?.statsShown, [stat]: on } }),
    }),
  ),
  { kind: 'note', textKey: 'control.ovf.yazrek.season.figuresFootnote' },
];
