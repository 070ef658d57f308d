// Everything that the service publishes to pages: one envelope form, one payload a topic.
import type { CalculatedSnapshot, LiveCustomData } from '../../document/data/types.ts';
import type { StandingsTable } from '../../league/points/types.ts';
import type { Changes } from '../../lib/changes.ts';
import type { IncidentLog, SessionEvents } from '../../race/incidents/raceLists.ts';
import type { LinkedMachine } from '../bridge/dataLink.ts';
import type {
  CountdownBinding,
  PaceMode,
  PitLane,
  RacePhase,
  SessionKind,
  SimFlag,
  StartLight,
} from '../enums.ts';
import type { RegionSkip } from '../regionArbiter.ts';
import type { RegionClaim, RegionId } from '../regions.ts';
import type { LayoutSnapshot } from '../scene/layoutSnapshot.ts';
import type { SceneConfig } from '../scene/sceneConfig.ts';
import type { SimCapabilities, SimId } from '../simulators.ts';
import type { ThemeState } from '../themes/state.ts';
import type { TrackCorner } from '../tracks.ts';
import type { CloudSource, LiveRace, SheetSource } from './championshipSources.ts';
import type { DeskState } from './deskState.ts';
import type {
  OvertakeBlock,
  PitCycleView,
  PitLogEntry,
  PositionHistory,
  RaceControlBlock,
  RaceStats,
  RoundResult,
  SessionResult,
  ShowcallerSnapshot,
  StageResult,
} from './raceRecords.ts';
import type { ShowNotes } from './showNotes.ts';
import type {
  DriverBest,
  DriverChange,
  FocusedCarTelemetry,
  GridCheck,
  GridReady,
  ReplayRecord,
  SimCar,
  StintRecord,
} from './simState.ts';

/** The version of the envelopes and payloads that this build speaks. */
export const CONTRACT_VERSION = 588;
/** The oldest version whose readers and writers still understand this one. */
export const MIN_COMPAT = 152;

/** In the order of the publication counters. */
export const topics = [
  'director',
  'liveData',
  'standings',
  'session',
  'championship',
  'results',
  'customData',
  'calculatedData',
  'showcaller',
  'regions',
  'history',
  'leagueHistory',
  'positionHistory',
  'graphics',
  'tableDrafts',
  'incidents',
  'events',
  'showNotes',
  'desk',
] as const;
export type Topic = (typeof topics)[number];

/** What pages need of a new session at the same moment. */
export const sessionTopics: readonly Topic[] = ['director', 'session', 'standings', 'liveData', 'results'];

export function isTopic(name: unknown): name is Topic {
  return (topics as readonly unknown[]).includes(name);
}

export interface TopicEnvelope<T extends Topic = Topic> {
  topic: T;
  contractVersion: number;
  minCompat: number;
  /** Session clock of the state that it was built from, seconds. */
  sessionTime: number;
  /** The service's clock when it was built, ms; absent from an older service. */
  serviceTime?: number;
  /** Counts broadcasts; a snapshot for one reader repeats the present number. */
  seq: number;
  payload: TopicPayloads[T];
}

/** The same, but with what has changed since the frame before. */
export interface TopicChanges extends Omit<TopicEnvelope, 'payload'> {
  changes: Changes;
}

export interface TopicPayloads {
  director: DirectorPayload;
  liveData: LiveDataPayload;
  standings: StandingsPayload;
  session: SessionPayload;
  championship: ChampionshipPayload;
  results: ResultsPayload;
  customData: LiveCustomData;
  calculatedData: CalculatedSnapshot;
  showcaller: ShowcallerSnapshot;
  regions: RegionsPayload;
  history: HistoryPayload;
  leagueHistory: LeagueHistory;
  positionHistory: PositionHistoryPayload;
  graphics: GraphicsPayload;
  tableDrafts: TableDraftsPayload;
  incidents: IncidentLog;
  events: SessionEvents;
  showNotes: ShowNotes;
  desk: DeskState;
}

export interface RuntimeHealth {
  status: string;
  lastTickAgeMs: number | null;
  restarts: number;
  /** The simulator runs, but refuses the connection. */
  refused?: boolean;
  /** Where the race of another machine is shown. */
  link?: LinkedMachine;
}

export interface SourceSize {
  width: number;
  height: number;
}

export interface ObsSources {
  /** Of all kinds: one overlay may have several. Linked machines of older versions don't tell. */
  count?: number;
  program: number;
  programSizes: SourceSize[];
  /** Overlay keys with a browser source of their own. */
  overlays: string[];
  overlaySizes?: (SourceSize & { overlay: string })[];
  /** Keys of the overlays that viewers see now, on whichever page that is on air. */
  seen?: string[];
  /** Of those that have something to show and that viewers see on no page: the overlay that lies over each. */
  covered?: Readonly<Record<string, string>>;
  /** Who receives the program over NDI; absent when nobody does. */
  ndiReceivers?: number;
}

export interface StewardCue {
  id: string;
  text: string;
  countdownMs: number;
  /** When it goes on air by itself, by the service's clock in ms: windows may open meanwhile. */
  goesAt?: number;
  sender: string;
  cls: 'official' | 'urgent' | 'info';
  action: 'hold' | 'autofire';
  /** How many wait behind it. */
  behind: number;
}

export interface ActiveBumper {
  ids: string[];
  nonce: number;
}

export interface GridRefused {
  nonce: number;
  reason: string;
  placed: number;
  field: number;
}

export interface ActiveSequence {
  id: string;
  frame: LayoutSnapshot;
  /** When it goes on or ends by itself, by the service's clock in ms; absent: when the operator says so. */
  endsAt?: number;
}

export interface DriverSocials {
  twitch?: string;
  youtube?: string;
  x?: string;
  instagram?: string;
  tiktok?: string;
  discord?: string;
}

export interface DriverProfile {
  displayName?: string;
  shortName?: string;
  nationality?: string;
  carNumber?: string;
  team?: string;
  sponsor?: string;
  hometown?: string;
  bio?: string;
  pronunciation?: string;
  favCar?: string;
  favTrack?: string;
  highlights?: string;
  socials?: DriverSocials;
  claimed?: boolean;
  verification?: 'self_claimed' | 'sim_verified' | 'admin_verified';
  photoHash?: string;
}

export interface RecentFormEntry {
  finish: number;
  start: number;
  incidents: number;
  irDelta: number;
  series: string;
  track: string;
}

export interface CareerEntry {
  category: string;
  starts: number;
  wins: number;
  poles: number;
  avgFinish: number;
  [statistic: string]: unknown;
}

export interface DriverContext {
  recentForm?: RecentFormEntry[];
  career?: CareerEntry[];
}

/** A line for the simulator's chat: "confirmed" once the simulator shows what it should do. */
export interface ChatLine {
  id: number;
  line: string;
  status: 'queued' | 'sent' | 'confirmed' | 'unconfirmed' | 'failed';
}

export interface PitLaneState {
  state: PitLane;
  /** "admin": closed by race control, for as long as the race is stopped. */
  source: 'operator' | 'admin';
}

export interface SessionPayload {
  sessionTime: number;
  subSessionId: number;
  sessionNum: number;
  sessionKind: SessionKind;
  /** Present only when above 0. */
  eventEpoch?: number;
  warmup?: true;
  roundLabel: string | null;
  roundResults: RoundResult[] | null;
  trackName: string;
  trackId: number;
  trackType: string;
  trackCategory: string;
  trackCity: string;
  trackCountry: string;
  sectorStartPct?: number[];
  trackLengthM: number | null;
  trackNumTurns: number | null;
  seriesId: number;
  weekendLeagueId: number;
  displayNumbers?: Record<number, string>;
  displayNumbersBySim?: Record<string, string>;
  seriesName: string | null;
  cornerOverrides: TrackCorner[] | null;
  trackTempC: number | null;
  airTempC: number | null;
  trackWetness: number;
  skies: number | null;
  precipitation: number | null;
  fogLevel: number | null;
  weatherDeclaredWet: boolean;
  solarAltitudeRad: number | null;
  windSpeedKph?: number;
  windDirDeg?: number;
  relativeHumidity?: number;
  isTimedSession: boolean;
  standingStart: boolean;
  gridCheck?: GridCheck;
  gridReady?: GridReady;
  sessionLapsTotal: number | null;
  sessionLapsRemaining: number | null;
  /** Only while a replay shows the cars on older laps: the leader's lap in the race itself; null where nobody knows. */
  liveLap?: number | null;
  sessionLapsScheduled: number | null;
  raceDistanceCompleted: number | null;
  sessionTimeRemainingSec: number | null;
  /** The most that was left of this session so far. */
  longestTimeLeftSec?: number;
  /** The white flag is out, also while a local yellow one covers it. */
  isWhiteOut?: true;
  countdownBinding: CountdownBinding | null;
  racePhase: RacePhase;
  paceMode: PaceMode | null;
  paceCarIdx: number | null;
  oneToGreen: boolean;
  driverChanges: DriverChange[];
  driverBests: DriverBest[];
  stageResults: StageResult[] | null;
  stageBoundariesFrozen: number[] | null;
  raceStats: RaceStats | null;
  pitCycle: PitCycleView | null;
  pitLog: PitLogEntry[] | null;
  resultsOfficial: boolean;
  projectedFreePassCarIdx: number | null;
  pitLane?: PitLaneState;
  yazrekActive: boolean;
  /** Why there is nothing from the simulator's website: no account service, or nobody is signed in. */
  withoutAccount?: 'unavailable' | 'signedOut';
  raceControl: RaceControlBlock | null;
  overtakes?: OvertakeBlock;
  health: RuntimeHealth | null;
  /** Label of the telemetry source; "mock" is the simulated race. */
  source: string | null;
  sim?: SimId;
  capabilities?: SimCapabilities;
  driverContext: Record<number, DriverContext> | null;
  driverProfiles: Record<number, DriverProfile> | null;
  leagueId: number;
  /** Place of this split among all splits of the event. */
  split: { split: number; total: number } | null;
  obsSources: ObsSources;
  rosterLoaded: boolean;
  liveryCacheWarm: boolean;
  /** Left out for a reader that has it already. */
  theme?: ThemeState;
  sceneConfig?: SceneConfig;
  themeLinkedDocIds: string[];
  announcement: string | null;
  stewardCue: StewardCue | null;
  chatLines: ChatLine[];
  raceAdmin: string;
  activeBumper: ActiveBumper | null;
  gridRefused?: GridRefused;
  flagOverride?: SimFlag;
  activeSequences?: ActiveSequence[];
  /** The control window that does what must be done once for the show. */
  actingDesk?: string;
  dataLink?: Record<string, unknown>;
}

export type StandingsCar = SimCar;

export interface StandingsPayload {
  /** By position ascending. */
  cars: StandingsCar[];
}

export type LiveCar = Pick<
  SimCar,
  | 'carIdx'
  | 'position'
  | 'classPosition'
  | 'gapToLeaderSec'
  | 'intervalSec'
  | 'lastLapTimeSec'
  | 'bestLapTimeSec'
  | 'sectorTimes'
>;

export interface CautionCause {
  carIdx?: number;
  carNumber?: string;
  driverName?: string;
  [detail: string]: unknown;
}

export interface LiveDataPayload {
  flag: SimFlag;
  startLight: StartLight;
  /** The cars around the followed one. */
  cars: LiveCar[];
  fastestLap: { carIdx: number; timeSec: number } | null;
  /** `sectorNum` counts from 0. */
  fastestSector: { carIdx: number; sectorNum: number; timeSec: number } | null;
  radioTransmitCarIdx: number | null;
  cautionCount: number;
  cautionCausedBy: CautionCause | null;
}

export interface DirectorPayload {
  focusedCarIdx: number | null;
  camGroupNumber: number | null;
  replay: ReplayRecord;
  focusedCar: FocusedCarTelemetry | null;
  externalOverrideUntil: number | null;
  autoShot?: { situation: string; carIdx: number };
  /** The action by which a person has cut to what the picture shows. */
  operatorCut?: string;
  camCameraState: number | null;
}

export interface ResultsPayload {
  sessionResults: SessionResult[];
}

export interface ChampionshipPayload {
  standings: (StandingsTable & { external?: true }) | null;
  championshipId: string;
  /** Another one when stored results have changed, also where that moves no points. */
  resultsVersion?: number;
  endurance?: { championshipId: string; standings: StandingsTable };
  yazrek?: Record<string, unknown>;
  sheetSource?: SheetSource;
  cloudSource?: CloudSource;
  unmatchedLive?: { count: number; cars: { custId: number; driverName: string; carNumber: string }[] };
  liveRace?: LiveRace;
  /** Fields of a league's live event and its entries. */
  [field: string]: unknown;
}

export interface HistoryLap {
  lap: number;
  timeSec: number;
  sectors: (number | null)[];
}

export interface HistoryIncident {
  id: number;
  kind: string;
  lap: number | null;
  sessionTime: number;
  carNumber: string;
  /** The number as the simulator shows it, when a league number replaced it. */
  simCarNumber?: string;
  driverName: string;
  otherCarNumber?: string;
  causedCaution?: true;
}

export interface HistoryPayload {
  sessionKey: string;
  laps: { carIdx: number; custId: number; laps: HistoryLap[] }[];
  stints: StintRecord[];
  incidents: HistoryIncident[];
}

export interface PositionHistoryPayload {
  sessionKey: string;
  history: PositionHistory | null;
}

/** What lists and the program need of an operator's graphic; whoever draws it fetches the document. */
export interface PublishedGraphic {
  readonly id: string;
  readonly name: string;
  readonly box: { readonly w: number; readonly h: number };
  /** The place on the screen that it claims. */
  readonly region?: RegionClaim;
  /** Made to play at a moment of the show, not to be switched on. */
  readonly isSting?: true;
  /** Another one with every change of the document. */
  readonly revision: string;
}

export interface GraphicsPayload {
  graphics: readonly PublishedGraphic[];
}

/** Tells editors that somebody has changed the operator's tables, on air or not. */
export interface TableDraftsPayload {
  /** By league: the revision that was stored last. */
  revisions: Readonly<Record<string, number>>;
}

export interface RegionsPayload {
  /** Overlay keys: who holds the region and who waits. Free regions are absent. */
  regions: Partial<Record<RegionId, { onAir: string | null; queue: string[] }>>;
  skips: RegionSkip[];
}

export interface LeagueHistoryRace {
  id: string;
  seasonId: string;
  trackName: string;
  trackId: number;
  round: number | null;
  startsAt: string | null;
  name: string;
}

export interface LeagueHistoryResult {
  /** Index into `races`. */
  race: number;
  custId: number;
  finish: number;
  classPos: number;
  start: number;
  lapsLed: number;
  bestLapMs: number | null;
  fastestLap: boolean;
  status: string;
  carClass: string;
  carNumber: string;
  team: string;
}

export interface LeagueHistory {
  status: 'off' | 'loading' | 'ready' | 'empty' | 'error';
  leagueId: string;
  leagueName: string;
  fetchedAt: string | null;
  checkedAt: string | null;
  seasons: { id: string; name: string }[];
  races: LeagueHistoryRace[];
  drivers: { custId: number; name: string }[];
  results: LeagueHistoryResult[];
}

export function emptyLeagueHistory(): LeagueHistory {
  return {
    status: 'empty',
    leagueId: '',
    leagueName: '',
    fetchedAt: null,
    checkedAt: null,
    seasons: [],
    races: [],
    drivers: [],
    results: [],
  };
}
