// Turns what the simulator says of the drivers into what is shown of them on air.
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { racingDrivers, withKnownIds } from '#common/league/points/entryIds.ts';
import type { NamedDriver } from '#common/league/points/findEntries.ts';
import { namesLeague } from '#common/league/points/liveRound.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { enteredName, withCorrections } from '#common/league/roster/enteredNames.ts';
import type { OverlayHub } from '../hub/contracts.ts';
import type {
  DriverOnAir,
  DriverProfiles,
  LeagueServices,
  LeagueStubs,
  Rosters,
  TeamSession,
} from '../league/contracts.ts';
import { keepChanges } from '../lib/keepChanges.ts';
import { keepRecord } from '../lib/keepRecord.ts';
import type { SettingsStore } from '../settings/store.ts';
import { createCrewNames } from './crewNames.ts';
import { createCrewMemory } from './crews.ts';
import { type DisplayNumberWatch, watchDisplayNumbers } from './displayNumbers.ts';
import type { EntryList } from './entryList.ts';
import { createResultDrivers } from './resultDrivers.ts';

/**
 * Narrow picks of the larger services, so a caller has to supply only what is used here. The
 * methods of `league` are optional: where one is missing, the value from the step before goes on
 * unchanged.
 */
export interface EnrichOptions {
  settings: Pick<SettingsStore, 'get' | 'getProfiles' | 'getChampionship'>;
  hub: Pick<OverlayHub, 'meta' | 'setRuntimeMeta'>;
  league: LeagueServices;
  /** The drivers of the simulated race have made-up profiles. */
  mockProfiles: ((custIds: readonly number[]) => DriverProfiles) | null;
  /** The sending machine has named the drivers, by its own lists and settings. */
  isReceiver: boolean;
}

/**
 * `run` is called for each state and leaves behind what the other members answer from. Before the
 * first run `driverOnAir` knows no drivers of the race and can go only by ids already in the
 * championship.
 */
export interface Enrichment {
  /** `cleaned`: only the names are changed. */
  run(raw: SimState, entries: EntryList): { cleaned: SimState; state: SimState };
  /** What the league notes about its drivers, while profiles are shown. */
  stubs(): LeagueStubs;
  /** What viewers read of a driver where it isn't the simulator's, also when he has left. */
  driverOnAir(custId: number): DriverOnAir;
  readonly displayNumbers: DisplayNumberWatch;
}

/** All that the names on air come from. */
interface Sources extends TeamSession {
  entries: EntryList;
  /**
   * Not read by the naming steps. It is part of the record so that switching the cleaning of names
   * on or off counts as a change of sources.
   */
  isCleaned: boolean;
  showsProfiles: boolean;
  profiles: DriverProfiles;
  stubs: LeagueStubs;
  championship: ChampionshipStore | null;
  leagueId: string | null;
  rosters: Rosters;
  overrides: SceneConfig['onAirOverrides'];
}

/**
 * Shared empty values. A new `{}` or `new Map()` on each run would be another object each time and
 * would look like a change to whatever compares by identity.
 */
const noProfiles: DriverProfiles = {};
const noStubs: LeagueStubs = new Map();
const noRosters: Rosters = { csv: new Map(), yazrek: new Map() };

export function createEnrichment(options: EnrichOptions): Enrichment {
  const { settings, hub, league, mockProfiles, isReceiver } = options;
  const displayNumbers = watchDisplayNumbers(league, (numbers) =>
    hub.setRuntimeMeta({ displayNumbers: numbers }),
  );
  const memory = createCrewMemory();
  // Handed over as a function because `follow` puts a new map into `memory.crews` each time. The
  // map itself, taken here, would stay the empty one of the start.
  const fillResults = createResultDrivers(league, () => memory.crews);
  const nameCrews = createCrewNames(driverOnAir);
  // Starts as the league that is set now, so the first run doesn't reset profiles that belong to
  // it.
  let lastLeagueId = settings.getProfiles().leagueId;
  // `createCrewNames` compares its sources by identity, so the record has to stay the same object
  // while its fields do.
  const keepSources = keepRecord<Sources>();
  const nameDrivers = keepChanges(layNamesOver);
  let madeUpFor: EntryList | null = null;
  /** Whether the made-up profiles were shown last; null when they must be made anew. */
  let wereShown: boolean | null = null;
  let madeUp = noProfiles;
  // Passed to `layNamesOver` by way of this variable and not as an argument, so `run` must set it
  // before it calls `nameDrivers`.
  let driverBests: SimState['driverBests'] = [];
  /** As the simulator names them, also who has handed his car over. */
  let drivers: readonly NamedDriver[] = [];

  /** Whoever was typed without his number at the simulator has it by his name. */
  const entriesIn = keepFor(
    (championship: ChampionshipStore | null, leagueId: string | null, known: readonly NamedDriver[]) =>
      championship && namesLeague(championship.config, leagueId)
        ? withKnownIds(championship, known).config.entries
        : [],
  );

  // With made-up profiles there are no notes, even if the league's own profiles are enabled: they
  // would tell of other people than the ones shown.
  function stubs(): LeagueStubs {
    const { driverProfiles } = league;
    const isShown = settings.getProfiles().applyToBroadcast && !mockProfiles && driverProfiles?.enabled;
    return isShown ? driverProfiles.leagueContext() : noStubs;
  }

  // Must run before `currentSources`. It empties the published profiles, and the null in
  // `wereShown` makes `profilesOf` build and publish the made-up ones again in the same run. The
  // other way round, the pages would be left with the empty set.
  function followLeague() {
    const { leagueId } = settings.getProfiles();
    if (leagueId === lastLeagueId) return;
    lastLeagueId = leagueId;
    league.driverProfiles?.reset();
    hub.setRuntimeMeta({ driverProfiles: {} });
    wereShown = null;
  }

  // Real profiles are read anew on each call. Made-up ones are kept in `madeUp` and published only
  // when they are made.
  function profilesOf(entries: EntryList): DriverProfiles {
    const { applyToBroadcast } = settings.getProfiles();
    if (!mockProfiles) {
      return applyToBroadcast && league.driverProfiles?.enabled
        ? league.driverProfiles.snapshot()
        : noProfiles;
    }
    // The entry list is compared by identity, which works because `followEntryList` answers the
    // same list until an entry changes. After a league change `wereShown` is null and so differs
    // from both true and false.
    if (entries !== madeUpFor || applyToBroadcast !== wereShown) {
      madeUpFor = entries;
      wereShown = applyToBroadcast;
      // While profiles are hidden the list of ids is empty, but the result is still published, so
      // that profiles shown before are replaced.
      const profiles = mockProfiles(applyToBroadcast ? entries.map(({ custId }) => custId) : []);
      madeUp = league.addDemoPhotos?.(profiles) ?? profiles;
      hub.setRuntimeMeta({ driverProfiles: madeUp });
    }
    return madeUp;
  }

  // Gathers in one record what the names depend on. Whatever `layNamesOver` starts to read has to
  // be added here too, or a change of it alone goes unnoticed by those who compare the record.
  function currentSources(cleaned: SimState, entries: EntryList): Sources {
    const { subSessionId, sessionNum, teamRacing, maxDriversPerCar } = cleaned;
    const { applyToBroadcast, leagueId } = settings.getProfiles();
    return keepSources({
      entries,
      isCleaned: settings.get().cleanNames,
      showsProfiles: applyToBroadcast,
      profiles: profilesOf(entries),
      stubs: stubs(),
      championship: settings.getChampionship(),
      leagueId,
      rosters: league.rosters?.() ?? noRosters,
      overrides: hub.meta.sceneConfig.onAirOverrides,
      subSessionId,
      sessionNum,
      teamRacing,
      maxDriversPerCar,
    });
  }

  // The steps build on each other: profiles, then championship entries, then rosters with the
  // corrections made by hand, then the drivers of team cars. Each gets the cars as the step before
  // left them, so their order decides which name stands in the end.
  function layNamesOver(given: SimCar[], sources: Sources): SimCar[] {
    const { profiles, stubs, championship, leagueId, rosters, overrides } = sources;
    // Taken from `given`, before a name is replaced, since the ids missing in the championship are
    // found by the simulator's names.
    drivers = racingDrivers(given, driverBests);
    // Must come before `displayNumbers.update` here and before `applyClassOverrides` in `run`, as
    // both read the crews that this call sets.
    memory.follow(given, sources, driverBests);
    let cars = given;
    if (sources.showsProfiles) cars = league.applyProfiles?.(cars, profiles, stubs) ?? cars;
    cars = league.applyChampionshipEntries?.(cars, stubs, championship, leagueId) ?? cars;
    cars =
      league.applyRosters?.(
        cars,
        rosters,
        stubs,
        withCorrections(overrides, entriesIn(championship, leagueId, drivers)),
      ) ?? cars;
    displayNumbers.update(cars, stubs, overrides, memory.crews);
    return league.resolveTeamDrivers?.(cars, sources) ?? cars;
  }

  // Answers for one id without needing his car, so it also serves drivers who have handed over. It
  // goes through the same entries, rosters and corrections as `layNamesOver`.
  function driverOnAir(custId: number): DriverOnAir {
    // The other machine names the drivers.
    if (isReceiver) return {};
    // Asks with the same three values as `layNamesOver` did, so within a run the kept answer is
    // used and the entries aren't matched again for each driver.
    const entries = entriesIn(settings.getChampionship(), settings.getProfiles().leagueId, drivers);
    const entry = entries.find((one) => one.custId === custId);
    const words = withCorrections(hub.meta.sceneConfig.onAirOverrides, entry ? [entry] : []);
    const named = league.rosterIdentity?.(custId, league.rosters?.() ?? noRosters, stubs(), words) ?? {};
    // An empty roster name gives way to the name of the championship entry. With neither,
    // `driverName` is undefined and the caller keeps the name it has.
    return { ...named, driverName: named.driverName || (entry && enteredName(entry)) };
  }

  return {
    stubs,
    driverOnAir,
    displayNumbers,
    run(raw, entries) {
      // Leaves before any memory is touched: names that came from the sender would otherwise be
      // worked over a second time.
      if (isReceiver) return { cleaned: raw, state: raw };
      const cleaned = settings.get().cleanNames ? (league.cleanNames?.(raw, entries) ?? raw) : raw;
      followLeague();
      const sources = currentSources(cleaned, entries);
      driverBests = cleaned.driverBests;
      // Besides naming the cars, this call brings `drivers`, the crews and the display numbers up
      // to date, which the lines below rely on.
      const named = nameDrivers(cleaned.cars, sources);
      const cars = league.applyClassOverrides?.(named, cleaned.racePhase, memory.crews) ?? named;
      // From the inside out: the named cars go into the state first, because `nameCrews` reads the
      // names on air from them and pairs them with those in `raw`. The results are filled last,
      // from a state whose records are already named.
      return { cleaned, state: fillResults(nameCrews(withCars(cleaned, cars), raw, sources), sources) };
    },
  };
}

/**
 * Keeps the state object itself when no car was changed, so nothing downstream sees a difference
 * where there is none.
 */
function withCars(state: SimState, cars: SimState['cars']): SimState {
  return cars === state.cars ? state : { ...state, cars };
}

/** The answer to the last question stands until another one is asked. */
function keepFor<A extends readonly unknown[], T>(answer: (...about: A) => T): (...about: A) => T {
  // Only one question is remembered, compared value by value with `===`. Null at first, so the
  // first call always asks; if `answer` throws, `last` keeps what it had.
  let last: { about: A; answer: T } | null = null;
  return (...about) => {
    if (!last?.about.every((one, index) => one === about[index])) last = { about, answer: answer(...about) };
    return last.answer;
  };
}
