import { use, useEffect } from 'react';
import { ShowingOverlaysContext } from './ShowingOverlaysContext.ts';

/** Tells the other overlays to make room while this one has the screen; those of `keepUp` stay. */
export function useReportShowing(key: string, showing: boolean, keepUp: readonly string[] = []): void {
  const { report } = use(ShowingOverlaysContext);
  const kept = keepUp.join();
  useEffect(() => {
    if (!showing) return;
    report(key, true, kept ? kept.split(',') : []);
    return () => report(key, false);
  }, [report, key, showing, kept]);
}
