// The address at which the simulator draws a car in its driver's paint.
import { SIMULATOR_URL } from './simulatorAddress.ts';

export interface PaintedCar {
  carPath: string;
  userId: number;
  teamId: number;
  clubId: number;
  /**
   * Text, because a leading zero as in '07' has to reach the drawing.
   */
  carNumber: string;
  carDesignStr: string;
  carNumberDesignStr: string;
  carSponsor1: number;
  carSponsor2: number;
}

/**
 * A pattern number, three colours of six characters and, if present, a rim colour.
 */
const carDesign = /^(\d+),(.{6},.{6},.{6})(?:,([0-9a-f]{6}))?$/i;
const numberDesign = /^(\d+),(\d+),(.{6},.{6},.{6})$/;

/** Null when the car's design can't be read. */
export function carRenderUrl(
  car: PaintedCar,
  paintsDir: string | null,
  fileExists: (path: string) => boolean,
): string | null {
  // A design that doesn't match leaves these undefined, which ends in null below; a missing rim
  // colour alone is fine.
  const [, carPattern, carColours, rimColour = ''] = carDesign.exec(car.carDesignStr) ?? [];
  const [, pattern, slant, colours] = numberDesign.exec(car.carNumberDesignStr) ?? [];
  if (carPattern === undefined || pattern === undefined) return null;

  // From most to least preferred; the first file that exists is taken.
  const names = [`car_num_${car.userId}.tga`, `car_${car.userId}.tga`, `car_team_${car.teamId}.tga`];
  const paint = paintsDir
    ? names.map((name) => `${paintsDir}\\${car.carPath}\\${name}`).find(fileExists)
    : undefined;
  // The first kind of paint already carries the number, so the simulator must not draw another
  // over it.
  const hasOwnNumber = paint?.endsWith(`\\${names[0]}`) ?? false;
  // The simulator reads these as they are; nothing else may be escaped.
  const query = {
    size: 2,
    view: 1,
    club: car.clubId,
    sponsors: `${car.carSponsor1},${car.carSponsor2}`,
    numShow: hasOwnNumber ? 0 : 1,
    numPat: pattern,
    numCol: colours,
    numSlnt: slant,
    number: car.carNumber,
    carPath: car.carPath.replaceAll(' ', '%5C'),
    carPat: carPattern,
    carCol: carColours,
    carRimType: 2,
    carRimCol: rimColour,
    carCustPaint: (paint ?? '').replaceAll(' ', '%20'),
  };
  // Joined by hand, since URLSearchParams would escape the commas and the percent signs already
  // set: 'stockcars chevyss' is sent as 'stockcars%5Cchevyss'.
  const parameters = Object.entries(query).map(([name, value]) => `${name}=${value}`);
  return `${SIMULATOR_URL}/pk_car.png?${parameters.join('&')}`;
}
