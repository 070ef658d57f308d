// What the hub and the local server offer to the rest of the service, and what they are given.
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import type { LiveCustomData } from '#common/document/data/types.ts';
import type { PitLane, ReplayState } from '#common/domain/enums.ts';
import type { StateMessage } from '#common/domain/live/hubMessages.ts';
import type { LeagueHistory, ObsSources, PitLaneState, StewardCue } from '#common/domain/live/payloads.ts';
import type { PenaltyRecord, RaceControlBlock, ShowcallerSnapshot } from '#common/domain/live/raceRecords.ts';
import type { ShowNotes } from '#common/domain/live/showNotes.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { TrackCorner } from '#common/domain/tracks.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import type { Log } from '../lib/log.ts';
import type { GuardMode } from '../lib/originGuard.ts';
import type { IssuedPenalty, RaceModelOptions } from '../race/contracts.ts';
import type { HubMeta, RuntimeMeta } from '../race/hubMeta.ts';
import type { RaceModel } from '../race/model/raceModel.ts';
import type { OnAirMemory } from '../race/store/onAirMemory.ts';
import type { AutoDirectorPatch, AutoDirectorState } from './desk/directorSettings.ts';

/** Who counts what is used. */
export interface HubUsage {
  /** After every page that comes or goes: how many browser sources show the program, and single overlays. */
  sources(counts: { program: number; overlays: number }): void;
  /** The hub stops, and the broadcast with it. */
  ended(): void;
  feature(name: string): void;
}

export interface HubOptions {
  server?: Server;
  port?: number;
  guardMode?: GuardMode;
  /** The installation's key: what peers beyond this machine need to change anything. */
  accessKey?: string;
  log: Log;
  usage?: HubUsage;
  /** Present only on a data-link receiver: sends a message on instead of applying it here. */
  forwardClientMessage?: (message: StateMessage) => void;
  /** Hears what viewers see by this machine alone. */
  onOwnSources?: (sources: ObsSources) => void;
  /** Until the first state, but no longer, pages on air aren't answered: what they show from before stays whole. */
  awaitRaceMs?: number;
  /** Starting values, usually from the settings. */
  meta?: Partial<HubMeta>;
  onThemeChange?: (theme: ThemeState) => void;
  onSceneConfigChange?: (config: SceneConfig) => void;
  onSeriesNamesChange?: (names: Readonly<Record<number, string>>) => void;
  onClassNamesChange?: (names: Readonly<Record<number, string>>) => void;
  onClassColorsChange?: (colors: Readonly<Record<number, string>>) => void;
  onTrackCornersChange?: (corners: Readonly<Record<number, TrackCorner[]>>) => void;
  onShowNotesChange?: (notes: ShowNotes) => void;
  /** For a restart in the middle of what the operator has put on air. */
  onAirMemory?: OnAirMemory;
  onPitLaneChange?: (state: PitLaneState | null) => void;
  /** A published graphic of the operator. */
  resolveGraphicDoc?: (id: string) => Readonly<Record<string, unknown>> | null;
  /** On a data-link receiver: one that the sending machine doesn't know. */
  resolveOwnGraphic?: (id: string) => Readonly<Record<string, unknown>> | null;
  /** Builds the publisher; the hub hands it where to send and who is listening. */
  createRaceModel: (links: Pick<RaceModelOptions, 'sink' | 'together' | 'hasReaders'>) => RaceModel;
}

/** The one end point of all pages: carries topics out and commands in, and keeps what the operator has set. */
export interface OverlayHub {
  readonly publisher: RaceModel;
  readonly meta: HubMeta;
  start(): void;
  stop(): Promise<void>;
  /** One telemetry state: results latch, pit lane, then the race model. */
  pushState(state: SimState): void;
  applyStateMessage(message: StateMessage, source?: string): void;
  /** Pages see a change at once, except where a topic's own timer is soon enough. */
  setRuntimeMeta(patch: Partial<RuntimeMeta>): void;
  /** On a data-link receiver: the operator state of the sending machine. */
  mirrorMeta(meta: Partial<HubMeta>): void;
  /** What viewers see by the machines that show this one's race: as good as on this one. */
  setLinkedSources(sources: readonly ObsSources[]): void;
  setChampionship(
    store: ChampionshipStore | null,
    all: Readonly<Record<string, ChampionshipStore>> | null,
    entriesClosed?: boolean,
    id?: string,
  ): void;
  setCustomData(data: LiveCustomData): void;
  setLeagueHistory(history: LeagueHistory): void;
  /** On a data-link receiver: that of the sending machine, which goes before its own. */
  mirrorLeagueHistory(history: LeagueHistory | null): void;
  setTheme(patch: Record<string, unknown>): void;
  setSceneConfig(patch: Record<string, unknown>, options?: { source?: string; forceGrid?: boolean }): void;
  /** The new value of the starting grid's switch. */
  toggleGrid(source?: string): boolean;
  setPitLane(state: PitLane | null, source: 'operator' | 'admin'): void;
  /** `by`: the page that uses the replay, if it was part of that. */
  replayMoved(by?: string): void;
  setTestReplayState(state: ReplayState | null): void;
  /** Blank text clears it; with `dwellMs` it goes by itself. */
  applyAnnouncement(text: string | null, dwellMs?: number): void;
  /** Hears what race control's own desks put on air, whichever window or machine it came from. */
  onOperatorWords(listener: (text: string) => void): () => void;
  /** It waits behind those that came before. False when it is empty, or when too many wait. */
  pushStewardCue(
    text: string,
    options?: {
      cls?: StewardCue['cls'];
      sender?: string;
      hold?: boolean;
      /** Whether the sender still has the right to it. */
      isAllowed?: () => boolean;
      onAired?: () => void;
    },
  ): boolean;
  fireStewardCue(id: string): void;
  /** Messages whose senders have lost the right to them wait for the operator from now on. */
  holdStewardCues(): void;
  forgetDesignStings(ids: readonly string[]): void;
  listStings(): { id: string; label: string; armed: boolean }[];
  fireSting(id: string): boolean;
  listBumpers(): { id: string; label: string }[];
  /** False while adverts are disarmed. */
  triggerBumper(id: string): boolean;
  /** The saved ad break, when none is given. */
  triggerAdBreak(ids?: readonly string[]): boolean;
  clearBumper(): void;
  getAutoDirectorState(): AutoDirectorState;
  setAutoDirectorConfig(patch: AutoDirectorPatch): void;
  recordIssuedPenalty(penalty: IssuedPenalty): PenaltyRecord | null;
  onShowcaller(listener: (payload: ShowcallerSnapshot) => void): () => void;
  onRaceControl(listener: (block: RaceControlBlock) => void): () => void;
  setLocalCamPort(port: LocalCamPort | null): void;
  /** Whether a page that puts graphics on air is connected. */
  broadcastLive(): boolean;
  /** Whether viewers see something of it. A linked machine goes on without this one. */
  showsGraphics(): boolean;
  /** What the video output's page shows counts as on air only while somebody receives it. */
  setNdiReceivers(receivers: number): void;
}

export interface LocalCamViewer {
  readonly id: number;
  send(frame: Record<string, unknown>): boolean;
}

export interface LocalCamPort {
  onViewerMessage(viewer: LocalCamViewer, message: Record<string, unknown>): void;
  onViewerClosed?(viewer: LocalCamViewer): void;
}

export interface RequestContext {
  request: IncomingMessage;
  response: ServerResponse;
  url: URL;
  /** What the path pattern named. */
  params: Record<string, string>;
  /** The request comes from this machine, or carries the installation's key. */
  mayChange: boolean;
}

/** One line of a room's route list. `path` is a URLPattern pathname, such as "/api/director/:action". */
export interface Route {
  method: 'GET' | 'HEAD' | 'POST' | 'DELETE';
  path: string;
  /** Changes something, or tells a secret: peers beyond this machine need the key. POST routes always count as such. */
  changes?: boolean;
  handle(context: RequestContext): void | Promise<void>;
}
