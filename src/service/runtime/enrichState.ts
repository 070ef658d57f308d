// Turns what the simulator says of the drivers into what is shown of them on air.
import type { SimState } from '#common/domain/live/simState.ts';
import type { OverlayHub } from '../hub/contracts.ts';
import type { DriverProfiles, LeagueServices, LeagueStubs, Rosters } from '../league/contracts.ts';
import type { SettingsStore } from '../settings/store.ts';
import { type DisplayNumberWatch, watchDisplayNumbers } from './displayNumbers.ts';
import { createResultDrivers } from './resultDrivers.ts';
import { watchField } from './watchField.ts';

export interface EnrichOptions {
  settings: Pick<SettingsStore, 'get' | 'getProfiles'>;
  hub: Pick<OverlayHub, 'meta' | 'setRuntimeMeta'>;
  league: LeagueServices;
  /** The drivers of the simulated race have made-up profiles. */
  mockProfiles: ((custIds: readonly number[]) => DriverProfiles) | null;
  /** The sending machine has done all that this one could do. */
  isReceiver: boolean;
}

export interface Enrichment {
  /** `cleaned`: only the names are changed. */
  run(raw: SimState): { cleaned: SimState; state: SimState };
  /** What the league notes about its drivers, while profiles are shown. */
  stubs(): LeagueStubs;
  readonly displayNumbers: DisplayNumberWatch;
}

const noProfiles: DriverProfiles = {};
const noStubs: LeagueStubs = new Map();
const noRosters: Rosters = { csv: new Map(), yazrek: new Map() };

export function createEnrichment(options: EnrichOptions): Enrichment {
  const { settings, hub, league, mockProfiles, isReceiver } = options;
  const displayNumbers = watchDisplayNumbers(league, (numbers) =>
    hub.setRuntimeMeta({ displayNumbers: numbers }),
  );
  const fillResults = createResultDrivers(league.countryResolver);
  let lastLeagueId = settings.getProfiles().leagueId;
  const hasNewDrivers = watchField('custId');
  /** Whether the made-up profiles were shown last; null when they must be made anew. */
  let wereShown: boolean | null = null;
  let madeUp = noProfiles;

  function stubs(): LeagueStubs {
    const { driverProfiles } = league;
    const isShown = settings.getProfiles().applyToBroadcast && !mockProfiles && driverProfiles?.enabled;
    return isShown ? driverProfiles.leagueContext() : noStubs;
  }

  function followLeague() {
    const { leagueId } = settings.getProfiles();
    if (leagueId === lastLeagueId) return;
    lastLeagueId = leagueId;
    league.driverProfiles?.reset();
    hub.setRuntimeMeta({ driverProfiles: {} });
    wereShown = null;
  }

  function profilesOf({ cars }: SimState): DriverProfiles {
    const { applyToBroadcast } = settings.getProfiles();
    if (!mockProfiles) {
      return applyToBroadcast && league.driverProfiles?.enabled
        ? league.driverProfiles.snapshot()
        : noProfiles;
    }
    if (hasNewDrivers(cars) || applyToBroadcast !== wereShown) {
      wereShown = applyToBroadcast;
      const profiles = mockProfiles(applyToBroadcast ? cars.map((car) => car.custId) : []);
      madeUp = league.addDemoPhotos?.(profiles) ?? profiles;
      hub.setRuntimeMeta({ driverProfiles: madeUp });
    }
    return madeUp;
  }

  function layOver(cleaned: SimState): SimState {
    const profiles = profilesOf(cleaned);
    const context = stubs();
    const rosters = league.rosters?.() ?? noRosters;
    const overrides = hub.meta.sceneConfig.onAirOverrides;

    let { cars } = cleaned;
    if (settings.getProfiles().applyToBroadcast)
      cars = league.applyProfiles?.(cars, profiles, context) ?? cars;
    cars = league.applyChampionshipEntries?.(cars, context) ?? cars;
    cars = league.applyRosters?.(cars, rosters, context, overrides) ?? cars;
    displayNumbers.update(cars, context, overrides);
    cars = league.resolveTeamDrivers?.(cars, cleaned) ?? cars;
    cars = league.applyClassOverrides?.(cars, cleaned.racePhase) ?? cars;
    return fillResults(withCars(cleaned, cars), { profiles, stubs: context, rosters, overrides });
  }

  return {
    stubs,
    displayNumbers,
    run(raw) {
      const cleaned = settings.get().cleanNames ? (league.cleanNames?.(raw) ?? raw) : raw;
      if (isReceiver) {
        const cars = league.resolveTeamDrivers?.(cleaned.cars, cleaned) ?? cleaned.cars;
        return { cleaned, state: withCars(cleaned, cars) };
      }
      followLeague();
      return { cleaned, state: layOver(cleaned) };
    },
  };
}

function withCars(state: SimState, cars: SimState['cars']): SimState {
  return cars === state.cars ? state : { ...state, cars };
}
