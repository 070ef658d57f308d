/*
 * Builds the form rows for the starting grid, with one set of rows for each way the grid can be
 * drawn. Three row builders bind fields to the grid section, the intro section and the lanes part
 * within the grid. Conditions on the style and the theme then pick the set that fits, and gridRows
 * joins the sets with rows common to all styles: turning by hand, the studio row and the source.
 * The lists are built once at load, while their conditions read the config and look they are
 * given.
 */
import { grid } from '#common/domain/scene/grid.ts';
import { gridIntro } from '#common/domain/scene/gridIntro.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { builtInFonts } from '#common/domain/themes/fonts.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow, Show } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import { showWhen } from '../kit/showWhen.ts';
import { GridFineRows } from './GridFineRows.tsx';
import { GridPartnerRow } from './GridPartnerRow.tsx';
import { GridSourceSettings } from './GridSourceSettings.tsx';
import { carTuneRows } from './gridTuneRows.ts';
import { NextGridRow } from './NextPageRow.tsx';
import './boardFormTexts.ts';

const screen = sectionRows(
  grid,
  (config) => config.grid,
  (part, { setGrid }) => setGrid(part),
);
/**
 * The intro keeps its settings in a section of its own, so its holdSec is a different value from
 * the holdSec of screen.
 */
const intro = sectionRows(
  gridIntro,
  (config) => config.gridIntro,
  (part, { setGridIntro }) => setGridIntro(part),
);
/**
 * Lanes sit one level down in the grid section. The setter wraps the part again, or its fields
 * would land on the grid itself.
 */
const lanes = sectionRows(
  grid.fields.lanes,
  (config) => config.grid.lanes,
  (part, { setGrid }) => setGrid({ lanes: part }),
);

type Style = SceneConfig['grid']['style'];

/** This theme draws two of the styles in its own way. */
const isWalk: Show = ({ grid: { style } }, { themeId }) =>
  themeId === 'ferro-signal' && (style === 'asphalt' || style === 'intro');

/**
 * Leaves out what isWalk claims, so at most one set of rows passes. Under 'ferro-signal' with
 * style 'asphalt', isStyle('asphalt') is false and isWalk is true; with style 'cards' the theme
 * changes nothing here.
 */
const isStyle =
  (style: Style): Show =>
  (config, look) =>
    config.grid.style === style && !isWalk(config, look);

/**
 * The short name allows { unused } in the options below. Rows without it, such as showFlag and
 * groupByClass, don't carry this mark.
 */
const unused = isReplaced;
/**
 * The flag lives in gridIntro but governs the time rows of the other styles too, so cards,
 * asphalt, featured and lanes hide theirs when it is set.
 */
const turnsByItself: Show = (config) => !config.gridIntro.manual;
const turnsByHand: Show = (config) => config.gridIntro.manual;

/**
 * One row object for both the cards and the lanes; the two styles share the stored transition.
 */
const transition = screen.select(
  'transition',
  'control.ovf.grid.transition',
  'control.ovf.grid.transition.',
  {
    unused,
  },
);
/**
 * Used by asphalt and by the walk. The cards bind the same holdSec under another label, so a time
 * set in one of these styles carries over to the others.
 */
const eachRow = screen.stepper('holdSec', 'control.ovf.grid.each', {
  unit: 's',
  show: turnsByItself,
  unused,
});
const carSize = screen.stepper('asphaltScale', 'control.ovf.grid.renderSize', {
  as: 'percent',
  step: 5,
  unused,
});

/**
 * Rows per page and time per page come from gridIntro here, not from the grid section.
 */
const introRows: readonly FormRow[] = [
  intro.stepper('rows', 'control.ovf.grid.carsAtOnce', { unused }),
  intro.stepper('holdSec', 'control.ovf.grid.eachPage', { unit: 's', show: turnsByItself, unused }),
  intro.check('showTeam', 'control.ovf.grid.showTeam'),
  intro.check('showTeamDrivers', 'control.ovf.grid.showTeamDrivers', { unused }),
  intro.check('headshots', 'control.ovf.grid.headshots', { unused }),
  intro.check('showFlag', 'control.ovf.grid.showFlag'),
];

/**
 * The chip row is hidden in just one case: groupByClass is on and the look isn't replaced. With a
 * replaced look it stays even when grouping is on.
 */
const cardsRows: readonly FormRow[] = [
  screen.stepper('columns', 'control.ovf.grid.columns', { unused }),
  screen.select('density', 'control.ovf.grid.density', 'control.ovf.grid.density.', { unused }),
  transition,
  screen.select('animation', 'control.ovf.grid.animation', 'control.ovf.grid.animation.', { unused }),
  // All cars at once: they need as long as it takes to read them.
  screen.stepper('holdSec', 'control.ovf.grid.stays', { unit: 's', show: turnsByItself, unused }),
  screen.check('groupByClass', 'control.ovf.grid.groupByClass'),
  screen.check('showTitle', 'control.ovf.grid.showTitle', { unused }),
  screen.check('showTrack', 'control.ovf.grid.showTrack'),
  screen.check('showTeam', 'control.ovf.grid.showTeam'),
  screen.check('showClass', 'control.ovf.grid.showChip', {
    // Blocks say it in their headings.
    show: ({ grid: { groupByClass } }, look) => !groupByClass || look.isReplaced,
  }),
];

/**
 * The gap font depends on asphaltShowGap and goes away with it; the other rows here don't depend
 * on each other.
 */
const asphaltRows: readonly FormRow[] = [
  eachRow,
  carSize,
  screen.select('asphaltPosition', 'control.ovf.grid.position', 'control.ovf.grid.position.', { unused }),
  screen.check('asphaltShowChip', 'control.ovf.grid.showChip', { unused }),
  screen.check('asphaltShowLap', 'control.ovf.grid.showLap', { unused }),
  screen.check('asphaltShowGap', 'control.ovf.grid.showGap', { unused }),
  {
    kind: 'select',
    labelKey: 'control.ovf.grid.gapFont',
    // This row is written out by hand because its options are mixed: the built-in fonts bring
    // finished labels, while 'mono' needs a text key.
    get: (config) => config.grid.asphaltGapFont,
    set: (asphaltGapFont, { setGrid }) => setGrid({ asphaltGapFont }),
    options: [
      ...builtInFonts.map(({ id, label }) => ({ value: id, label })),
      { value: 'mono', labelKey: 'control.ovf.grid.gapFont.mono' },
    ],
    // Without the gap on the road its font has nothing to act on.
    show: (config) => config.grid.asphaltShowGap,
    unused,
  },
  screen.stepper('asphaltBgOpacity', 'control.ovf.grid.backdrop', { as: 'percent', step: 5, unused }),
  { kind: 'own', Content: GridFineRows, unused },
];

/**
 * This style has its own time, featuredRowSec, apart from the shared holdSec. The purse text
 * appears once featuredShowPurse is on.
 */
const featuredRows: readonly FormRow[] = [
  screen.stepper('featuredRowSec', 'control.ovf.grid.each', { unit: 's', show: turnsByItself, unused }),
  screen.stepper('featuredScale', 'control.ovf.grid.scale', { as: 'percent', step: 5, unused }),
  screen.check('featuredShowDistance', 'control.ovf.grid.showDistance', { unused }),
  screen.check('featuredShowPurse', 'control.ovf.grid.showPurse', { unused }),
  screen.text('purse', 'control.ovf.grid.purse', { show: (config) => config.grid.featuredShowPurse, unused }),
];

/**
 * When pages turn by hand, pageSec disappears and the last note takes its place. The switch for
 * that stands further down, in gridRows, as it serves all styles.
 */
const listRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.ovf.gl.head' },
  lanes.check('headshots', 'control.ovf.grid.headshots', { unused }),
  lanes.check('showMfr', 'control.ovf.gl.mfr', { unused }),
  { kind: 'own', Content: GridPartnerRow, unused },
  lanes.stepper('rowsPerPage', 'control.ovf.gl.rows', { unused }),
  lanes.stepper('pageSec', 'control.ovf.gl.pageSec', { unit: 's', show: turnsByItself, unused }),
  lanes.stepper('panelWidth', 'control.ovf.gl.width', { unit: 'px', step: 20, unused }),
  lanes.text('title', 'control.ovf.gl.title', { placeholderKey: 'overlay.gridScreen.title', unused }),
  transition,
  { kind: 'note', textKey: 'control.ovf.gl.note' },
  { kind: 'note', textKey: 'control.ovf.gl.manual.note', show: turnsByHand },
];

/**
 * Time, car size and car tuning are the same stored values as in the asphalt style. Changing them
 * under this theme therefore changes asphalt under other themes as well.
 */
const walkRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.ovf.grid.ferro.head' },
  { kind: 'note', textKey: 'control.ovf.grid.ferro.note' },
  screen.check('ferroBookends', 'control.ovf.grid.ferro.bookends', {
    tipKey: 'control.ovf.grid.ferro.bookends.title',
    unused,
  }),
  eachRow,
  carSize,
  ...carTuneRows,
  { kind: 'note', textKey: 'control.ovf.grid.ferro.carNote' },
];

/** All about the starting grid but its style, which stands among the quick settings. */
export const gridRows: readonly FormRow[] = [
  ...showWhen(isStyle('intro'), introRows),
  ...showWhen(isStyle('cards'), cardsRows),
  ...showWhen(isStyle('asphalt'), asphaltRows),
  ...showWhen(isStyle('featured'), featuredRows),
  ...showWhen(isStyle('lanes'), listRows),
  ...showWhen(isWalk, walkRows),
  intro.check('manual', 'control.ovf.grid.manual', { tipKey: 'control.ovf.grid.manualTip' }),
  { kind: 'own', Content: NextGridRow, show: turnsByHand },
  { kind: 'own', Content: () => StudioApplyRow({ section: 'grid' }) },
  { kind: 'head', textKey: 'control.ovf.grid.sourceHead' },
  { kind: 'own', Content: GridSourceSettings },
];
