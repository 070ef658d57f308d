import { use, useEffect, useEffectEvent } from 'react';
import { KeptOffContext } from './frameContexts.ts';
import { ShowingOverlaysContext } from './ShowingOverlaysContext.ts';

/** By then the one that comes covers the picture: until then it would stand bare. */
const COVERS_MS = 250;

/** Tells the other overlays to make room while this one has the screen; those of `keepUp` stay. */
export function useReportShowing(
  key: string,
  showing: boolean,
  keepUp: readonly string[] = [],
  hasWindows = false,
): void {
  const { active, report } = use(ShowingOverlaysContext);
  const isSeen = showing && !use(KeptOffContext);
  const kept = keepUp.join();
  const isCovered = useEffectEvent(() => active);
  useEffect(() => {
    if (!isSeen) return;
    const tell = () => report(key, true, kept ? kept.split(',') : [], hasWindows);
    // It follows another one, so the others are away already.
    if (isCovered()) tell();
    const timer = setTimeout(tell, COVERS_MS);
    return () => {
      clearTimeout(timer);
      report(key, false);
    };
  }, [report, key, isSeen, kept, hasWindows]);
}
