/*
 * Lists the rows that decide which cars the tower has and how its rows look, and tells for each
 * when it appears. A row can depend on the look that is drawn, on another setting, or on both, and
 * these tests are put together from small functions. Most rows also carry a second test, which
 * marks them as without use while the look is replaced. Values go through the leaderboard section;
 * the tow time and the header logo have writers of their own.
 */
import { leaderboard } from '#common/domain/scene/leaderboard.ts';
import { scalars } from '#common/domain/scene/scalars.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow, Show } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { LeaderboardColumnsEditor } from '../scene/LeaderboardColumnsEditor.tsx';
import { ClassViewPicker } from './ClassViewPicker.tsx';
import { canCountInClass, isDrawnAs, isFerro, isPylon, isRoadTheme, showsClasses } from './towerLooks.ts';
import './towerFormTexts.ts';

/**
 * The part reaches the setter as it is, which suits fields that lie directly in the section; the
 * nested logo needs the fuller writer further down.
 */
const rows = sectionRows(
  leaderboard,
  (config) => config.leaderboard,
  (part, { setLeaderboard }) => setLeaderboard(part),
);

/**
 * Takes two tests or more and stops at the first that fails.
 */
const both =
  (...tests: readonly Show[]): Show =>
  (config, look) =>
    tests.every((test) => test(config, look));
/**
 * Turns a test round, so that a row can name the look it does not suit.
 */
const not =
  (test: Show): Show =>
  (config, look) =>
    !test(config, look);

/**
 * These tests are named because several rows share them; looks that matter to a single row are
 * given in place.
 */
const isOpenWheel = isDrawnAs('openWheel');
const hasColumns = isDrawnAs('standard', 'imsa');
const hasHeadings = isDrawnAs('standard', 'road', 'imsa');
const turnsPages = isDrawnAs('standard', 'road', 'imsa', 'supercars');
/**
 * Has the name of the row option, so that it can be passed in short form.
 */
const unused = isReplaced;

/**
 * The base of two rows with opposite tests: the open-wheel look gets a shorter list of choices,
 * the others the full one. Just one of the two is shown at a time.
 */
const followed = rows.select(
  'followHighlight',
  'control.ovf.lb.followHighlight',
  'control.ovf.lb.followHighlight.',
);

/** Which cars the tower has, and what its rows say of them. */
export const fieldRows = (read: () => SceneConfig): readonly FormRow[] => [
  { kind: 'head', textKey: 'control.ovf.lb.classes.head', show: showsClasses },
  { kind: 'own', Content: ClassViewPicker, show: showsClasses },
  rows.check('groupByClass', 'control.ovf.lb.groupByClass', { show: hasHeadings, unused }),
  rows.stepper('maxPerClass', 'control.ovf.lb.maxPerClass', {
    show: both(hasHeadings, (config) => config.leaderboard.groupByClass),
    unused,
  }),
  rows.stepper('classSwitchHoldMs', 'control.ovf.lb.classSwitchHold', {
    as: 'seconds',
    decimals: 1,
    step: 0.5,
    tipKey: 'control.ovf.lb.classSwitchHold.title',
    show: both(showsClasses, (config) => config.leaderboard.focusedClassOnly),
    unused,
  }),
  rows.stepper('classSwitchGlideMs', 'control.ovf.lb.classSwitchGlide', {
    as: 'seconds',
    decimals: 1,
    step: 0.1,
    show: both(
      isDrawnAs('standard', 'road', 'imsa', 'supercars'),
      (config) => config.leaderboard.focusedClassOnly,
    ),
    unused,
  }),

  { kind: 'head', textKey: 'control.ovf.lb.rows.head' },
  rows.select('roadStyle', 'control.ovf.lb.roadStyle', 'control.ovf.lb.roadStyle.', {
    show: isRoadTheme,
    unused,
  }),
  rows.stepper('cyclePageMs', 'control.ovf.lb.cyclePage', {
    as: 'seconds',
    // The pylon look turns pages without a switch. The others need cycleBottom, and then either a
    // look that turns pages or one that is replaced. For that reason this row, unlike its
    // neighbours, is not marked as unused.
    show: (config, look) =>
      isPylon(config, look) ||
      (config.leaderboard.cycleBottom && (look.isReplaced || turnsPages(config, look))),
  }),
  rows.check('showClassPos', 'control.ovf.lb.showClassPos', { show: canCountInClass, unused }),
  rows.check('showClass', 'control.pylonRows.classRail', { show: isPylon, unused }),
  { ...followed, show: not(isOpenWheel), unused },
  {
    ...followed,
    // Its rows shine, or don't.
    options: followed.options.filter(({ value }) => value === 'off' || value === 'row'),
    // The setting is shared by all looks, so it may hold a choice that this shorter list lacks.
    // Such a value shows as "row", and what is stored changes only when the operator picks
    // something.
    get: (config) => (config.leaderboard.followHighlight === 'off' ? 'off' : 'row'),
    show: isOpenWheel,
    unused,
  },
  rows.stepper('flashMs', 'control.ovf.lb.flash', {
    as: 'seconds',
    tipKey: 'control.ovf.lb.flash.title',
    show: both(
      not(isPylon),
      (config, look) => !isOpenWheel(config, look) || config.leaderboard.owPositionFlash,
    ),
    unused,
  }),
  rows.check('swapGapInt', 'control.ovf.lb.swapGapInt', { show: not(isPylon), unused }),
  rows.check('pitTimer', 'control.ovf.lb.pitTimer', {
    // FERRO has a sign behind the name in place of the time.
    show: both(isDrawnAs('standard', 'road', 'imsa', 'supercars'), not(isFerro)),
    unused,
  }),
  rows.check('fitNames', 'control.ovf.lb.fitNames', { show: isDrawnAs('standard', 'road', 'imsa'), unused }),
  rows.check('fitTeamNames', 'control.ovf.lb.fitTeamNames', {
    show: both(isDrawnAs('standard', 'road', 'imsa'), (config) => config.leaderboard.fitNames),
    unused,
  }),
  rows.check('battleHighlight', 'control.ovf.lb.battleHighlight', { show: isDrawnAs('standard'), unused }),
  rows.stepper('battleThresholdSec', 'control.ovf.lb.battleThreshold', {
    unit: 's',
    decimals: 1,
    step: 0.1,
    show: both(isDrawnAs('standard'), (config) => config.leaderboard.battleHighlight),
    unused,
  }),
  rows.check('raceInfoWhenNoStatus', 'control.ovf.lb.raceInfo', {
    // The heads of the others have room for one line.
    show: both(isDrawnAs('standard'), not(isFerro)),
    unused,
  }),
  {
    kind: 'stepper',
    labelKey: 'control.ovf.lb.towToDnf',
    tipKey: 'control.ovf.lb.towToDnf.title',
    // Lies at the top of the config and not in the leaderboard section, so the row is written out
    // by hand, with its bounds from scalars. It has no test and appears with all looks.
    get: (config) => config.towToDnfSec,
    set: (sec, { setTowToDnfSec }) => setTowToDnfSec(sec),
    min: scalars.towToDnfSec.min,
    max: scalars.towToDnfSec.max,
    step: 30,
    unit: 's',
  },

  { kind: 'head', textKey: 'control.ovf.lb.columns.head', show: hasColumns },
  { kind: 'own', Content: LeaderboardColumnsEditor, show: hasColumns, unused },
  rows.check('columnHeadings', 'control.ovf.lb.columnHeadings', { show: isDrawnAs('imsa'), unused }),

  { kind: 'head', textKey: 'control.ovf.lb.openWheel.head', show: isOpenWheel },
  rows.check('showCompound', 'control.ovf.lb.showCompound', { show: isOpenWheel, unused }),
  rows.check('showMfr', 'control.ovf.lb.showMfr', { show: isOpenWheel, unused }),
  rows.check('owPositionFlash', 'control.ovf.lb.owPositionFlash', { show: isOpenWheel, unused }),
  rows.check('showWinnerCar', 'control.ovf.lb.showWinnerCar', { show: isOpenWheel, unused }),
  ...headerLogoRows(read),
];

function headerLogoRows(read: () => SceneConfig): readonly FormRow[] {
  // The logo is an object inside the leaderboard, so a write starts from the stored logo of that
  // moment: a new heightPx takes the present scalePct and the other fields along.
  const logo = sectionRows(
    leaderboard.fields.owHeaderLogo,
    (config) => config.leaderboard.owHeaderLogo,
    (part, { setLeaderboard }) =>
      setLeaderboard({ owHeaderLogo: { ...read().leaderboard.owHeaderLogo, ...part } }),
  );
  // Both rows appear and fall out of use together, so they share one pair of tests.
  const when = { show: isOpenWheel, unused };
  return [
    logo.stepper('heightPx', 'control.ovf.lb.owHeaderLogo', { unit: 'px', step: 4, ...when }),
    logo.stepper('scalePct', 'control.ovf.lb.owHeaderLogoScale', { unit: '%', step: 5, ...when }),
  ];
}
