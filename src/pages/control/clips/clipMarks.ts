// Moments that the operator has marked himself, and the frames that he has lined up to show one after another.
import { type ClipMark, holdSec, type QueuedClip } from '#common/domain/live/showNotes.ts';
import { clockText } from '#common/lib/timeText.ts';
import type { OverlayHubClient } from '../../core/live/hubClient.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { REPLAY_FRAMES_PER_SEC, replayCursorTime } from '../../logic/director/instantReplay.ts';
import { focusedCar } from '../director/liveShot.ts';
import type { ReplayMoment } from '../replay/eventReplayJump.ts';

export function newQueuedClip(frame: number, sessionUid: string): QueuedClip {
  const { sessionTime } = currentReplayMark();
  const id = randomUuid();
  return {
    id,
    frame,
    holdSec: holdSec.fallback,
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
): Pick<ClipMark, 'sessionTime' | 'simSessionNum' | 'carNumber' | 'carIdx' | 'lap'> {
  const director = client.lastEnvelope('director');
  const { state, framesToLive } = director?.payload.replay ?? {};
  const time = director && replayCursorTime({ state, framesToLive, liveSessionTime: director.sessionTime });
  const simSessionNum = client.lastPayload('session')?.sessionNum;
  const car = focusedCar(client);
  return {
    ...(time != null && { sessionTime: Math.max(0, time) }),
    ...(simSessionNum !== undefined && { simSessionNum }),
    ...(car && { carNumber: car.carNumber, carIdx: car.carIdx, lap: car.replayedLap ?? car.lap }),
  };
}

/** Null for a mark that was made while nobody knew what the picture showed. */
export function momentOfMark({
  sessionTime,
  simSessionNum,
  carNumber = '',
  carIdx,
  lap = 0,
}: ClipMark): ReplayMoment | null {
  if (sessionTime === undefined) return null;
  return {
    sessionTime,
    carNumber,
    lap,
    kind: 'mark',
    ...(carIdx !== undefined && { carIdx }),
    ...(simSessionNum !== undefined && { simSessionNum }),
  };
}

/** By the clock of the race, as in the lists beside it; of the replay while that isn't known. */
export function timecode({ frame, sessionTime }: Pick<QueuedClip, 'frame' | 'sessionTime'>): string {
  return clockText(sessionTime ?? frame / REPLAY_FRAMES_PER_SEC);
}
