// What pages say to the service, one record a message.

import type { RaceLists } from '../../race/incidents/raceLists.ts';
import type { CarFlag, PenaltyType, PitLane, ReplayState, SimFlag } from '../enums.ts';
import type { LayoutSnapshot } from '../scene/layoutSnapshot.ts';
import type { TrackCorner } from '../tracks.ts';
import type { DeskPart, DeskRequest, ReplayUse } from './deskState.ts';
import type { CautionCause } from './payloads.ts';
import type { NoteChange } from './showNotes.ts';

/** The service refuses a message that names more. */
export const TOPICS_AT_ONCE = 16;

/** How a page connects, from its address. */
export type ClientKind = 'app' | 'preview' | 'obs-program' | 'obs-overlay' | 'localcam-view';

/** Handled for the one connection that sent it. */
export type ConnectionMessage =
  /**
   * `changesOnly`: after the first frame of a topic the page gets only what has changed, and one message holds the frames
   * of all topics that are due together. `configOnChange`: whole payloads, but for the session's theme and scene
   * configuration while they stay the same.
   */
  | { kind: 'subscribe'; topics: string[]; configOnChange?: true; changesOnly?: true }
  | { kind: 'unsubscribe'; topics: string[] }
  /** `whole`: the page has lost what it was sent before. */
  | { kind: 'getSnapshot'; topic: string; whole?: true }
  | { kind: 'reportViewport'; width: number; height: number }
  /** The overlays that can be seen on the page now. `covered`: those that can't because another one lies over them, and which. */
  | { kind: 'reportSeen'; keys: string[]; covered?: Readonly<Record<string, string>> }
  | { kind: 'regionClaim'; key: string; want: boolean }
  /** This control window could do what must be done once for the show. `isApp`: it is no tab of a browser. */
  | { kind: 'claimDesk'; id: string; isApp?: true }
  /** Only the window that acts for the show is heard. */
  | { kind: 'tellDesk'; part: DeskPart; fields: Record<string, unknown> }
  | { kind: 'localCamOpen' | 'localCamFocus'; ref: string; custId: number }
  | { kind: 'localCamAnswer'; ref: string; sdp: string; turn?: number }
  | { kind: 'localCamClose'; ref: string };

/** Changes what everybody sees. On a data-link receiver the sending machine applies it. */
export type StateMessage =
  | { kind: 'setTheme'; theme: Record<string, unknown> }
  | { kind: 'setSceneConfig'; config: Record<string, unknown>; forceGrid?: true }
  /**
   * `by` names the desk that sends it, `offers` the prepared announcements (`settledOffers`) that it answers; in words
   * of its own (`isReworded`) also when another desk has done so already. `cars`: numbers of those whose incident it tells.
   */
  | {
      kind: 'setAnnouncement';
      text: string | null;
      by?: string;
      offers?: string[];
      isReworded?: true;
      cars?: string[];
      was?: string;
    }
  /** Prepared announcements that aren't wanted on air. */
  | { kind: 'settleOffers'; offers: string[] }
  | { kind: 'setCautionCause'; cause: CautionCause | null }
  | { kind: 'adjustCaution'; delta: number }
  /** Empties a list of what happened, for everybody. */
  | { kind: 'clearRaceList'; list: keyof RaceLists }
  /** Keeps the next moments for the developers of the detection. */
  | { kind: 'captureIncident' }
  | ({ kind: 'setNote' } & NoteChange)
  | ({ kind: 'askDesk' } & DeskRequest)
  /** `isStored` answers who has asked under that id. */
  | { kind: 'storeTyped'; id: string; isStored?: true; isLeaving?: true }
  /** `use`: for so long, unless it is said again; null once that page has done with the replay. */
  | { kind: 'noteReplayUse'; by: string; use: (Omit<ReplayUse, 'by'> & { forMs: number }) | null }
  | { kind: 'annotatePenalty'; seq?: number; type?: PenaltyType; reason?: string | null }
  | { kind: 'strategyCommand'; cmd: 'fireStayedOut' | 'cancelStayedOut' }
  | { kind: 'setPitLane'; state: PitLane | null }
  | { kind: 'clearStewardCue' | 'fireStewardCue'; id: string }
  | { kind: 'setSeriesName'; seriesId: number; name: string | null }
  | { kind: 'setClassName'; classId: number; name: string | null }
  | { kind: 'setClassColor'; classId: number; color: string | null }
  | { kind: 'setTrackCorners'; trackId: number; corners: TrackCorner[] | null }
  | { kind: 'triggerBumper'; id: string }
  | { kind: 'triggerAdBreak'; ids: string[] }
  | { kind: 'clearBumper' }
  /** `failed`: the page could not show all of it; others may still do. */
  | { kind: 'bumperEnded'; nonce: number; failed?: true }
  /** `holdMs`: how long it stays by itself. */
  | { kind: 'setSequenceState'; id: string; frame: LayoutSnapshot | null; holdMs?: number }
  | { kind: 'setTestFlag'; flag: SimFlag | null }
  | { kind: 'setTestPenalty'; carFlag: CarFlag }
  | { kind: 'setTestPit' | 'setTestFastestLap' | 'setTestFastestSector' | 'setTestMovers' }
  | { kind: 'setTestReplayState'; state: ReplayState | null }
  | { kind: 'setTestHoldAll'; on: boolean };

export type HubMessage = ConnectionMessage | StateMessage;
export type HubMessageKind = HubMessage['kind'];

/** What a message of that kind holds beside its kind. */
export type HubMessageFields<K extends HubMessageKind, M = HubMessage> = M extends { kind: infer Kinds }
  ? K extends Kinds
    ? Omit<M, 'kind'>
    : never
  : never;
