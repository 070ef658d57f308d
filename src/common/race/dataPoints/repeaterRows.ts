// The rows of lists whose entries are no cars: laps, stints, penalties, results and the like.
import { customListRows } from '../../document/data/customLists.ts';
import type { ChampionshipListSource, ItemListSource, ListSource } from '../../domain/data/listSource.ts';
import type { CarSelector } from '../../domain/data/selectors.ts';
import type { HistoryIncident, HistoryLap, StandingsCar } from '../../domain/live/payloads.ts';
import { moverShown } from '../../league/points/ranking.ts';
import type { TeamStandingsRow } from '../../league/points/types.ts';
import { SAME_LAP_SEC } from '../bestLapDriver.ts';
import { carByCustId, carByIdx, carByNumber } from '../carTables.ts';
import { lapTimesApart } from '../laps.ts';
import { isNonRace } from '../raceStates.ts';
import { championshipDriverValues, championshipOrderCustIds } from './championshipValues.ts';
import { type BindingContext, carsOf, type ListItemRow, positiveOrNull } from './context.ts';
import { customSources } from './resolveDataPoint.ts';
import { pickRoundResults, resultsRowItem } from './roundResults.ts';
import { selectCar } from './selectCar.ts';

/**
 * What a row tells besides its car, with the case of no item taken out, so a builder of items
 * can't hand on null.
 */
type Item = NonNullable<ListItemRow['item']>;
type Source<Type> = Extract<ListSource, { type: Type }>;
/**
 * Each list type in the two unions must have a builder that takes exactly that kind of list: one
 * added to the domain without a builder here fails to compile.
 */
type RowBuilders = {
  [Type in (ItemListSource | ChampionshipListSource)['type'] | 'customData']: (
    list: Source<Type>,
    context: BindingContext,
  ) => ListItemRow[];
};

/**
 * The keys also serve at run time: `resolveRepeaterRows` takes a list type that isn't among them
 * for a list of cars. The payloads in the context are shared, so builders sort and reverse copies
 * only, made by `filter`, `map`, `toSorted` or `toReversed`.
 */
const builders: RowBuilders = {
  customData: (list, context) => customListRows(list, carsOf(context), customSources(context)),
  // The order comes as customer ids, since a championship also ranks drivers who aren't in this
  // session. These get an entrant in place of a car, from which their class can still be told.
  championshipStandings: (list, context) =>
    championshipOrderCustIds(context.championship?.standings, list).map((custId) => {
      const car = carByCustId(carsOf(context), custId);
      return car ? { custId, car } : { custId, car, entrant: entrantOf(custId, context) };
    }),
  carLaps,
  carStints,
  // Names are trimmed and blank ones dropped: `[' Ana ', '']` gives the one row `Ana`. It is
  // marked as current if the car's `driverName` is exactly that text.
  teamDrivers: ({ car: selector }, context) =>
    ofCar(selector, context, ({ teamDrivers, driverName }) => {
      const names = teamDrivers?.map((name) => name.trim()).filter((name) => name !== '') ?? [];
      return names.map((name) => ({ name, isCurrent: name === driverName }));
    }),
  recentForm: ({ car: selector }, context) =>
    ofCar(selector, context, ({ custId }) => {
      // Form is kept by customer id, so a car whose id is 0 or less has none to look up and gives
      // no rows.
      const form = custId > 0 ? context.session?.driverContext?.[custId]?.recentForm : undefined;
      return (form ?? []).map(({ finish, start, incidents, irDelta, series, track }) => ({
        finish,
        start,
        incidents,
        irDelta,
        series: series || null,
        track: track || null,
      }));
    }),
  // An incident keeps its row even if no car is found for it: number and driver come from the
  // incident itself, not from the car.
  recentIncidents: (_, context) =>
    (context.history?.incidents ?? []).map((incident) =>
      carRow(carOfIncident(carsOf(context), incident), {
        kind: incident.kind,
        lap: incident.lap,
        carNumber: incident.carNumber,
        driverName: incident.driverName,
        otherCarNumber: incident.otherCarNumber ?? null,
        causedCaution: incident.causedCaution === true,
      }),
    ),
  schedule: ({ onlyUpcoming }, { session }) => {
    const rounds = session?.sceneConfig?.leagueSchedule.rounds ?? [];
    // Looked up in the whole schedule before anything is filtered, and compared by identity below.
    // With rounds 1 done, 2 and 3 open, round 2 is the next one whether or not round 1 is shown.
    const next = rounds.find((round) => !round.completed);
    return rounds
      .filter((round) => !onlyUpcoming || !round.completed)
      .map((round) =>
        itemRow({
          round: round.round,
          date: round.date,
          name: round.name || null,
          extra: round.extra || null,
          completed: round.completed,
          isNext: round === next,
        }),
      );
  },
  partners: (_, { session }) =>
    (session?.sceneConfig?.partners ?? []).map(({ name, logo }) => itemRow({ name, logo })),
  // Only an undefined `classId` lets all classes through; a class with the id 0 is filtered like
  // others.
  sessionResults: ({ session: pick, classId }, context) => {
    const { results, session } = context;
    const picked = pickRoundResults(results?.sessionResults ?? [], pick, session?.sessionNum);
    return (picked?.rows ?? [])
      .filter((row) => classId === undefined || row.classId === classId)
      .map((row) => resultsRowItem(row, carsOf(context)));
  },
  stageResults: ({ stage }, context) => {
    const results = context.session?.stageResults ?? [];
    // Without any results `Math.max()` gives -Infinity, which no stage matches, so the list is
    // empty. The same happens for a stage that has no results yet.
    const wanted = stage === 'latest' ? Math.max(...results.map((result) => result.stage)) : stage;
    const top = results.find((result) => result.stage === wanted)?.top ?? [];
    return top
      .toSorted((a, b) => a.position - b.position)
      .map(({ custId, position, name, carNumber, country }) => ({
        custId,
        car: carByCustId(carsOf(context), custId),
        item: { position, driverName: name, carNumber, country: country || null },
      }));
  },
  // The log is turned round to show its last entry first. The row goes by the ids of the stop, so
  // it stays even if its car is gone.
  pitStops: (_, context) =>
    (context.session?.pitLog ?? []).toReversed().map((stop) =>
      entrantRow(stop, context, {
        carNumber: stop.carNumber,
        lap: stop.entryLap,
        exitLap: stop.exitLap,
        pitLaneSec: stop.laneSec,
        pitBoxSec: stop.boxSec,
        underGreen: stop.green,
      }),
    ),
  // Unlike the pit log this one isn't turned round: its rows come in the order the session holds
  // them.
  driverChanges: (_, context) =>
    (context.session?.driverChanges ?? []).map((change) =>
      carRow(carByIdx(carsOf(context), change.carIdx), {
        carNumber: change.carNumber,
        fromDriver: change.fromDriver,
        toDriver: change.toDriver,
        lap: change.atLap,
      }),
    ),
  // `filter` has made a new array, so reversing in place leaves the session's penalties as they
  // are.
  penalties: ({ includeCleared }, context) =>
    (context.session?.raceControl?.penalties ?? [])
      .filter((penalty) => includeCleared || !penalty.cleared)
      .reverse()
      .map((penalty) =>
        entrantRow(penalty, context, {
          carNumber: penalty.carNumber,
          driverName: penalty.driverName,
          lap: penalty.lap,
          penaltyType: penalty.type,
          penaltySec: penalty.seconds,
          penaltyLaps: penalty.laps,
          reason: penalty.reason,
          cleared: penalty.cleared,
        }),
      ),
  // Not all kinds of cue have a sector, a turn or a restart, hence the `in` checks: a missing
  // place becomes null, a missing restart false.
  raceCues: (_, { session }) =>
    (session?.raceControl?.cues ?? []).toReversed().map((cue) =>
      itemRow({
        cueKind: cue.kind,
        lap: cue.lap,
        sector: 'sector' in cue ? cue.sector : null,
        turn: 'turn' in cue ? cue.turn : null,
        restart: 'restart' in cue && cue.restart,
      }),
    ),
  // The order asked for decides rank and points together. A team whose rank in it is 0 is left
  // out, so one that has only projected points may be in one list and not in the other.
  teamStandings: ({ order }, { championship }) => {
    const isProjected = order === 'projected';
    const rankOf = (team: TeamStandingsRow) => (isProjected ? team.projectedRank : team.confirmedRank);
    const teams = championship?.standings?.teams ?? [];
    return teams
      .filter((team) => rankOf(team) > 0)
      .sort((a, b) => rankOf(a) - rankOf(b))
      .map((team) =>
        itemRow({
          rank: rankOf(team),
          teamName: team.displayName,
          points: isProjected ? team.projectedPoints : team.confirmedPoints,
          projectedPoints: team.projectedPoints,
          projectedRank: team.projectedRank,
          moverDelta: moverShown(team),
        }),
      );
  },
};

/** One row an entry. Lists of cars give none: see `repeaterSourceCars`. */
export function resolveRepeaterRows(list: ListSource, context: BindingContext): ListItemRow[] {
  // Own keys only, so that a type named like an inherited member of objects finds no builder.
  if (!Object.hasOwn(builders, list.type)) return [];
  // TypeScript can't tell that the builder found by `list.type` fits this very list. A parameter
  // of type `never` accepts each of the builders, and the key they were found by makes the call
  // right.
  const build: (list: never, context: BindingContext) => ListItemRow[] =
    builders[list.type as keyof RowBuilders];
  return build(list as never, context);
}

/**
 * Lap times of one car, each with its gap to the best lap that counts. Laps must come oldest
 * first, as `earlierBest` reads the first one to see whether the start is missing.
 */
function carLaps({ car: selector, newestFirst }: Source<'carLaps'>, context: BindingContext): ListItemRow[] {
  const rows = ofCar(selector, context, (car) => {
    const laps =
      context.history?.laps.find(
        ({ carIdx, custId }) => carIdx === car.carIdx || (car.custId > 0 && custId === car.custId),
      )?.laps ?? [];
    // Faster than the best one can only be a lap that was deleted. A race hides a best one that is of qualifying.
    const withoutBest = isNonRace(context.session?.sessionKind ?? 'unknown') ? Number.POSITIVE_INFINITY : 0;
    // With a best lap of 90 a lap of 89.2 is too fast to count, while one a hair below 90 still
    // does, as `SAME_LAP_SEC` allows for it. Without a best lap the limit is infinite outside
    // races, so no lap counts; in a race it falls below 0, and any lap with a time counts.
    const fastestSec = (positiveOrNull(car.bestLapTimeSec) ?? withoutBest) - SAME_LAP_SEC;
    const counts = (sec: number) => sec > 0 && sec >= fastestSec;
    // If nothing counts this is Infinity: then no lap is near enough to be marked, and the
    // differences are null.
    const best = Math.min(...laps.map(({ timeSec }) => timeSec).filter(counts), earlierBest(car, laps));
    return laps.map(({ lap, timeSec, sectors }) => ({
      lap,
      timeSec,
      sector1: positiveOrNull(sectors[0]),
      sector2: positiveOrNull(sectors[1]),
      sector3: positiveOrNull(sectors[2]),
      isBest: Math.abs(timeSec - best) <= SAME_LAP_SEC,
      deltaToBestSec: counts(timeSec) ? Math.max(0, lapTimesApart(timeSec, best)) : null,
    }));
  });
  // `ofCar` has built these rows afresh, so they can be reversed in place.
  return newestFirst ? rows.reverse() : rows;
}

/** Of a long race only the newest laps are there: the best one may be gone. */
function earlierBest({ bestLapTimeSec, bestLapFromQual }: StandingsCar, laps: readonly HistoryLap[]): number {
  // Laps that start at 1, or no laps at all, count as whole. If they start at 301, the car's own
  // best time joins the comparison, and may beat all that are listed.
  const isWhole = (laps[0]?.lap ?? 1) <= 1;
  // Both `false` and null fall through to Infinity, which never wins the `Math.min` in `carLaps`.
  return (!isWhole && !bestLapFromQual && positiveOrNull(bestLapTimeSec)) || Number.POSITIVE_INFINITY;
}

/**
 * Finished stints by their count, then the running one if asked for. They are matched by car index
 * alone, so stints of all who shared the car are listed.
 */
function carStints(
  { car: selector, includeCurrent }: Source<'carStints'>,
  context: BindingContext,
): ListItemRow[] {
  return ofCar(selector, context, (car) => {
    const stints = (context.history?.stints ?? [])
      .filter(({ carIdx }) => carIdx === car.carIdx)
      .sort((a, b) => a.stintCount - b.stintCount)
      .map(
        (stint): Item => ({
          // Nobody counted those before.
          stint: car.pitStopsMissed ? null : stint.stintCount,
          laps: stint.laps,
          timeSec: stint.timeSec,
          driver: stint.driver || null,
          endedAtLap: stint.endedAtLap,
          pitLaneSec: positiveOrNull(stint.pitLaneSec),
          pitBoxSec: positiveOrNull(stint.pitBoxSec),
          current: false,
        }),
      );
    // Null means that no stint is running; one that has just begun, with 0 laps, does get its row.
    if (!includeCurrent || car.stintLap === null) return stints;
    return [
      ...stints,
      {
        stint: positiveOrNull(car.stintCount),
        laps: car.stintLap,
        timeSec: car.stintTimeSec ?? 0,
        driver: car.driverName || null,
        endedAtLap: null,
        pitLaneSec: null,
        pitBoxSec: null,
        current: true,
      },
    ];
  });
}

/** In a league two classes may share a number. */
function carOfIncident(
  cars: readonly StandingsCar[],
  { carNumber, simCarNumber = carNumber, driverName }: HistoryIncident,
): StandingsCar | null {
  // Number and driver together are the surest match. If the driver has left the car since, the
  // simulator's number decides, which is the shown one unless the incident tells another.
  const own = cars.find((car) => car.carNumber === carNumber && car.driverName === driverName);
  return own ?? carByNumber(cars, simCarNumber);
}

/** Rows that all belong to the selected car. */
function ofCar(
  selector: CarSelector,
  context: BindingContext,
  itemsOf: (car: StandingsCar) => Item[],
): ListItemRow[] {
  // A selector that finds no car gives an empty list, not a row of nulls.
  const car = selectCar(selector, context);
  return car ? itemsOf(car).map((item) => carRow(car, item)) : [];
}

/**
 * A driver who isn't in the standings, or has no class there, gets an empty class name.
 */
function entrantOf(custId: number, { championship }: BindingContext): NonNullable<ListItemRow['entrant']> {
  const { carClass } = championshipDriverValues(championship?.standings, custId) ?? {};
  return { custId, carClass: String(carClass ?? '') };
}

/**
 * For entries that belong to no car, such as rounds, partners, cues and teams.
 */
function itemRow(item: Item): ListItemRow {
  return { custId: null, car: null, item };
}

function carRow(car: StandingsCar | null, item: Item): ListItemRow {
  return { custId: positiveOrNull(car?.custId), car, item };
}

/** The entry may be of a car that another driver has taken over, or that has left. */
function entrantRow(
  { carIdx, custId }: { carIdx: number; custId: number },
  context: BindingContext,
  item: Item,
): ListItemRow {
  const cars = carsOf(context);
  // The index comes first, as it still finds the car after a change of drivers. The customer id
  // helps if the driver is now in a car with another index.
  const car = carByIdx(cars, carIdx) ?? carByCustId(cars, custId);
  // The id of the entry goes before that of the car: a penalty stays with whoever got it, even if
  // a team mate is driving now.
  return { custId: positiveOrNull(custId) ?? positiveOrNull(car?.custId), car, item };
}
