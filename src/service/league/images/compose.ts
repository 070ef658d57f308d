// Fits one picture to another and lays it over.
import type { PaintImage, Pixels } from './contracts.ts';

/** Below this an overlap is a rounding error. */
const NO_OVERLAP = 1e-9;

/** For each target index, pairs of a source index and its share, in one list. */
function resampleWeights(source: number, target: number): number[][] {
  const scale = source / target;
  return Array.from({ length: target }, (_, index) => {
    if (scale < 1) {
      const centre = (index + 0.5) * scale - 0.5;
      const before = Math.floor(centre);
      const share = centre - before;
      const inside = (at: number) => Math.min(Math.max(at, 0), source - 1);
      return [inside(before), 1 - share, inside(before + 1), share];
    }
    const [from, to] = [index * scale, (index + 1) * scale];
    const pairs: number[] = [];
    for (let at = Math.floor(from); at < Math.min(to, source); at++) {
      const overlap = Math.min(to, at + 1) - Math.max(from, at);
      if (overlap > NO_OVERLAP) pairs.push(at, overlap / scale);
    }
    return pairs;
  });
}

/** Colours count by their opacity, so that clear pixels leave no dark edge. */
export function resizePixels(
  { width, height, pixels }: Pixels,
  toWidth: number,
  toHeight: number,
): Uint8Array {
  const columns = resampleWeights(width, toWidth);
  const narrow = new Float32Array(toWidth * height * 4);
  for (let y = 0, to = 0; y < height; y++) {
    for (const pairs of columns) {
      for (let pair = 0; pair < pairs.length; pair += 2) {
        const from = (y * width + (pairs[pair] ?? 0)) * 4;
        const weight = (pairs[pair + 1] ?? 0) * (pixels[from + 3] ?? 0);
        for (let channel = 0; channel < 3; channel++) {
          narrow[to + channel] = (narrow[to + channel] ?? 0) + weight * (pixels[from + channel] ?? 0);
        }
        narrow[to + 3] = (narrow[to + 3] ?? 0) + weight;
      }
      to += 4;
    }
  }

  const resized = new Uint8Array(toWidth * toHeight * 4);
  const row = new Float32Array(toWidth * 4);
  resampleWeights(height, toHeight).forEach((pairs, y) => {
    row.fill(0);
    for (let pair = 0; pair < pairs.length; pair += 2) {
      const from = (pairs[pair] ?? 0) * row.length;
      const weight = pairs[pair + 1] ?? 0;
      for (let at = 0; at < row.length; at++) row[at] = (row[at] ?? 0) + weight * (narrow[from + at] ?? 0);
    }
    for (let at = 0; at < row.length; at += 4) {
      const alpha = row[at + 3] ?? 0;
      const to = y * row.length + at;
      for (let channel = 0; alpha > 0 && channel < 3; channel++) {
        resized[to + channel] = Math.round((row[at + channel] ?? 0) / alpha);
      }
      resized[to + 3] = Math.round(alpha);
    }
  });
  return resized;
}

/**
 * Lays a picture over the whole of another. The opacity of the lower one stays ("keep"): in a paint it isn't opacity.
 * With "over" the upper one covers what is clear below it.
 */
export function compositeOver(
  base: PaintImage,
  layer: Pixels,
  { alpha: mode = 'keep' }: { alpha?: 'keep' | 'over' } = {},
): PaintImage {
  const { width, height } = base;
  const fits = layer.width === width && layer.height === height;
  const upper = fits ? layer.pixels : resizePixels(layer, width, height);
  const pixels = Uint8Array.from(base.pixels);
  for (let at = 0; at < pixels.length; at += 4) {
    const alpha = upper[at + 3] ?? 0;
    if (alpha === 0) continue;
    const share = alpha / 255;
    for (let channel = 0; channel < 3; channel++) {
      const below = pixels[at + channel] ?? 0;
      pixels[at + channel] = Math.round((upper[at + channel] ?? 0) * share + below * (1 - share));
    }
    if (mode === 'over') pixels[at + 3] = Math.round(alpha + (pixels[at + 3] ?? 0) * (1 - share));
  }
  return { ...base, pixels };
}
