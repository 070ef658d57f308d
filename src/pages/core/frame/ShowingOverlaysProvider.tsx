import { type ReactNode, useCallback, useMemo, useRef, useState } from 'react';
import { keepSame } from '#common/lib/keepSame.ts';
import { type ShowingOverlay, ShowingOverlaysContext } from './ShowingOverlaysContext.ts';

/** Another one may follow: what was pushed away must not flash up between the two. */
const LEAVES_MS = 250;

/** One for each page: knows which overlays have taken over the screen. */
export function ShowingOverlaysProvider({ children }: { children: ReactNode }) {
  const [showing, setShowing] = useState<readonly ShowingOverlay[]>([]);
  const leaving = useRef(new Map<string, ReturnType<typeof setTimeout>>());
  const report = useCallback(
    (key: string, on: boolean, keepUp: readonly string[] = [], hasWindows = false) => {
      clearTimeout(leaving.current.get(key));
      if (on) return setShowing((before) => withReport(before, { key, keepUp: [...keepUp], hasWindows }));
      const leaves = (entry: ShowingOverlay) =>
        entry.key === key ? { ...entry, leaves: true as const } : entry;
      setShowing((before) => keepSame(before, before.map(leaves)));
      const isOther = (entry: ShowingOverlay) => entry.key !== key;
      const drop = () => setShowing((before) => keepSame(before, before.filter(isOther)));
      leaving.current.set(key, setTimeout(drop, LEAVES_MS));
    },
    [],
  );
  const value = useMemo(() => ({ active: showing.length > 0, showing, report }), [showing, report]);
  return <ShowingOverlaysContext value={value}>{children}</ShowingOverlaysContext>;
}

/** By key; the same list when the report is no news. */
function withReport(showing: readonly ShowingOverlay[], report: ShowingOverlay): readonly ShowingOverlay[] {
  const others = showing.filter(({ key }) => key !== report.key);
  return keepSame(
    showing,
    [...others, report].sort((a, b) => (a.key < b.key ? -1 : 1)),
  );
}
