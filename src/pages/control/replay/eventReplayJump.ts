import { trackUsage } from '../../core/windows/trackUsage.ts';
import { waitForReplayAt } from '../../logic/director/instantReplay.ts';
import { type ReplayCut, type ReplayWipes, replayWipes } from '../director/replayWipes.ts';
import { replayTurn, sendInTurn, takeReplayTurn } from './replayTurn.ts';

/** What a jump needs to know of an event, an incident or a mark. */
export interface ReplayMoment {
  /** Session seconds, when it was noticed. */
  readonly sessionTime: number;
  /** Since when the car was gone: what made it leave is seen before. */
  readonly leftWorldAt?: number;
  /** The simulator's own number of the session; without it the one that runs. */
  readonly simSessionNum?: number;
  /** Empty when it is about no single car. */
  readonly carNumber: string;
  /** Which one it is, where several have the number. */
  readonly carIdx?: number;
  readonly lap: number;
  readonly kind: string;
}

export interface JumpRequest {
  readonly ev: ReplayMoment;
  readonly rewindSec: number;
  /** The simulator's camera group that is on air; null while it isn't known. */
  readonly camGroup: number | null;
  /** The one for a picture from beside the track. */
  readonly tvGroup: number | null;
  /** From inside the car. */
  readonly onboard?: boolean;
  readonly source?: 'clips' | 'log' | 'onboard' | 'quick-cue';
}

/** Race control needs that long to find the damage. */
const MEATBALL_REWIND_SEC = 15;
/** The simulator may move the camera once more when the replay lands. */
const SETTLE_MS = [250, 600] as const;

/**
 * Puts the replay and the cameras on what has happened; done when both are there. With `wipes` a sting covers the cut
 * where one is armed, and the jump goes on behind it.
 */
export async function eventReplayJump(
  request: JumpRequest,
  wipes: Pick<ReplayWipes, 'replayWipe'> | null = replayWipes,
): Promise<void> {
  const { ev, rewindSec, source = 'quick-cue' } = request;
  const turn = takeReplayTurn();
  trackUsage('event_replayed', { source, kind: ev.kind });

  const rewind = ev.kind === 'meatball' ? Math.max(rewindSec, MEATBALL_REWIND_SEC) : rewindSec;
  const moment = ev.leftWorldAt ?? ev.sessionTime;
  const showCar = () => sendCamera(request);
  const cut: ReplayCut = {
    onCut: showCar,
    incident: { lap: ev.lap, kind: ev.kind },
    ...(ev.carNumber && { carNumber: ev.carNumber }),
    ...(ev.carIdx !== undefined && { carIdx: ev.carIdx }),
    ...(ev.simSessionNum !== undefined && { session: ev.simSessionNum }),
  };
  if (wipes?.replayWipe(moment, rewind, cut)) return;

  const time = Math.max(0, Math.round(moment - rewind));
  sendInTurn('jump', { time, session: ev.simSessionNum });
  await waitForReplayAt(time);
  for (const settleMs of SETTLE_MS) {
    if (replayTurn() !== turn) return;
    await new Promise((resolve) => setTimeout(resolve, settleMs));
    if (replayTurn() === turn) showCar();
  }
}

function sendCamera({ ev, onboard, camGroup, tvGroup }: JumpRequest): void {
  const { carNumber: n, carIdx: ci } = ev;
  if (!n) return;
  // Without a group the simulator takes one inside the car; 0 keeps the one that is there.
  sendInTurn('cam-number', onboard ? { n, ci } : { n, ci, group: tvGroup ?? camGroup ?? 0 });
}
