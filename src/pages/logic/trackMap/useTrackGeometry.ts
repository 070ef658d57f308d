import { type RefObject, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { TrackEntry } from '#common/domain/tracks.ts';
import { wrap } from '#common/lib/wrap.ts';
import { lerpPoint, type Point } from './ovalPoint.ts';

/** Room around the track for cars and names, in units of the path. */
const MARGIN = 140;

export interface TrackMetrics {
  readonly length: number;
  readonly viewBox: string;
}

export type Line = readonly [from: Point, to: Point];

export interface TrackGeometry {
  /** For the `path` element that draws the track. */
  readonly pathRef: RefObject<SVGPathElement | null>;
  /** Null until the path is drawn. */
  readonly metrics: TrackMetrics | null;
  readonly pointAtLapPct: (lapPct: number) => Point | null;
  /** Across the track, so far to each side. */
  readonly startFinishLine: (halfLength: number) => Line | null;
}

/** Where cars stand on the drawn track. */
export function useTrackGeometry(entry: TrackEntry | null | undefined): TrackGeometry {
  const pathRef = useRef<SVGPathElement>(null);
  const [metrics, setMetrics] = useState<TrackMetrics | null>(null);
  const drawn = entry?.path;

  useLayoutEffect(() => {
    const path = pathRef.current;
    if (!drawn || !path) {
      setMetrics(null);
      return;
    }
    const measure = () =>
      setMetrics((known) => {
        const next = measurePath(path);
        return next && (next.length !== known?.length || next.viewBox !== known.viewBox) ? next : known;
      });
    measure();
    const svg = path.ownerSVGElement;
    if (!svg) return;
    const resized = new ResizeObserver(measure);
    resized.observe(svg);
    return () => resized.disconnect();
  }, [drawn]);

  const pointAt = useMemo(() => {
    let points: readonly Point[] | undefined;
    return (share: number): Point | null => {
      const path = pathRef.current;
      if (!entry || !path || !metrics) return null;
      points ??= pointsAlong(path, metrics.length);
      return pointAmong(points, wrap(share, 1));
    };
  }, [entry, metrics]);
  return useMemo(
    () => ({
      pathRef,
      metrics,
      pointAtLapPct: (lapPct) => (entry ? pointAt(pathShare(entry, lapPct)) : null),
      startFinishLine: (halfLength) =>
        entry ? lineAcross(pointAt(entry.offset), pointAt(entry.offset + 0.001), halfLength) : null,
    }),
    [entry, metrics, pointAt],
  );
}

/** So many that the straight ways between them can't be told from the curve. */
const POINTS = 800;

/** Asked once: each question to the path makes the browser work out the styles of all that moves. */
function pointsAlong(path: SVGPathElement, length: number): readonly Point[] {
  return Array.from({ length: POINTS + 1 }, (_, index) => path.getPointAtLength((index / POINTS) * length));
}

function pointAmong(points: readonly Point[], share: number): Point | null {
  const index = Math.floor(share * POINTS);
  const [from, to] = points.slice(index, index + 2);
  return from && to ? lerpPoint(from, to, share * POINTS - index) : null;
}

/** How far along the path a car is, 0 to 1. */
export function pathShare(
  { offset, direction }: Pick<TrackEntry, 'offset' | 'direction'>,
  lapPct: number,
): number {
  return wrap(offset + direction * lapPct, 1);
}

/** The line through the first point, square to the way to the second. */
export function lineAcross(at: Point | null, next: Point | null, halfLength: number): Line | null {
  if (!at || !next) return null;
  const length = Math.hypot(next.x - at.x, next.y - at.y);
  if (length === 0) return null;
  const x = (-(next.y - at.y) / length) * halfLength;
  const y = ((next.x - at.x) / length) * halfLength;
  return [
    { x: at.x - x, y: at.y - y },
    { x: at.x + x, y: at.y + y },
  ];
}

/** Null while the path isn't laid out. */
function measurePath(path: SVGPathElement): TrackMetrics | null {
  try {
    const length = path.getTotalLength();
    const { x, y, width, height } = path.getBBox();
    if (!(length > 0 && width > 0 && height > 0)) return null;
    return {
      length,
      viewBox: `${x - MARGIN} ${y - MARGIN} ${width + 2 * MARGIN} ${height + 2 * MARGIN}`,
    };
  } catch {
    return null;
  }
}
