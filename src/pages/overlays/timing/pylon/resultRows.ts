import type { ChampionshipPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { racePoints } from '#common/league/points/ranking.ts';
import { carByCustId, carByNumber } from '#common/race/carTables.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import type { ResultsShow } from './usePylonResultsPane.ts';

export interface PylonResultRow {
  readonly key: string;
  readonly position: string;
  /** 0 = not known. */
  readonly custId: number;
  readonly carNumber: string;
  readonly name: string;
  /** Undefined when the car has left. */
  readonly car: StandingsCar | undefined;
}

interface Field {
  readonly cars: readonly StandingsCar[];
  /** The order at the finish. */
  readonly latched: readonly StandingsCar[];
  readonly rows: number;
  /** Places in class, for fields of several; absent = overall. */
  readonly byClass?: boolean;
}

export function pylonResultRows(
  show: ResultsShow,
  { cars, latched, rows, byClass = false }: Field,
): PylonResultRow[] {
  if (show.kind === 'race') {
    return latched.slice(0, rows).map((car) => ({
      key: String(car.carIdx),
      position: positionText(byClass ? car.classPosition : car.position),
      custId: Math.max(0, car.custId),
      carNumber: car.carNumber,
      name: car.driverName,
      car,
    }));
  }
  const finishers = show.entry.top.toSorted((a, b) => a.position - b.position).slice(0, rows);
  return finishers.map(({ position, custId, carNumber, simCarNumber = carNumber, name }) => ({
    key: `${custId || 'n'}:${carNumber}`,
    position: positionText(position),
    custId,
    carNumber,
    name,
    car: (custId > 0 ? carByCustId(cars, custId) : carByNumber(cars, simCarNumber)) ?? undefined,
  }));
}

/** What the race adds to the driver's points, by the standings as they would be now; undefined when that isn't known. */
export function projectedPointsGain(
  standings: ChampionshipPayload['standings'],
  custId: number,
): number | undefined {
  if (!standings?.projected || standings.external || custId <= 0) return undefined;
  const row = standings.drivers.find((one) => one.custId === custId);
  // Who isn't in the playoff gets none of its points, wherever he finishes.
  const gain = row && !row.beforeRace?.eliminated ? racePoints(row) : Number.NaN;
  return Number.isFinite(gain) && gain >= 0 ? gain : undefined;
}
