// Overlays that lie over others tell where; those that they cover fade out until they are gone.
import {
  createContext,
  type ReactNode,
  type RefObject,
  use,
  useCallback,
  useEffect,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import { fillsPicture, findOverlay, graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { intersects, type Rect, union } from '#common/lib/rects.ts';
import { observeOverlay } from '../edit/measureOverlayBox.ts';
import { useSessionReset } from '../live/sessionHooks.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';
import { areAlternatives, type CoverKey, coversOwnGraphics, coverTable, isShortCall } from './coverTable.ts';
import { OverlayKeyContext } from './OverlayKeyContext.ts';
import { EMPTY_ATTRIBUTE, hasContent } from './overlayContent.ts';
import { rectOf, whenIn } from './rectOf.ts';

export interface Cover extends Rect {
  /** The overlays that it concerns. */
  readonly only: readonly string[] | 'all';
  /** The overlay that it is part of; null for what is none. */
  readonly by: string | null;
}

/** In the order in which they came. */
type Covers = ReadonlyMap<string, Cover>;

interface CoverReports {
  readonly covers: Covers;
  /** Where the tower of this page ends, or has ended last, as a part of the picture's height. */
  readonly towerFoot: number;
  readonly report: (reporter: string, cover: Pick<Report, 'key' | 'by'>, rect: Rect | null) => void;
}

interface Report extends Rect, Pick<Cover, 'by'> {
  readonly key: CoverKey;
}
/** By who reported it: a look that leaves and the one that follows it stand for the same overlay for a while. */
type Reports = ReadonlyMap<string, Report>;

const CoverContext = createContext<CoverReports>({ covers: new Map(), towerFoot: 1, report: () => {} });

/** One for each page. */
export function CoverProvider({ children }: { children: ReactNode }) {
  const [reports, setReports] = useState<Reports>(new Map());
  const report = useCallback<CoverReports['report']>(
    (reporter, cover, rect) =>
      setReports((before) => withReport(before, reporter, rect && { ...rect, ...cover })),
    [],
  );
  const covers = useMemo(() => coversOf(reports), [reports]);
  const [lastFoot, setLastFoot] = useState(1);
  const tower = covers.get('pylon-tower');
  // Cards below a tower stay where they are when it goes.
  const towerFoot = tower ? (tower.y + tower.h) / innerHeight : lastFoot;
  if (towerFoot !== lastFoot) setLastFoot(towerFoot);
  const value = useMemo(() => ({ covers, towerFoot, report }), [covers, towerFoot, report]);
  return <CoverContext value={value}>{children}</CoverContext>;
}

/** The same map when the report is no news. */
function withReport(reports: Reports, reporter: string, report: Report | null): Reports {
  const before = reports.get(reporter);
  if (report ? keepSame(before, report) === before : !before) return reports;
  const next = new Map(reports);
  if (report) next.set(reporter, report);
  else next.delete(reporter);
  return next;
}

function coversOf(reports: Reports): Covers {
  const covers = new Map<CoverKey, Cover>();
  for (const { key, by, ...rect } of reports.values()) {
    covers.set(key, { ...union(covers.get(key) ?? null, rect), only: coverTable[key], by });
  }
  return covers;
}

/** So long after a session has begun its graphics take their size: a tower of fewer cars closes up. */
const NEW_SESSION_MS = 3000;

/**
 * While active, the overlays that the table names fade out where they lie below the host's first element. The area only
 * grows, so that they don't flicker, until another session begins, or that element stands elsewhere: below a shorter tower,
 * or where somebody put it.
 */
export function useCoverReport(key: CoverKey, host: Element | null, active: boolean): void {
  const { report } = use(CoverContext);
  const by = use(OverlayKeyContext);
  const reporter = useId();
  const area = useRef<Rect | null>(null);
  const last = useRef<Rect | null>(null);
  const beginsUntil = useRef(0);
  // Measured again when the frame is moved.
  useSceneValue(({ layout }) => by !== null && layout[by]);

  const measure = useCallback(() => {
    const rect = active && host && whenIn(host, () => rectOf(host) && rectOf(host.firstElementChild));
    const isAnother =
      performance.now() < beginsUntil.current || (last.current && rect && hasMoved(last.current, rect));
    // A tower covers nothing, and what stands beside it comes back when it gets narrower.
    const before = isAnother || key === 'tower' ? null : area.current;
    last.current = rect || null;
    area.current = rect ? union(before, rect) : null;
    report(reporter, { key, by }, area.current);
  }, [reporter, key, by, host, active, report]);

  useLayoutEffect(measure);
  useSessionReset(() => {
    beginsUntil.current = performance.now() + NEW_SESSION_MS;
    measure();
  });
  useEffect(() => {
    if (!active || !host) return;
    // Before the next picture: what is covered would flash up in it.
    const observer = new ResizeObserver(() => flushSync(measure));
    observer.observe(host);
    // What it holds can come later.
    if (host.firstElementChild) observer.observe(host.firstElementChild);
    return () => observer.disconnect();
  }, [active, host, measure]);
  useEffect(
    () => () => {
      area.current = null;
      report(reporter, { key, by }, null);
    },
    [reporter, key, by, report],
  );
}

/** What only grows or shrinks keeps an edge or its middle. */
function hasMoved(before: Rect, now: Rect): boolean {
  const isOff = (from: number, size: number, to: number, next: number) =>
    [to - from, to + next - from - size, to + next / 2 - from - size / 2].every((way) => Math.abs(way) > 1);
  return isOff(before.x, before.w, now.x, now.w) || isOff(before.y, before.h, now.y, now.h);
}

/** Of the picture's height: the followed car's cards begin below the first, a strap at the edge below the second. */
const CARDS_FROM = 0.62;
const STRAP_FROM = 0.8;

/** What has room below the tower of this page, however long that has been. Before the first it may be on another page. */
export function useRoomBelowTower(): 'cards' | 'strap' | null {
  const { towerFoot } = use(CoverContext);
  if (towerFoot < CARDS_FROM) return 'cards';
  return towerFoot < STRAP_FROM ? 'strap' : null;
}

/** Of the picture's width: a tower that begins further right has nothing beside it. */
const AT_LEFT = 0.1;

/** Where the tower at the left of this page ends, as a part of the picture's width; 0 without one. */
export function useTowerEdge(): number {
  const tower = use(CoverContext).covers.get('tower');
  return tower && tower.x < AT_LEFT * innerWidth ? (tower.x + tower.w) / innerWidth : 0;
}

/** Of the picture's height: a strip that somebody has put further up isn't below the tower. */
const AT_FOOT = 0.5;
/** Of the picture's width: one that begins so far to the right of the tower's left edge stands beside it. */
const BESIDE = 0.1;

/** Where the running order below the pylon tower of this page begins, as a part of the picture's height; 1 without one. */
export function useFootOrder(): number {
  const { covers } = use(CoverContext);
  const strip = covers.get('horizontal-leaderboard');
  if (!strip || strip.y <= AT_FOOT * innerHeight) return 1;
  // The tower's right edge moves with its size, which would change it again and again.
  const { x } = covers.get('pylon-tower') ?? strip;
  const isBelow = strip.x < x + BESIDE * innerWidth && strip.x + strip.w > x;
  return isBelow ? strip.y / innerHeight : 1;
}

/** Where the driver's card at the foot of this page ends, with the clip beside it, as a part of the picture's width; 0 without one. */
export function useDriverCardEdge(): number {
  const card = use(CoverContext).covers.get('driver-shown');
  return card && card.y > AT_FOOT * innerHeight ? (card.x + card.w) / innerWidth : 0;
}

/** Whether another card of those that share this one's place is up on this page. */
export function usePlaceTaken(key: CoverKey): boolean {
  const { covers } = use(CoverContext);
  return [...covers.keys()].some((other) => areAlternatives(other, key));
}

/** Whether the overlay is up on this page. */
export function useIsUp(key: CoverKey): boolean {
  return use(CoverContext).covers.has(key);
}

/** `fades`: viewers have seen it, so it may not vanish at once. What comes up below a cover is never seen. */
interface Covered {
  readonly covered: boolean;
  /** The overlay that lies over it. */
  readonly by: string | null;
  readonly fades: boolean;
}

/** From then on viewers have seen an overlay, on a busy machine too. */
const SEEN_MS = 300;

/** Whether another overlay's cover lies over this one. */
export function useCovered(
  key: string,
  host: Element | null,
  { canBe, hidden, box }: { canBe: boolean; hidden: boolean; box?: LayoutBox },
  measure: (host: Element) => Rect | null,
): Covered {
  const { covers } = use(CoverContext);
  const others = useMemo(() => coversOver(covers, key), [covers, key]);
  const isArmed = canBe && host !== null && others.length > 0;
  const [state, setState] = useState<Covered>(clear);
  const drawnSince = useDrawnSince(host, canBe && !hidden);

  const check = useCallback(
    (fades: boolean) => {
      const rect = isArmed ? whenIn(host, () => measure(host)) : null;
      const cover = rect && others.find((other) => meets(other, rect) && !outgrows(key, rect, other));
      const next = { covered: Boolean(cover), by: cover?.by ?? null };
      setState((before) =>
        before.covered === next.covered && before.by === next.by ? before : { ...next, fades },
      );
    },
    [isArmed, key, host, others, measure],
  );

  // Another cover than before, or another place.
  useLayoutEffect(() => check(performance.now() - drawnSince.current > SEEN_MS), [check, drawnSince, box]);
  useEffect(() => {
    if (!isArmed) return;
    let isObserved = false;
    const leave = observeOverlay(host, () => {
      // Before the next picture: on a busy machine a card would stand below the cover until React's turn comes.
      if (isObserved) flushSync(() => check(false));
      else check(false);
    });
    isObserved = true;
    return leave;
  }, [isArmed, host, check]);
  return isArmed && state.covered ? state : clear;
}

/**
 * The moment from which on something of the overlay is drawn; Infinity while nothing is. A frame may stand there empty
 * for long, and what then comes into it brings its own cover: all frames ask again before it is first painted.
 */
function useDrawnSince(host: Element | null, isShown: boolean): RefObject<number> {
  const since = useRef(Infinity);
  useLayoutEffect(() => {
    since.current = Infinity;
    if (!isShown || !host) return;
    const look = () => {
      if (!hasContent(host)) since.current = Infinity;
      else if (since.current === Infinity) since.current = performance.now();
    };
    const changes = new MutationObserver(look);
    changes.observe(host, { childList: true, subtree: true, attributeFilter: [EMPTY_ATTRIBUTE] });
    look();
    return () => changes.disconnect();
  }, [host, isShown]);
  return since;
}

/** Of the picture's width. Cards side by side that stand closer grow together: outlines lie around them. */
const AIR = 6 / 1920;

/** Strips may stand on each other. */
function meets({ x, w, ...cover }: Rect, other: Rect): boolean {
  const air = AIR * innerWidth;
  return intersects({ ...cover, x: x - air, w: w + 2 * air }, other);
}

/** An operator's own graphic that spreads over the picture has more to show than what a board hides of it. */
function outgrows(key: string, { w, h }: Rect, { only }: Cover): boolean {
  return only !== 'all' && graphicIdOfKey(key) !== null && w * h > (innerWidth * innerHeight) / 2;
}

const clear: Covered = { covered: false, by: null, fades: true };

function coversOver(covers: Covers, key: string): readonly Cover[] {
  return [...covers]
    .filter(([other]) => takesPlace(covers, other, key) && isSeen(covers, other))
    .map(([, cover]) => cover);
}

/**
 * What is covered isn't seen and covers nothing, so what lies below it may be seen again. Of two that cover each other
 * both do. Below a short call it keeps its place. `above`: what this is asked for, against going round in circles.
 */
function isSeen(covers: Covers, key: string, above: readonly string[] = []): boolean {
  const own = covers.get(key);
  return ![...covers].some(
    ([other, over]) =>
      own !== undefined &&
      !isShortCall(other) &&
      !above.includes(other) &&
      takesPlace(covers, other, key) &&
      !takesPlace(covers, key, other) &&
      meets(over, own) &&
      isSeen(covers, other, [...above, key]),
  );
}

/** Whether the cover of `over` takes the place of the overlay. */
function takesPlace(covers: Covers, over: string, key: string): boolean {
  const entry = findOverlay(key);
  const only = covers.get(over)?.only;
  if (over === key || !only || (entry && fillsPicture(entry))) return false;
  if (areAlternatives(over, key)) {
    const order = [...covers.keys()];
    // An operator's own design in its place doesn't tell when it came: it would never be seen.
    return covers.has(key) && order.indexOf(over) > order.indexOf(key);
  }
  return only === 'all' || only.includes(key) || (graphicIdOfKey(key) !== null && coversOwnGraphics(over));
}
