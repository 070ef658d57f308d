// Moments that the operator has marked himself, and the frames that he has lined up to show one after another. The
// browser keeps both, so all windows have them, also after a reload.
import { clamp } from '#common/lib/clamp.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { clockText } from '#common/lib/timeText.ts';
import type { OverlayHubClient } from '../../core/live/hubClient.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { REPLAY_FRAMES_PER_SEC, replayCursorTime } from '../../logic/director/instantReplay.ts';
import { focusedCarNumber } from '../director/liveShot.ts';
import type { ReplayMoment } from '../replay/eventReplayJump.ts';

interface ReplayFrame {
  readonly id: string;
  /** Of the simulator's replay. */
  readonly frame: number;
  /** `SessionKey` of the session in which it was taken. */
  readonly sessionUid: string;
  /** Session seconds. */
  readonly sessionTime?: number;
}

export interface ClipMark extends ReplayFrame {
  readonly note: string;
  readonly simSessionNum?: number;
  readonly carNumber?: string;
  readonly lap?: number;
}

export interface QueuedClip extends ReplayFrame {
  readonly holdSec: number;
}

export const MIN_HOLD_SEC = 1;
export const MAX_HOLD_SEC = 60;
const DEFAULT_HOLD_SEC = 10;

/** The newest first. */
export function useClipMarks() {
  return useStoredState('qor.clips.marks', readMarks, JSON.stringify);
}

export function useClipQueue() {
  return useStoredState('qor.clips.queue', readQueue, JSON.stringify);
}

const readMarks = (stored: string | null) =>
  readFrames(stored).filter((row): row is ClipMark => 'note' in row && typeof row.note === 'string');

const readQueue = (stored: string | null) =>
  readFrames(stored).flatMap((row): QueuedClip[] =>
    'holdSec' in row && typeof row.holdSec === 'number' ? [{ ...row, holdSec: clampHold(row.holdSec) }] : [],
  );

function readFrames(stored: string | null): ReplayFrame[] {
  try {
    const list: unknown = JSON.parse(stored ?? '[]');
    return Array.isArray(list) ? list.filter(isReplayFrame) : [];
  } catch {
    return [];
  }
}

function isReplayFrame(row: unknown): row is ReplayFrame {
  return (
    isRecord(row) &&
    typeof row.id === 'string' &&
    typeof row.frame === 'number' &&
    typeof row.sessionUid === 'string'
  );
}

export function clampHold(holdSec: number): number {
  return clamp(holdSec || MIN_HOLD_SEC, MIN_HOLD_SEC, MAX_HOLD_SEC);
}

export function newQueuedClip(frame: number, sessionUid: string): QueuedClip {
  const { sessionTime } = currentReplayMark();
  const id = randomUuid();
  return {
    id,
    frame,
    holdSec: DEFAULT_HOLD_SEC,
    sessionUid,
    ...(sessionTime !== undefined && { sessionTime }),
  };
}

export function newClipMark(frame: number, sessionUid: string): ClipMark {
  return { id: randomUuid(), frame, note: '', sessionUid, ...currentReplayMark() };
}

/** What the picture shows now, as far as it is known. */
export function currentReplayMark(
  client: Pick<OverlayHubClient, 'lastPayload' | 'lastEnvelope'> = getOverlayHubClient(),
): Pick<ClipMark, 'sessionTime' | 'simSessionNum' | 'carNumber' | 'lap'> {
  const director = client.lastEnvelope('director');
  const { state, framesToLive } = director?.payload.replay ?? {};
  const time = director && replayCursorTime({ state, framesToLive, liveSessionTime: director.sessionTime });
  const simSessionNum = client.lastPayload('session')?.sessionNum;
  const carNumber = focusedCarNumber(client);
  const car = client.lastPayload('standings')?.cars.find((other) => other.carNumber === carNumber);
  return {
    ...(time != null && { sessionTime: Math.max(0, time) }),
    ...(simSessionNum !== undefined && { simSessionNum }),
    ...(car && { carNumber: car.carNumber, lap: car.lap }),
  };
}

/** Null for a mark that was made while nobody knew what the picture showed. */
export function momentOfMark({
  sessionTime,
  simSessionNum,
  carNumber = '',
  lap = 0,
}: ClipMark): ReplayMoment | null {
  if (sessionTime === undefined) return null;
  return { sessionTime, carNumber, lap, kind: 'mark', ...(simSessionNum !== undefined && { simSessionNum }) };
}

/** By the clock of the race, as in the lists beside it; of the replay while that isn't known. */
export function timecode({ frame, sessionTime }: Pick<ReplayFrame, 'frame' | 'sessionTime'>): string {
  return clockText(sessionTime ?? frame / REPLAY_FRAMES_PER_SEC);
}
