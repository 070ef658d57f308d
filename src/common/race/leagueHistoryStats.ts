// What a league's past races say about a track, a driver and a pair of drivers.
import type { LeagueHistory, LeagueHistoryRace, LeagueHistoryResult } from '../domain/live/payloads.ts';
import type { SeasonChoice } from '../domain/scene/norvane/history.ts';
import { oncePer } from '../lib/oncePer.ts';
import { sum } from '../lib/sum.ts';

export interface HistoryDriver {
  custId: number;
  name: string;
  carNumber: string;
}

export interface HistoryFinish {
  finish: number;
  /** Several where drivers share a car. */
  drivers: HistoryDriver[];
}

/**
 * One past race at the track, with places and pole taken from the whole field, not per class.
 */
export interface HistoryVisit {
  /** Index into the history's races. */
  raceIdx: number;
  race: LeagueHistoryRace;
  seasonName: string;
  /** The first three places. */
  podium: HistoryFinish[];
  pole: HistoryDriver[];
  fastest: (HistoryDriver & { bestLapMs: number | null }) | null;
}

export interface LastHereRecord {
  /** The latest first. */
  visits: HistoryVisit[];
  /**
   * Counts every matching visit, also those beyond the number that `visits` is cut to.
   */
  totalVisits: number;
  mostWins: (HistoryDriver & { wins: number }) | null;
  /**
   * Taken over all matching visits, so raceIdx may point to a race that isn't among `visits`.
   */
  lapRecord: (HistoryDriver & { bestLapMs: number; raceIdx: number }) | null;
}

export type FormResult = Pick<LeagueHistoryResult, 'finish' | 'status'>;

/**
 * Places and poles are those within the driver's class where several classes raced together.
 */
export interface CareerRecord {
  custId: number;
  name: string;
  starts: number;
  wins: number;
  podiums: number;
  top5: number;
  poles: number;
  fastestLaps: number;
  lapsLed: number;
  /**
   * Null when the driver was disqualified in every start.
   */
  bestFinish: number | null;
  /** Of the races that the driver finished. */
  avgFinish: number | null;
  /** Share of the starts that ended at the flag. */
  finishRate: number;
  seasons: number;
  /** The last five results, the newest last. */
  form: FormResult[];
}

export interface HeadToHeadRecord {
  a: CareerRecord;
  b: CareerRecord;
  /**
   * Races that both started. aAhead and bAhead may add up to less, as a meeting with equal places
   * counts for neither.
   */
  meetings: number;
  aAhead: number;
  bAhead: number;
  lastMeeting: { raceIdx: number; race: LeagueHistoryRace; a: FormResult; b: FormResult };
}

const FORM_RESULTS = 5;

/** Null when the league hasn't raced at the track in these seasons. `count`: how many visits are told of. */
export function lastHereStats(
  history: LeagueHistory,
  track: { readonly trackName: string; readonly trackId: number },
  count: number,
  seasons: SeasonChoice,
): LastHereRecord | null {
  const inSeasons = seasonTest(history, seasons);
  // The index is attached before filtering, so it still points into history.races afterwards. A
  // race in which nobody has a counting place is no visit.
  const visits = history.races
    .map((race, raceIdx) => ({
      race,
      raceIdx,
      results: resultsOfRace(history, raceIdx).filter(isClassified),
    }))
    .filter(({ race, results }) => results.length > 0 && inSeasons(race) && isSameTrack(race, track))
    .reverse();
  if (visits.length === 0) return null;
  const wins = new Map<number, { count: number; result: LeagueHistoryResult }>();
  let record: LeagueHistoryResult | null = null;
  for (const result of visits.flatMap((visit) => visit.results)) {
    // The latest visits come first, so who is first in the map has won here most recently.
    if (result.finish === 1) {
      // The count grows while the first result seen is kept, so the car number shown is that of
      // the driver's latest win here.
      const known = wins.get(result.custId);
      wins.set(result.custId, { count: (known?.count ?? 0) + 1, result: known?.result ?? result });
    }
    // A missing or zero lap time is skipped. The strict comparison leaves an equal time with the
    // more recent visit.
    if (result.bestLapMs && result.bestLapMs < (record?.bestLapMs ?? Number.POSITIVE_INFINITY))
      record = result;
  }
  // The sort is stable, so equal counts keep the order of the map: if A won races 1 and 2 and B
  // won 3 and 4, both have two wins and B is named.
  const [most] = [...wins.values()].sort((a, b) => b.count - a.count);
  // At least one visit is told of, even for a count of 0. Wins and lap record were gathered before
  // this cut.
  return {
    visits: visits.slice(0, Math.max(1, count)).map(({ race, raceIdx }) => visitOf(history, race, raceIdx)),
    totalVisits: visits.length,
    mostWins: most ? { ...driverOf(history, most.result), wins: most.count } : null,
    lapRecord: record?.bestLapMs
      ? { ...driverOf(history, record), bestLapMs: record.bestLapMs, raceIdx: record.race }
      : null,
  };
}

/** Null for a driver who hasn't started in these seasons. */
export function careerStats(
  history: LeagueHistory,
  custId: number,
  seasons: SeasonChoice,
): CareerRecord | null {
  // Places are converted to the class before anything is counted, so wins, podiums, averages and
  // form all rest on the same numbers.
  const results = driverResults(history, custId, seasons).map((result) => inItsClass(history, result));
  const starts = results.filter(isStart);
  if (starts.length === 0) return null;
  const places = starts.filter(isClassified).map((result) => result.finish);
  // Finishes of 1 and 4, a retirement in 9th and a disqualification make four starts with the
  // places 1, 4 and 9: one win, two in the top five, an average of (1 + 4) / 2 = 2.5 and a finish
  // rate of 0.5.
  const finished = starts.filter(isFinisher);
  // The counts include each other: a win is also a podium and a top five.
  const upTo = (place: number) => places.filter((finish) => finish <= place).length;
  // Poles are counted over all results, also where the driver then didn't start; the other counts
  // use starts only. The form takes the end of the list, which relies on driverResults being in
  // the order of time.
  return {
    custId,
    name: driverNames(history).get(custId) ?? '',
    starts: starts.length,
    wins: upTo(1),
    podiums: upTo(3),
    top5: upTo(5),
    poles: results.filter((result) => result.start === 1).length,
    fastestLaps: starts.filter(({ race }) => fastestOf(history, race)?.custId === custId).length,
    lapsLed: sum(starts.map((result) => result.lapsLed)),
    bestFinish: places.length > 0 ? Math.min(...places) : null,
    avgFinish:
      finished.length > 0 ? rounded(sum(finished.map(({ finish }) => finish)) / finished.length, 1) : null,
    finishRate: rounded(finished.length / starts.length, 2),
    seasons: new Set(starts.map(({ race }) => history.races[race]?.seasonId)).size,
    form: starts.slice(-FORM_RESULTS).map(({ finish, status }) => ({ finish, status })),
  };
}

/** Null for one driver twice, and for two who have never raced each other in these seasons. */
export function headToHeadStats(
  history: LeagueHistory,
  custIdA: number,
  custIdB: number,
  seasons: SeasonChoice,
): HeadToHeadRecord | null {
  if (custIdA === custIdB) return null;
  const a = careerStats(history, custIdA, seasons);
  const b = careerStats(history, custIdB, seasons);
  if (!a || !b) return null;
  // Keyed by race, so that each start of A finds B's result in the same race directly.
  const startsOfB = new Map(
    driverResults(history, custIdB, seasons)
      .filter(isStart)
      .map((result) => [result.race, result]),
  );
  // Keeps the order of A's results, which makes the last element the latest meeting.
  const meetings = driverResults(history, custIdA, seasons)
    .filter(isStart)
    .flatMap((result) => {
      const rival = startsOfB.get(result.race);
      return rival ? [{ a: result, b: rival }] : [];
    });
  const last = meetings.at(-1);
  // Stays undefined when the two never met, which the next check turns into null.
  const race = last && history.races[last.a.race];
  if (!race) return null;
  // Class places can be compared only within one class. For drivers of different classes the last
  // meeting shows the overall places instead.
  const areRivals = last.a.carClass === last.b.carClass;
  const formIn = (result: LeagueHistoryResult) => formOf(areRivals ? inItsClass(history, result) : result);
  // With 2 against 5, 4 against 4, and a disqualified A against 9, each is ahead once in three
  // meetings. The comparison is strict, so a shared car or two disqualifications favour nobody.
  const ahead = (one: 'a' | 'b', other: 'a' | 'b') =>
    meetings.filter((meeting) => placeAgainst(meeting[one]) < placeAgainst(meeting[other])).length;
  return {
    a,
    b,
    meetings: meetings.length,
    aAhead: ahead('a', 'b'),
    bAhead: ahead('b', 'a'),
    lastMeeting: { raceIdx: last.a.race, race, a: formIn(last.a), b: formIn(last.b) },
  };
}

/** Where several classes race together, each has its own winner and its own pole. */
function inItsClass(history: LeagueHistory, result: LeagueHistoryResult): LeagueHistoryResult {
  const field = resultsOfRace(history, result.race);
  const rivals = field.filter(({ carClass }) => carClass === result.carClass);
  // The result stays as it is without a class or a class place, and when the whole field is of one
  // class, where overall places already fit.
  if (!result.carClass || !(result.classPos > 0) || rivals.length === field.length) return result;
  // Turns a grid place into one within the class: with class starts of 3, 6 and 9, the car from
  // 9th has two ahead and becomes 3rd. The set counts drivers who share a car, and so a start,
  // once.
  const startsAhead = new Set(rivals.map(({ start }) => start).filter((start) => start < result.start));
  // A start of 0 is no grid place and mustn't push the others back; a result that has it keeps it.
  startsAhead.delete(0);
  return {
    ...result,
    finish: result.classPos,
    start: result.start > 0 ? startsAhead.size + 1 : result.start,
  };
}

/**
 * Retired and disqualified drivers did start; only "dns" is left out.
 */
function isStart({ status }: LeagueHistoryResult): boolean {
  return status !== 'dns';
}

/** Has a place that counts; who retired keeps the place that he was given. */
function isClassified(result: LeagueHistoryResult): boolean {
  return isStart(result) && result.status !== 'dsq';
}

/**
 * A finisher was still running at the end. This is narrower than isClassified, which also takes
 * retired drivers.
 */
export function isFinisher({ status }: FormResult): boolean {
  return status === 'running';
}

/**
 * Infinity puts a disqualified driver behind every place, whatever finish his result carries.
 */
function placeAgainst({ finish, status }: LeagueHistoryResult): number {
  return status === 'dsq' ? Number.POSITIVE_INFINITY : finish;
}

function formOf({ finish, status }: LeagueHistoryResult): FormResult {
  return { finish, status };
}

const byRace = oncePer(({ results }: LeagueHistory) => Map.groupBy(results, (result) => result.race));
/**
 * Sorted before grouping, so each driver's list runs from his oldest race to his newest. The form
 * and the last meeting depend on that.
 */
const byDriver = oncePer(({ results }: LeagueHistory) =>
  Map.groupBy(
    results.toSorted((a, b) => a.race - b.race),
    (result) => result.custId,
  ),
);
const driverNames = oncePer(
  ({ drivers }: LeagueHistory) => new Map(drivers.map(({ custId, name }) => [custId, name])),
);

/**
 * A race without results gives an empty list, so callers needn't check.
 */
function resultsOfRace(history: LeagueHistory, raceIdx: number): readonly LeagueHistoryResult[] {
  return byRace(history).get(raceIdx) ?? [];
}

/** In the order of time. */
function driverResults(
  history: LeagueHistory,
  custId: number,
  seasons: SeasonChoice,
): readonly LeagueHistoryResult[] {
  const inSeasons = seasonTest(history, seasons);
  const results = byDriver(history).get(custId) ?? [];
  return results.filter(({ race }) => {
    // A result whose index has no race is dropped, as its season can't be told.
    const found = history.races[race];
    return found !== undefined && inSeasons(found);
  });
}

function seasonTest({ races }: LeagueHistory, seasons: SeasonChoice): (race: LeagueHistoryRace) => boolean {
  if (seasons === 'all') return () => true;
  // The latest season is that of the last race in the list, so the races have to be in the order
  // of time.
  const wanted = seasons === 'latest' ? races.at(-1)?.seasonId : seasons.seasonId;
  return ({ seasonId }) => seasonId === wanted;
}

function isSameTrack(
  race: LeagueHistoryRace,
  track: { readonly trackName: string; readonly trackId: number },
): boolean {
  // Ids decide only when both sides have one. Otherwise names are compared without regard to case
  // and outer spaces, and a blank name matches nothing.
  if (race.trackId > 0 && track.trackId > 0) return race.trackId === track.trackId;
  const name = track.trackName.trim().toLowerCase();
  return name !== '' && race.trackName.trim().toLowerCase() === name;
}

function visitOf(history: LeagueHistory, race: LeagueHistoryRace, raceIdx: number): HistoryVisit {
  const results = resultsOfRace(history, raceIdx);
  // Answers a list because drivers who share a car have the same finish and start.
  const driversWith = (fits: (result: LeagueHistoryResult) => boolean) =>
    results.filter(fits).map((result) => driverOf(history, result));
  // Null when nobody counted has a mark or a time; the visit then has no fastest driver.
  const fastest = fastestOf(history, raceIdx);
  return {
    raceIdx,
    race,
    seasonName: history.seasons.find((season) => season.id === race.seasonId)?.name ?? '',
    podium: [1, 2, 3]
      .map((finish) => ({
        finish,
        drivers: driversWith((result) => isClassified(result) && result.finish === finish),
      }))
      .filter(({ drivers }) => drivers.length > 0),
    pole: driversWith((result) => result.start === 1),
    fastest: fastest && { ...driverOf(history, fastest), bestLapMs: fastest.bestLapMs },
  };
}

/** The marked one, else the one with the best time. Nothing counts of who was disqualified, as with the lap record. */
function fastestOf(history: LeagueHistory, raceIdx: number): LeagueHistoryResult | null {
  const counted = resultsOfRace(history, raceIdx).filter(isClassified);
  // Also drops times of 0, which would otherwise sort to the front as the best. Filtering makes a
  // new array, so the sort below leaves the grouped results untouched.
  const timed = counted.filter((result) => result.bestLapMs);
  const [best] = timed.sort((a, b) => (a.bestLapMs ?? 0) - (b.bestLapMs ?? 0));
  return counted.find((result) => result.fastestLap) ?? best ?? null;
}

/**
 * The car number is that of this very result, as a driver may change it between races. An unknown
 * id gets an empty name.
 */
function driverOf(history: LeagueHistory, { custId, carNumber }: LeagueHistoryResult): HistoryDriver {
  return { custId, name: driverNames(history).get(custId) ?? '', carNumber };
}

/**
 * With one decimal, 7 / 3 becomes 23.33, then 23, then 2.3.
 */
function rounded(value: number, decimals: number): number {
  const unit = 10 ** decimals;
  return Math.round(value * unit) / unit;
}
