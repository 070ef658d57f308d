// Stands in for the module that sends NDI. With this folder's parent in NODE_PATH the service finds it; what arrives it
// tells in the folder QOR_NDI_REPORT: "report.json" every second, and "frame.png" whenever that file is missing.
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import sharp from 'sharp';
import { changedRect } from '../../../../src/service/video/ndi/changedRect.ts';
import type { NdiSender, NdiVideoFrame } from '../../../../src/service/video/ndi/ndiBinding.ts';

export interface NdiReport {
  readonly name: string;
  readonly width: number;
  readonly height: number;
  /** Frames that arrived in the last second, and how many of them differed from the one before. */
  readonly frames: number;
  readonly changed: number;
  /** What the frames themselves say. */
  readonly declaredRate: number;
  /** Of the picture, in percent: the largest region that changed at once. */
  readonly damagePct: number;
  readonly opacity: { readonly none: number; readonly partial: number; readonly full: number };
}

const folder = process.env.QOR_NDI_REPORT ?? '';

export async function send({ name }: { name: string }): Promise<NdiSender> {
  let last = Buffer.alloc(0);
  let frame: NdiVideoFrame | null = null;
  let dueMs = 0;
  let count = { frames: 0, changed: 0, damagePct: 0 };

  const timer = setInterval(() => {
    if (!frame || !folder) return;
    const { xres: width, yres: height, frameRateN, frameRateD } = frame;
    const declaredRate = frameRateN / frameRateD;
    const report: NdiReport = { name, width, height, declaredRate, ...count, opacity: opacityOf(last) };
    count = { frames: 0, changed: 0, damagePct: 0 };
    writeFileSync(join(folder, 'report.json'), JSON.stringify(report));
    const picture = join(folder, 'frame.png');
    if (!existsSync(picture)) void savePicture(Buffer.from(last), width, height, picture);
  }, 1000);

  return {
    /** Like a sender that keeps the time itself. */
    async video(next) {
      const { xres, yres, data } = next;
      const region = data.length === last.length ? changedRect(last, asBuffer(data), xres, yres) : null;
      const isNew = region !== null || data.length !== last.length;
      if (data.length !== last.length) last = Buffer.alloc(data.length);
      last.set(data);
      frame = next;
      count.frames += 1;
      if (isNew) count.changed += 1;
      const damagePct = region ? ((region.w * region.h) / (xres * yres)) * 100 : isNew ? 100 : 0;
      count.damagePct = Math.max(count.damagePct, damagePct);
      const now = performance.now();
      dueMs = Math.max(now, dueMs + (1000 * next.frameRateD) / next.frameRateN);
      await wait(dueMs - now);
    },
    connections: () => receivers(),
    destroy: () => clearInterval(timer),
  };
}

/** The file "receivers" of the same folder says how many there are; without it there is one. */
function receivers(): number {
  const file = join(folder, 'receivers');
  return folder && existsSync(file) ? Number(readFileSync(file, 'utf8')) : 1;
}

function opacityOf(pixels: Uint8Array): NdiReport['opacity'] {
  const opacity = { none: 0, partial: 0, full: 0 };
  for (let at = 3; at < pixels.length; at += 4) {
    const alpha = pixels[at];
    opacity[alpha === 0 ? 'none' : alpha === 255 ? 'full' : 'partial'] += 1;
  }
  return opacity;
}

async function savePicture(pixels: Buffer, width: number, height: number, file: string) {
  for (let at = 0; at < pixels.length; at += 4) {
    const blue = pixels[at] as number;
    pixels[at] = pixels[at + 2] as number;
    pixels[at + 2] = blue;
  }
  await sharp(pixels, { raw: { width, height, channels: 4 } })
    .png()
    .toFile(file);
}

function asBuffer({ buffer, byteOffset, byteLength }: Uint8Array): Buffer {
  return Buffer.from(buffer, byteOffset, byteLength);
}
