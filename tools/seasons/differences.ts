// What standings say otherwise than the steward.
import type { SimCar } from '#common/domain/live/simState.ts';
import type { PointsRules, StandingsTable } from '#common/league/points/types.ts';
import {
  pointsShown,
  shownStandings,
  titleTables,
} from '../../src/pages/overlays/graphics/championship/championshipTable.ts';
import { readStandings } from '../../src/pages/settings/championship/championshipCsv.ts';
import { compareScores, type Score, type Season } from './reckon.ts';
import type { Playoff } from './reckonPlayoff.ts';

/**
 * What is compared with the reckoning. `cars` and `file` are optional, and their checks are
 * skipped when they are absent.
 */
export interface Seen {
  readonly standings: StandingsTable | null;
  /** While a race is on air. */
  readonly cars?: readonly SimCar[];
  /** As exported. */
  readonly file?: string;
}

const auto = { pointsMode: 'auto' } as const;

/**
 * Pairs the people of the reckoned season with rows of the standings, then uses that pairing for
 * classes, order, ranks and the playoff. It returns one text for a finding and an empty list when
 * all agree. Missing standings end it at once, since nothing else could be compared.
 */
export function differences(
  { standings: given, cars = [], file }: Seen,
  season: Season,
  rules: PointsRules,
  playoff: Playoff | null,
): string[] {
  if (!given) return ['no standings'];
  const standings = shownStandings(given, auto);
  const texts: string[] = [];
  const pointsOf = (row: (typeof standings)['drivers'][number]) =>
    pointsShown(row, auto, standings.projected);
  // Without a playoff this map is empty, and the points below come from the season's score.
  const inPlayoff = new Map(playoff?.rows.map((row) => [row.score.person.custId, row]));
  // Keyed by the id in the row, not the person's own, because a row matched by name has a negative
  // id. The later checks start from rows and find their people here.
  const found = new Map<number, Score>();
  for (const score of season.drivers) {
    const { person, car: own } = score;
    const { points } = inPlayoff.get(person.custId) ?? score;
    const isListed = own.drivers.includes(person);
    // Who has never raced is known by his name and car alone.
    const isHis = ({ displayName, carNumber }: StandingsTable['drivers'][number]) =>
      person.names.includes(displayName) && (!isListed || carNumber === own.number);
    const his = standings.drivers.filter(
      (row) => row.custId === person.custId || (row.custId < 0 && isHis(row)),
    );
    // Exactly one row is right. With none the person is reported and skipped; with several, the
    // first is checked further and all are noted as found, so that they aren't reported again as
    // nobody's.
    const [row, ...others] = his;
    if (!row || others.length > 0) texts.push(`${person.names[0]} stands there ${his.length} times`);
    for (const one of his) found.set(one.custId, score);
    if (!row) continue;
    if (pointsOf(row) !== points) texts.push(`${row.displayName}: ${pointsOf(row)} points, not ${points}`);
    if (!person.names.some((name) => name === row.displayName))
      texts.push(`${person.names[0]} is called ${row.displayName}`);
    // Number and team are compared only for drivers in the car's own list, and the team only where
    // the car has one.
    if (isListed) {
      if (row.carNumber !== own.number)
        texts.push(`${row.displayName} has #${row.carNumber}, not #${own.number}`);
      if (own.team && row.team !== own.team)
        texts.push(`${row.displayName} drives for ${row.team}, not ${own.team}`);
    }
    const car = cars.find(({ custId }) => custId === person.custId);
    if (car && car.driverName !== row.displayName)
      texts.push(`${row.displayName} is called ${car.driverName} in the race`);
  }
  for (const { custId, displayName, carNumber } of standings.drivers)
    if (!found.has(custId)) texts.push(`nobody is #${carNumber} ${displayName} (${custId})`);

  for (const { carClass, rows } of titleTables(standings.drivers))
    for (const [index, row] of rows.entries()) {
      // The last row has no next one, so only its class is checked.
      const [own, next] = [found.get(row.custId), found.get(rows[index + 1]?.custId ?? 0)];
      if (own && carClass !== null && own.car.carClass !== carClass)
        texts.push(`${row.displayName} is in class ${carClass}, not ${own.car.carClass}`);
      // A result above zero means that the lower row should stand higher. Equals pass in either
      // order. In a playoff the whole order is compared in `playoffDifferences` instead.
      if (own && next && !playoff && compareScores(own, next, rules) > 0)
        texts.push(`${row.displayName} stands before ${rows[index + 1]?.displayName}`);
    }

  if (playoff) texts.push(...playoffDifferences(given, playoff, found));
  else if (rules.sharedTies)
    for (const { displayName, rank, custId } of standings.drivers) {
      const points = found.get(custId)?.points ?? 0;
      // Equals share the better place, and the next place is left out: 50, 40, 40 and 30 points
      // give ranks 1, 2, 2 and 4.
      const place = 1 + season.drivers.filter((other) => other.points > points).length;
      if (rank !== place) texts.push(`${displayName} has rank ${rank}, not ${place}`);
    }

  const teams = new Map(
    standings.teams.map((row) => [
      row.displayName,
      standings.projected ? row.projectedPoints : row.confirmedPoints,
    ]),
  );
  // Looked up from both sides: a team missing from the standings shows up here with undefined
  // points, and one that the reckoning doesn't know in the loop below.
  for (const [team, points] of season.teams)
    if (teams.get(team) !== points) texts.push(`${team}: ${teams.get(team)} points, not ${points}`);
  for (const team of teams.keys()) if (!season.teams.has(team)) texts.push(`no team is ${team}`);

  if (file) {
    // Names and points are compared in order, so a swapped pair counts as a difference too. The
    // file is held against confirmed points, even if projected ones are shown.
    const written = readStandings(file).map(({ driverName, points }) => `${driverName} ${points}`);
    const shown = standings.drivers.map((row) => `${row.displayName} ${row.confirmedPoints}`);
    if (written.join() !== shown.join()) texts.push('the exported table is another one');
  }
  return texts;
}

function playoffDifferences(
  { phase, cutLine, drivers }: StandingsTable,
  playoff: Playoff,
  found: ReadonlyMap<number, Score>,
): string[] {
  const texts: string[] = [];
  if (phase !== playoff.phase) texts.push(`the phase is ${phase}, not ${playoff.phase}`);
  if (cutLine !== playoff.cutLine) texts.push(`the cut is at ${cutLine}, not ${playoff.cutLine}`);
  // Rows are turned into people through `found`, so a row with a negative id can still be compared
  // with the reckoned order. A row of nobody leaves a gap and makes the orders differ.
  const shown = drivers.map(({ custId }) => found.get(custId)?.person.names[0]);
  const order = playoff.rows.map(({ score }) => score.person.names[0]);
  if (shown.join() !== order.join()) texts.push(`the order is ${shown.join()}`, `not ${order.join()}`);
  // Keyed by the person's own id, which is why the loop below goes from the row through `found`
  // before it asks who is out.
  const states = new Map(playoff.rows.map(({ score, isOut }) => [score.person.custId, isOut]));
  for (const { displayName, eliminated, custId } of drivers)
    if (eliminated !== states.get(found.get(custId)?.person.custId ?? 0))
      texts.push(`${displayName} is ${eliminated ? 'out' : 'in'}`);
  return texts;
}
