import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { SessionKind } from '#common/domain/enums.ts';
import type { TimerId } from '../../../core/timers/pausableTimers.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import type { BannerFlag } from './flagCopy.ts';
import { noFlagSeen, stepFlagEdge } from './flagEdge.ts';

/** How long a new flag is shown. */
export const HOLD_MS = 4500;

export interface BannerShowing {
  readonly flag: BannerFlag;
  /** Names the showing: another key comes in anew. */
  readonly key: number;
  /** The session that the flag was for: it may end while the banner is up. */
  readonly kind: SessionKind;
  readonly session: string;
}

/** The flag that has just come out, for a while; null while there is no news. */
export function useFlagEdgeBanner(
  flag: BannerFlag | null,
  racing: boolean,
  { kind, session }: Pick<BannerShowing, 'kind' | 'session'>,
): BannerShowing | null {
  const timers = usePausableTimers();
  const edge = useRef(noFlagSeen);
  const count = useRef(0);
  const hold = useRef<TimerId>(undefined);
  const [showing, setShowing] = useState<BannerShowing | null>(null);

  const see = useEffectEvent(() => {
    const step = stepFlagEdge(edge.current, { flag, racing, now: performance.now() });
    edge.current = step.edge;
    if (!flag || !step.isNews) return;
    timers.clearTimeout(hold.current);
    count.current += 1;
    setShowing({ flag, key: count.current, kind, session });
    hold.current = timers.setTimeout(() => setShowing(null), HOLD_MS);
  });
  useEffect(() => see(), [flag, racing]);
  useEffect(() => () => timers.clearTimeout(hold.current), [timers]);
  return showing;
}
