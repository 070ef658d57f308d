// Makes the files that a league puts into a car's folder.
import { hash } from 'node:crypto';
import { messageOf } from '#common/lib/messageOf.ts';
import { compositeOver, resizePixels } from '../images/compose.ts';
import type { PaintImage, Pixels } from '../images/contracts.ts';
import type { Failed } from '../images/createImageThread.ts';
import { decodePng } from '../images/png.ts';
import { decodeTga, encodeTga } from '../images/tga.ts';

export interface BannerFile {
  bytes: Uint8Array;
  format: 'tga' | 'png';
}

/** What the opacity below a banner becomes; in a paint it isn't opacity. */
export type AlphaMode = 'keep' | 'over';

/** `hash`: what the download has to match; empty when that isn't known. */
export type PaintJob = { hash: string } & (
  | { kind: 'file'; bytes: Uint8Array }
  /** Only reads it. */
  | { kind: 'banner'; banner: BannerFile }
  | { kind: 'paint'; paint: Uint8Array; banner: BannerFile | null; alpha: AlphaMode }
  | { kind: 'decal'; banner: BannerFile; side: number }
);

/** What goes to the disk. */
export interface MadeFile {
  bytes: Uint8Array;
  hash: string;
}

/** `side`: the longer one of a picture, in pixels. */
export type PaintResult = ({ ok: true; side: number } & MadeFile) | Failed;
export type RunPaintJob = (job: PaintJob) => Promise<PaintResult>;

export const MISMATCH = 'the download did not match';

/** A field's paints all carry the same banner, and most have one size. */
let known: { key: string; banner: Pixels; bySide: Map<number, Pixels> } | null = null;

/** Never throws. */
export function runPaintJob(job: PaintJob): PaintResult {
  try {
    const source = sourceOf(job);
    const sourceHash = hash('sha256', source);
    if (job.hash && job.hash !== sourceHash) return { ok: false, error: MISMATCH };
    if (job.kind === 'file') return { ok: true, bytes: source, hash: sourceHash, side: 0 };
    if (job.kind === 'banner') {
      const { width, height } = readBanner(job.banner).banner;
      return { ok: true, bytes: new Uint8Array(), hash: sourceHash, side: Math.max(width, height) };
    }
    const image = job.kind === 'paint' ? paintWith(job) : decalOf(job.banner, job.side);
    const bytes = encodeTga(image);
    return { ok: true, bytes, hash: hash('sha256', bytes), side: image.width };
  } catch (error) {
    return { ok: false, error: messageOf(error) };
  }
}

function sourceOf(job: PaintJob): Uint8Array {
  if (job.kind === 'file') return job.bytes;
  return job.kind === 'paint' ? job.paint : job.banner.bytes;
}

function paintWith({ paint, banner, alpha }: Extract<PaintJob, { kind: 'paint' }>): PaintImage {
  const image = decodeTga(paint);
  return banner ? compositeOver(image, bannerAt(banner, image.width), { alpha }) : image;
}

function decalOf(banner: BannerFile, side: number): PaintImage {
  return { ...bannerAt(banner, side), bits: 32, alphaBits: 8 };
}

function readBanner({ bytes, format }: BannerFile) {
  const key = hash('sha256', bytes);
  if (known?.key !== key) {
    known = { key, banner: format === 'tga' ? decodeTga(bytes) : decodePng(bytes), bySide: new Map() };
  }
  return known;
}

function bannerAt(file: BannerFile, side: number): Pixels {
  const { banner, bySide } = readBanner(file);
  if (banner.width === side && banner.height === side) return banner;
  const resized = bySide.get(side) ?? {
    width: side,
    height: side,
    pixels: resizePixels(banner, side, side),
  };
  bySide.set(side, resized);
  return resized;
}
