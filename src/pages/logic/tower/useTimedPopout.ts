import { use, useEffect, useEffectEvent, useRef } from 'react';
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { Popout, TimedPopout } from '#common/domain/scene/popout.ts';
import { isRacing } from '#common/race/raceStates.ts';
import { ShowingOverlaysContext } from '../../core/frame/ShowingOverlaysContext.ts';
import { useTopic, useTopicKnown } from '../../core/live/topicHooks.ts';
import type { PopoutFire } from './popoutFire.ts';

/**
 * Fires the statistics of the schedule in turn. One that falls into an unsuitable moment waits for the next time. The
 * clock on the wall says when and which, so that all pages show the same.
 */
export function useTimedPopout(
  { timed, held = null, fire: fired = null, cleared = 0 }: Partial<Popout>,
  fire: (popout: PopoutFire) => boolean,
): void {
  const enabled = timed?.enabled === true && timed.stats.length > 0;
  const flag = useTopic('liveData', (live) => live.flag, Object.is, enabled) ?? 'none';
  const inReplay = useTopic('director', ({ replay }) => replay.state !== 'live', Object.is, enabled) ?? false;
  const isRunning = useTopic('session', mayCallUp, Object.is, enabled) ?? true;
  const isCovered = use(ShowingOverlaysContext).showing.length > 0;
  const handAt = useRef<number>(undefined);
  const intervalMs = (timed?.intervalSec ?? 0) * 1000;

  // After what the operator has called up or taken off himself, the tower rests as long as between two of its own.
  const hand = `${held} ${fired?.nonce} ${cleared}`;
  // Settings that the service tells first are no deed of his.
  const isKnown = useTopicKnown('session');
  const seen = useRef<string>(undefined);
  useEffect(() => {
    if (seen.current !== undefined && seen.current !== hand) handAt.current = Date.now();
    if (isKnown) seen.current = hand;
  }, [hand, isKnown]);

  const fireNext = useEffectEvent((slot: number) => {
    if (!timed || held || !suits(timed, { flag, inReplay, isCovered, isRunning })) return;
    if (handAt.current !== undefined && Date.now() - handAt.current < intervalMs) return;
    const { stats, holdSec } = timed;
    // Past those that this tower can't show.
    for (let turn = slot; turn < slot + stats.length; turn++) {
      const stat = stats[turn % stats.length];
      if (stat && fire({ stat, holdSec })) return;
    }
  });
  useEffect(() => {
    if (!enabled || !intervalMs) return;
    let clock: ReturnType<typeof setTimeout>;
    const wait = (last: number) => {
      const slot = Math.max(last, Math.floor(Date.now() / intervalMs)) + 1;
      clock = setTimeout(
        () => {
          fireNext(slot);
          wait(slot);
        },
        slot * intervalMs - Date.now(),
      );
    };
    wait(0);
    return () => clearTimeout(clock);
  }, [enabled, intervalMs]);
}

/** No race that waits for its start, or is over. */
function mayCallUp({ sessionKind, racePhase }: SessionPayload): boolean {
  return sessionKind !== 'race' || isRacing(sessionKind, racePhase);
}

interface Moment {
  readonly flag: SimFlag;
  readonly inReplay: boolean;
  readonly isCovered: boolean;
  readonly isRunning: boolean;
}

function suits(
  { greenOnly, skipCaution, skipReplay, skipTakeover }: TimedPopout,
  { flag, inReplay, isCovered, isRunning }: Moment,
): boolean {
  // While nothing is shown the track is green.
  if (greenOnly && !(isRunning && (flag === 'green' || flag === 'none'))) return false;
  return !((skipCaution && isCautionFlag(flag)) || (skipReplay && inReplay) || (skipTakeover && isCovered));
}
