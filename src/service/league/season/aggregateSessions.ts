// Makes one round of several races: who earned how much in all of them together, and in which place that puts him.
import { exactPoints, positionPoints, scoringPosition } from '#common/league/points/roundScore.ts';
import type { PointsRules, RoundRow } from '#common/league/points/types.ts';
import type { LiveRoundEvent, LiveRoundSession, PointsTable, SeasonRules } from './contracts.ts';
import { isRaceKind } from './sessionLabels.ts';

/**
 * Without a `kind` a session counts as a race. The order of sessions matters: the first gives the
 * start, the last race breaks ties.
 */
export interface AggregatedSession extends Pick<LiveRoundSession, 'pointsTable'> {
  sessionId: string;
  kind?: LiveRoundSession['kind'];
  split?: LiveRoundSession['split'];
  rows: readonly RoundRow[];
}

export interface AggregationOptions {
  /** "session:driver" to a key that drivers of one car share: they are ranked as one. */
  cars?: ReadonlyMap<string, string>;
  /** "session:driver" of those who count as out of that classification. */
  unclassified?: ReadonlySet<string>;
  /** Who is out keeps the place that he had. */
  keepPlace?: boolean;
}

export interface SessionScore {
  sessionId: string;
  pos: number;
  points: number;
  dsq?: true;
  excluded?: true;
  /** The season has no points table of this name. */
  tableMissing?: true;
}

export interface DriverBreakdown {
  custId: number;
  sessions: SessionScore[];
  /**
   * Session points with their deltas. `roundPoints` is what the round finally gives, which differs
   * under formats that score the rank.
   */
  sum: number;
  rank: number;
  tied?: true;
  roundPoints: number;
  flags: ('unclassified' | 'promoted')[];
  split?: 1 | 2;
}

export interface Aggregation {
  rows: RoundRow[];
  breakdown: DriverBreakdown[];
}

/** The season's own table, under the name that sessions call it by. */
const OWN_TABLE = 'default';

/** A driver's way through the sessions. */
interface Tally {
  custId: number;
  /**
   * The first row met, even an excluded one: team, car number and class of the round are read from
   * it.
   */
  firstRow: RoundRow;
  opening: RoundRow | undefined;
  openingOut: boolean;
  deciding: RoundRow | undefined;
  car: string | undefined;
  sessions: SessionScore[];
  sum: number;
  /**
   * Decides the rank. It parts from `sum` when `keepPlace` lets someone who is out rank by his
   * place.
   */
  rankingSum: number;
  deltas: number;
  licence: number;
  /**
   * Sessions in which he wasn't excluded. The next three counters are subsets of it, so comparing
   * them with it answers "in all of them?".
   */
  counted: number;
  classified: number;
  disqualified: number;
  out: number;
  /** In the deciding session. */
  lastPlace: number;
  lastFinish: number;
}

type Ranks = ReadonlyMap<number, { rank: number; tied: boolean }>;

/**
 * Stands for no place, so that it sorts behind any real one.
 */
const LAST = Number.MAX_SAFE_INTEGER;

/**
 * Gathers each driver's sessions into a tally, ranks the tallies, then turns each into a row and a
 * breakdown in the same order. Under `sum` the session points are added up; otherwise the round's
 * rank is scored with the season's own table.
 */
export function aggregateSessions(
  sessions: readonly AggregatedSession[],
  format: Exclude<LiveRoundEvent['format'], 'sessions'>,
  rules: SeasonRules,
  rankFrom: LiveRoundEvent['rankFrom'],
  options: AggregationOptions = {},
): Aggregation {
  const { points } = rules;
  const byClass = points.scoreByClass === true;
  const tallies = [...tallySessions(sessions, rules, options).values()];
  // With scoring by class, a tie in the overall ranking is broken by the finish in the whole
  // field; within a class the scoring place decides.
  const overall = rankCars(tallies, byClass ? (tally) => tally.lastFinish : (tally) => tally.lastPlace);
  const inClass: Ranks = byClass
    ? new Map(
        [...Map.groupBy(tallies, ({ firstRow }) => firstRow.carClass ?? '').values()].flatMap((group) => [
          ...rankCars(group, (tally) => tally.lastPlace),
        ]),
      )
    : overall;
  const rankIn = (ranks: Ranks, { custId }: Tally) => ranks.get(custId)?.rank ?? 0;

  // The customer id settles shared ranks, so equal input gives the same order whichever way the
  // rows came.
  const inOrder = tallies.toSorted((a, b) => rankIn(overall, a) - rankIn(overall, b) || a.custId - b.custId);
  const finished = inOrder.map((tally) => {
    const takesPart = isTakingPart(tally);
    // Out in all the sessions that count for him; being out in one of two isn't enough.
    const allOut = takesPart && tally.out === tally.counted;
    // Unclassified drivers get no round points, yet keep their rank in the breakdown.
    const unclassified = takesPart && (tally.classified === 0 || allOut);
    const scores = takesPart && !unclassified;
    const rank = rankIn(inClass, tally);
    const roundPoints = !scores ? 0 : format === 'sum' ? tally.sum : positionPoints(rank, points);
    // The sum already contains the deltas, so they are split off again for the row. A sum of 43
    // with a delta of -5 becomes base points of 48 and a delta of -5.
    const delta = scores && format === 'sum' ? tally.deltas : 0;
    const { deciding } = tally;
    // Ranking from the race takes the places of the deciding session as they were; who is missing
    // or excluded there gets 0. In the other cases the places are the ranks worked out above.
    const places =
      format === 'sum' && rankFrom === 'race'
        ? {
            finishPos: deciding && !deciding.excluded ? deciding.finishPos : 0,
            classPos: deciding && !deciding.excluded ? deciding.classPos || deciding.finishPos : 0,
          }
        : { finishPos: rankIn(overall, tally), classPos: rank };
    return {
      row: roundRow(tally, allOut ? { finishPos: 0, classPos: 0 } : places, roundPoints - delta, delta),
      breakdown: {
        custId: tally.custId,
        sessions: tally.sessions,
        sum: tally.sum,
        rank,
        ...(takesPart && inClass.get(tally.custId)?.tied && { tied: true as const }),
        roundPoints,
        flags: unclassified ? ['unclassified' as const] : [],
      },
    };
  });
  return { rows: finished.map(({ row }) => row), breakdown: finished.map(({ breakdown }) => breakdown) };
}

function roundRow(
  { custId, firstRow, opening, openingOut, ...tally }: Tally,
  places: Pick<RoundRow, 'finishPos' | 'classPos'>,
  basePoints: number,
  pointsDelta: number,
): RoundRow {
  // Of two counted sessions, one disqualification sets `dsqInRound` and two set `dsq`. With no
  // counted session the row is `excluded`.
  const { disqualified, counted, licence } = tally;
  // Who is out of the opening session loses its start place, laps led and fastest lap.
  const started = openingOut ? undefined : opening;
  return {
    custId,
    team: firstRow.team,
    ...(firstRow.carNumber !== undefined && { carNumber: firstRow.carNumber }),
    ...(firstRow.carClass !== undefined && { carClass: firstRow.carClass }),
    ...places,
    startPos: started?.startPos ?? 0,
    lapsLed: started?.lapsLed ?? 0,
    fastestLap: started?.fastestLap === true && !started.excluded && !started.dsq,
    dnf: false,
    dsq: counted > 0 && disqualified === counted,
    pointsOverride: null,
    basePoints,
    ...(pointsDelta !== 0 && { pointsDelta }),
    ...(licence !== 0 && { licencePoints: licence }),
    ...(counted === 0 && { excluded: true }),
    ...(disqualified > 0 && disqualified < counted && { dsqInRound: true }),
  };
}

function tallySessions(
  sessions: readonly AggregatedSession[],
  rules: SeasonRules,
  { cars, unclassified, keepPlace = false }: AggregationOptions,
): Map<number, Tally> {
  const { points } = rules;
  // The last race decides, even if another kind of session follows it. Without any race the last
  // session does.
  const deciding = sessions.findLast(({ kind = 'race' }) => isRaceKind(kind)) ?? sessions.at(-1);
  const tallies = new Map<number, Tally>();
  for (const [index, session] of sessions.entries()) {
    const { sessionId } = session;
    const table = tableOf(session, rules);
    const minLaps = minLapsByClass(session.rows, points);
    for (const row of session.rows) {
      const key = `${sessionId}:${row.custId}`;
      const tally = tallies.get(row.custId) ?? newTally(row);
      tallies.set(row.custId, tally);
      // The first car found for a driver stays his for the whole round.
      tally.car ??= cars?.get(key);
      const isOut = unclassified?.has(key) === true;
      // This and the next line come before the exclusion check: an excluded row is still
      // remembered as the opening or deciding one, and readers test its flag.
      if (index === 0) Object.assign(tally, { opening: row, openingOut: isOut });
      if (session === deciding) tally.deciding = row;

      const pos = scoringPosition(row, points);
      // Stays visible in the breakdown with 0 points, but touches no sum or counter.
      if (row.excluded) {
        tally.sessions.push({ sessionId, pos, points: 0, excluded: true });
        continue;
      }
      // A row without a lap count gets the benefit of the doubt, as does one in a class without a
      // minimum.
      const hasLaps = row.laps === undefined || row.laps >= (minLaps.get(row.carClass ?? '') ?? 0);
      const scored = sessionPoints(row, pos, points, table, hasLaps);
      tally.sessions.push({
        sessionId,
        pos,
        points: scored,
        ...(row.dsq && { dsq: true }),
        ...(!table && { tableMissing: true }),
      });
      // If an override took his points to 0, he still ranks with those of his place, while `sum`
      // keeps the 0.
      const ranking = isOut && keepPlace && !row.dsq && table ? positionPoints(pos, table) : scored;
      tally.sum = exactPoints(tally.sum + scored);
      tally.rankingSum = exactPoints(tally.rankingSum + ranking);
      tally.deltas += row.pointsDelta ?? 0;
      tally.licence += row.licencePoints ?? 0;
      tally.counted += 1;
      // Points set by hand classify a driver even when he lacks the laps.
      if (hasLaps || row.pointsOverride !== null) tally.classified += 1;
      if (row.dsq) tally.disqualified += 1;
      if (isOut) tally.out += 1;
      // These break ties, so a disqualification or a place of 0 leaves them at `LAST`, behind
      // everyone with a place.
      if (session === deciding && !row.dsq) {
        if (pos > 0) tally.lastPlace = pos;
        if (row.finishPos > 0) tally.lastFinish = row.finishPos;
      }
    }
  }
  return tallies;
}

function newTally(firstRow: RoundRow): Tally {
  return {
    custId: firstRow.custId,
    firstRow,
    opening: undefined,
    openingOut: false,
    deciding: undefined,
    car: undefined,
    sessions: [],
    sum: 0,
    rankingSum: 0,
    deltas: 0,
    licence: 0,
    counted: 0,
    classified: 0,
    disqualified: 0,
    out: 0,
    lastPlace: LAST,
    lastFinish: LAST,
  };
}

/** Null for a name that the season doesn't know. */
function tableOf(
  { pointsTable }: AggregatedSession,
  { points, pointsTables = [] }: SeasonRules,
): Omit<PointsTable, 'key'> | null {
  if (pointsTable === null || pointsTable === OWN_TABLE) return points;
  return pointsTables.find(({ key }) => key === pointsTable) ?? null;
}

function sessionPoints(
  row: RoundRow,
  pos: number,
  { dnfPoints }: PointsRules,
  table: Omit<PointsTable, 'key'> | null,
  hasLaps: boolean,
): number {
  // The delta is added in all cases, so a penalty still bites where the session gives no points.
  const delta = row.pointsDelta ?? 0;
  // An override beats disqualification, missing laps and the table: 10 with a delta of -3 gives 7.
  if (row.pointsOverride !== null) return row.pointsOverride + delta;
  if (row.dsq || !table || !hasLaps) return delta;
  // `dnfPoints` of null means that a retired car scores by its place like the others.
  return (row.dnf && dnfPoints !== null ? dnfPoints : positionPoints(pos, table)) + delta;
}

/** The laps that a car needs to be classified. */
function minLapsByClass(rows: readonly RoundRow[], rules: PointsRules): Map<string, number> {
  const { minLapsPct = 0 } = rules;
  // Without a percentage the map is empty, and the caller then asks for 0 laps.
  if (!(minLapsPct > 0)) return new Map();
  const classes = Map.groupBy(rows, (row) => row.carClass ?? '');
  return new Map(
    [...classes].map(([carClass, cars]) => {
      const winner = cars.findLast((row) => scoringPosition(row, rules) === 1 && row.laps !== undefined);
      // If no winner with a lap count is found, the most laps in the class stand in. The result
      // isn't rounded: 41 laps at 50 percent ask for 20.5, so 20 are too few and 21 enough.
      const laps = winner?.laps ?? Math.max(0, ...cars.map((row) => row.laps ?? 0));
      return [carClass, (laps * minLapsPct) / 100];
    }),
  );
}

/**
 * Fails for someone excluded from all sessions, and for someone disqualified in all that count.
 */
function isTakingPart({ counted, disqualified }: Tally): boolean {
  return counted > 0 && disqualified < counted;
}

/** Places by driver. Drivers of one car share it; a car that is level with the one before it does so too. */
function rankCars(tallies: readonly Tally[], lastPlace: (tally: Tally) => number): Ranks {
  const carOf = ({ car, custId }: Tally) => car ?? custId;
  const ranked = tallies
    .filter(isTakingPart)
    .sort((a, b) => b.rankingSum - a.rankingSum || lastPlace(a) - lastPlace(b) || a.custId - b.custId);
  const places = new Map<string | number, { rank: number; tied: boolean }>();
  let ahead: Tally | undefined;
  for (const tally of ranked) {
    // The list is sorted, so a car takes the place of its best driver and the others add nothing.
    if (places.has(carOf(tally))) continue;
    const before = ahead && places.get(carOf(ahead));
    const isLevel =
      ahead?.rankingSum === tally.rankingSum && lastPlace(ahead) === lastPlace(tally) && before !== undefined;
    // Changes the stored place of the car ahead, so both sides of a tie are marked.
    if (isLevel) before.tied = true;
    // A shared place uses up the next one: with two cars level in 2nd, the following car is 4th.
    places.set(
      carOf(tally),
      isLevel ? { rank: before.rank, tied: true } : { rank: places.size + 1, tied: false },
    );
    ahead = tally;
  }
  const driverPlaces = new Map(ranked.map((tally) => [tally.custId, places.get(carOf(tally))]));
  // Those who don't take part come after all ranked cars, by customer id.
  for (const tally of tallies.filter((other) => !isTakingPart(other)).sort((a, b) => a.custId - b.custId)) {
    // The prefix keeps a driver who is out from inheriting the place of a car that a teammate
    // still has in the ranking.
    const key = `out:${carOf(tally)}`;
    const place = places.get(key) ?? { rank: places.size + 1, tied: false };
    places.set(key, place);
    driverPlaces.set(tally.custId, place);
  }
  return driverPlaces as Ranks;
}
