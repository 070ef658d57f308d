// Portraits for the drivers of the made-up race, so that graphics with photos can be seen without real people.
import { hash } from 'node:crypto';
import { existsSync, mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { DriverProfile } from '#common/domain/live/payloads.ts';
import { encodePng } from '../../league/images/png.ts';

type Profiles = Readonly<Record<number, DriverProfile>>;
type Colour = readonly [number, number, number];

const SIDE = 256;
const MOST = 64;
const bases: readonly Colour[] = [
  [24, 64, 120],
  [18, 96, 84],
  [86, 40, 112],
];
const skin: Colour = [236, 196, 160];
const shirt: Colour = [32, 36, 44];
const band: Colour = [255, 106, 0];

/** The profiles with a photo for each of the first drivers; as they were when the folder can't be written to. */
export function writeDemoHeadshots(profiles: Profiles, custIds: readonly number[], dir: string): Profiles {
  const next: Record<number, DriverProfile> = { ...profiles };
  const drawn = new Map<number, { png: Buffer; photoHash: string }>();
  try {
    mkdirSync(dir, { recursive: true });
    for (const [index, custId] of custIds.slice(0, MOST).entries()) {
      const kind = index % bases.length;
      const portrait = drawn.get(kind) ?? portraitOf(kind);
      drawn.set(kind, portrait);
      const { png, photoHash } = portrait;
      const path = join(dir, `${custId}-${photoHash}.png`);
      if (!existsSync(path)) {
        writeFileSync(`${path}.part`, png);
        renameSync(`${path}.part`, path);
      }
      next[custId] = { ...profiles[custId], photoHash };
    }
    return next;
  } catch {
    return profiles;
  }
}

function portraitOf(index: number) {
  const png = demoHeadshotPng(index);
  return { png, photoHash: hash('sha256', png) };
}

/** The same index always gives the same bytes. */
export function demoHeadshotPng(index: number): Buffer {
  const base = bases[Math.abs(index) % bases.length] as Colour;
  const pixels = new Uint8Array(SIDE * SIDE * 4).fill(255);
  for (let at = 0; at < SIDE * SIDE; at++) {
    const colour = colourAt(Math.floor(at / SIDE), at % SIDE, base);
    pixels.set(colour.map(Math.round), at * 4);
  }
  return encodePng({ width: SIDE, height: SIDE, pixels });
}

function colourAt(row: number, column: number, base: Colour): readonly number[] {
  if (row >= 236) return band;
  const across = (column - 128) ** 2;
  if (across + (row - 104) ** 2 < 48 ** 2) return skin;
  if (row > 168 && across / 100 ** 2 + (row - 250) ** 2 / 86 ** 2 < 1) return shirt;
  const light = 0.6 + 0.4 * (1 - row / SIDE);
  return base.map((channel) => channel * light);
}
