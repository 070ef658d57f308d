// Gives the rows of result tables the countries that the drivers show on air.
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { LeagueServices } from '../league/contracts.ts';

/**
 * Taken from the league's contract, so the sources here follow the resolver's parameters. The cars
 * are left out because they come with each state.
 */
type Resolver = NonNullable<LeagueServices['countryResolver']>;
export type CountrySources = Omit<Parameters<Resolver>[0], 'cars'>;

/** Does its work anew only when one of its sources is another object. */
export function createResultCountries(
  countryResolver: Resolver | undefined,
): (state: SimState, sources: CountrySources) => SimState {
  // The inputs of the last computation, in the order of now; the comparison goes by position.
  let inputs: readonly unknown[] = [];
  let filled: Pick<SimState, 'sessionResults' | 'roundResults'> | null = null;

  return (state, sources) => {
    const { cars, sessionResults, roundResults } = state;
    if (!countryResolver || (!sessionResults && !roundResults)) return state;
    const { rosters, profiles, stubs, overrides } = sources;
    // States bring new car arrays, so the cars are compared by content: only a changed driver or
    // country makes a new key.
    const key = cars.map((car) => `${car.custId}:${car.country}`).join();
    const now = [
      ...[key, sessionResults, roundResults],
      ...[rosters.yazrek, rosters.csv, profiles, stubs, overrides],
    ];
    // All inputs but the key are compared by identity, so a source changed in place would go
    // unnoticed; it has to be replaced.
    if (!filled || now.some((input, i) => input !== inputs[i])) {
      inputs = now;
      const countryOf = countryResolver({ cars, ...sources });
      filled = {
        sessionResults: fill(sessionResults, countryOf),
        roundResults: fill(roundResults, countryOf),
      };
    }
    // When no country differs, the caller gets the very state it passed in.
    const isSame = filled.sessionResults === sessionResults && filled.roundResults === roundResults;
    return isSame ? state : { ...state, ...filled };
  };
}

/** What doesn't change stays the same object. */
function fill<T extends { rows: ResultRow[] }>(
  results: T[] | null,
  countryOf: (custId: number) => string | undefined,
): T[] | null {
  if (!results) return null;
  const filled = results.map((result) => {
    const rows = result.rows.map((row) => {
      const country = row.custId ? countryOf(row.custId) : undefined;
      // A driver without a known country keeps what the row has.
      return country && country !== row.country ? { ...row, country } : row;
    });
    return rows.some((row, i) => row !== result.rows[i]) ? { ...result, rows } : result;
  });
  // Identity is kept at each level: if one row of the second of two tables changes, that row, its
  // table and the list are new, while the first table stays the same object.
  return filled.some((result, i) => result !== results[i]) ? filled : results;
}
