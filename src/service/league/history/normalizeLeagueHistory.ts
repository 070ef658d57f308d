/*
 * Turns an unknown value into a LeagueHistory with fields of the expected kinds and lists of
 * limited length. Races are read first, because results point at them by index and those indices
 * shift once broken or surplus races are dropped. The map from old to new places goes to
 * readResult, which drops a result whose race is gone. A bad optional field falls back to a
 * default, while a bad key drops its whole entry.
 */
import {
  emptyLeagueHistory,
  type LeagueHistory,
  type LeagueHistoryRace,
  type LeagueHistoryResult,
} from '#common/domain/live/payloads.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { recordsOf, textOf } from '../hosted/fields.ts';

/**
 * The type can't be asked at run time, so the allowed values are listed here. A status outside the
 * list is replaced by 'ready' or 'empty', depending on whether any race was kept.
 */
const STATUSES: readonly LeagueHistory['status'][] = ['off', 'loading', 'ready', 'empty', 'error'];
/** Ten years of a large league, the latest: every page with a history card loads them all. */
const MOST = { seasons: 100, races: 500, drivers: 3000, results: 20_000 } as const;

/** The league's past as it can be relied on; the empty history for what is none. */
export function normalizeLeagueHistory(value: unknown): LeagueHistory {
  if (!isRecord(value)) return emptyLeagueHistory();
  const listed: readonly unknown[] = Array.isArray(value.races) ? value.races : [];
  // The index is taken before anything is dropped. Of [good, broken, good] two races are kept and
  // places maps 0 to 0 and 2 to 1, so a result with race 2 ends up with race 1.
  const numbered = listed
    .flatMap((item, index) => {
      const race = isRecord(item) ? readRace(item) : null;
      return race ? { race, index } : [];
    })
    .slice(-MOST.races);
  const kept = numbered.map(({ race }) => race);
  /** Results name their race by its place in the list as it came. */
  const places = new Map(numbered.map(({ index }, place) => [index, place]));
  // Duplicates go before the limits apply, so they use up no room. Seasons and results keep the
  // end of their lists, drivers the beginning.
  return {
    status: STATUSES.find((status) => status === value.status) ?? (kept.length > 0 ? 'ready' : 'empty'),
    leagueId: cut(value.leagueId, 64),
    leagueName: cut(value.leagueName, 120),
    fetchedAt: cut(value.fetchedAt, 40) || null,
    checkedAt: cut(value.checkedAt, 40) || null,
    seasons: firstOf(
      recordsOf(value.seasons).flatMap(({ id, name }) => {
        const season = { id: cut(id, 64), name: cut(name, 120) };
        return season.id ? season : [];
      }),
      ({ id }) => id,
    ).slice(-MOST.seasons),
    races: kept,
    drivers: firstOf(
      recordsOf(value.drivers).flatMap(({ custId, name }) =>
        isWholeWithin(custId, 1) ? { custId, name: cut(name, 80) } : [],
      ),
      ({ custId }) => custId,
    ).slice(0, MOST.drivers),
    results: firstOf(
      recordsOf(value.results).flatMap((result) => readResult(result, places) ?? []),
      ({ race, custId }) => `${race}:${custId}`,
    ).slice(-MOST.results),
  };
}

function readRace(race: Fields): LeagueHistoryRace | null {
  const id = cut(race.id, 64);
  const seasonId = cut(race.seasonId, 64);
  if (!id || !seasonId) return null;
  return {
    id,
    seasonId,
    trackName: cut(race.trackName, 120),
    trackId: wholeFrom(race.trackId, 1) ?? 0,
    round: wholeFrom(race.round, 0),
    startsAt: cut(race.startsAt, 40) || null,
    name: cut(race.name, 60),
  };
}

function readResult(result: Fields, places: ReadonlyMap<number, number>): LeagueHistoryResult | null {
  const { custId, finish } = result;
  // A race that was dropped has no place and gives undefined. The check below compares with
  // undefined because place 0 is a valid one.
  const race = isWholeWithin(result.race, 0) ? places.get(result.race) : undefined;
  if (race === undefined || !isWholeWithin(custId, 1) || !isWholeWithin(finish, 1)) return null;
  return {
    race,
    custId,
    finish,
    classPos: wholeFrom(result.classPos, 1) ?? finish,
    start: wholeFrom(result.start, 1) ?? 0,
    lapsLed: wholeFrom(result.lapsLed, 0) ?? 0,
    bestLapMs: wholeFrom(result.bestLapMs, 1),
    fastestLap: result.fastestLap === true,
    // A league that doesn't tell had nobody retire.
    status: cut(result.status, 20).toLowerCase() || 'running',
    carClass: cut(result.carClass, 40),
    carNumber: cut(result.carNumber, 8),
    team: cut(result.team, 80),
  };
}

/**
 * Gives null instead of a default, so that callers can choose their own with ?? and a valid 0
 * survives.
 */
function wholeFrom(value: unknown, least: number): number | null {
  return isWholeWithin(value, least) ? value : null;
}

function cut(value: unknown, most: number): string {
  return textOf(value).trim().slice(0, most);
}

/** Of several with the same key the first. */
function firstOf<T>(items: readonly T[], key: (item: T) => string | number): T[] {
  // A Map hands its values back in the order they were added, so the order of the list stays.
  const known = new Map<string | number, T>();
  for (const item of items) if (!known.has(key(item))) known.set(key(item), item);
  return [...known.values()];
}
