/*
 * Turns a track profile, the session and the pole sitter into the ready texts and the small
 * outline of the facts card. `nvTrackFactsModel` first gathers the facts, then drops the cells
 * that are unknown or switched off. `nvMiniOutline` stands by itself: it thins the points,
 * measures them and fits them into a fixed box. Everything here is computed from the arguments,
 * with no state kept between calls.
 */
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { norvaneCardPartOn } from '#common/domain/scene/norvane/cardPartOn.ts';
import type { NorvaneCards } from '#common/domain/scene/norvane/cards.ts';
import { polylinePath, type TrackPoint, trackProfileFacts } from '#common/domain/trackProfile.ts';
import type { TrackProfile } from '#common/domain/tracks.ts';
import { nvLapText } from '../../../overlays/kit/norvane/nvText.ts';
import { nvSplitTrackName, type SplitTrackName } from './trackName.ts';

export type TrackFactsSession = Pick<
  SessionPayload,
  'trackName' | 'trackLengthM' | 'trackNumTurns' | 'trackCity' | 'trackCountry'
>;
export type PoleSitter = Pick<StandingsCar, 'driverName' | 'bestQualLapTimeSec'>;

export interface TrackFactCell {
  readonly key: 'turns' | 'climb' | 'direction' | 'opened' | 'pole';
  readonly label: string;
  readonly value: string;
  readonly unit?: string;
  /** Who set the time. */
  readonly name?: string;
}

export interface TrackFactsModel {
  readonly name: SplitTrackName;
  /** Layout, city and country. */
  readonly loc: string;
  readonly km: string | null;
  readonly outline: MiniOutline;
  readonly cells: readonly TrackFactCell[];
}

/** What the card says of the track, without the parts that the operator has switched off. */
export function nvTrackFactsModel(
  profile: TrackProfile,
  session: TrackFactsSession,
  pole: PoleSitter | null,
  cards: NorvaneCards,
): TrackFactsModel {
  const has = (part: Parameters<typeof norvaneCardPartOn<'trackFacts'>>[2]) =>
    norvaneCardPartOn(cards, 'trackFacts', part);
  const { name, lengthM, turns, climbM, dir, opened } = trackProfileFacts(profile, session);
  // No pole sitter and no time both become 0, and the cell needs a time above 0.
  const poleTime = pole?.bestQualLapTimeSec ?? 0;
  // Unknown facts become false and are filtered out below. The tests are against null, so a climb
  // of 0 is still shown. The order here is the order on the card.
  const cells: readonly (TrackFactCell | false)[] = [
    turns !== null && { key: 'turns', label: 'TURNS', value: String(turns) },
    climbM !== null && { key: 'climb', label: 'CLIMB', value: String(climbM), unit: 'M' },
    { key: 'direction', label: 'DIRECTION', value: dir === 'cw' ? 'CLOCKWISE' : 'ANTI-CW' },
    opened !== null && { key: 'opened', label: 'OPENED', value: String(opened) },
    pole !== null &&
      poleTime > 0 && { key: 'pole', label: 'POLE', value: nvLapText(poleTime), name: pole.driverName },
  ];
  // The name and the outline don't depend on the switches.
  return {
    name: nvSplitTrackName(name),
    loc: has('location') ? location(profile, session) : '',
    km: has('length') && lengthM !== null ? (lengthM / 1000).toFixed(3) : null,
    outline: nvMiniOutline(profile.pts),
    cells: cells.filter((cell): cell is TrackFactCell => cell !== false && has(cell.key)),
  };
}

export interface MiniOutline {
  /** SVG path data. */
  readonly d: string;
  /** Where the start line is. */
  readonly sf: TrackPoint;
}

export const MINI_OUTLINE = { width: 84, height: 70 } as const;
const MINI_POINTS = 140;

/** The track as small as a stamp, in the middle of its box. */
export function nvMiniOutline(points: readonly TrackPoint[]): MiniOutline {
  // Up to 279 points the step is 1 and all are kept; 1000 points give a step of 7.
  const step = Math.max(1, Math.floor(points.length / MINI_POINTS));
  // The last point is kept even when the step misses it, or the outline would stop short of its
  // end.
  const sampled = points
    .filter((_, index) => index % step === 0 || index === points.length - 1)
    .map(([x, y]) => [Number(x.toFixed(1)), Number(y.toFixed(1))] as const);
  const [left, right] = bounds(sampled.map(([x]) => x));
  const [top, bottom] = bounds(sampled.map(([, y]) => y));
  const { width, height } = MINI_OUTLINE;
  // One scale for both sides keeps the track's proportions. The floor of 1 prevents a division by
  // zero for a track that is straight along one axis.
  const scale = Math.min(width / Math.max(1, right - left), height / Math.max(1, bottom - top));
  const placed = sampled.map(
    ([x, y]): TrackPoint => [
      width / 2 + (x - (left + right) / 2) * scale,
      height / 2 + (y - (top + bottom) / 2) * scale,
    ],
  );
  // The start line is the first point, as index 0 passes the filter with each step. Without points
  // it falls back to 0,0.
  return { d: polylinePath(placed), sf: placed[0] ?? [0, 0] };
}

/**
 * An empty list gives Infinity and -Infinity; the floor of 1 in the scale absorbs that.
 */
function bounds(values: readonly number[]): readonly [number, number] {
  return [Math.min(...values), Math.max(...values)];
}

function location({ config }: TrackProfile, { trackCity, trackCountry }: TrackFactsSession): string {
  // A dash goes only when it has spaces on both sides: "[Retired] Grand Prix - Short" becomes
  // "Grand Prix Short", while a hyphen inside a word stays.
  const layout = config.replace(/\[Retired\]\s*/, '').replace(/\s+[-–—]\s+/g, ' ');
  return [layout, trackCity, trackCountry]
    .map((part) => part.trim())
    .filter(Boolean)
    .join(' · ');
}
