// `node tools/run.mjs tools/draw-tracks.ts`: writes what the pages know of the made-up tracks, so that map, corners and
// cars agree. Run it after a change of their shape, and commit the files.
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { TrackCorner, TrackInfo, TrackProfile, TrackSettings } from '#common/domain/tracks.ts';
import { type MockEvent, oval, road } from '../src/service/sim/mock/events.ts';
import type { Point } from '../src/service/sim/mock/track.ts';

const folder = join(import.meta.dirname, '../assets/track_info_data');
/** The space that profiles are drawn in, and the room left around the track. */
const SPACE = { width: 1120, height: 640, margin: 90 } as const;
/** Every so many slices of the lap a point. */
const POINT_EVERY = 4;
const LABEL_DISTANCE = 34;

/** What only a description has: height in metres along the lap, and the year of the first race. */
const stories: Record<MockEvent['id'], { opened: number; climbM: number; heightAt(f: number): number }> = {
  oval: { opened: 1987, climbM: 3, heightAt: (f) => 61 + 1.5 * Math.sin(2 * Math.PI * f) },
  road: {
    opened: 1964,
    climbM: 31,
    heightAt: (f) => 84 + 12 * Math.sin(2 * Math.PI * (f - 0.08)) + 4 * Math.sin(6 * Math.PI * f),
  },
};

await mkdir(join(folder, 'profiles'), { recursive: true });
const events = [oval, road];
await write('track_info.json', byTrack(infoOf));
await write(
  'track_settings.json',
  byTrack((): TrackSettings => ({ offset: 0, direction: 1 })),
);
await write('track_corners.json', byTrack(cornersOf));
for (const event of events) await write(`profiles/${event.trackId}.json`, profileOf(event));

function byTrack<T>(make: (event: MockEvent) => T): Record<number, T> {
  return Object.fromEntries(events.map((event) => [event.trackId, make(event)]));
}

function write(name: string, content: unknown): Promise<void> {
  return writeFile(join(folder, name), `${JSON.stringify(content)}\n`);
}

function infoOf(event: MockEvent): TrackInfo {
  const points = drawn(event).map((point) => point.join(' '));
  return { trackName: event.trackName, configName: '', activePath: `M${points.join('L')}Z` };
}

function cornersOf(event: MockEvent): TrackCorner[] {
  return event.turns.map(({ name, lapPct }) => ({ lapPct, name, ...labelOffset(event, lapPct) }));
}

function profileOf(event: MockEvent): TrackProfile {
  const { circuit, turns, pits } = event;
  const points = drawn(event);
  const { opened, climbM, heightAt } = stories[event.id];
  const [, second = 0.33, third = 0.67] = event.sectorStarts;
  return {
    v: 1,
    trackId: event.trackId,
    name: event.trackName,
    config: '',
    lengthM: circuit.lengthM,
    dir: event.id === 'oval' ? 'acw' : 'cw',
    opened,
    climbM,
    pts: [...points, points[0] ?? [0, 0]],
    f: [...points.map((_, i) => round(i / points.length, 4)), 1],
    pit: [pitLane(event, pits.entryM, pits.entryM + pits.lengthM)],
    elev: Array.from({ length: 41 }, (_, i) => [i / 40, round(heightAt(i / 40), 1)]),
    corners: turns.map(({ name, lapPct }) => ({ n: name, f: lapPct, ...labelOffset(event, lapPct) })),
    ticks: turns.length > 6 ? [0, 2, 4, 6, 9, 12] : turns.map((_, i) => i),
    sectors: [second, third],
    source: 'mockup',
  };
}

/** The outline in the space of the profiles, the largest that fits. */
function drawn({ circuit }: MockEvent): [number, number][] {
  const { outline } = circuit;
  const [left, right] = bounds(outline.map(([x]) => x));
  const [top, bottom] = bounds(outline.map(([, y]) => y));
  const scale = Math.min(
    (SPACE.width - 2 * SPACE.margin) / (right - left),
    (SPACE.height - 2 * SPACE.margin) / (bottom - top),
  );
  return outline
    .filter((_, i) => i % POINT_EVERY === 0)
    .map(([x, y]) => [
      round(SPACE.width / 2 + (x - (left + right) / 2) * scale, 1),
      round(SPACE.height / 2 + (y - (top + bottom) / 2) * scale, 1),
    ]);
}

/** Beside the track, on its inner side. */
function pitLane(event: MockEvent, fromM: number, toM: number): [number, number][] {
  const points = drawn(event);
  const inner = event.id === 'oval' ? -1 : 1;
  return Array.from({ length: 13 }, (_, i) => {
    const fraction = (fromM + ((toM - fromM) * i) / 12) / event.circuit.lengthM;
    const [[x, y], [outX, outY]] = pointAndNormal(points, fraction);
    const away = i === 0 || i === 12 ? 0 : 11 * inner;
    return [round(x + away * outX, 1), round(y + away * outY, 1)];
  });
}

/** Labels stand outside the bend. */
function labelOffset(event: MockEvent, lapPct: number): { dx: number; dy: number } {
  const { curvature } = event.circuit;
  const [, [x, y]] = pointAndNormal(drawn(event), lapPct);
  const side = (curvature[Math.round(lapPct * curvature.length)] ?? 0) > 0 ? -LABEL_DISTANCE : LABEL_DISTANCE;
  return { dx: Math.round(x * side), dy: Math.round(y * side) };
}

/** The nearest point of the outline, and the direction to the right of the cars there. */
function pointAndNormal(points: readonly Point[], fraction: number): [Point, Point] {
  const at = (i: number): Point => points[(i + points.length) % points.length] ?? [0, 0];
  const index = Math.round(fraction * points.length);
  const [beforeX, beforeY] = at(index - 1);
  const [afterX, afterY] = at(index + 1);
  const length = Math.hypot(afterX - beforeX, afterY - beforeY);
  return [at(index), [-(afterY - beforeY) / length, (afterX - beforeX) / length]];
}

function bounds(values: readonly number[]): [number, number] {
  return [Math.min(...values), Math.max(...values)];
}

function round(value: number, digits: number): number {
  return Number(value.toFixed(digits));
}
