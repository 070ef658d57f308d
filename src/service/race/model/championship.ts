// The "championship" topic: the standings as they would be if the race being run ended now.
import type { LiveRace } from '#common/domain/live/championshipSources.ts';
import type { ChampionshipPayload } from '#common/domain/live/payloads.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { exclusionTest } from '#common/domain/scene/excludedEntities.ts';
import { towToDnfSeconds } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { withClassRanks } from '#common/league/points/classRanks.ts';
import { raceKeyOf, roundIdOfRace } from '#common/league/points/countedResult.ts';
import { racingDrivers, withKnownIds } from '#common/league/points/entryIds.ts';
import { firstPerDriver } from '#common/league/points/firstPerDriver.ts';
import {
  fastestLapRule,
  liveProjectionRound,
  markTopNFastestLap,
  officialEntriesOnly,
  scoredField,
  type UnlistedFinisher,
  unlistedFinishers,
} from '#common/league/points/liveRound.ts';
import { markedCars } from '#common/league/points/markedCars.ts';
import { roundForChampionship } from '#common/league/points/roundForChampionship.ts';
import { aboveCutIn } from '#common/league/points/rowAtCut.ts';
import { SHEET_ROUND } from '#common/league/points/sheetRounds.ts';
import { isSeasonDecided } from '#common/league/points/stageBeingRaced.ts';
import { liveCarsById, standingsWithQualifiers } from '#common/league/points/standings.ts';
import type {
  ChampionshipRound,
  ChampionshipStore,
  DriverStandingsRow,
  StandingsTable,
} from '#common/league/points/types.ts';
import { isStandingsEntrant } from '#common/race/raceStates.ts';
import type { DriverOnAir, LeagueServices } from '../../league/contracts.ts';
import type { SeasonOnAir } from '../../league/season/contracts.ts';
import type { Log } from '../contracts.ts';
import type { HubMeta } from '../hubMeta.ts';
import type { PendingFinish, WaitingRace } from '../store/pendingFinishStore.ts';
import { UNMATCHED_CARS } from './constants.ts';
import { uncountedRaces } from './uncountedRaces.ts';

export type ChampionshipBuilder = (state: SimState, meta: HubMeta) => ChampionshipPayload;

/**
 * What one projection works from. The clock comes in as a value, so each step of a pass sees the
 * same time.
 */
export interface ProjectionInput {
  store: ChampionshipStore;
  /**
   * By championship id; the standings look up here whoever qualifies from another championship.
   */
  all: Readonly<Record<string, ChampionshipStore>> | null;
  state: SimState;
  /** What the official season says of itself; null for a championship of one's own. */
  cloud: SeasonOnAir | null;
  /** Races of this event that have been captured already. */
  finishes: readonly PendingFinish[];
  /** Those of this championship that the operator has yet to count. */
  waiting?: readonly WaitingRace[];
  /**
   * When true, neither the running race nor an uncounted one is added: the table is scored
   * elsewhere.
   */
  entriesClosed: boolean;
  now: number;
  towToDnfSec?: number;
  /** The operator's own. */
  marks?: SceneConfig['manualStatus'];
}

export interface Projection {
  standings: StandingsTable;
  /**
   * The round behind the projected points. It is the running race or, when that doesn't count, the
   * last finished race not yet counted; null when projected equals confirmed.
   */
  live: ChampionshipRound | null;
  /**
   * The league's own record of the running race. It can be set while live is null, as on the grid.
   */
  liveRace: LiveRace | null;
  /** Cars in the race that have no entry in the season. */
  unmatched: UnlistedFinisher[];
}

/** Remembers the endurance table and which cars it has warned about. */
export function championshipBuilder(
  league: LeagueServices = {},
  log: Log = () => {},
  now: () => number = Date.now,
): ChampionshipBuilder {
  // Keyed by the store object, so a changed championship has to come as a new object to get a new
  // table. Old tables go with their stores.
  const enduranceTables = new WeakMap<ChampionshipStore, StandingsTable>();
  const warnOnce = unmatchedWarning(log);
  let counted: ChampionshipStore['rounds'] | undefined;
  let resultsVersion = 0;

  // Confirmed points only, since no live round is passed. The season's own table comes first when
  // it is for the chosen championship; otherwise the computed one is reused, as the builder runs
  // every second.
  function enduranceTable(meta: HubMeta): ChampionshipPayload['endurance'] {
    const championshipId = meta.sceneConfig.championshipOverlay.enduranceChampionshipId;
    const all = meta.championshipsAll ?? {};
    // An id such as "constructor" would otherwise find an inherited property instead of a
    // championship.
    const store = Object.hasOwn(all, championshipId) ? all[championshipId] : undefined;
    if (!store) return undefined;
    if (meta.enduranceFallback?.championshipId === championshipId)
      return { championshipId, standings: meta.enduranceFallback.standings };
    const standings =
      enduranceTables.get(store) ?? standingsWithQualifiers(store, all, null, liveCarsById([]));
    enduranceTables.set(store, standings);
    return { championshipId, standings };
  }

  // Runs for each state. The version and the endurance table are settled before the early returns,
  // so they go out even when there are no standings to show.
  return (state, meta) => {
    const { championship: store, championshipCloud: cloud, championshipEntriesClosed: entriesClosed } = meta;
    const named = (standings: StandingsTable) => namedOnAir(standings, state, meta, league);
    // Compares the arrays by reference: a new rounds array raises the version, a change made
    // inside the old one doesn't. With no championship so far both sides are undefined, the
    // version stays 0 and is left out of the payload.
    if (store?.rounds !== counted) resultsVersion += 1;
    counted = store?.rounds;
    const endurance = enduranceTable(meta);
    // Each optional field is spread in only when it has a value, so readers can test for its
    // presence.
    const common = {
      ...(endurance && {
        endurance: { ...endurance, standings: named(endurance.standings) },
      }),
      ...(meta.yazrekMeta && { yazrek: meta.yazrekMeta }),
      ...(meta.championshipSheetSource && { sheetSource: meta.championshipSheetSource }),
      ...(cloud?.source && { cloudSource: cloud.source }),
      ...league.championshipFields?.(cloud, state, entriesClosed ? null : store),
    };
    const withStandings = (standings: ChampionshipPayload['standings']): ChampionshipPayload => ({
      standings: standings && named(standings),
      championshipId: meta.championshipId,
      ...(resultsVersion > 0 && { resultsVersion }),
      ...common,
    });

    if (!store || isBlank(store)) return withStandings(null);
    // An official table is taken as it is, without a projection, so this path gives neither
    // liveRace nor a warning about cars.
    if (cloud?.fallbackStandings) return withStandings(cloud.fallbackStandings);

    const { standings, liveRace, unmatched } = projectChampionship(
      {
        store,
        all: meta.championshipsAll,
        state,
        cloud,
        finishes: meta.subsessionFinishes,
        waiting: waitingIn(meta),
        entriesClosed,
        now: now(),
        towToDnfSec: towToDnfSeconds(meta.sceneConfig),
        marks: meta.sceneConfig.manualStatus,
      },
      league,
    );
    // Called with an empty list as well, because that is what resets its memory.
    warnOnce(unmatched, store.config.name);
    // Hiding comes after scoring, so a hidden leader still takes his 10 points and the next car
    // keeps the 6 of second place.
    const shown = withoutHidden(standings, state, meta);
    return {
      ...withStandings(entriesClosed ? { ...shown, external: true, phase: phaseOf(shown, meta) } : shown),
      ...(unmatched.length > 0 && {
        unmatchedLive: { count: unmatched.length, cars: unmatched.slice(0, UNMATCHED_CARS) },
      }),
      ...(liveRace && { liveRace }),
    };
  };
}

/** Just made: nobody has said yet what it is. */
function isBlank({ config, rounds }: ChampionshipStore): boolean {
  // A name of spaces alone counts as none.
  const { name, entries, qualifiesFrom = [] } = config;
  return !name.trim() && [entries, qualifiesFrom, rounds].every((list) => list.length === 0);
}

/** Whoever scores the season elsewhere says when all of it is scored. A cut stays: it tells who has qualified. */
function phaseOf({ phase, cutLine }: StandingsTable, { yazrekMeta }: HubMeta): StandingsTable['phase'] {
  // A season that is already past the regular phase, or has a cut, keeps its phase whatever isOver
  // says.
  return phase === 'regular' && cutLine === null && yazrekMeta?.isOver === true ? 'complete' : phase;
}

type Naming = Pick<LeagueServices, 'driverOnAir'>;

/** Each driver as the tower has him beside it, and whoever isn't there as it would. Pages lay the operator's numbers over the cars'. */
export function namedOnAir(
  standings: StandingsTable,
  { cars }: Pick<SimState, 'cars'>,
  { sceneConfig: { onAirOverrides } }: Pick<HubMeta, 'sceneConfig'>,
  { driverOnAir = () => ({}) }: Naming = {},
): StandingsTable {
  const racing = new Map(cars.map((car) => [car.custId, car.driverName]));
  const identityOf = (custId: number): DriverOnAir => {
    // Entries without a real ID carry a number of zero or below. No override or car can be looked
    // up by that, so they keep the name of their row.
    if (custId <= 0) return {};
    const told = driverOnAir(custId);
    // The operator comes first, then the car for the name, then the league. The joins use || so
    // that an override with an empty team, say, falls through to the next source instead of
    // blanking it.
    const { name, team, country } = onAirOverrides[custId] ?? {};
    return {
      driverName: name || racing.get(custId) || told.driverName,
      team: team || told.team,
      country: country || told.country,
    };
  };
  const named = (driver: { custId: number; name: string }) => ({
    ...driver,
    name: identityOf(driver.custId).driverName || driver.name,
  });
  const drivers = standings.drivers.map((row) => {
    const { driverName, team, country } = identityOf(row.custId);
    return {
      ...row,
      displayName: driverName || row.displayName,
      team: team || row.team,
      ...(country && { country }),
    };
  });
  // Undefined when the table has no cars part, and the return below then adds none.
  const rows = standings.cars?.rows.map((row) => ({
    ...row,
    primary: named(row.primary),
    coDrivers: row.coDrivers.map(named),
  }));
  return { ...standings, drivers, ...(standings.cars && rows && { cars: { ...standings.cars, rows } }) };
}

/** Whom the operator keeps out of the graphics doesn't come into the table with this race, nor leaves a gap in its places. */
export function withoutHidden(
  standings: StandingsTable,
  { cars }: SimState,
  { sceneConfig }: Pick<HubMeta, 'sceneConfig'>,
): StandingsTable {
  const hidden = cars.filter(exclusionTest(sceneConfig.excludedEntities, cars)).map(({ custId }) => custId);
  if (hidden.length === 0) return standings;
  // Someone with confirmed points stays in the table even when hidden, since this race isn't what
  // brought him there.
  const isHidden = ({ custId, confirmedPoints }: DriverStandingsRow) =>
    confirmedPoints === 0 && hidden.includes(custId);
  const removed = standings.drivers.filter(isHidden);
  return removed.length > 0 ? withoutRows(standings, removed) : standings;
}

/**
 * Closes the gaps that the removed rows leave in both rankings, and renews what depends on them:
 * the movement, the cut and the class ranks.
 */
function withoutRows(standings: StandingsTable, removed: readonly DriverStandingsRow[]): StandingsTable {
  // With rank 1 removed, rank 3 becomes 3 - 1 = 2. A place of 0 means not placed: it stays 0 and
  // moves nobody else.
  const placeWithout = (place: number, key: 'rank' | 'confirmedRank') =>
    place - removed.filter((row) => row[key] > 0 && row[key] < place).length;
  const rows = standings.drivers.filter((row) => !removed.includes(row));
  const { phase, cutLine } = standings;
  // Worked out from the remaining rows, so that a removed driver doesn't hold a place above the
  // cut.
  const isAboveCut = aboveCutIn(
    rows.map(({ projectedPoints }) => projectedPoints),
    cutLine,
  );
  // Up from a confirmed 3 to 1 gives a moverDelta of 2; whoever had no confirmed place gets 0
  // instead of a false loss.
  const drivers = rows.map((row) => {
    const rank = placeWithout(row.rank, 'rank');
    const confirmedRank = placeWithout(row.confirmedRank, 'confirmedRank');
    return {
      ...row,
      ...{ rank, projectedRank: rank, confirmedRank },
      moverDelta: confirmedRank > 0 ? confirmedRank - rank : 0,
      ...(phase === 'regular' && { aboveCut: isAboveCut(rank) }),
    };
  });
  // Class ranks are renewed only in a table that had them, so that others don't gain the field.
  const hasClassRanks = drivers.some(({ classRank }) => classRank);
  return { ...standings, drivers: hasClassRanks ? withClassRanks(drivers) : drivers };
}

export function waitingIn({
  waitingRaces = [],
  championshipId,
}: Pick<HubMeta, 'waitingRaces' | 'championshipId'>): readonly WaitingRace[] {
  return waitingRaces.filter((race) => race.championshipId === championshipId);
}

/**
 * Joins ids first, adds finished races that nobody has counted, then decides whether the running
 * race scores and builds its round. Later steps may drop that round or put a finished race in its
 * place, so their order matters. The standings come last, from the rounds and at most one live
 * round.
 */
export function projectChampionship(asked: ProjectionInput, league: LeagueServices = {}): Projection {
  const { all, state, cloud, entriesClosed, now, waiting = [] } = asked;
  const finishes = league.finishesOnAir?.(asked.finishes) ?? asked.finishes;
  const { cars, subSessionId, sessionNum, roundLabel } = state;
  const drivers = racingDrivers(cars, state.driverBests);
  // Whoever has left since the race is no less the one who is entered.
  const raced = waiting.flatMap((race) => race.drivers);
  // Gives entries without an ID that of the matching driver. Cars in the session are listed first,
  // so they win over the same driver's record from a waiting race.
  const known = withKnownIds(asked.store, firstPerDriver([...drivers, ...raced]));
  const uncounted = uncountedRaces(known, { finishes, waiting, race: state, now });
  const earlier = entriesClosed ? [] : uncounted.rounds;
  // Uncounted races are appended before anything is judged, because they can reach the cut: with a
  // cut after two rounds, one stored and one waiting race make the running one the first of the
  // playoff.
  const store = earlier.length > 0 ? { ...known, rounds: [...known.rounds, ...earlier] } : known;
  const input = { ...asked, store };
  // Asks the store that includes the uncounted races, so a race run after the final doesn't score.
  const counts =
    state.sessionKind === 'race' &&
    !isSeasonDecided(store) &&
    cars.some(isStandingsEntrant) &&
    !league.isOfOtherLeague?.(state) &&
    !league.isRoundUnscored?.(cloud, { subSessionId, roundLabel, now });

  let live = counts ? projectedRound(input) : null;
  let liveRace = live && (league.liveRaceRecord?.(cloud, { subSessionId, roundLabel, now }) ?? null);
  // Only for a race of which the league has no record of its own; the league may then change or
  // replace the round.
  if (!liveRace && league.reconcileWithLiveEvents)
    live = league.reconcileWithLiveEvents(live, cloud, subSessionId, now);
  live = scoreLiveRound(live, cloud, { subSessionId, now, sessionNum, store, finishes, roundLabel }, league);

  const plan =
    live && (finishes.length > 0 || cloud?.confirmedSubsessions?.includes(subSessionId))
      ? league.liveRoundPlan?.({ store, finishes, subSessionId, sessionNum, roundLabel, cloud, now })
      : undefined;
  // An earlier session of the event has already given the pole, so this round must not give it
  // again.
  if (live && plan?.livePoleGiven) live = { ...live, qualifyingPos: [], poleCustIds: [] };

  const isKnown = subSessionId > 0;
  // An event can be confirmed after its heat while a later session still runs; liveOpen keeps that
  // one counting.
  const isConfirmed = cloud?.confirmedSubsessions?.includes(subSessionId) && !plan?.liveOpen;
  const raceKey = raceKeyOf(state);
  /** Read from the league's sheet, or counted by the operator. */
  const storedRounds = [`${SHEET_ROUND}${raceKey}`, roundIdOfRace(raceKey)];
  const isStored = store.rounds.some(({ roundId }) => storedRounds.includes(roundId));
  // The points are in the stored rounds or the table already, and adding them would count them
  // twice. A race without a real ID skips the check, since its key can't tell it from others.
  if (entriesClosed || (isKnown && (isConfirmed || isStored))) {
    live = null;
    liveRace = null;
  }
  // The grid is no result.
  if (state.racePhase === 'pre') live = null;

  let rounds = live && plan ? [...store.rounds, ...plan.rounds] : store.rounds;
  // With no running race to score, the last uncounted one is shown as the projection. It was
  // appended last, so slicing off the end takes out exactly that race and it isn't counted twice.
  if (!live && earlier.length > 0) {
    live = earlier.at(-1) ?? null;
    rounds = store.rounds.slice(0, -1);
  }
  // The same for races that only the league knows how to turn into rounds: those before the last
  // join the stored ones, the last becomes the projection.
  if (!live && !entriesClosed && finishes.length > 0) {
    const captured = league.capturedRounds?.({ store, finishes, subSessionId, cloud, now }) ?? [];
    const last = captured.at(-1);
    if (last) {
      rounds = [...store.rounds, ...captured.slice(0, -1)];
      live = last;
    }
  }
  return {
    standings: standingsWithQualifiers(
      { ...store, rounds },
      all,
      live,
      liveCarsById([...uncounted.drivers, ...drivers]),
    ),
    live,
    liveRace,
    unmatched: counts ? unlistedFinishers(store, cars) : [],
  };
}

/**
 * The operator's marks go onto the cars before scoring, so a disqualified car gives up its place
 * and those behind score for the better one. The fastest lap is marked last, on the round that is
 * left after officialEntriesOnly.
 */
function projectedRound({
  store,
  state,
  towToDnfSec,
  marks = [],
}: ProjectionInput): ChampionshipRound | null {
  const { driverBests: drivers, raceStats } = state;
  const cars = scoredField(store, markedCars(state.cars, marks));
  const round = roundForChampionship(store, liveProjectionRound(cars, { drivers, towToDnfSec }), {
    cars,
    raceStats,
  });
  return markTopNFastestLap(officialEntriesOnly(store, round), cars, fastestLapRule(store.config.points));
}

/** The round as the season's event counts it: with the event's earlier sessions, by the season's own rules. */
export function scoreLiveRound(
  live: ChampionshipRound | null,
  cloud: SeasonOnAir | null,
  at: {
    subSessionId: number;
    now: number;
    sessionNum: number;
    store: ChampionshipStore | null;
    finishes: readonly PendingFinish[];
    roundLabel: string | null;
  },
  league: LeagueServices,
): ChampionshipRound | null {
  const liveRounds = cloud?.liveRounds;
  // Without the season's events and rules the round passes through unchanged, and so it does when
  // no event matches.
  if (!live || !liveRounds || !cloud?.liveEvents) return live;
  const { subSessionId, sessionNum } = at;
  const current = league.matchSeasonEvent?.(cloud.liveEvents, subSessionId, at.now);
  // matchSeasonEvent picks from liveEvents, but the scoring needs the entry with the same id in
  // liveRounds.
  const event = current && liveRounds.events.find(({ id }) => id === current.id);
  if (!event || !league.scoreMultiSessionRound) return live;
  const soFar =
    at.store && league.confirmEarlierSessions
      ? league.confirmEarlierSessions(event, at.store, at.finishes, { subSessionId, sessionNum })
      : event;
  return league.scoreMultiSessionRound(soFar, live, liveRounds.rules, cloud.liveSplit ?? null, at.roundLabel);
}

/** Warns once for each set of cars; the projection runs every second. */
function unmatchedWarning(log: Log): (cars: readonly UnlistedFinisher[], championship: string) => void {
  let warned = '';
  return (cars, championship) => {
    // Sorted, so that cars changing places don't make a new set: 102, 101 and 101, 102 both give
    // "101,102".
    const key = cars
      .map((car) => car.custId)
      .sort((a, b) => a - b)
      .join(',');
    if (key === warned) return;
    // Set before the check for an empty list: once all cars match, the memory is cleared, and the
    // same cars warn again if they come back.
    warned = key;
    if (cars.length === 0) return;
    // The pages name them: a league may take its names back, and logs stay.
    const list = cars.map(({ carNumber, custId }) => `#${carNumber || '?'} (iRacing ID ${custId})`);
    const [noun, verb] = cars.length === 1 ? ['car', 'is'] : ['cars', 'are'];
    log(
      'warn',
      `[championship] ${cars.length} ${noun} in the session matched no season entry of "${championship}" and ${verb} left out of the projection (no one moves up): ${list.join(', ')}`,
    );
  };
}
