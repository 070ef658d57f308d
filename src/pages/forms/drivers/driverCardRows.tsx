/*
 * Lists the settings of the driver card, with two separate questions asked of a row. `show` looks
 * at the config, and in places at the look, to decide whether the setting applies now; `unused`
 * looks at the look alone, to mark settings that a league's own card does without. The small
 * predicates at the top are combined for both. `driverCardRows` takes a reader for the config,
 * which it only passes on to the plate rows.
 */
import { driverCardKeys } from '#common/domain/columns/surfaces.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { driverCardLooks } from '../../overlays/graphics/driver/driverCardLooks.ts';
import { OverlayGlowRows } from '../kit/OverlayGlowRows.tsx';
import type { FormRow, OverlayLook } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { driverCard as card, pylon } from '../kit/sharedSections.ts';
import { showWhen } from '../kit/showWhen.ts';
import { plateRows } from './plateRows.ts';
import './driverFormTexts.ts';

type Style = SceneConfig['driverCard']['style'];

/**
 * Takes the theme first and returns a test for a look, so the results can be combined with other
 * conditions.
 */
const isTheme = (id: string) => (look: OverlayLook) => look.themeId === id;
const isZeb = isTheme('zeb');
const isFerro = isTheme('ferro-signal');

/** Leagues with a card of their own, which has no other styles. */
const hasOwnCard = (look: OverlayLook) => look.isReplaced || look.themeId in driverCardLooks;
/** Of those, this one takes most from the usual card. */
const unlessZeb = (look: OverlayLook) => hasOwnCard(look) && (look.isReplaced || !isZeb(look));

/**
 * True if the card has one of the given styles: `isStyle('classic', 'road')` holds for 'road' and
 * not for 'rake'.
 */
const isStyle =
  (...styles: readonly Style[]) =>
  (config: SceneConfig) =>
    styles.includes(config.driverCard.style);

/**
 * The block setting can still say 'sectors' after a change to another style, so the style has to
 * be checked as well.
 */
const hasSectors = ({ driverCard: { style, block } }: SceneConfig) =>
  style === 'classic' && block === 'sectors';

/**
 * The choice of block stays visible whatever it is set to, since it is the way to the three rows
 * after it. The page time gets its `max` after the spread, so 15 overrides any limit that the
 * helper sets.
 */
const sectorRows: readonly FormRow[] = [
  card.select('block', 'control.ovf.dc.block', 'control.ovf.dc.block.', { unused: hasOwnCard }),
  ...showWhen(hasSectors, [
    card.select('sectorBenchmark', 'control.ovf.dc.benchmark', 'control.ovf.dc.benchmark.', {
      unused: hasOwnCard,
    }),
    card.stepper('sectorsPerPage', 'control.ovf.dc.perPage', { unused: hasOwnCard }),
    {
      ...card.stepper('sectorPageSec', 'control.ovf.dc.pageSec', { unit: 's', unused: hasOwnCard }),
      max: 15,
    },
  ]),
];

/** What this league's card shows beside the name. */
const signalRows: readonly FormRow[] = [
  card.select('signalPicture', 'control.ovf.dc.signalPicture', 'control.ovf.dc.signalPicture.'),
  card.stepper('signalPhotoPct', 'control.ovf.dc.signalPhotoSize', {
    unit: '%',
    step: 5,
    // The size matters as soon as one of the three can fill the place: photo, camera, or the car
    // as the picture.
    show: ({ driverCard: { showPhoto, showCam, signalPicture } }) =>
      showPhoto || showCam || signalPicture === 'car',
  }),
  card.check('signalGapBehind', 'control.ovf.dc.signalGapBehind'),
];

/** All but whether the car is shown, and where the card stands: those are quick settings. */
export const driverCardRows = (read: () => SceneConfig): readonly FormRow[] => [
  card.select('style', 'control.ovf.dc.styleLabel', 'control.ovf.dc.style.', { unused: hasOwnCard }),
  card.select('finish', 'control.ovf.dc.finishLabel', 'control.ovf.dc.finish.', {
    // Narrower than `hasOwnCard`: a theme listed in `driverCardLooks` keeps this setting, and only
    // a replaced look drops it.
    unused: (look) => look.isReplaced,
  }),
  card.stepper('carScale', 'control.ovf.dc.carSize', {
    as: 'percent',
    step: 5,
    // Without the car there is nothing to scale.
    show: (config) => config.driverCard.showCar,
    unused: unlessZeb,
  }),
  pylon.stepper('carNumberScalePct', 'control.ovf.dc.numberSize', {
    unit: '%',
    step: 5,
    show: isStyle('classic', 'road', 'pylon-plate'),
    unused: hasOwnCard,
  }),
  card.check('showCam', 'control.ovf.dc.showCam', {
    tipKey: 'control.ovf.dc.showCam.title',
    // Depends on the look alone, so the config argument is ignored; in other looks the switch
    // isn't shown.
    show: (_, look) => isZeb(look) || isFerro(look),
  }),
  card.stepper('camSizePct', 'control.ovf.zebCam.size', {
    unit: '%',
    step: 5,
    tipKey: 'control.ovf.zebCam.size.title',
    // Only one of the two looks with a camera switch has this size, and only while the camera is
    // on.
    show: (config, look) => isZeb(look) && config.driverCard.showCam,
  }),
  ...showWhen((_, look) => isFerro(look), signalRows),
  card.check('showFlag', 'control.ovf.dc.showFlag', {
    // For 'zeb' the style plays no part, so the row is shown even if the config still says 'rake'.
    // Other looks need 'classic' or 'road'.
    show: (config, look) => isZeb(look) || isStyle('classic', 'road')(config),
    unused: unlessZeb,
  }),
  card.check('showPhoto', 'control.ovf.dc.showPhoto', {
    // The same pattern for 'ferro-signal': it gets the photo switch whatever the style says.
    show: (config, look) => isFerro(look) || isStyle('classic', 'pylon-plate')(config),
    // Mirrors `unlessZeb` with the other theme as the exception. For 'ferro-signal' the result is
    // false unless the look is replaced, while any other own card gives true.
    unused: (look) => hasOwnCard(look) && (look.isReplaced || !isFerro(look)),
  }),
  card.check('showSocials', 'control.ovf.dc.showSocials', { show: isStyle('classic'), unused: hasOwnCard }),
  card.check('showMfr', 'control.ovf.dc.showMfr', {
    // Shown for 'pylon-plate' under every theme, but for 'classic' only when the theme belongs to
    // the 'kelp' family.
    show: (config, { themeId }) =>
      isStyle('pylon-plate')(config) || (isStyle('classic')(config) && themeFamily(themeId) === 'kelp'),
    unused: hasOwnCard,
  }),
  card.select('sponsorLogos', 'control.ovf.dc.sponsorLogos', 'control.ovf.dc.sponsorLogos.', {
    show: isStyle('classic'),
    unused: hasOwnCard,
  }),
  ...showWhen(isStyle('classic'), sectorRows),
  {
    kind: 'order',
    labelKey: 'control.ovf.dc.dataCells',
    items: driverCardKeys.map((value) => ({ value, labelKey: `control.ovf.dc.cell.${value}` })),
    get: (config) => config.driverCard.stats,
    // The order row deals in plain strings; the cast rests on its items coming from
    // `driverCardKeys`.
    set: (stats, { setDriverCard }) => setDriverCard({ stats: stats as SceneConfig['driverCard']['stats'] }),
    // Hidden for 'pylon-plate' and for the sectors block of 'classic', except in 'zeb', where it
    // is shown regardless. Classic with another block shows it.
    show: (config, look) => isZeb(look) || !(isStyle('pylon-plate')(config) || hasSectors(config)),
    unused: unlessZeb,
  },
  { kind: 'own', Content: () => <StudioApplyRow section="driver-card" /> },
  { kind: 'own', Content: GlowRows },
  ...showWhen((config, look) => isStyle('pylon-plate')(config) && !hasOwnCard(look), plateRows(read)),
];

/**
 * A component of its own because it follows the style while the form is open: 'road' has no
 * intensity setting, and the race state is offered for 'classic' and 'rake' only.
 */
function GlowRows() {
  const style = useSceneValue((config) => config.driverCard.style);
  return (
    <OverlayGlowRows
      overlayKey="driver-card"
      showIntensity={style !== 'road'}
      showRaceState={style === 'classic' || style === 'rake'}
    />
  );
}
