// What the driver's cards are made of.
import './driverTexts.ts';
import equal from 'fast-deep-equal';
import type { ReactNode } from 'react';
import { countryIsoCode } from '#common/domain/countries.ts';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { isBeforeStart } from '#common/race/raceStates.ts';
import { BLANK_IMAGE, carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { classGridRanks } from '../../../logic/race/places.ts';
import { isFieldPlace } from '../../../logic/race/positionText.ts';
import { type Places, usePlacesInClass, useShownPlace } from '../../../logic/tower/shownPlaces.ts';
import { Flag } from '../../kit/Flag.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useNameInRoom } from '../../kit/useNameInRoom.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { type CardStat, cardStats, StatFigure } from './cardStats.tsx';

/** The figures that the operator has chosen, as far as there are any. */
export function useCardStats(car: StandingsCar): CardStat[] {
  const t = useTranslate();
  const locale = useFormatLocale();
  const stats = useSceneValue(({ driverCard }) => driverCard.stats, equal);
  const timeDecimals = useCardTimeDecimals();
  const driver = useTopic('session', ({ driverContext }) => driverContext?.[car.custId]) ?? null;
  const isNonRace = useIsNonRace();
  return cardStats(stats, car, { t, locale, timeDecimals, driver, isNonRace });
}

/** Thousandths decide a qualifying. */
export function useCardTimeDecimals(): number {
  const isQualifying = useTopic('session', ({ sessionKind }) => sessionKind === 'qualifying');
  const decimals = useSceneValue(lapTimeDecimals);
  return isQualifying ? 3 : decimals;
}

/** Themes whose cards lead with the number, whatever theme the card itself has. */
export function useIsNumberForward(): boolean {
  return isPylonFamilyTheme(useSessionThemeId());
}

/** Where the car started, in the same field as its place; null when it isn't known, or nobody has started yet. */
export function useGridPlace({ carIdx, startPosition }: StandingsCar): number | null {
  const inClass = usePlacesInClass();
  const ofClass = useTopic('standings', ({ cars }) => classGridRanks(cars).get(carIdx)) ?? null;
  const isLinedUp = useTopic('session', (session) => isBeforeStart(session.sessionKind, session.racePhase));
  if (isLinedUp) return null;
  return inClass || !isPlaced(startPosition) ? ofClass : startPosition;
}

/** Of the usual size. The card reads it from `--num-scale`: a larger number has a larger plate. */
export function useNumberScale(): number {
  return useSceneValue(({ ovalPylon }) => ovalPylon.carNumberScalePct) / 100;
}

export function CardPlate({ car, hasArt }: { car: StandingsCar; hasArt: boolean }) {
  const art = useNumberArt({ withBuiltIn: true, enabled: hasArt })(car);
  return (
    <div className="driver-plate">
      <NumberPlate carNumber={car.carNumber} art={art} />
    </div>
  );
}

/** As the operator names the car; `shown` has an initial where the whole name would be too small to read. */
export function useCardName(car: StandingsCar, room: number, size: number): { name: string; shown: string } {
  const nameOf = useOverlayName('driver-card');
  const shownOf = useNameInRoom(useOverlayThemeId('driver-card'), nameOf, room, size);
  return { name: nameOf(car), shown: shownOf(car) };
}

/** Null for a place that no field has. */
export function CardPlace({ car }: { car: Places }) {
  const place = useShownPlace()(car);
  if (!isFieldPlace(place)) return null;
  return (
    <b className="air-big air-point driver-place" data-digits={String(place).length} data-slot="position">
      <small>P</small>
      {place}
    </b>
  );
}

/** The country by its flag; by its letters where the operator wants no flags. */
export function CardCountry({ country }: { country: string | null }) {
  const showFlag = useSceneValue(({ driverCard }) => driverCard.showFlag);
  if (showFlag) return <Flag country={country} slot="flagImage" />;
  const code = countryIsoCode(country)?.toUpperCase() ?? country?.trim();
  return code ? <span className="air-note">{code}</span> : null;
}

export function CardCar({ car }: { car: StandingsCar }) {
  const { showCar, carScale } = useSceneValue(({ driverCard }) => driverCard, equal);
  const image = useCardCarImage(car);
  if (!showCar || !image) return null;
  return (
    <div className="air-livery is-wall driver-car">
      <Picture sources={[image]} style={{ transform: `scale(${carScale})` }} data-slot="carImage" />
    </div>
  );
}

/** Null while there is none to be had. */
export function useCardCarImage(car: StandingsCar): string | null {
  const overrides = useSceneValue(({ carRenderOverrides }) => carRenderOverrides);
  const image = useStableCarImage(carAssetUrl({ carRenderOverrides: overrides }, car), carImageKey(car));
  return image === BLANK_IMAGE ? null : image;
}

export function StatCells({ stats, children }: { stats: readonly CardStat[]; children?: ReactNode }) {
  return (
    <>
      {stats.map((stat) => (
        <div key={stat.key} data-stat={stat.key} data-slot="statCell">
          <StatFigure stat={stat} />
        </div>
      ))}
      {children}
    </>
  );
}
