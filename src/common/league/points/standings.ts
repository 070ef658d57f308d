// The standings of a championship: what is certain, and what the race being run would make of it.
import { withClassRanks } from './classRanks.ts';
import { type EnteredDriver, enterDrivers } from './enterDrivers.ts';
import { isNameless, type NamedDriver } from './findEntries.ts';
import { firstPerDriver } from './firstPerDriver.ts';
import { buildPlayoffStandings, isPlayoffRound } from './playoffStandings.ts';
import { buildStandings } from './regularStandings.ts';
import { withoutExcludedRows } from './roundScore.ts';
import type {
  ChampionshipConfig,
  ChampionshipEntry,
  ChampionshipRound,
  ChampionshipStore,
  DriverStandingsRow,
  LiveCars,
  StandingsTable,
} from './types.ts';

/**
 * When an id occurs twice, the later car replaces the earlier one. An empty country is left out,
 * so that spreading the car over other data doesn't blank a known one.
 */
export function liveCarsById(cars: readonly NamedDriver[]): LiveCars {
  return new Map(
    cars.map(({ custId, driverName, carNumber, country }) => [
      custId,
      { displayName: driverName, carNumber, ...(country && { country }) },
    ]),
  );
}

/** The standings of a stored championship, whose field may be the best of other championships. */
export function standingsWithQualifiers(
  store: ChampionshipStore,
  all: Readonly<Record<string, ChampionshipStore>> | null,
  liveRound: ChampionshipRound | null,
  liveCars: LiveCars,
): StandingsTable {
  const { config, rounds } = store;
  if (!config.qualifiesFrom?.length) return championshipStandings(config, rounds, liveRound, liveCars);
  const sources = config.qualifiesFrom.flatMap(({ championshipId, topN }) => {
    // The check for an own key keeps an id such as `constructor` from finding an inherited
    // property. With `all` null, every source is skipped and the field is empty.
    const source = all && Object.hasOwn(all, championshipId) ? all[championshipId] : undefined;
    if (!source) return [];
    // No live round is passed, so a running race can't change who qualifies. The qualifiers of the
    // source itself aren't followed, so two championships that name each other can't loop.
    return [{ standings: championshipStandings(source.config, source.rounds, null, liveCars), topN }];
  });
  const racing = [...liveCars].map(([custId, car]) => ({ custId, team: '', ...car }));
  // The stored entries and the cars in the race serve only to recognise the qualifiers; an entry
  // that no source brings in gets no place in the field.
  return championshipStandings(
    { ...config, entries: qualifiedEntrants(sources, firstPerDriver([...config.entries, ...racing])) },
    rounds,
    liveRound,
    liveCars,
  );
}

export function championshipStandings(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  liveRound: ChampionshipRound | null,
  liveCars: LiveCars,
): StandingsTable {
  // A live playoff round is enough, before any is stored. With the playoff turned off, even stored
  // playoff rounds go to the regular table.
  const isPlayoff =
    config.playoff.enabled && [...rounds, ...(liveRound ? [liveRound] : [])].some(isPlayoffRound);
  const build = isPlayoff ? buildPlayoffStandings : buildStandings;
  const table = build(
    config,
    rounds.map(withoutExcludedRows),
    liveRound && withoutExcludedRows(liveRound),
    liveCars,
  );
  return config.points.scoreByClass ? { ...table, drivers: withClassRanks(table.drivers) } : table;
}

/** A driver in the top of two championships enters once, and as the one who is `known` here already. */
export function qualifiedEntrants(
  sources: readonly { standings: StandingsTable; topN: number }[],
  known: readonly ChampionshipEntry[] = [],
): ChampionshipEntry[] {
  // Keeps the order of insertion: sources as configured, and within each the order of its table.
  const entrants = new Map<number, ChampionshipEntry>();
  let entered = known;
  for (const { standings, topN } of sources) {
    // A negative `topN` would make `slice` count from the end and let nearly everybody in.
    const best = standings.drivers.slice(0, Math.max(0, topN));
    const { entries, ids } = enterDrivers(entered, best.map(asDriver));
    // Carried into the next source, so that a driver entered from the first is recognised there
    // and gets the same id.
    entered = entries;
    for (const [index, { displayName, carNumber, team, carClass, country }] of best.entries()) {
      const custId = ids[index] ?? 0;
      // The first source decides the name, number, team and class that a driver enters with.
      if (entrants.has(custId)) continue;
      entrants.set(custId, {
        custId,
        displayName,
        carNumber,
        team,
        ...(carClass && { carClass }),
        ...(country && { country }),
      });
    }
  }
  return [...entrants.values()];
}

/** Each championship has ids of its own for those without a number at the simulator. */
function asDriver(row: DriverStandingsRow): EnteredDriver {
  const { custId, carNumber, team, displayName } = row;
  const driverName = isNameless(row) ? '' : displayName;
  // Negative ids mean something only within their own championship, so -7 becomes 0 and the driver
  // has to be recognised by his name or car. Positive ids pass unchanged.
  return { custId: Math.max(0, custId), carNumber, team, driverName, byName: true };
}
