/*
 * Takes half-size JPEG pictures of a page over one DevTools session and lays them out as a grid in
 * a PNG file. The function that openCamera returns gives one picture per call, and contactSheet
 * takes the collected buffers. Both use SCALE, so an area in page pixels is cut from the matching
 * place.
 */
import type { Page } from 'playwright-core';
import sharp from 'sharp';
import type { Rect } from '#common/lib/rects.ts';

const GRASS = { r: 93, g: 107, b: 96, a: 1 };
const SCALE = 0.5;
const CELL = { width: 480, height: 270 };
const GAP = 4;
const ROW = 4;

export async function openCamera(page: Page): Promise<() => Promise<Buffer>> {
  const camera = await page.context().newCDPSession(page);
  await camera.send('Emulation.setDefaultBackgroundColorOverride', { color: GRASS });
  return async () => {
    const { data } = await camera.send('Page.captureScreenshot', {
      format: 'jpeg',
      quality: 85,
      optimizeForSpeed: true,
      clip: { x: 0, y: 0, width: 1920, height: 1080, scale: SCALE },
    });
    return Buffer.from(data, 'base64');
  };
}

/** The pictures side by side, each with the part of the stage where something is. */
export async function contactSheet(pictures: readonly Buffer[], area: Rect, file: string): Promise<void> {
  // sharp cuts at whole pixels, so x 101 becomes left 50.
  const part = {
    left: Math.floor(area.x * SCALE),
    top: Math.floor(area.y * SCALE),
    width: Math.floor(area.w * SCALE),
    height: Math.floor(area.h * SCALE),
  };
  const cells = await Promise.all(
    pictures.map(async (picture, index) => ({
      input: await sharp(picture)
        .extract(part)
        .resize({ ...CELL, fit: 'contain', background: '#222' })
        .toBuffer(),
      left: (index % ROW) * (CELL.width + GAP),
      top: Math.floor(index / ROW) * (CELL.height + GAP),
    })),
  );
  // Each cell brings its own gap, also at the right and bottom edges: five pictures make 1936 by
  // 548.
  const width = ROW * (CELL.width + GAP);
  const height = Math.ceil(pictures.length / ROW) * (CELL.height + GAP);
  await sharp({ create: { width, height, channels: 3, background: '#fff' } })
    .composite(cells)
    .png()
    .toFile(file);
}
