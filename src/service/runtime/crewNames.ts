// Who drives a shared car by turns has one name on air, in the car and out of it.
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import type { DriverOnAir } from '../league/contracts.ts';

/**
 * The three records that tell of drivers who may have left the car, so the names laid over `cars`
 * alone don't reach them.
 */
type Crews = Pick<SimState, 'driverBests' | 'stintHistory' | 'driverChanges'>;

/** Does its work anew only when the records or the sources of the names are other objects. */
export function createCrewNames(
  driverOnAir: (custId: number) => DriverOnAir,
): (state: SimState, raw: SimState, sources: object) => SimState {
  // One memory for each created function. `given` holds the records as they came, to be compared
  // on the next call, and `named` holds the answer made from them.
  let last: { sources: object; given: Crews; named: Crews } | null = null;

  return (state, raw, sources) => {
    const { driverBests, stintHistory, driverChanges } = state;
    const given = { driverBests, stintHistory, driverChanges };
    // Compared by identity, not by content, so a caller that builds a new `sources` for each state
    // gets no reuse. On the first call `last` is null, the first comparison fails, and
    // `last.given` isn't reached.
    const isSame =
      last?.sources === sources &&
      last.given.driverBests === driverBests &&
      last.given.stintHistory === stintHistory &&
      last.given.driverChanges === driverChanges;
    if (!isSame) last = { sources, given, named: nameCrews(state, raw, driverOnAir) };
    // Only the three records come from memory. The rest is taken from the present `state`, so
    // positions and gaps stay fresh while the names are reused.
    return last ? { ...state, ...last.named } : state;
  };
}

function nameCrews(state: SimState, raw: SimState, driverOnAir: (custId: number) => DriverOnAir): Crews {
  // `state.cars` already has the names on air, so whoever is driving now gets the same name here
  // as on his car.
  const driving = new Map(state.cars.map((car: SimCar) => [car.custId, car.driverName]));
  const driverBests = mapSame(state.driverBests, (best) => {
    const { custId = 0 } = best;
    // An empty name counts as none: first the car he drives now, then `driverOnAir`, then the name
    // on record. An id of 0 skips both lookups, as drivers without an id would otherwise share one
    // name.
    const driverName =
      (custId > 0 && (driving.get(custId) || driverOnAir(custId).driverName)) || best.driverName;
    return driverName === best.driverName ? best : { ...best, driverName };
  });
  /** The other records have but the simulator's names. */
  const names = new Map([
    ...driverBests.map(({ driverName }, i) => [raw.driverBests[i]?.driverName ?? '', driverName] as const),
    ...state.cars.map(({ driverName }, i) => [raw.cars[i]?.driverName ?? '', driverName] as const),
  ]);
  // A name that isn't in the map, or that leads to an empty one, stays as it is. Where a best and
  // a car have the same raw name, the car's entry wins, as it is put in later.
  const nameOf = (name: string) => names.get(name) || name;
  return {
    driverBests,
    stintHistory: mapSame(state.stintHistory, (stint) => {
      // Stints carry no id here, so the raw name is the only key. An unchanged stint is handed
      // back as the same object.
      const driver = nameOf(stint.driver);
      return driver === stint.driver ? stint : { ...stint, driver };
    }),
    driverChanges: mapSame(state.driverChanges, (change) => {
      const [fromDriver, toDriver] = [nameOf(change.fromDriver), nameOf(change.toDriver)];
      const isSame = fromDriver === change.fromDriver && toDriver === change.toDriver;
      return isSame ? change : { ...change, fromDriver, toDriver };
    }),
  };
}
