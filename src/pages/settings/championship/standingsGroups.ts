/*
 * Splits one list of drivers into the tables to show: everybody first, then classes, then cups.
 * Grouping keeps the order of the incoming list, and the ranks of a cup are counted from that
 * order.
 */
import type { DriverStandingsRow, StandingsTable } from '#common/league/points/types.ts';

export interface StandingsGroup {
  /**
   * The prefix keeps a class and a cup of the same name apart.
   */
  readonly key: string;
  readonly kind: 'overall' | 'class' | 'cup';
  /** Of the class or cup. */
  readonly name: string;
  readonly rows: readonly { readonly rank: number; readonly driver: DriverStandingsRow }[];
}

/** All drivers, those of each class where classes are scored by themselves, and those of each cup. */
export function championshipStandingsGroups(
  { drivers }: Pick<StandingsTable, 'drivers'>,
  scoreByClass: boolean | undefined,
): StandingsGroup[] {
  // Drivers without a class share a group with an empty name.
  const classes = scoreByClass ? Map.groupBy(drivers, ({ carClass }) => carClass ?? '') : new Map();
  const cups = Map.groupBy(
    drivers.filter(({ cup }) => cup),
    ({ cup = '' }) => cup,
  );
  return [
    {
      key: 'overall',
      kind: 'overall',
      name: '',
      rows: drivers.map((driver) => ({ rank: driver.rank, driver })),
    },
    ...[...classes].map(
      ([name, members]: [string, DriverStandingsRow[]]): StandingsGroup => ({
        key: `class:${name}`,
        kind: 'class',
        name,
        rows: members.map((driver) => ({ rank: driver.classRank ?? driver.rank, driver })),
      }),
    ),
    ...[...cups].map(
      ([name, members]): StandingsGroup => ({
        key: `cup:${name}`,
        kind: 'cup',
        name,
        rows: rankAnew(members),
      }),
    ),
  ];
}

/** Equal points share a rank. */
function rankAnew(drivers: readonly DriverStandingsRow[]): StandingsGroup['rows'] {
  let rank = 0;
  return drivers.map((driver, index) => {
    // Needs drivers sorted by points: 50, 40, 40, 30 give ranks 1, 2, 2, 4. The first has nobody
    // before him and gets 1.
    if (driver.confirmedPoints !== drivers[index - 1]?.confirmedPoints) rank = index + 1;
    return { rank, driver };
  });
}
