// Forms of the graphics around the driver in the picture, and of the horizontal tower.
import { battleCard, battleThresholds } from '#common/domain/scene/battleCard.ts';
import { careerCard } from '#common/domain/scene/careerCard.ts';
import { horizontalLeaderboard } from '#common/domain/scene/horizontalLeaderboard.ts';
import { relative } from '#common/domain/scene/relative.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { formatFixed, formatLocale } from '../../core/texts/locale.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import { OverlayGlowRows } from '../kit/OverlayGlowRows.tsx';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import { figureOptions } from './figureOptions.ts';
import './analysisFormTexts.ts';

/**
 * Has the name of the row option it fills, so the rows below can take it in shorthand. A row that
 * leaves it out isn't subject to this test.
 */
const unused = isReplaced;

/**
 * Ties the section's field definitions to one reader and one writer. Rows made from it need only a
 * field name, and they all read config.relative and write through setRelative.
 */
const around = sectionRows(
  relative,
  (config) => config.relative,
  (part, { setRelative }) => setRelative(part),
);

/** All but the quick setting: the cars on each side. */
export const relativeRows: readonly FormRow[] = [
  around.check('hideUnderCaution', 'control.ovf.rel.hideUnderCaution'),
  around.check('onTrackRelative', 'control.ovf.rel.onTrackRelative', {
    tipKey: 'control.ovf.rel.onTrackRelativeNote',
    unused,
  }),
  around.check('fitNames', 'control.ovf.rel.fitNames', { tipKey: 'control.ovf.rel.fitNamesNote', unused }),
  around.stepper('fontScale', 'control.ovf.rel.fontScale', { as: 'percent', step: 5, unused }),
  { kind: 'own', Content: () => StudioApplyRow({ section: 'relative' }) },
];

const battle = sectionRows(
  battleCard,
  (config) => config.battleCard,
  (part, { setBattleCard }) => setBattleCard(part),
);
const { showGapSec } = battleCard.fields;

/**
 * Fills the placeholders s and r of the note under the slider with the engage and release gaps,
 * written the way the scene's language writes numbers.
 */
function gapTexts(config: SceneConfig) {
  const { engage, release } = battleThresholds(config);
  const locale = formatLocale(config.language);
  return { s: formatFixed(locale, engage, 1), r: formatFixed(locale, release, 1) };
}

/** Both graphics of a battle come at the same gap. */
export const battleRows: readonly FormRow[] = [
  {
    kind: 'slider',
    labelKey: 'control.ob.cfg.battleShowGap',
    tipKey: 'control.ob.cfg.battleShowGap.title',
    // Shows the threshold that battleThresholds works out, not the bare showGapSec that a move of
    // the slider writes. The note gets its numbers from the same function, so the two agree.
    get: (config) => battleThresholds(config).engage,
    set: (sec, { setBattleCard }) => setBattleCard({ showGapSec: sec }),
    min: showGapSec.min,
    max: showGapSec.max,
    step: 0.1,
    unit: 's',
  },
  { kind: 'note', textKey: 'control.ob.cfg.battleShowGap.note', vars: gapTexts },
];

/**
 * The headline and lap figure rows hang on this test: they show with the layout 'sectors' and go
 * with any other.
 */
const withSectors = ({ battleCard: { layout } }: SceneConfig) => layout === 'sectors';

/**
 * The spread has to come first in each row, since a key written after it replaces one of the same
 * name. That is how the options given here win over those of the built row. The gap slider and its
 * note are the very objects of battleRows, so a change there shows up here too.
 */
export const battleCardRows: readonly FormRow[] = [
  {
    ...battle.select('layout', 'control.ob.cfg.battleLayout', ''),
    options: [
      { value: 'two-up', labelKey: 'control.ob.cfg.battleLayoutTwoUp' },
      { value: 'sectors', labelKey: 'control.ob.cfg.battleLayoutSectors' },
    ],
    unused,
  },
  {
    ...battle.select('headlineStat', 'control.ob.cfg.battleHeadline', ''),
    options: figureOptions('battleHeadline', battleCard.fields.headlineStat.words),
    show: withSectors,
    unused,
  },
  {
    ...battle.select('lapStat', 'control.ob.cfg.battleLapFigure', ''),
    options: figureOptions('battleLap', battleCard.fields.lapStat.words),
    show: withSectors,
    unused,
  },
  ...battleRows,
  { kind: 'own', Content: OverlayGlowRows },
];

/**
 * Rows made from this read config.horizontalLeaderboard and write through its own setter.
 */
const tower = sectionRows(
  horizontalLeaderboard,
  (config) => config.horizontalLeaderboard,
  (part, { setHorizontalLeaderboard }) => setHorizontalLeaderboard(part),
);

/**
 * The choices for the metric are the words of its field definition, so a word added there is
 * offered here as well. Its label comes from the column registry, or is the text for no figure if
 * the registry has no such column.
 */
export const horizontalRows: readonly FormRow[] = [
  {
    ...tower.select('metric', 'control.ob.cfg.metric', ''),
    options: figureOptions('horizontal', horizontalLeaderboard.fields.metric.words),
  },
  tower.stepper('topCount', 'control.ob.cfg.fixedTop'),
  tower.stepper('bottomCount', 'control.ob.cfg.cycleRow'),
  tower.stepper('cyclePageMs', 'control.ob.cfg.cycleInterval', { as: 'seconds' }),
  { kind: 'own', Content: OverlayGlowRows },
  { kind: 'own', Content: () => StudioApplyRow({ section: 'horizontal-leaderboard' }) },
];

const career = sectionRows(
  careerCard,
  (config) => config.careerCard,
  (part, { setCareerCard }) => setCareerCard(part),
);
/**
 * Both sliders below take their ends from these definitions, so a changed range needs no change in
 * the form.
 */
const { formCount, carScale } = careerCard.fields;
/**
 * The switch for number pictures belongs to the oval pylon, not to the career card. The check for
 * them and the note about their absence use opposite tests, so where one goes the other comes.
 */
const hasPictures = ({ ovalPylon }: SceneConfig) => ovalPylon.numberArt.enabled;

export const careerCardRows: readonly FormRow[] = [
  career.select('style', 'control.ovf.cc.style', 'control.ovf.cc.style.', { unused }),
  career.select('block', 'control.ovf.cc.block', 'control.ovf.cc.block.', {
    tipKey: 'control.ovf.cc.block.title',
    unused,
  }),
  {
    kind: 'slider',
    labelKey: 'control.ovf.cc.formCount',
    tipKey: 'control.ovf.cc.formCount.title',
    get: (config) => config.careerCard.formCount,
    set: (count, { setCareerCard }) => setCareerCard({ formCount: count }),
    min: formCount.min,
    max: formCount.max,
    // The value 'career' alone hides the slider. The stored count isn't touched by that and is
    // there again when the block changes back.
    show: (config) => config.careerCard.block !== 'career',
  },
  { kind: 'own', Content: () => StudioApplyRow({ section: 'career-card' }) },
  { kind: 'head', textKey: 'control.ovf.cc.driverHead' },
  career.check('showPhoto', 'control.ovf.cc.showPhoto', { tipKey: 'control.ovf.cc.showPhoto.title' }),
  career.check('showFlag', 'control.ovf.cc.showFlag'),
  career.check('showMfr', 'control.ovf.cc.showMfr', { unused }),
  career.check('showNumberArt', 'control.ovf.cc.numberArt', {
    tipKey: 'control.ovf.cc.numberArt.title',
    show: hasPictures,
    unused,
  }),
  { kind: 'note', textKey: 'control.ovf.cc.numberArt.off', show: (config) => !hasPictures(config) },
  career.check('showCar', 'control.ovf.cc.showCar'),
  {
    kind: 'slider',
    labelKey: 'control.ovf.cc.carSize',
    // The scene holds a factor and the slider works in percent. Rounding removes the
    // floating-point remainder: 1.1 * 100 gives 110.00000000000001, which would otherwise reach
    // the slider.
    get: (config) => Math.round(config.careerCard.carScale * 100),
    // The way back to a factor: 85 on the slider is stored as 0.85.
    set: (percent, { setCareerCard }) => setCareerCard({ carScale: percent / 100 }),
    min: carScale.min * 100,
    max: carScale.max * 100,
    step: 5,
    unit: '%',
    show: (config) => config.careerCard.showCar,
    unused,
  },
];
