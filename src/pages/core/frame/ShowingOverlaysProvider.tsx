import { type ReactNode, useCallback, useMemo, useState } from 'react';
import { keepSame } from '#common/lib/keepSame.ts';
import { type ShowingOverlay, ShowingOverlaysContext } from './ShowingOverlaysContext.ts';

/** One for each page: knows which overlays have taken over the screen. */
export function ShowingOverlaysProvider({ children }: { children: ReactNode }) {
  const [showing, setShowing] = useState<readonly ShowingOverlay[]>([]);
  const report = useCallback(
    (key: string, on: boolean, keepUp: readonly string[] = []) =>
      setShowing((before) => withReport(before, key, on, keepUp)),
    [],
  );
  const value = useMemo(() => ({ active: showing.length > 0, showing, report }), [showing, report]);
  return <ShowingOverlaysContext value={value}>{children}</ShowingOverlaysContext>;
}

/** By key; the same list when the report is no news. */
function withReport(
  showing: readonly ShowingOverlay[],
  key: string,
  on: boolean,
  keepUp: readonly string[],
): readonly ShowingOverlay[] {
  const others = showing.filter((entry) => entry.key !== key);
  const next = on ? [...others, { key, keepUp: [...keepUp] }] : others;
  return keepSame(
    showing,
    next.sort((a, b) => (a.key < b.key ? -1 : 1)),
  );
}
