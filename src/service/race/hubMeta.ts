import type { SheetSource } from '#common/domain/live/championshipSources.ts';
import { type DeskState, idleDesk } from '#common/domain/live/deskState.ts';
import type {
  ActiveBumper,
  ActiveSequence,
  CautionCause,
  ChatLine,
  DriverContext,
  DriverProfile,
  GridRefused,
  ObsSources,
  PitLaneState,
  RuntimeHealth,
  SessionPayload,
  StewardCue,
} from '#common/domain/live/payloads.ts';
import { noNotes, type ShowNotes } from '#common/domain/live/showNotes.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { TrackCorner } from '#common/domain/tracks.ts';
import type { ChampionshipStore, StandingsTable } from '#common/league/points/types.ts';
import type { DisplayNumbers } from '#common/race/carNumber.ts';
import type { SeasonOnAir } from '../league/season/contracts.ts';
import { noOverrides, type TestOverrides } from './model/testOverrides.ts';
import type { PendingFinish, WaitingRace } from './store/pendingFinishStore.ts';

/** Operator state that every page sees. Each change replaces the record; nothing in it is changed in place. */
export interface HubMeta {
  readonly rosterLoaded: boolean;
  readonly liveryCacheWarm: boolean;
  readonly theme: ThemeState;
  readonly sceneConfig: SceneConfig;
  readonly announcement: string | null;
  readonly seriesNames: Readonly<Record<number, string>>;
  readonly classNames: Readonly<Record<number, string>>;
  readonly classColors: Readonly<Record<number, string>>;
  readonly trackCorners: Readonly<Record<number, TrackCorner[]>>;
  readonly activeBumper: ActiveBumper | null;
  readonly obsSources: ObsSources;
  readonly stewardCue: StewardCue | null;
  readonly championship: ChampionshipStore | null;
  readonly championshipsAll: Readonly<Record<string, ChampionshipStore>> | null;
  readonly championshipEntriesClosed: boolean;
  readonly championshipId: string;
  readonly pitLane: PitLaneState | null;
  readonly showNotes: ShowNotes;
  /** The control window that does what must be done once for the show. */
  readonly actingDesk: string | null;
  readonly desk: DeskState;
  readonly cautionCause: CautionCause | null;
  readonly gridRefused?: GridRefused;
  /** What is tried out on air: on all linked machines. */
  readonly tests: TestOverrides;
  readonly activeSequences: readonly ActiveSequence[];
  readonly driverProfiles: Readonly<Record<number, DriverProfile>> | null;
  readonly driverContext: Readonly<Record<number, DriverContext>> | null;
  readonly displayNumbers: DisplayNumbers | null;
  readonly health: RuntimeHealth | null;
  readonly telemetrySource: string | null;
  readonly leagueId: number;
  readonly split: { split: number; total: number } | null;
  readonly chatLines: readonly ChatLine[];
  readonly themeLinkedDocIds: readonly string[];
  readonly dataLink: Record<string, unknown> | null;
  readonly subsessionFinishes: readonly PendingFinish[];
  /** Those that the operator has yet to count. */
  readonly waitingRaces?: readonly WaitingRace[];
  readonly championshipCloud: SeasonOnAir | null;
  /** The table that an official endurance season gives itself; it replaces the one counted here. */
  readonly enduranceFallback?: { readonly championshipId: string; readonly standings: StandingsTable } | null;
  readonly championshipSheetSource: SheetSource | null;
  readonly yazrekActive: boolean;
  readonly yazrekMeta: Record<string, unknown> | null;
  readonly withoutAccount?: SessionPayload['withoutAccount'];
  /** Somebody cut the camera by hand: until then (wall clock, ms) the automatic director leaves it alone. */
  readonly externalOverrideUntil?: number | null;
  /** What the automatic director shows. */
  readonly autoShot?: { readonly situation: string; readonly carIdx: number } | null;
  /** The action by which a person has cut last, such as "cam-leader"; null once the automatic director has. */
  readonly operatorCut?: string | null;
}

/** Fields that the runtime writes; each is stored, handed to the race model and published. */
export type RuntimeMeta = Pick<
  HubMeta,
  | 'rosterLoaded'
  | 'liveryCacheWarm'
  | 'driverProfiles'
  | 'driverContext'
  | 'displayNumbers'
  | 'health'
  | 'telemetrySource'
  | 'leagueId'
  | 'split'
  | 'chatLines'
  | 'themeLinkedDocIds'
  | 'dataLink'
  | 'subsessionFinishes'
  | 'waitingRaces'
  | 'championshipCloud'
  | 'enduranceFallback'
  | 'championshipSheetSource'
  | 'yazrekActive'
  | 'yazrekMeta'
  | 'withoutAccount'
  | 'externalOverrideUntil'
  | 'autoShot'
  | 'operatorCut'
>;

/** What pages see before the settings are read and the operator has done anything. */
export const defaultHubMeta: HubMeta = {
  rosterLoaded: false,
  liveryCacheWarm: false,
  theme: defaultThemeState,
  sceneConfig: defaultSceneConfig,
  announcement: null,
  seriesNames: {},
  classNames: {},
  classColors: {},
  trackCorners: {},
  activeBumper: null,
  obsSources: {
    count: 0,
    program: 0,
    programSizes: [],
    overlays: [],
    overlaySizes: [],
    seen: [],
    covered: {},
  },
  stewardCue: null,
  championship: null,
  championshipsAll: null,
  championshipEntriesClosed: false,
  championshipId: '',
  pitLane: null,
  showNotes: noNotes,
  actingDesk: null,
  desk: idleDesk,
  cautionCause: null,
  tests: noOverrides,
  activeSequences: [],
  driverProfiles: null,
  driverContext: null,
  displayNumbers: null,
  health: null,
  telemetrySource: null,
  leagueId: 0,
  split: null,
  chatLines: [],
  themeLinkedDocIds: [],
  dataLink: null,
  subsessionFinishes: [],
  championshipCloud: null,
  championshipSheetSource: null,
  yazrekActive: false,
  yazrekMeta: null,
};
