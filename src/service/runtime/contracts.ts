// What the runtime is built with, and what it offers to windows, routes and the relay.
import type { Server } from 'node:http';
import type { LinkSendFailure } from '#common/domain/bridge/dataLink.ts';
import type { NumberClash, OnAirDifference } from '#common/domain/bridge/roster.ts';
import type { SessionKind } from '#common/domain/enums.ts';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import type { Damage, SaveFailure } from '#common/domain/profileFaults.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SettingsRecovery } from '#common/domain/settings.ts';
import type { ActiveCustomData } from '../document/store/createDataScopeStores.ts';
import type { HubUsage, OverlayHub, Route } from '../hub/contracts.ts';
import type { LeagueServices, RacedField } from '../league/contracts.ts';
import type { Environment } from '../lib/environment.ts';
import type { Log } from '../lib/log.ts';
import type { ShowcallerBests } from '../race/contracts.ts';
import type { HubMeta } from '../race/hubMeta.ts';
import type { RecorderCapture } from '../race/incidents/tickRecorder.ts';
import type { FinishReportStore } from '../race/store/finishReportStore.ts';
import type { LapRecorder } from '../race/store/lapRecorder.ts';
import type { OnAirMemory } from '../race/store/onAirMemory.ts';
import type { PendingFinish } from '../race/store/pendingFinishStore.ts';
import type { RaceListStore } from '../race/store/raceListStore.ts';
import type { RaceMemoryStore } from '../race/store/raceMemoryStore.ts';
import type { ShotMoment } from '../race/store/shotMoments.ts';
import type { SimShotImporter } from '../race/store/simShotImporter.ts';
import type { DataLinkReceiver, HeadshotMirror } from '../relay/contracts.ts';
import type { SettingsStore } from '../settings/store.ts';
import type { CarLimit, LinkTelemetrySource, SimDirector, Simulator, TelemetrySource } from '../sim/types.ts';
import type { Enrichment } from './enrichState.ts';
import type { Ruling } from './givenPenalties.ts';
import type { PerfStatus } from './perfSampler.ts';

export interface AppRuntimeOptions {
  env: Pick<Environment, 'bind' | 'originGuard'> &
    Partial<Pick<Environment, 'diagnosticLines' | 'showcallerFaults'>>;
  port: number;
  /** The built pages. */
  rendererDir: string;
  settings: SettingsStore;
  simulator: Simulator;
  onSceneConfigChange(config: SceneConfig): void;
  log: Log;
  /** The route lists of all rooms; called once, when everything that they may use is there. */
  routes?: (runtime: AppRuntime) => readonly (readonly Route[])[];
  reportStore?: FinishReportStore;
  lapRecorder?: LapRecorder;
  raceMemory?: RaceMemoryStore;
  raceLists?: RaceListStore;
  onAirMemory?: OnAirMemory;
  saveIncidentCapture?: (capture: RecorderCapture) => void;
  showcallerBests?: ShowcallerBests & { dispose?(): unknown };
  /** Finishes of earlier runs that no championship has taken yet. */
  subsessionFinishes?: readonly PendingFinish[];
  customData?: Pick<ActiveCustomData, 'live' | 'onLive' | 'onDraft'>;
  /** Null when all files could be read. */
  damage?: () => Damage | null;
  shots?: SimShotImporter;
  carImages?: CarImages;
  league?: LeagueServices;
  /** Feeds the telemetry on a machine that shows another machine's race. */
  linkReceiver?: LinkReceiverOptions;
  usage?: RuntimeUsage;
  /** Wall clock, milliseconds. */
  now?: () => number;
}

export interface LinkReceiverOptions {
  target: { host: string; port: number; code: string; name: string };
  receiver: DataLinkReceiver;
  source: LinkTelemetrySource;
  photos?: HeadshotMirror;
  /** What was received last time: pages look right before the link is up. */
  startMeta?: Partial<HubMeta> | null;
  saveMeta?(meta: Partial<HubMeta>): void;
  /** A message of the operator didn't reach the sending machine. */
  onSendFailed(failure: LinkSendFailure): void;
}

export interface CarImages {
  /** The cars whose pictures pages may ask for. */
  observe(cars: readonly SimCar[]): void;
  /** Answers how many pictures are in memory afterwards. */
  prewarm(cars: { paintUrl: string | null; carPath: string; carId: number }[]): Promise<number>;
  /** Answers how many files were deleted. */
  clear(): Promise<number>;
}

/** Who counts what is used. Nothing of it fails or waits. */
export interface RuntimeUsage extends HubUsage {
  trackEvent(name: string, props: Readonly<Record<string, unknown>>): void;
  noteSimAttached(): void;
  noteHealth(restarts: number, staleSeconds: number): void;
  noteDirectorArmed(armed: boolean): void;
  /** Answers how to take it back. */
  registerContext(context: () => UsageContext): () => void;
}

export interface UsageContext {
  sim: string;
  dataLink: 'none' | 'sender' | 'receiver';
  leagueLinked: boolean;
  cars: number;
  sessionKind: SessionKind;
}

/** What "/api/health" tells. */
export interface RuntimeStatus {
  telemetry: string;
  /** The simulator refuses posted keys. */
  simKeyBlocked: boolean;
  goLiveStalled: boolean;
  settingsRecovery: SettingsRecovery | null;
  saveFailure: SaveFailure | null;
  damage: Damage | null;
  maxCarsLimit: CarLimit | null;
  sessionParseFailing: boolean;
  perf: PerfStatus;
}

export type Direction = 'next' | 'prev';

export interface ShotGrab {
  hideUi?: boolean | undefined;
  moment?: ShotMoment;
}

export interface AppRuntime {
  readonly hub: OverlayHub;
  readonly telemetry: TelemetrySource;
  readonly director: SimDirector;
  readonly server: Server;
  readonly settings: SettingsStore;
  readonly reportStore: FinishReportStore | null;
  readonly lapRecorder: LapRecorder | null;
  /** The built pages, with the files that the service reads of them. */
  readonly rendererDir: string;
  status(): RuntimeStatus;

  /** Brings the simulator's replay back to the live race. */
  goLive(): void;
  /** Whoever moves the replay now wants it there. */
  stopGoingLive(): void;
  /** The car that drives ahead of ("next") or behind the focused one; null when there is none. */
  resolveOnTrackAdjacent(direction: Direction): SimCar | null;
  /** The car placed before ("next") or after the focused one. */
  resolvePositionAdjacent(direction: Direction): SimCar | null;
  /** Null without a place. */
  resolveMyCar(): SimCar | null;
  resolveSessionNum(): number;
  /** The camera group that shows a car from within; else the first. */
  resolveCockpitGroup(): number | null;
  /** Shows or hides the simulator's own display. */
  toggleSimUi(): void;
  setSimUi(hidden: boolean): void;
  /** Presses the operator's key for saving a clip. False without one, and when the simulator refuses keys. */
  saveClip(): boolean;
  grabShot(grab: ShotGrab): void;
  /** Another window has given the same penalty a moment ago. */
  isGivenByAnother(ruling: Ruling): boolean;
  /**
   * A chat line went to the simulator: what penalty it gives, with what the sender said of it. `by`: "auto" for automatic
   * race control, "guest" for somebody in the room; absent for an operator. `from`: his window. `penalty`: "none" where the
   * line punishes nobody.
   */
  onAdminChatSent(
    line: string,
    info: { reason?: string; penalty?: string; car?: string; ci?: string; by?: string; from?: string },
  ): void;
  /** The newest lines in the simulator's chat, and what has become of them. */
  hearChat(lines: readonly ChatLine[]): void;
  /** Hears what operators write to all drivers, whichever window or machine it came from. */
  onWordsToDrivers(listener: (text: string) => void): () => void;
  /** Present on a machine that shows another machine's race: the action belongs there. Tells whether it got there. */
  forwardDirector?: (
    action: string,
    params: Readonly<Record<string, string>>,
    intent?: string,
  ) => Promise<boolean>;

  /** The field of the last state; null before the first. */
  lastField(): RacedField | null;
  /** As the simulator calls a driver who is in the session, whatever lists and leagues say. */
  simNameOf(custId: number): string | undefined;
  /** The race that ended last as it was classified in the end, also when the event has moved on; before any the field. */
  lastFinish(): RacedField | null;
  /** Asks again which of an event's races this is. */
  forgetSplit(): void;
  /** Themes, published graphics or bundles changed. */
  refreshDesigns(): void;
  /** The championships or the choice among them changed. */
  refreshChampionship(): void;
  setLeagueId(leagueId: number): void;
  driverOnAir: Enrichment['driverOnAir'];
  onAirDifferences(): { rows: OnAirDifference[]; clashes: NumberClash[] };
  onAirChangeNotice(): { leagueId: string; rows: OnAirDifference[] } | null;
  dismissOnAirChangeNotice(leagueId: string): void;
  /** Answers how many files were deleted. */
  refreshCarImages(): Promise<number>;
  stop(): Promise<void>;
}
