// Gives the rows of result tables the names, teams, countries and classes that the drivers show on air.
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import type { Crews, DriverOnAir, LeagueServices } from '../league/contracts.ts';

type Resolver = NonNullable<LeagueServices['countryResolver']>;
type Results = Pick<SimState, 'sessionResults' | 'roundResults'>;
export type CountrySources = Omit<Parameters<Resolver>[0], 'cars'>;

/** Does its work anew only when the results or the sources are other objects. */
export function createResultDrivers(
  {
    countryResolver,
    applyResultClasses = (rows) => rows,
    driverOnAir = () => ({}),
  }: Pick<LeagueServices, 'countryResolver' | 'applyResultClasses' | 'driverOnAir'>,
  crews: () => Crews,
): (state: SimState, sources: CountrySources) => SimState {
  // The last inputs along with what was made of them, so that states with the same results cost
  // three comparisons.
  let last: { sources: CountrySources; given: Results; filled: Results } | null = null;

  return (state, sources) => {
    const { cars, sessionResults, roundResults } = state;
    if (!sessionResults && !roundResults) return state;
    // The cars aren't compared, so sources has to be a new object when drivers are to be shown
    // differently. On the first call last is null and the work is done.
    if (
      last?.sources !== sources ||
      last.given.sessionResults !== sessionResults ||
      last.given.roundResults !== roundResults
    ) {
      const countryOf = countryResolver?.({ ...sources, cars });
      // Drivers in the field now, by id; should two cars share an id, the later one counts.
      const driving = new Map(cars.map((car) => [car.custId, car]));
      // A row without an id, or with id 0, stays as it is. A driver who isn't in a car now, such
      // as one who raced an earlier round, is looked up through driverOnAir instead.
      const fillRow = (row: ResultRow) =>
        row.custId
          ? filledRow(row, driving.get(row.custId) ?? driverOnAir(row.custId), countryOf?.(row.custId))
          : row;
      // Classes come after the names, so applyResultClasses sees rows that are already filled.
      const fillRows = (rows: ResultRow[]) => applyResultClasses(mapSame(rows, fillRow), crews());
      const filled = {
        sessionResults: fill(sessionResults, fillRows),
        roundResults: fill(roundResults, fillRows),
      };
      last = { sources, given: { sessionResults, roundResults }, filled };
    }
    const { filled } = last;
    // With nothing changed the caller gets its own state back, so comparisons by identity further
    // on still hold.
    const isSame = filled.sessionResults === sessionResults && filled.roundResults === roundResults;
    return isSame ? state : { ...state, ...filled };
  };
}

/** What doesn't change stays the same object. */
function filledRow(row: ResultRow, car: DriverOnAir, country = row.country): ResultRow {
  // An empty name counts as unknown and leaves the row's own in place, as does an empty team; a
  // country that is undefined falls back through the parameter's default.
  const driverName = car.driverName || row.driverName;
  const teamName = car.team || row.teamName;
  const isSame = driverName === row.driverName && teamName === row.teamName && country === row.country;
  // Team and country are written only when there is one, so a row that had neither gets no empty
  // fields.
  return isSame ? row : { ...row, driverName, ...(teamName && { teamName }), ...(country && { country }) };
}

function fill<T extends { rows: ResultRow[] }>(
  results: T[] | null,
  fillRows: (rows: ResultRow[]) => ResultRow[],
): T[] | null {
  // Null results stay null.
  return (
    results &&
    mapSame(results, (result) => {
      const rows = fillRows(result.rows);
      // A table keeps its object only if fillRows returns the very array it was given, so a step
      // in it that copies without need would make each table look new.
      return rows === result.rows ? result : { ...result, rows };
    })
  );
}
