// The log of what the race director and the simulator decided: flags, local yellows and penalties.
import type { PenaltyType, SimFlag } from '../../../common/domain/enums.ts';
import type { PenaltyRecord, RaceControlBlock } from '../../../common/domain/live/raceRecords.ts';
import type { SimState } from '../../../common/domain/live/simState.ts';
import type { TrackCorner } from '../../../common/domain/tracks.ts';
import type { IssuedPenalty } from '../../hub/contracts.ts';

export interface RaceControlState {
  /** Names this log: readers start afresh when it changes. */
  epoch: number;
  /** Null until the first step. */
  sessionKey: string | null;
  block: RaceControlBlock;
}

export interface RaceControlInput {
  state: SimState;
  /** With the operator's test flag. */
  flag: SimFlag;
  corners: readonly TrackCorner[];
  /** Wall clock, milliseconds. */
  now: number;
}

export interface PenaltyChange {
  /** Absent = the last penalty. */
  seq?: number;
  type?: PenaltyType;
  /** Null takes the reason away. */
  reason?: string | null;
}

/** `epoch`: wall clock, milliseconds. */
export function createRaceControl(epoch: number): RaceControlState {
  const block: RaceControlBlock = {
    epoch,
    sessionKey: '',
    lastSeq: 0,
    penalties: [],
    cues: [],
    localYellows: [],
    raceTime: null,
  };
  return { epoch, sessionKey: null, block };
}

/** Changes the state; true when there is a new block. */
export function stepRaceControl(_state: RaceControlState, _input: RaceControlInput): boolean {
  return false;
}

/** The recorded penalty; null when the line gave none. A line that clears penalties gives null and a new block. */
export function recordIssuedPenalty(
  _state: RaceControlState,
  _penalty: IssuedPenalty & { now: number },
): PenaltyRecord | null {
  return null;
}

/** True when something changed. */
export function annotatePenalty(_state: RaceControlState, _change: PenaltyChange): boolean {
  return false;
}

/** The same object until something changes. */
export function raceControlBlock(state: RaceControlState): RaceControlBlock {
  return state.block;
}

/** The block with the race time of this moment. */
export function blockForPages(
  block: RaceControlBlock | null | undefined,
  _sessionTime: number,
): RaceControlBlock | null {
  return block ?? null;
}
