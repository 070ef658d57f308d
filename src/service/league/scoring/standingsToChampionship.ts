// Turns the service's table into a championship whose rounds add up to exactly the service's points.
import { parseCountryCode } from '#common/domain/countries.ts';
import { exactPoints } from '#common/league/points/roundScore.ts';
import type {
  ChampionshipEntry,
  ChampionshipRound,
  ChampionshipStore,
  OutsideStats,
  PointsRules,
  RoundRow,
} from '#common/league/points/types.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { recordOf, recordsOf } from '../hosted/fields.ts';
import type { ScoredDriver } from './mapRoster.ts';
import { createDriverIds, driverName, filled, finite, present, type SkippedRow } from './replyFields.ts';

export interface StandingsInput {
  standings: Fields;
  points: PointsRules;
  /** By customer id: the table itself has no numbers, teams and classes. */
  roster?: ReadonlyMap<number, ScoredDriver>;
}

/** The drivers' table of a reply. */
export function driverResults(reply: Fields): Fields[] {
  // Of several driver tables in a reply, the first alone is read.
  return recordsOf(recordsOf(recordOf(reply.standings).driverStandings)[0]?.results);
}

/**
 * The service's totals win. Event points go in as overrides, and whatever a total holds beyond
 * them becomes one more round. With events of 40 and 50 and a total of 95, the driver gets 40, 50
 * and an adjustment of 5.
 */
export function standingsToChampionship(
  input: StandingsInput,
  base: ChampionshipStore,
): { store: ChampionshipStore; skipped: SkippedRow[] } {
  const { standings: reply, points } = input;
  const ids = createDriverIds();
  // A row whose id comes back null is dropped here, so entries, rounds and adjustments below all
  // speak of the same drivers.
  const kept = driverResults(reply).flatMap((result) => {
    const custId = ids.take(result.driver);
    return custId === null ? [] : [{ custId, result }];
  });
  const teamOf = (custId: number) => input.roster?.get(custId)?.team ?? '';

  const entries = kept.map(({ custId, result }): ChampionshipEntry => {
    const driver = recordOf(result.driver);
    return {
      custId,
      displayName: driverName(driver) ?? `#${custId}`,
      carNumber: input.roster?.get(custId)?.carNumber ?? '',
      team: teamOf(custId),
      ...present({
        carClass: input.roster?.get(custId)?.carClass,
        country: parseCountryCode(filled(driver.countryCode)),
        stats: seasonStatsOf(result),
        standingsChange: finite(result.standingsChange),
        declaredPosition: finite(result.position),
      }),
    };
  });

  // An event without a usable number stays in this list but matches no round. If the total
  // includes its points, they come back through the adjustment.
  const held = kept.flatMap(({ custId, result }) =>
    recordsOf(result.eventResults).map((event) => ({ custId, event, number: finite(event.eventNumber) })),
  );
  // `?? []` drops missing numbers without dropping a 0. The comparison is needed because a plain
  // sort goes by text and would put 10 before 2.
  const numbers = [...new Set(held.flatMap(({ number }) => number ?? []))].sort((a, b) => a - b);
  const events = recordsOf(recordOf(reply.standings).events);
  const rounds = numbers.map((number): ChampionshipRound => {
    // Events are found by their place in the list, which is taken to follow the numbers from 1:
    // number 3 reads `events[2]`. Outside the list the label becomes "Round 3" and the date stays
    // empty.
    const { name, eventDate } = events[number - 1] ?? {};
    return {
      ...roundOf(`yazrek-${number}`, filled(name) ?? `Round ${number}`, number),
      recordedAt: filled(eventDate) ?? '',
      rows: held
        .filter((row) => row.number === number)
        .map(({ custId, event }) => eventRow(custId, teamOf(custId), event)),
    };
  });

  // Summed from the rounds as built, not from the raw events, and before the adjustment round
  // joins them. Otherwise the difference would be measured against the wrong points.
  const counted = new Map<number, number>();
  for (const { custId, pointsOverride } of rounds.flatMap(({ rows }) => rows))
    counted.set(custId, (counted.get(custId) ?? 0) + (pointsOverride ?? 0));
  const adjustments = kept.flatMap(({ custId, result }) => {
    const total = finite(result.totalPoints);
    // A missing total means no adjustment. The difference can be negative: a total of 85 against
    // 90 counted gives -5.
    const difference = total === undefined ? 0 : exactPoints(total - (counted.get(custId) ?? 0));
    // The empty event yields a row of zero places, so the adjustment brings points and no result.
    return difference === 0 ? [] : [{ ...eventRow(custId, teamOf(custId), {}), pointsOverride: difference }];
  });
  if (adjustments.length > 0) {
    const round = roundOf('yazrek-season-adjustment', 'Season adjustment', null);
    rounds.push({ ...round, rows: adjustments });
  }

  // Their ties to other sources are those of the operator's own championship.
  const { cloudSeason, sheet, qualifiesFrom, ...config } = base.config;
  const seasonName = filled(recordOf(reply.season).seasonName);
  // From the base comes its config, with the service's season name where there is one. Points
  // rules, entries and rounds are replaced, not merged.
  return {
    store: { config: { ...config, name: seasonName ?? config.name, points, entries }, rounds },
    skipped: ids.skipped,
  };
}

/**
 * A multiplier of 1 and no bonuses: the points are already final, and scaling or adding to them
 * would break the match with the service's totals.
 */
function roundOf(roundId: string, label: string, seasonRound: number | null) {
  return {
    roundId,
    label,
    seasonRound,
    playoffStage: null,
    multiplier: 1,
    bonusesApply: false,
    recordedAt: '',
  };
}

/**
 * Missing points become an override of 0, not null: null would mean that there is no override.
 * Missing places become 0.
 */
function eventRow(custId: number, team: string, event: Fields): RoundRow {
  return {
    custId,
    team,
    finishPos: finite(event.finishPosition) ?? 0,
    classPos: finite(event.classPosition) ?? 0,
    startPos: finite(event.startPosition) ?? 0,
    lapsLed: finite(event.lapsLed) ?? 0,
    fastestLap: event.fastestLap === true,
    dnf: event.dnf === true,
    dsq: event.dsq === true,
    pointsOverride: finite(event.points) ?? 0,
  };
}

export function seasonStatsOf(result: Fields): OutsideStats | undefined {
  // Who hasn't raced has no place: the service says 0.
  const placeOf = (value: unknown) => ((finite(value) ?? 0) > 0 ? finite(value) : undefined);
  const stats = present({
    wins: finite(result.wins),
    poles: finite(result.poles),
    podiums: finite(result.top3),
    top5: finite(result.top5),
    top10: finite(result.top10),
    averageFinish: placeOf(result.averageFinish),
    incidents: finite(result.incidents),
    roundsCounted: finite(result.raceCounted),
    bestFinish: placeOf(result.bestFinish),
  });
  // Without a single figure the answer is undefined rather than an empty object.
  return Object.keys(stats).length > 0 ? stats : undefined;
}
