import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type PylonRotation, pylonPageAt } from '#common/domain/scene/ovalPylon/rotation.ts';
import { clamp } from '#common/lib/clamp.ts';
import { serviceNow } from '../../../core/live/serviceClock.ts';

const CHECK_MS = 250;

/** The old page leaves, the new one takes its place unseen, and comes in. */
const steps = [
  { paneClass: 'pageout', ms: 220 },
  { paneClass: 'pagepre', ms: 40 },
  { paneClass: 'pagein', ms: 320 },
] as const;

type PaneClass = (typeof steps)[number]['paneClass'] | '';

interface Options {
  rotation: PylonRotation;
  /** How many there are. */
  pages: number;
  cyclePageMs: number;
  reduced: boolean;
  /** Results stand in the tower: nothing turns. */
  latched: boolean;
}

/** Which page the tower shows, from 0, and the class that its pane has while another one takes over. */
export function usePylonPageTransition(options: Options): { effectivePage: number; paneClass: PaneClass } {
  const { rotation, pages, cyclePageMs, reduced, latched } = options;
  const pageNow = () => pylonPageAt(serviceNow(), rotation, pages, cyclePageMs);
  const [shown, setShown] = useState(pageNow);
  const [paneClass, setPaneClass] = useState<PaneClass>('');
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const play = useEffectEvent((index: number) => {
    const step = steps[index];
    if (step?.paneClass === 'pagepre') setShown(pageNow());
    setPaneClass(step?.paneClass ?? '');
    timer.current = step && setTimeout(() => play(index + 1), step.ms);
  });
  const check = useEffectEvent(() => {
    if (timer.current !== undefined || pageNow() === shown) return;
    if (reduced) setShown(pageNow());
    else play(0);
  });
  const turns = pages > 1 && !latched;
  useEffect(() => {
    if (!turns) return;
    const clock = setInterval(() => check(), CHECK_MS);
    return () => clearInterval(clock);
  }, [turns]);
  useEffect(() => () => clearTimeout(timer.current), []);

  const latchedPage = rotation.paused ? (rotation.pinnedPage ?? 0) : 0;
  return { effectivePage: clamp(latched ? latchedPage : shown, 0, Math.max(0, pages - 1)), paneClass };
}
