// The geometry of the track intro: the map in the space of the profile, and the heights of the lap below it.
import {
  elevationAt,
  outlineSlice,
  pointAtFraction,
  polylinePath,
  type SectorSplits,
  type TrackPoint,
} from '#common/domain/trackProfile.ts';
import type { TrackProfile } from '#common/domain/tracks.ts';
import { clamp } from '#common/lib/clamp.ts';

export const MAP = { width: 1120, height: 640 } as const;
export const CHART = { width: 1728, height: 150 } as const;
/** Above the curve there is room for words. */
const CHART_HEAD = 18;

type Anchor = 'start' | 'middle' | 'end';

export interface CornerLabel {
  readonly name: string;
  /** Of the lap. */
  readonly fraction: number;
  readonly at: TrackPoint;
  readonly label: TrackPoint;
  readonly anchor: Anchor;
  readonly heightM: number | null;
}

export interface ChartWords {
  readonly text: string;
  readonly at: TrackPoint;
  readonly anchor: Anchor;
}

export interface ElevationArt {
  /** What lies below the curve, sector by sector. */
  readonly areas: readonly string[];
  readonly curve: string;
  readonly ticks: readonly ChartWords[];
  readonly low: ChartWords;
  readonly high: ChartWords;
}

export interface TrackArt {
  readonly full: string;
  readonly pit: readonly string[];
  readonly secs: readonly string[];
  /** The start line. */
  readonly sf: TrackPoint;
  /** Its mark stands across the track, in degrees. */
  readonly sfRot: number;
  readonly labs: readonly CornerLabel[];
  /** Null for a track without heights. */
  readonly elev: ElevationArt | null;
}

export function trackArt(profile: TrackProfile, [second, third]: SectorSplits): TrackArt {
  const ranges = [
    [0, second],
    [second, third],
    [third, 1],
  ] as const;
  const sf = pointAtFraction(profile, 0);
  const next = profile.pts.find(([x, y]) => x !== sf[0] || y !== sf[1]) ?? sf;
  return {
    full: polylinePath(profile.pts),
    pit: profile.pit.map(polylinePath),
    secs: ranges.map(([from, to]) => polylinePath(outlineSlice(profile, from, to))),
    sf,
    sfRot: (Math.atan2(next[1] - sf[1], next[0] - sf[0]) * 180) / Math.PI + 90,
    labs: profile.corners.map(({ n, f, dx, dy }) => {
      const at = pointAtFraction(profile, f);
      const anchor = dx < -20 ? 'end' : dx > 20 ? 'start' : 'middle';
      const label = [at[0] + dx, at[1] + dy] as const;
      return { name: n, fraction: f, at, label, anchor, heightM: elevationAt(profile, f) };
    }),
    elev: profile.elev.length > 1 ? elevationArt(profile, ranges) : null,
  };
}

/** The heights at the foot and the head of the chart: a flat track mustn't look like a mountain. */
export function nvElevRange(elev: TrackProfile['elev']): readonly [low: number, high: number] {
  const heights = elev.map(([, heightM]) => heightM);
  const [lowest, highest] = [Math.min(...heights), Math.max(...heights)];
  const low = Math.floor((lowest - 5) / 10) * 10;
  const high = Math.ceil((highest + 5) / 10) * 10;
  if (high - low >= 40) return [low, high];
  const raised = Math.floor(((lowest + highest) / 2 - 20) / 10) * 10;
  return [raised, raised + 40];
}

/** Where a height stands in the chart. */
export function chartScale(elev: TrackProfile['elev']): (fraction: number, heightM: number) => TrackPoint {
  const [low, high] = nvElevRange(elev);
  const { width, height } = CHART;
  return (fraction, heightM) => [
    fraction * width,
    height - ((heightM - low) / (high - low)) * (height - CHART_HEAD),
  ];
}

/** The start line counts as the lowest place when it lies so little above it. */
const NEAR_LOWEST_M = 3;
const WORDS_ABOVE = 10;

function elevationArt(
  profile: TrackProfile,
  ranges: readonly (readonly [number, number])[],
): ElevationArt | null {
  const { elev, corners, ticks } = profile;
  const [first, next] = elev;
  if (!first || !next) return null;
  const place = chartScale(elev);
  const onCurve = (fraction: number) => place(fraction, elevationAt(profile, fraction) ?? 0);
  const spacing = next[0] - first[0];
  const lowest = elev.reduce((low, entry) => (entry[1] < low[1] ? entry : low));
  const highest = elev.reduce((high, entry) => (entry[1] > high[1] ? entry : high));
  const above = ([fraction, heightM]: readonly [number, number], anchor: Anchor): ChartWords => {
    const [x, y] = place(fraction, heightM);
    return { text: `${Math.round(heightM)} M`, at: [x, y - WORDS_ABOVE], anchor };
  };
  const startsLow = first[1] - lowest[1] <= NEAR_LOWEST_M;
  return {
    areas: ranges.map(([from, to]) => {
      const line = elev
        .map(([fraction]) => fraction)
        .filter((fraction) => fraction >= from - spacing && fraction <= to + spacing)
        .map((fraction) => onCurve(clamp(fraction, from, to)));
      const foot = (fraction: number): TrackPoint => [fraction * CHART.width, CHART.height];
      return `${polylinePath([foot(from), ...line, foot(to)])}Z`;
    }),
    curve: polylinePath(elev.map(([fraction, heightM]) => place(fraction, heightM))),
    ticks: ticks.flatMap((corner, index) => {
      const { n, f } = corners[corner] ?? {};
      if (n === undefined || f === undefined) return [];
      const anchor = index === 0 ? 'start' : index === ticks.length - 1 ? 'end' : 'middle';
      return [{ text: n.toUpperCase(), at: onCurve(f), anchor }];
    }),
    low: startsLow
      ? { ...above([0, first[1]], 'start'), text: `${Math.round(lowest[1])} M` }
      : above(lowest, 'middle'),
    high: above(highest, 'middle'),
  };
}
