// What the race runtime asks of championships and leagues. An absent member skips its step.

import type { NumberClash, OnAirDifference } from '#common/domain/bridge/roster.ts';
import type { RacePhase } from '#common/domain/enums.ts';
import type { LiveRace } from '#common/domain/live/championshipSources.ts';
import type { DriverProfile } from '#common/domain/live/payloads.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { DriverBest, SimCar, SimState } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ChampionshipRound, ChampionshipStore } from '#common/league/points/types.ts';
import type { RosterRow } from '#common/league/roster/parseRosterCsv.ts';
import type { DisplayNumbers } from '#common/race/carNumber.ts';
import type { HubMeta } from '../race/hubMeta.ts';
import type { PendingFinish } from '../race/store/pendingFinishStore.ts';
import type { DataLinkSender } from '../relay/contracts.ts';
import type { AppRuntime } from '../runtime/contracts.ts';
import type { EntryList } from '../runtime/entryList.ts';
import type { LiveEvent, LiveRoundEvent, SeasonOnAir, SeasonRules } from './season/contracts.ts';

type Overrides = SceneConfig['onAirOverrides'];
/** Which session it is, and whether drivers share cars there. */
export type TeamSession = Pick<SimState, 'subSessionId' | 'sessionNum' | 'teamRacing' | 'maxDriversPerCar'>;
/** By driver the others who have driven his car in this event, the last one first. */
export type Crews = ReadonlyMap<number, readonly number[]>;
export type LeagueStubs = ReadonlyMap<number, LeagueStub>;
export type DriverProfiles = Readonly<Record<number, DriverProfile>>;

/** What a league's administrator noted about a driver. */
export interface LeagueStub {
  stubDisplayName?: string;
  stubTeam?: string;
  stubCarNumber?: string;
  stubCountry?: string;
  stubHometown?: string;
  photoApproved?: boolean;
  changedSinceReview?: boolean;
  notes?: string;
}

/** Replaced when they change, never changed in place. */
export interface Rosters {
  readonly csv: ReadonlyMap<number, RosterRow>;
  readonly yazrek: ReadonlyMap<number, RosterRow>;
}

/** Numbers that differ from the simulator's. */
export interface NumberSources extends DisplayNumbers {
  readonly clashes: readonly NumberClash[];
}

/** What drivers say of themselves, and leagues of them. */
export interface DriverProfileService {
  readonly enabled: boolean;
  snapshot(): DriverProfiles;
  leagueContext(): LeagueStubs;
  noteField(cars: readonly Pick<SimCar, 'custId'>[]): void;
  /** Another event: what is known may be out of date. */
  revalidate(): void;
  /** Another league. */
  reset(): void;
}

/** The field at one moment, as championships take it. */
export interface RacedField {
  cars: readonly SimCar[];
  subSessionId: number;
  sessionNum: number;
  /** The round, else the track, else "Race". */
  label: string;
  /** Whoever has driven laps in this session, and in which car. */
  drivers?: readonly DriverBest[];
}

/** What viewers read of a driver, as far as somebody here says it. */
export type DriverOnAir = { readonly [K in 'driverName' | 'team' | 'country']?: SimCar[K] | undefined };

/** Another league may have come on air since a race was run. */
export interface RaceOwners {
  /** The race was over before this league came on air. */
  isOfOtherLeague?(race: Pick<SimState, 'subSessionId' | 'sessionNum' | 'racePhase'>): boolean;
  /** Those of the races that were run for this league. */
  finishesOnAir?(finishes: readonly PendingFinish[]): readonly PendingFinish[];
}

export interface LeagueServices extends RaceOwners {
  /** Called once, when the hub is there; the telemetry has not started. */
  start?(runtime: AppRuntime): void;
  stop?(): void | Promise<void>;
  /** The race as other machines get it. */
  linkSender?: DataLinkSender;
  /** Every 5 s, and at the start: pulls what is due from seasons and sheets. */
  sync?(): void;
  /** The same for a league's past; also after each change of the configuration. */
  refreshHistory?(): void;
  /** The simulator's league is another one. */
  refreshLeagueRoster?(leagueId: number): void;

  /** The current round, heat or main is not scored in its season. */
  isRoundUnscored?(
    cloud: SeasonOnAir | null,
    at: { subSessionId: number; roundLabel: string | null; now: number },
  ): boolean;
  /** The live race record of the season's event. */
  liveRaceRecord?(
    cloud: SeasonOnAir | null,
    at: { subSessionId: number; roundLabel: string | null; now: number },
  ): LiveRace | null;
  reconcileWithLiveEvents?(
    round: ChampionshipRound | null,
    cloud: SeasonOnAir | null,
    subSessionId: number,
    now: number,
  ): ChampionshipRound | null;
  /** The season's event that is being raced. */
  matchSeasonEvent?(events: readonly LiveEvent[], subSessionId: number, now: number): { id: string } | null;
  /** The event with its earlier sessions confirmed from what was captured of them. */
  confirmEarlierSessions?(
    event: LiveRoundEvent,
    store: ChampionshipStore,
    finishes: readonly PendingFinish[],
    at: { subSessionId: number; sessionNum: number },
  ): LiveRoundEvent;
  /** One round made from all sessions of the event; `round` holds the session being raced. */
  scoreMultiSessionRound?(
    event: LiveRoundEvent,
    round: ChampionshipRound,
    rules: SeasonRules,
    split: unknown,
    roundLabel: string | null,
  ): ChampionshipRound;
  liveRoundPlan?(input: {
    store: ChampionshipStore;
    finishes: readonly PendingFinish[];
    subSessionId: number;
    sessionNum: number;
    roundLabel?: string | null;
    cloud: SeasonOnAir | null;
    now: number;
  }): { rounds: ChampionshipRound[]; liveOpen: boolean; livePoleGiven: boolean };
  capturedRounds?(input: {
    store: ChampionshipStore;
    finishes: readonly PendingFinish[];
    subSessionId: number;
    cloud: SeasonOnAir | null;
    now: number;
  }): ChampionshipRound[];
  /** Live-event and entry fields of the championship payload. */
  championshipFields?(
    cloud: SeasonOnAir | null,
    state: SimState,
    store: ChampionshipStore | null,
  ): Record<string, unknown>;

  // What the runtime asks at every state, in this order. Layers answer the same list when they change nothing.

  /** Reads how many places of a heat event's grids are turned round. */
  observeGridInvert?(subSessionId: number, hasRoundLabel: boolean): void;
  /** Drivers' names in cars and result rows without what the simulator added. */
  cleanNames?(state: SimState, entries: EntryList): SimState;
  driverProfiles?: DriverProfileService;
  /** Gives the profiles pictures that are made up too. */
  addDemoPhotos?(profiles: DriverProfiles): DriverProfiles;
  rosters?(): Rosters;

  // Who is who: asked when the entries or what these are given changed, and kept for all states until then.

  applyProfiles?(cars: SimCar[], profiles: DriverProfiles, stubs: LeagueStubs): SimCar[];
  applyChampionshipEntries?(
    cars: SimCar[],
    stubs: LeagueStubs,
    championship: ChampionshipStore | null,
    leagueId: string | null,
  ): SimCar[];
  /** Rosters, then the league's stubs, then the operator's overrides. */
  applyRosters?(cars: SimCar[], rosters: Rosters, stubs: LeagueStubs, overrides: Overrides): SimCar[];
  /** The same for one driver, who need not be in the race any more. */
  rosterIdentity?(custId: number, rosters: Rosters, stubs: LeagueStubs, overrides: Overrides): DriverOnAir;
  /** The same as things stand; empty on a machine that another one tells of the race. */
  driverOnAir?(custId: number): DriverOnAir;
  carNumberSources?(
    stubs: LeagueStubs,
    overrides: Overrides,
    cars: readonly SimCar[],
    crews: Crews,
  ): NumberSources;
  resolveTeamDrivers?(cars: SimCar[], session: TeamSession): SimCar[];

  // At every state again.

  applyClassOverrides?(cars: SimCar[], racePhase: RacePhase, crews: Crews): SimCar[];
  /** For result tables, in which the classes don't change while the rosters stay. */
  applyResultClasses?(rows: ResultRow[], crews: Crews): ResultRow[];
  /** The country of a driver in a result row. */
  countryResolver?(sources: {
    cars: readonly SimCar[];
    overrides: Overrides;
    stubs: LeagueStubs;
    rosters: Rosters;
    profiles: DriverProfiles;
  }): (custId: number) => string | undefined;
  noteOfflineSession?(session: {
    trackId: number;
    sessionNum: number;
    cars: readonly SimCar[];
    now: number;
  }): void;
  /** The winner is home: the race is one of the championship that is on air now. */
  noteFlag?(field: RacedField): void;
  /** The race is over: the field is classified. `isMetAgain`: it was over already when this run began. */
  captureFinish?(field: RacedField, at: { isMetAgain: boolean }): void;
  /** Its places have changed since. */
  followFinish?(field: RacedField): void;
  /** They stand now. */
  settleFinish?(): void;
  /** The outside scoring service. */
  scoring?: {
    isActive(): boolean;
    /** Takes the place of the operator's own while there is one. */
    championship(): ChampionshipStore | null;
    meta(): HubMeta['yazrekMeta'];
    /** Development only: the drivers that the simulated race shall show, the best 24 by their declared place. */
    mockIdentities?(): { custId: number; displayName: string }[];
  };
  /** Publishes how sheet and season stand. */
  refreshSources?(): void;
  driverContext?: { noteField(cars: readonly SimCar[], focusedCustId: number): void };
  /** Null when it isn't known. */
  getSplitInfo?(subSessionId: number): Promise<HubMeta['split']>;

  /** Where the identities on air changed since another source gave them. */
  identityChanges?(
    rosters: Rosters,
    stubs: LeagueStubs,
    numbers: { sim: ReadonlyMap<number, string>; held: ReadonlySet<number> },
  ): OnAirDifference[];
}
