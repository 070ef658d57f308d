/*
 * Turns the raw replay variables of a sample into one record, with a default for each that is
 * absent.
 */
import type { ReplayRecord } from '#common/domain/live/simState.ts';
import { LIVE_EDGE_FRAMES } from './constants.ts';

/** The simulator's replay variables of one telemetry sample; those it lacks are absent. */
export interface ReplaySample {
  ReplayPlaySpeed?: number | null | undefined;
  ReplayPlaySlowMotion?: boolean | null | undefined;
  ReplayFrameNum?: number | null | undefined;
  ReplayFrameNumEnd?: number | null | undefined;
  IsReplayPlaying?: boolean | null | undefined;
}

export function readReplayState(sample: ReplaySample, forceLive = false): ReplayRecord {
  const speed = sample.ReplayPlaySpeed ?? 1;
  const framesToEnd = sample.ReplayFrameNumEnd ?? null;
  // An unknown distance to the end counts as being at the live edge.
  const atLiveEdge = framesToEnd === null || framesToEnd <= LIVE_EDGE_FRAMES;
  let state: ReplayRecord['state'] = 'playing';
  // The order decides: a sample that isn't playing is live whatever its speed, and a pause wins
  // over both the live edge and forceLive.
  if (!sample.IsReplayPlaying) state = 'live';
  else if (speed === 0) state = 'paused';
  else if (atLiveEdge || forceLive) state = 'live';
  return {
    state,
    speed,
    slowMotion: sample.ReplayPlaySlowMotion ?? false,
    frame: sample.ReplayFrameNum ?? null,
    framesToLive: Math.max(0, framesToEnd ?? 0),
  };
}
