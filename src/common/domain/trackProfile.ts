// Reads the description that a track is drawn from on air, and tells what graphics need of it.
import { isRecord } from '../lib/isRecord.ts';
import { isWholeWithin } from '../lib/isWholeWithin.ts';
import { wrap } from '../lib/wrap.ts';
import type { SessionPayload, StandingsCar } from './live/payloads.ts';
import type { TrackProfile } from './tracks.ts';

export type TrackPoint = readonly [x: number, y: number];
/** Where the second and the third sector begin, as fractions of the lap. */
export type SectorSplits = readonly [second: number, third: number];

const MAX_CORNERS = 24;
const MAX_TICKS = 6;
const MAX_CORNER_NAME = 32;

/** Null for anything that can't be drawn. */
export function parseTrackProfile(value: unknown): TrackProfile | null {
  if (!isRecord(value) || value.v !== 1 || !isWholeWithin(value.trackId, 1)) return null;
  const pts = points(value.pts, 8);
  const f = pts && lapFractions(value.f, pts.length);
  if (!pts || !f) return null;
  const elev = elevation(value.elev);
  const corners = list(value.corners).flatMap(corner).slice(0, MAX_CORNERS);
  return {
    v: 1,
    trackId: value.trackId,
    name: text(value.name),
    config: text(value.config),
    lengthM: between(value.lengthM, 100, 100_000) ? value.lengthM : null,
    dir: value.dir === 'cw' ? 'cw' : 'acw',
    opened: isWholeWithin(value.opened, 1801, 2199) ? value.opened : null,
    climbM:
      elev.length > 0 && (value.climbM === 0 || between(value.climbM, 0, 3000))
        ? Math.round(value.climbM)
        : null,
    pts,
    f,
    pit: list(value.pit).flatMap((lane) => {
      const read = points(lane, 2);
      return read ? [read] : [];
    }),
    elev,
    corners,
    ticks: list(value.ticks)
      .filter((tick): tick is number => isWholeWithin(tick, 0, corners.length - 1))
      .slice(0, MAX_TICKS),
    sectors: sectors(value.sectors),
    source: value.source === 'osm+srtm' || value.source === 'mockup' ? value.source : 'iracing',
  };
}

export interface TrackFacts {
  readonly name: string;
  readonly lengthM: number | null;
  readonly turns: number | null;
  readonly climbM: number | null;
  readonly dir: 'cw' | 'acw';
  readonly opened: number | null;
}

/** What is said of the track: the simulator knows its name and length best, but for a made-up track. */
export function trackProfileFacts(
  profile: TrackProfile,
  session: Pick<SessionPayload, 'trackName' | 'trackLengthM' | 'trackNumTurns'>,
): TrackFacts {
  const { climbM, dir, opened } = profile;
  const ofSimulator = positive(session.trackLengthM);
  return {
    name: session.trackName.trim() || profile.name,
    lengthM:
      profile.source === 'mockup' ? (profile.lengthM ?? ofSimulator) : (ofSimulator ?? profile.lengthM),
    turns: positive(session.trackNumTurns),
    climbM,
    dir,
    opened,
  };
}

/** Three sectors, of however many the simulator times. */
export function sectorSplits(
  profile: Pick<TrackProfile, 'sectors'>,
  sectorStartPct: readonly number[] = [],
): SectorSplits {
  const inside = sectorStartPct.filter((start) => start > 0 && start < 1);
  const [first, second] = inside;
  if (sectorStartPct.length === 3 && inside.length === 2 && first && second && first < second) {
    return [first, second];
  }
  if (profile.sectors) return profile.sectors;
  const nearThird = nearest(inside, 1 / 3);
  const nearTwoThirds = nearest(
    inside.filter((start) => start > (nearThird ?? 1)),
    2 / 3,
  );
  return nearThird && nearTwoThirds ? [nearThird, nearTwoThirds] : [1 / 3, 2 / 3];
}

/** Whoever starts first, else the fastest of qualifying whose lap counts; only a car with a qualifying lap. */
export function poleSitter<C extends Pick<StandingsCar, 'startPosition' | 'bestQualLapTimeSec' | 'carFlag'>>(
  cars: readonly C[],
): C | null {
  const timed = cars.filter((car) => positive(car.bestQualLapTimeSec) !== null);
  const counted = timed.filter(({ carFlag }) => carFlag !== 'dsq');
  const byTime = counted.toSorted((a, b) => Number(a.bestQualLapTimeSec) - Number(b.bestQualLapTimeSec));
  return timed.find((car) => car.startPosition === 1) ?? byTime[0] ?? null;
}

/** Where a car is drawn; fractions beyond a lap go round. */
export function pointAtFraction({ pts, f }: Pick<TrackProfile, 'pts' | 'f'>, fraction: number): TrackPoint {
  const place = fraction >= 0 && fraction <= 1 ? fraction : wrap(fraction, 1);
  const at = bracket(f, place, (known) => known);
  const [x0, y0] = pts[at.index] ?? [0, 0];
  const [x1, y1] = pts[at.index + 1] ?? [x0, y0];
  return [x0 + (x1 - x0) * at.share, y0 + (y1 - y0) * at.share];
}

/** In m; null for a track without heights. */
export function elevationAt({ elev }: Pick<TrackProfile, 'elev'>, fraction: number): number | null {
  const [first, last] = [elev[0], elev.at(-1)];
  if (!first || !last) return null;
  if (fraction <= first[0]) return first[1];
  if (fraction >= last[0]) return last[1];
  const { index, share } = bracket(elev, fraction, ([known]) => known);
  const from = elev[index]?.[1] ?? 0;
  return from + ((elev[index + 1]?.[1] ?? from) - from) * share;
}

/** From one fraction of the lap to a later one; it doesn't go on beyond the finish line. */
export function outlineSlice(profile: Pick<TrackProfile, 'pts' | 'f'>, from: number, to: number) {
  const between = profile.pts.filter((_, index) => {
    const fraction = profile.f[index] ?? 0;
    return fraction >= from && fraction <= to;
  });
  return [pointAtFraction(profile, from), ...between, pointAtFraction(profile, to)];
}

/** SVG path data of straight lines. */
export function polylinePath(line: readonly TrackPoint[]): string {
  return `M${line.map(([x, y]) => `${x.toFixed(1)},${y.toFixed(1)}`).join('L')}`;
}

/** The entry before the place, and how far the place lies towards the next one. */
function bracket<T>(sorted: readonly T[], place: number, of: (entry: T) => number) {
  const fractionAt = (index: number) => of(sorted[index] as T);
  let low = 0;
  let high = sorted.length - 1;
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if (fractionAt(middle) < place) low = middle;
    else high = middle;
  }
  const length = fractionAt(high) - fractionAt(low);
  return { index: low, share: length > 0 ? (place - fractionAt(low)) / length : 0 };
}

function nearest(values: readonly number[], target: number): number | undefined {
  return values.toSorted((a, b) => Math.abs(a - target) - Math.abs(b - target))[0];
}

function positive(value: number | null | undefined): number | null {
  return value && value > 0 ? value : null;
}

function between(value: unknown, above: number, below: number): value is number {
  return typeof value === 'number' && value > above && value < below;
}

function isFraction(value: unknown): value is number {
  return typeof value === 'number' && value >= 0 && value <= 1;
}

function neverFalls(values: readonly number[]): boolean {
  return values.every((value, index) => index === 0 || value >= (values[index - 1] ?? 0));
}

function text(value: unknown): string {
  return typeof value === 'string' ? value : '';
}

function list(value: unknown): readonly unknown[] {
  return Array.isArray(value) ? value : [];
}

/** They may lie a little outside of the drawing. */
function points(value: unknown, least: number): [number, number][] | null {
  const isPoint = (point: unknown): point is [number, number] =>
    Array.isArray(point) &&
    point.length === 2 &&
    isWithin(point[0], -400, 1520) &&
    isWithin(point[1], -400, 1040);
  const all = list(value);
  return all.length >= least && all.every(isPoint) ? [...all] : null;
}

function isWithin(value: unknown, low: number, high: number): boolean {
  return typeof value === 'number' && value >= low && value <= high;
}

function lapFractions(value: unknown, count: number): number[] | null {
  const all = list(value);
  if (all.length !== count || !all.every(isFraction)) return null;
  return all[0] === 0 && all.at(-1) === 1 && neverFalls(all) ? [...all] : null;
}

/** Whole or not at all: a gap in it would be drawn as a cliff. */
function elevation(value: unknown): [number, number][] {
  const isHeight = (entry: unknown): entry is [number, number] =>
    Array.isArray(entry) && entry.length === 2 && isFraction(entry[0]) && between(entry[1], -500, 9000);
  const all = list(value);
  if (all.length < 2 || !all.every(isHeight)) return [];
  return neverFalls(all.map(([fraction]) => fraction)) ? [...all] : [];
}

function corner(value: unknown): TrackProfile['corners'] {
  if (!isRecord(value) || !isFraction(value.f)) return [];
  const n = text(value.n).trim().slice(0, MAX_CORNER_NAME);
  const { f, dx, dy } = value;
  return n && Number.isFinite(dx) && Number.isFinite(dy) ? [{ n, f, dx: Number(dx), dy: Number(dy) }] : [];
}

function sectors(value: unknown): TrackProfile['sectors'] {
  const [second, third] = list(value);
  return between(second, 0, 1) && between(third, second, 1) ? [second, third] : null;
}
