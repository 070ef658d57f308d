// What the race runtime asks of the link between the simulator's machine and the one that broadcasts.
import type { LiveCustomData } from '#common/document/data/types.ts';
import type { Subscribe } from '#common/domain/bridge/bridgeTypes.ts';
import type {
  DataLinkReceiverStatus,
  DataLinkSenderStatus,
  LinkRole,
} from '#common/domain/bridge/dataLink.ts';
import type { StateMessage } from '#common/domain/live/hubMessages.ts';
import type {
  DriverProfile,
  LeagueHistory,
  ObsSources,
  RuntimeHealth,
} from '#common/domain/live/payloads.ts';
import type { RaceControlBlock, ShowcallerSnapshot } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { RaceLists } from '#common/race/incidents/raceLists.ts';
import type { HubMeta } from '../race/hubMeta.ts';
import type { RememberedRace } from '../race/model/raceMemory.ts';
import type { SourceStatus } from '../sim/types.ts';

/** Runs on the simulator's machine, from when the operator starts it. */
export interface DataLinkSender {
  readonly active: boolean;
  status(): DataLinkSenderStatus;
  pushState(state: SimState): void;
  pushMeta(meta: HubMeta): void;
  pushSplit(split: HubMeta['split']): void;
  pushHealth(health: RuntimeHealth): void;
  pushShowcaller(payload: ShowcallerSnapshot): void;
  pushRaceControl(block: RaceControlBlock): void;
  pushRaceLists(lists: RaceLists): void;
  pushStatus(status: SourceStatus): void;
  stop(): Promise<void>;
}

export interface LinkHello {
  name: string;
  appVersion: string;
  contractVersion: number;
  protocol: number;
  /** The sender's clock, ms; absent from an older one. */
  time?: number;
  senderId?: string;
  role?: LinkRole;
}

/** What the operator's own graphics are drawn from: by id, what tells one revision from another. */
export type SharedDesigns = Readonly<
  Record<'fonts' | 'clips' | 'graphics', Readonly<Record<string, string>>>
>;

/** What arrives from the simulator's machine. */
export interface LinkEvents {
  hello: LinkHello;
  /** With each connection: what was counted before. */
  race: { race: RememberedRace };
  state: { state: SimState };
  status: { status: SourceStatus };
  /** What has changed of it. */
  meta: { meta: Partial<HubMeta> };
  /** The tables from which its graphics are filled. */
  customData: { data: LiveCustomData };
  designs: { designs: SharedDesigns };
  /** Null without one. */
  leagueHistory: { history: LeagueHistory | null };
  split: { split: HubMeta['split'] };
  health: { health: RuntimeHealth };
  showcaller: { payload: ShowcallerSnapshot };
  raceControl: { block: RaceControlBlock };
  raceLists: { lists: RaceLists };
}

/** What goes back to it. */
export type LinkUpMessage =
  | { t: 'director'; action: string; params: Readonly<Record<string, string>>; intent?: string }
  | { t: 'client'; msg: StateMessage }
  | { t: 'refreshCarImages' };

export interface DataLinkReceiver {
  connect(host: string, port: number, code: string): void;
  on<E extends keyof LinkEvents>(event: E, listener: (message: LinkEvents[E]) => void): void;
  /** Whether the sender has got it. One that was given up doesn't happen later either. */
  sendUp(message: LinkUpMessage): Promise<boolean>;
  /** What viewers see on this machine: said again with each connection. */
  tellSources(sources: ObsSources): void;
  /** While the sender is away: holds on this machine until it tells its own again. */
  standIn(meta: Partial<HubMeta>): void;
  status(): DataLinkReceiverStatus;
  close(): void;
}

/** Keeps copies of the driver photos that the sending machine shows. */
export interface HeadshotMirror {
  sync(profiles: Readonly<Record<number, DriverProfile>> | null): void;
  /** The photo is here. */
  has(custId: number, photoHash: string): boolean;
  /** One more photo is here. */
  onFetched: Subscribe<void>;
}
