import { readFile, stat } from 'node:fs/promises';
import type { Failed } from '../images/createImageThread.ts';
import { decodePng, encodePng } from '../images/png.ts';
import { extractBannerStrip, type Placement, type Strip, warpStripOnto } from '../images/quadWarp.ts';
import { decodeTga } from '../images/tga.ts';

/** Where the banner of a car model stands, and in what picture of it. */
export interface BannerPlacement extends Placement {
  /** Another one for each change. */
  rev: number;
  render: { width: number; height: number };
}

export interface WindscreenJob {
  /** Of the banner in this place. */
  key: string;
  banner: { file: string; format: 'png' | 'tga' };
  placement: BannerPlacement;
  /** The simulator's picture of the car. */
  render: Uint8Array;
}

export type WindscreenResult = { ok: true; bytes: Uint8Array } | Failed;
export type RunWindscreenJob = (job: WindscreenJob) => Promise<WindscreenResult>;

/** The largest that an uncompressed one can be. */
const MAX_BANNER_BYTES = 32 * 1024 * 1024;
/** Car models of an evening. */
const MAX_STRIPS = 16;
const strips = new Map<string, Strip>();

/** Never rejects. The error is how the attempt ended, or the message of what nobody foresaw. */
export async function runWindscreenJob(job: WindscreenJob): Promise<WindscreenResult> {
  const { placement } = job;
  const strip = await stripOf(job).catch(() => null);
  if (!strip) return { ok: false, error: 'banner-unreadable' };
  const picture = readOrNull(job.render);
  if (!picture) return { ok: false, error: 'render-unreadable' };
  const { width, height } = placement.render;
  if (picture.width !== width || picture.height !== height) return { ok: false, error: 'render-size' };
  try {
    warpStripOnto(picture, strip, placement.dst);
    return { ok: true, bytes: encodePng(picture) };
  } catch (error) {
    return { ok: false, error: String(error) };
  }
}

async function stripOf({ key, banner, placement }: WindscreenJob): Promise<Strip> {
  const known = strips.get(key);
  if (known) return known;
  if ((await stat(banner.file)).size > MAX_BANNER_BYTES) throw new Error('too large');
  const bytes = await readFile(banner.file);
  const strip = extractBannerStrip(banner.format === 'tga' ? decodeTga(bytes) : decodePng(bytes), placement);
  strips.set(key, strip);
  for (const oldest of strips.keys()) {
    if (strips.size <= MAX_STRIPS) break;
    strips.delete(oldest);
  }
  return strip;
}

function readOrNull(render: Uint8Array) {
  try {
    return decodePng(render);
  } catch {
    return null;
  }
}
