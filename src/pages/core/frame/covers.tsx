// Overlays that lie over others tell where; those that they cover fade out until they are gone.
import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { keepSame } from '../../../common/lib/keepSame.ts';

/** In page pixels. */
export interface Rect {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export interface Cover extends Rect {
  /** The overlays that it concerns; absent = all. */
  readonly only?: readonly string[];
}

type Covers = ReadonlyMap<string, Cover>;

interface CoverReports {
  readonly covers: Covers;
  readonly report: (key: string, rect: Rect | null, only?: readonly string[]) => void;
}

const CoverContext = createContext<CoverReports>({ covers: new Map(), report: () => {} });

/** One for each page. */
export function CoverProvider({ children }: { children: ReactNode }) {
  const [covers, setCovers] = useState<Covers>(new Map());
  const report = useCallback<CoverReports['report']>(
    (key, rect, only) => setCovers((before) => withCover(before, key, rect, only)),
    [],
  );
  const value = useMemo(() => ({ covers, report }), [covers, report]);
  return <CoverContext value={value}>{children}</CoverContext>;
}

/** The same map when the report is no news. */
export function withCover(
  covers: Covers,
  key: string,
  rect: Rect | null,
  only: readonly string[] = [],
): Covers {
  const before = covers.get(key);
  const cover = rect && { ...rect, ...(only.length > 0 && { only: [...only] }) };
  if (cover ? keepSame(before, cover) === before : !before) return covers;
  const next = new Map(covers);
  if (cover) next.set(key, cover);
  else next.delete(key);
  return next;
}

/** While active, the overlays below the host's first element fade out. The area only grows, so that they don't flicker. */
export function useCoverReport(
  key: string,
  host: Element | null,
  active: boolean,
  only?: readonly string[],
): void {
  const { report } = use(CoverContext);
  const area = useRef<Rect | null>(null);
  const names = only?.join();

  const measure = useCallback(() => {
    const rect = active && host && rectOf(host) && rectOf(host.firstElementChild);
    area.current = rect ? union(area.current, rect) : null;
    report(key, area.current, names ? names.split(',') : undefined);
  }, [key, host, active, names, report]);

  useLayoutEffect(measure);
  useEffect(() => {
    if (!active || !host) return;
    const observer = new ResizeObserver(measure);
    observer.observe(host);
    return () => observer.disconnect();
  }, [active, host, measure]);
  useEffect(
    () => () => {
      area.current = null;
      report(key, null);
    },
    [key, report],
  );
}

/** Whether another overlay's cover lies over this one. */
export function useCovered(
  key: string,
  host: Element | null,
  enabled: boolean,
  measure: (host: Element) => Rect | null,
): boolean {
  const { covers } = use(CoverContext);
  const others = useMemo(() => coversOver(covers, key), [covers, key]);
  const isArmed = enabled && host !== null && others.length > 0;
  const [covered, setCovered] = useState(false);

  const check = useCallback(() => {
    const rect = isArmed ? measure(host) : null;
    setCovered(rect !== null && others.some((cover) => intersects(cover, rect)));
  }, [isArmed, host, others, measure]);

  useLayoutEffect(check);
  useEffect(() => {
    if (!isArmed) return;
    return observeChildren(host, check);
  }, [isArmed, host, check]);
  return isArmed && covered;
}

export function coversOver(covers: Covers, key: string): readonly Cover[] {
  return [...covers].flatMap(([other, cover]) =>
    other !== key && (!cover.only || cover.only.includes(key)) ? cover : [],
  );
}

/** Calls back when a child changes its size, comes or goes. */
export function observeChildren(host: Element, onChange: () => void): () => void {
  const sizes = new ResizeObserver(onChange);
  const watch = () => {
    sizes.disconnect();
    for (const child of host.children) sizes.observe(child);
  };
  const children = new MutationObserver(watch);
  children.observe(host, { childList: true });
  watch();
  return () => {
    sizes.disconnect();
    children.disconnect();
  };
}

/** Null for what takes no room. */
export function rectOf(element: Element | null | undefined): Rect | null {
  if (!element) return null;
  const { x, y, width: w, height: h } = element.getBoundingClientRect();
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}

export function union(a: Rect | null, b: Rect): Rect {
  if (!a) return b;
  const x = Math.min(a.x, b.x);
  const y = Math.min(a.y, b.y);
  return { x, y, w: Math.max(a.x + a.w, b.x + b.w) - x, h: Math.max(a.y + a.h, b.y + b.h) - y };
}

export function intersects(a: Rect, b: Rect): boolean {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}
