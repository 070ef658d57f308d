// What is known of a track beside the simulator's data: its outline, its corners and its profile. The files lie in
// "/track_info_data/", keyed by track id.
import { clamp } from '../lib/clamp.ts';
import { isRecord } from '../lib/isRecord.ts';

export interface TrackCorner {
  /** Fraction of the lap. */
  lapPct: number;
  name: string;
  /** Where the label stands from the corner's point, in px. */
  dx: number;
  dy: number;
}

export const trackCornerLimits = { count: 512, name: 32, offset: 400 } as const;

/** "track_info.json" */
export interface TrackInfo {
  trackName: string;
  configName: string;
  /** SVG path data. */
  activePath: string;
}

/** "track_settings.json" */
export interface TrackSettings {
  /** Where the start line lies, as a fraction of the path. */
  offset: number;
  /** Whether cars run along the path or against it. */
  direction: 1 | -1;
  /** Stands in for `activePath`. */
  customTrackPath?: string;
}

/** "profiles/<id>.json": the track as it is drawn and described on air. Points lie in a space of 1120 × 640. */
export interface TrackProfile {
  v: 1;
  trackId: number;
  name: string;
  config: string;
  lengthM: number | null;
  dir: 'cw' | 'acw';
  opened: number | null;
  climbM: number | null;
  pts: [x: number, y: number][];
  /** Lap fraction of each point, from 0 to 1. */
  f: number[];
  pit: [x: number, y: number][][];
  /** Lap fraction and height in m. */
  elev: [fraction: number, heightM: number][];
  corners: { n: string; f: number; dx: number; dy: number }[];
  /** Indexes of the corners named under the elevation chart. */
  ticks: number[];
  /** Where the second and the third sector begin. */
  sectors: [number, number] | null;
  source: 'osm+srtm' | 'mockup' | 'iracing';
}

export interface TrackData {
  /** By track id, as is the other. */
  readonly info: Readonly<Record<string, Partial<TrackInfo>>>;
  readonly settings: Readonly<Record<string, Partial<TrackSettings>>>;
}

export interface TrackEntry {
  readonly trackId: number;
  readonly label: string;
  readonly path: string;
  readonly offset: number;
  readonly direction: 1 | -1;
}

/** Null for a track that can't be drawn. */
export function trackEntry(data: TrackData | null, trackId: number): TrackEntry | null {
  const info = data?.info[trackId];
  const settings = data?.settings[trackId];
  const path = settings?.customTrackPath || info?.activePath;
  if (!info || !settings || !path) return null;
  const { offset, direction } = settings;
  if (typeof offset !== 'number' || !(offset >= 0 && offset <= 1)) return null;
  if (direction !== 1 && direction !== -1) return null;
  const name = info.trackName || `Track ${trackId}`;
  return { trackId, label: info.configName ? `${name} / ${info.configName}` : name, path, offset, direction };
}

/** The corners that come with the program, from "track_corners.json"; null for a track that it doesn't list. */
export function builtInTrackCorners(cornersFile: unknown, trackId: number): TrackCorner[] | null {
  const corners = entryOf(cornersFile, trackId);
  return Array.isArray(corners) ? readTrackCorners(corners) : null;
}

/** The valid corners of any value, in the order of the lap. */
export function readTrackCorners(value: unknown): TrackCorner[] {
  if (!Array.isArray(value)) return [];
  return value
    .flatMap((corner) => {
      if (!isRecord(corner) || typeof corner.name !== 'string') return [];
      const { lapPct, name } = corner;
      if (typeof lapPct !== 'number' || !(lapPct >= 0 && lapPct <= 1)) return [];
      const { name: maxName } = trackCornerLimits;
      return [{ lapPct, name: name.trim().slice(0, maxName), dx: offset(corner.dx), dy: offset(corner.dy) }];
    })
    .slice(0, trackCornerLimits.count)
    .sort((a, b) => a.lapPct - b.lapPct);
}

/** The corner that a car has reached last; before the first one of the lap it is the last one. */
export function cornerAt(corners: readonly TrackCorner[], lapPct: number): TrackCorner | undefined {
  const ordered = corners.toSorted((a, b) => a.lapPct - b.lapPct);
  return ordered.findLast((corner) => corner.lapPct <= lapPct) ?? ordered.at(-1);
}

function entryOf(file: unknown, trackId: number): unknown {
  if (!isRecord(file) || !Number.isInteger(trackId) || trackId <= 0) return undefined;
  return Object.hasOwn(file, trackId) ? file[trackId] : undefined;
}

function offset(value: unknown): number {
  const { offset: max } = trackCornerLimits;
  return typeof value === 'number' && Number.isFinite(value) ? clamp(value, -max, max) : 0;
}
