/*
 * Turns what the tower's rows give for a car into the props of a pylon row. Each render gathers
 * the operator's settings, the language and the state of the race into one look that the rows
 * share. Fuel range and mode are worked out first, because the look carries both. The caller gets
 * a function that builds one row from a car and its slot, together with the mode and the badge's
 * index.
 */
import equal from 'fast-deep-equal';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { carAssetUrl } from '../../../core/cars/carImage.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage } from '../../../core/texts/useTranslate.ts';
import { notRunningText } from '../../../logic/race/gapText.ts';
import { lapsPerTank } from '../../../logic/tower/fuel.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import type { TowerField } from '../tower/useTowerField.ts';
import type { TowerRowsLook } from '../tower/useTowerRows.ts';
import '../../../core/texts/pylon/pylonProgressTexts.ts';
import { pylonRowDataMode, usePitRoadMode } from './pylonRowDataMode.ts';
import './pylonTexts.ts';
import { type PylonRowLook, type PylonRowProps, pylonRowProps } from './pylonRowProps.ts';
import { useLapChevrons } from './useLapChevrons.ts';

interface PylonRows {
  rowOf: (car: StandingsCar, slot: number) => PylonRowProps;
  mode: PylonRowLook['mode'];
  badgeIdx: number | null;
}

const lapsKeys = { one: 'overlay.pylon.lapped.lap', other: 'overlay.pylon.lapped.laps' };

/** What the rows say, as the operator has chosen it. */
export function usePylonRows(
  { session, field, isRace, isMulticlass }: TowerField,
  rows: TowerRowsLook,
  leader: StandingsCar | undefined,
  settings: OvalPylon,
): PylonRows {
  const { t, tower, gapIntDecimals, rowOf, fastestIdx, classPosPrimary } = rows;
  // The selector builds a new object each time, so the values are compared by content, not by
  // identity.
  const config = useSceneValue(
    ({ strategy, carRenderOverrides, overlayNameFormats, towToDnfSec }) => ({
      fuel: strategy.fuel,
      pitCycle: strategy.pitCycle,
      carRenderOverrides,
      hasNameFormat: overlayNameFormats.leaderboard !== undefined,
      towToDnfSec,
    }),
    equal,
  );
  const hasNamesake = useNamesakes();
  const language = useLanguage();
  const chevronOf = useLapChevrons(field, classPosPrimary);
  const hidesClass = useHideClass();
  const isPitRoadOn = usePitRoadMode(
    session?.pitCycle,
    leader?.lap ?? null,
    settings.pitRoadMode,
    config.pitCycle,
  );
  // Null with the fuel bar off or outside a race. The mode depends on it too, so it has to come
  // before.
  const tankLaps = settings.fuelBar.enabled && isRace ? lapsPerTank(config.fuel, session?.trackId) : null;
  const mode = pylonRowDataMode(settings, isRace, tankLaps);
  // Null switches the badge off, both in the rows and for the caller.
  const badgeIdx = settings.fastestLapBadge ? fastestIdx : null;
  const look: PylonRowLook = {
    settings,
    mode,
    pitRoadActive: isRace && isPitRoadOn,
    fuel: config.fuel,
    tankLaps,
    gapDecimals: inGapDecimals(!isRace, gapIntDecimals),
    isRace,
    hasNameFormat: config.hasNameFormat,
    hasNamesake,
    hasClassRail: tower.showClass && isMulticlass && !hidesClass,
    badgeIdx,
    // An empty label of the operator's falls back to the translated word, in the singular or
    // plural that the count asks for.
    lapsWord: (count) => settings.labels.lapWord || pluralText(language, count, lapsKeys),
    pitText: t('overlay.leaderboard.pit'),
    outTextOf: (car) => notRunningText(car, t, config.towToDnfSec),
    artOf: useNumberArt({ withBuiltIn: true }),
    // The hook above runs in any case, as hooks must; its answer is dropped here unless lap
    // chevrons are chosen and it is a race.
    chevronOf: (carIdx) => (settings.rowChevrons === 'lap' && isRace ? chevronOf(carIdx) : null),
    carImageOf: (car) => carAssetUrl(config, car),
  };
  // The inner rowOf is the one from the tower's rows; the outer one adds slot and look to its
  // result.
  return { mode, badgeIdx, rowOf: (car, slot) => pylonRowProps(rowOf(car), slot, look) };
}
