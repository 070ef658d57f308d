// Finds the two moments around a replay that a sting marks: it begins to run, and the race is live again.
import type { ReplayState } from '#common/domain/enums.ts';

export interface ReplayEdgeState {
  /** Null before the first look. */
  readonly prev: ReplayState | null;
  /** The picture has left the live race since it was last there. */
  readonly left: boolean;
  readonly played: boolean;
  /** One that already runs when the page opens counts as a replay. */
  readonly adoptPlayback: boolean;
  /** Where the live picture was paused; null when that was no pause of the live picture. */
  readonly edgeFrame: number | null;
  /** What runs is only the live picture after a short pause. */
  readonly edgePause: boolean;
}

export interface ReplayPlace {
  readonly state: ReplayState | undefined;
  readonly frame?: number | null | undefined;
  readonly framesToLive?: number | null | undefined;
}

/** So near to the live race a pause is no replay: two seconds. */
const REPLAY_EDGE_FRAMES = 120;

/** `adoptPlayback`: when the page opens, not when another session begins. */
export function firstReplayEdge(adoptPlayback: boolean): ReplayEdgeState {
  return { prev: null, adoptPlayback, ...atLive };
}

const atLive = { left: false, played: false, edgeFrame: null, edgePause: false };

export function replayEdgeStep(
  edge: ReplayEdgeState,
  { state, frame = null, framesToLive = null }: ReplayPlace,
): { readonly edge: ReplayEdgeState; readonly moment: 'replay' | 'live' | null } {
  const { prev } = edge;
  if (!state || state === prev) return { edge, moment: null };
  const next = { ...edge, prev: state };
  if (prev === null) {
    const played = edge.adoptPlayback && state === 'playing';
    return { edge: { ...next, ...atLive, played }, moment: null };
  }
  if (state === 'live') {
    return { edge: { ...next, ...atLive }, moment: edge.played && !edge.edgePause ? 'live' : null };
  }
  const left = edge.left || prev === 'live';
  if (state === 'paused') {
    const isAtEdge = prev === 'live' && framesToLive !== null && framesToLive <= REPLAY_EDGE_FRAMES;
    const edgeFrame = prev === 'live' ? (isAtEdge ? frame : null) : edge.edgeFrame;
    return { edge: { ...next, left, edgeFrame }, moment: null };
  }
  if (!left || edge.played) return { edge: { ...next, left, played: true }, moment: null };
  const edgePause =
    edge.edgeFrame !== null && frame !== null && Math.abs(frame - edge.edgeFrame) <= REPLAY_EDGE_FRAMES;
  return { edge: { ...next, left, played: true, edgePause }, moment: edgePause ? null : 'replay' };
}
