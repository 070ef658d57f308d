// Where drivers share a car, a name stands beside the laps of its own driver, and is that of whoever sits in it.
import type { RaceOnAir } from './followRace.ts';
import { type Lap, lapsMeant } from './lapLog.ts';
import type { ShownFact } from './shownFacts.ts';
import type { FalseText } from './whileRunning.ts';

/** They compare cars: the laps are those of the car, whoever drove. */
const ofCars = /^(leaderboard|horizontal-leaderboard|results|relative|live timing|own graphic)$/;
/** Whoever drove for the points, in this race or an earlier one. */
const ofSeason = /championship|yazrek/;

export function falseDrivers(
  facts: readonly ShownFact[],
  laps: readonly Lap[],
  { cars, seats }: RaceOnAir,
  /** What the page may still show. */
  lately: readonly RaceOnAir[],
): readonly FalseText[] {
  const nameOf = (id: number | undefined) => seats.find(({ custId }) => custId === id)?.driverName ?? '?';
  const driven = facts
    .filter(({ custId }) => custId)
    .map((fact) => ({ ...fact, laps: lapsMeant(fact, laps, cars) }));
  return driven.flatMap((fact): FalseText[] => {
    const { overlay, slot, label, text, carNumber, custId = 0 } = fact;
    if (ofSeason.test(overlay)) return [];
    const doubt = (what: string) => [
      { overlay, kind: `driver, ${overlay} ${slot} ${label}`, what: `"${text}" of #${carNumber}, ${what}` },
    ];
    const isHis = (lap: Lap) => lap.custIds.has(custId);
    if (slot === 'who') {
      const inCar = lately.map((race) => race.cars.find((car) => car.carNumber === carNumber)?.custId);
      const isOfLap = driven.some(
        (one) => one.overlay === overlay && one.custId === custId && one.laps.some(isHis),
      );
      return inCar.includes(custId) || isOfLap ? [] : doubt(`but ${nameOf(inCar[0])} drives`);
    }
    const [lap] = fact.laps;
    if (!lap || fact.laps.some(isHis) || ofCars.test(overlay)) return [];
    const others = [...lap.custIds].map(nameOf).join(' or ');
    return doubt(`beside ${nameOf(custId)}, driven by ${others}`);
  });
}
