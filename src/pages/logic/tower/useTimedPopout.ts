import { use, useEffect, useEffectEvent, useRef } from 'react';
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import type { TimedPopout } from '#common/domain/scene/popout.ts';
import { ShowingOverlaysContext } from '../../core/frame/ShowingOverlaysContext.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import type { PopoutFire } from './popoutFire.ts';

/** Fires the statistics of the schedule in turn. One that falls into an unsuitable moment waits for the next time. */
export function useTimedPopout(timed: TimedPopout | undefined, fire: (popout: PopoutFire) => boolean): void {
  const enabled = timed?.enabled === true && timed.stats.length > 0;
  const flag = useTopic('liveData', (live) => live.flag, Object.is, enabled) ?? 'none';
  const inReplay = useTopic('director', ({ replay }) => replay.state !== 'live', Object.is, enabled) ?? false;
  const isCovered = use(ShowingOverlaysContext).showing.length > 0;
  const turn = useRef(0);

  const fireNext = useEffectEvent(() => {
    if (!timed || !suits(timed, { flag, inReplay, isCovered })) return;
    const { stats, holdSec } = timed;
    // Past those that this tower can't show.
    for (const _ of stats) {
      const stat = stats[turn.current % stats.length];
      turn.current += 1;
      if (stat && fire({ stat, holdSec })) return;
    }
  });
  const intervalSec = timed?.intervalSec;
  useEffect(() => {
    if (!enabled || !intervalSec) return;
    const clock = setInterval(() => fireNext(), intervalSec * 1000);
    return () => clearInterval(clock);
  }, [enabled, intervalSec]);
}

function suits(
  { greenOnly, skipCaution, skipReplay, skipTakeover }: TimedPopout,
  { flag, inReplay, isCovered }: { flag: SimFlag; inReplay: boolean; isCovered: boolean },
): boolean {
  // While nothing is shown the track is green.
  if (greenOnly && flag !== 'green' && flag !== 'none') return false;
  return !((skipCaution && isCautionFlag(flag)) || (skipReplay && inReplay) || (skipTakeover && isCovered));
}
