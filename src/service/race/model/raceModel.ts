// The one owner of the live race: takes every snapshot, derives what pages need and publishes it by topic.
import type { LiveCustomData } from '../../../common/document/data/types.ts';
import type { CarFlag, PenaltyType, ReplayState, SimFlag } from '../../../common/domain/enums.ts';
import type {
  LeagueHistory,
  PositionHistoryPayload,
  RegionsPayload,
  Topic,
  TopicEnvelope,
  TopicPayloads,
} from '../../../common/domain/live/payloads.ts';
import type {
  PenaltyRecord,
  RaceControlBlock,
  ShowcallerSnapshot,
} from '../../../common/domain/live/raceRecords.ts';
import type { SimState } from '../../../common/domain/live/simState.ts';
import type { SceneConfig } from '../../../common/domain/scene/sceneConfig.ts';
import type { HubMeta, IssuedPenalty } from '../../hub/contracts.ts';
import type { RaceModelOptions, ShowcallerBests } from '../contracts.ts';
import type { IncidentRecord } from './historyFrame.ts';

export type UpdateMode = SceneConfig['updateMode'];

export declare class RaceModel {
  constructor(options: RaceModelOptions);

  setState(state: SimState): void;
  setMeta(meta: HubMeta): void;
  /** The latest state with all that was derived from it; null before the first one. */
  latestState(): SimState | null;

  /** The topic as it is now; null while there is nothing to show. `unicast`: for one reader, the counter stays. */
  snapshot<T extends Topic>(topic: T, options?: { unicast?: boolean }): TopicEnvelope<T> | null;
  lastPayload<T extends Topic>(topic: T): TopicPayloads[T] | null;
  start(): void;
  stop(): void;
  setMode(mode: UpdateMode): void;
  effectiveMode(): UpdateMode;

  setCustomData(data: LiveCustomData): void;
  setRegions(regions: RegionsPayload): void;
  setLeagueHistory(history: LeagueHistory): void;
  setIncidents(incidents: readonly IncidentRecord[] | null): void;
  positionHistoryPayload(): PositionHistoryPayload;

  qorCautionCount(): number;
  displayedCautionCount(): number;
  adjustCaution(delta: number): void;
  strategyCommand(command: 'fireStayedOut' | 'cancelStayedOut'): void;

  onRaceControl(listener: ((block: RaceControlBlock) => void) | null): void;
  raceControlBlock(): RaceControlBlock | null;
  setRaceControlMirror(on: boolean): void;
  mirrorRaceControl(block: RaceControlBlock | null): void;
  recordIssuedPenalty(penalty: IssuedPenalty): PenaltyRecord | null;
  annotatePenalty(change: { seq?: number; type?: PenaltyType; reason?: string | null }): boolean;

  setShowcallerStore(store: ShowcallerBests | null): void;
  setShowcallerMirror(on: boolean): void;
  mirrorShowcaller(payload: ShowcallerSnapshot | null): void;

  setFlagOverride(flag: SimFlag | null): void;
  setPenaltyOverride(flag: CarFlag | null): void;
  setPitOverride(on: boolean): void;
  setFastestLapOverride(on: boolean): void;
  setFastestSectorOverride(on: boolean): void;
  setMoversOverride(on: boolean): void;
  setReplayOverride(state: ReplayState | null): void;
}
