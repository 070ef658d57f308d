/*
 * Draws a row of identifying marks for each of the first six cars: number plate, flag, name,
 * class, maker and tyre. The foot shows the brand mark twice and a long title in a narrow room.
 * Cars come from the standings, the class colour is turned into a style for the whole row, and
 * without standings only the foot is left.
 */
import { findTheme } from '#common/domain/themes/lookup.ts';
import { carMakes } from '../../core/cars/carMakes.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { BrandMarkContext } from '../../core/logos/BrandMarkContext.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { BrandMark } from '../../overlays/kit/BrandMark.tsx';
import { CarMfrLogo } from '../../overlays/kit/CarMfrLogo.tsx';
import { ClassChip } from '../../overlays/kit/ClassChip.tsx';
import { useClassStyle } from '../../overlays/kit/classStyle.ts';
import { DriverName } from '../../overlays/kit/DriverName.tsx';
import { FittedText } from '../../overlays/kit/FittedText.tsx';
import { Flag } from '../../overlays/kit/Flag.tsx';
import { NumberPlate } from '../../overlays/kit/NumberPlate.tsx';
import { builtInNumberArt } from '../../overlays/kit/numberArt.ts';
import { TyreChip } from '../../overlays/kit/TyreChip.tsx';

/**
 * Picked by the row's index and not taken from the car, so six rows show each code once. There
 * must be at least as many codes as cars in the slice below.
 */
const tyres = ['S', 'M', 'H', 'I', 'W', 'D'];

/** What tells cars and drivers apart. */
export function Signs() {
  const cars = useTopic('standings', (payload) => payload.cars.slice(0, 6)) ?? [];
  const classStyle = useClassStyle();
  // The theme's name serves as the league name. When no theme is found for the id, it is
  // undefined.
  const brand = { leagueName: findTheme(useOverlayThemeId())?.name } as const;
  // The index varies the rows: odd ones pass built-in number art to the plate, even ones an empty
  // list. It also picks the maker given as fallback for the logo. In the foot, the first BrandMark
  // uses the brand around it, while the second gets one from its own context, with the theme's
  // name and no focus team.
  return (
    <div className="air-card kit-signs">
      {cars.map((car, index) => (
        <div key={car.carIdx} className="air-solid" style={classStyle(car.classColor)}>
          <NumberPlate
            carNumber={car.carNumber}
            art={index % 2 ? [builtInNumberArt(car.carNumber) ?? ''] : []}
          />
          <Flag country={car.country} fallback />
          <DriverName name={car.driverName} room={250} size={29} />
          <ClassChip name={car.className} />
          <CarMfrLogo carId={car.carId} fallback={carMakes[index]} />
          <TyreChip code={tyres[index]} />
        </div>
      ))}
      <div className="air-head kit-signs-foot">
        <BrandMark />
        <BrandMarkContext value={{ themeId: '', brand: { ...brand, focusTeam: null } }}>
          <BrandMark nameClassName="air-say" />
        </BrandMarkContext>
        <FittedText text="Rivermark Endurance Championship" room={180} lines={2} />
      </div>
    </div>
  );
}
