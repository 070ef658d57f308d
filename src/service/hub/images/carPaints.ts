import type { SimCar } from '#common/domain/live/simState.ts';
import type { CarPaints, PicturedCar } from './contracts.ts';

type PaintedCar = Pick<SimCar, 'carIdx' | 'custId' | 'carPath' | 'carId' | 'paintUrl'>;

/** Drivers whose paint is remembered: the fields of a long evening. */
const DRIVERS = 500;

/** Remembers the paint of drivers who have left the track: results and grids still show their cars. */
export function createCarPaints(
  /** The paint of a driver who was never seen, in the one car that everybody drives. */
  paintOf: (custId: number, carPath: string) => string | null = () => null,
): CarPaints<PaintedCar> {
  /** By customer, the last seen last. */
  const seen = new Map<number, PicturedCar>();
  const pictured = ({ carPath, carId, paintUrl }: PaintedCar): PicturedCar => ({ carPath, carId, paintUrl });

  return {
    observe(cars) {
      for (const car of cars) {
        if (!(car.custId > 0) || !car.carPath) continue;
        const before = seen.get(car.custId);
        const isKnown = !car.paintUrl && before?.paintUrl && before.carPath === car.carPath;
        seen.delete(car.custId);
        seen.set(car.custId, isKnown ? before : pictured(car));
      }
      for (const custId of seen.keys()) {
        if (seen.size <= DRIVERS) break;
        seen.delete(custId);
      }
    },
    resolve(cars, carIdx, asked) {
      const custId = Math.max(0, asked);
      const remembered = seen.get(custId);
      const drawn = cars.filter(({ carPath }) => carPath);
      const car = drawn.find((other) => other.carIdx === carIdx);
      if (car && (!custId || !car.custId || car.custId === custId)) {
        return !car.paintUrl && remembered?.carPath === car.carPath ? remembered : pictured(car);
      }
      if (!custId) return null;
      const own = drawn.find((other) => other.custId === custId);
      if (own) return pictured(own);
      if (remembered) return remembered;
      const [first] = drawn;
      if (!first || drawn.some(({ carPath }) => carPath !== first.carPath)) return null;
      return { ...pictured(first), paintUrl: paintOf(custId, first.carPath) };
    },
  };
}
