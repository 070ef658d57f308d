/*
 * Lists, driver by driver, where the rosters, the league's stubs and the simulator disagree on
 * name, team, country, class or car number. The ids of both rosters and the stubs are pooled, and
 * each driver's values are set against each other in before and after pairs. A pair becomes a row
 * only if both sides are filled and unequal, so a blank source is no difference.
 */
import type { OnAirDifference } from '#common/domain/bridge/roster.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';
import type { LeagueStubs, Rosters } from '../contracts.ts';

/** Where a driver appears on air otherwise than one of the sources has it. */
export function identityChanges(
  { csv, yazrek }: Rosters,
  stubs: LeagueStubs,
  numbers: { sim: ReadonlyMap<number, string>; held: ReadonlySet<number> },
): OnAirDifference[] {
  const hasServiceClasses = [...yazrek.values()].some(({ carClass }) => carClass);
  const custIds = new Set([...csv.keys(), ...yazrek.keys(), ...stubs.keys()].filter((custId) => custId > 0));

  const differences = [...custIds].flatMap((custId) => {
    const own = csv.get(custId);
    const service = yazrek.get(custId);
    const stub = stubs.get(custId);
    const driver = stub?.stubDisplayName || own?.displayName || service?.displayName || `#${custId}`;
    const rows: OnAirDifference[] = [];
    const compare = (
      field: OnAirDifference['field'],
      [before, beforeFrom]: readonly [string | undefined, string],
      [after, afterFrom]: readonly [string | undefined, string],
    ) => {
      if (before && after && before !== after)
        rows.push({ custId, driver, field, before, after, beforeFrom, afterFrom });
    };

    for (const [field, ofService, ofOwn, ofStub] of [
      ['name', service?.displayName, own?.displayName, stub?.stubDisplayName],
      ['team', service?.team, own?.team, stub?.stubTeam],
      ['country', service?.country, own?.country, stub?.stubCountry],
    ] as const) {
      // Without a stub or an own value the service's value stands on both sides, so a field that
      // only the service knows makes no row. With 'Red' from the service, 'Blue' in the csv and no
      // stub, the row reads Red from yazrek, Blue from csv.
      compare(
        field,
        ofService ? [ofService, 'yazrek'] : [ofOwn, 'csv'],
        ofStub ? [ofStub, 'hub'] : [ofOwn || ofService, 'csv'],
      );
    }
    if (hasServiceClasses) compare('carClass', [service?.carClass, 'yazrek'], [own?.carClass, 'csv']);

    const simNumber = numbers.sim.get(custId);
    const number = (stub?.stubCarNumber ?? '').trim().toUpperCase();
    const differs = simNumber && normaliseCarNumber(number) !== normaliseCarNumber(simNumber);
    // A stub without a number leaves the second side blank, and `compare` drops the pair.
    if (differs && !numbers.held.has(custId)) compare('number', [simNumber, 'sim'], [number, 'hub']);
    return rows;
  });
  // Drivers of the same name are ordered by id. The rows of one driver compare as 0 and keep the
  // order in which they were pushed.
  return differences.sort((a, b) => a.driver.localeCompare(b.driver) || a.custId - b.custId);
}
