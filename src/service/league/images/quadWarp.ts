// Lifts a strip out of one picture and lays it into another, each seen at its own angle.
import type { Pixels } from './contracts.ts';

type Point = readonly [x: number, y: number];
/** Upper left, upper right, lower right, lower left. */
export type Quad = readonly [Point, Point, Point, Point];

/** A point (x, y) goes to ((h0·x + h1·y + h2) / w, (h3·x + h4·y + h5) / w), with w = h6·x + h7·y + h8. */
export type Homography = readonly number[];

export interface Placement {
  /** In fractions of the banner's width and height. */
  src: Quad;
  /** In pixels of the picture it is drawn into. */
  dst: Quad;
}

/** Colours are multiplied by their opacity; all are between 0 and 1. */
export interface Strip {
  width: number;
  height: number;
  /**
   * Four numbers a pixel; pixel (column, row) begins at (row · width + column) · 4.
   */
  data: Float32Array;
}

const FLAT = 1e-12;
/** More detail than this per pixel of the target is lost there anyway. */
const MAX_DETAIL = 4;
/** Of each pixel, along each side. */
const SAMPLES = 4;

/**
 * Each pair of corners gives two equations, such as u · (h6·x + h7·y + 1) = h0·x + h1·y + h2,
 * which makes eight for eight unknowns, with h8 fixed at 1. Corners are paired by index, so both
 * quads must list them in the same order. Throws when the equations have no single solution.
 */
export function solveHomography(from: Quad, to: Quad): Homography {
  const rows = from.flatMap(([x, y], corner) => {
    const [u, v] = to[corner] as Point;
    return [
      [x, y, 1, 0, 0, 0, -u * x, -u * y, u],
      [0, 0, 0, x, y, 1, -v * x, -v * y, v],
    ];
  });
  const at = (row: number, column: number) => rows[row]?.[column] ?? 0;
  for (let column = 0; column < 8; column++) {
    // The largest entry goes on the diagonal. A corner at (0, 0) has a zero in the first column,
    // which can't be divided by.
    let pivot = column;
    for (let row = column + 1; row < 8; row++) {
      if (Math.abs(at(row, column)) > Math.abs(at(pivot, column))) pivot = row;
    }
    if (Math.abs(at(pivot, column)) < FLAT) throw new Error('degenerate quad');
    [rows[column], rows[pivot]] = [rows[pivot] as number[], rows[column] as number[]];
    // Clears the column above the diagonal as well as below, so in the end each unknown is column
    // 8 divided by its own diagonal entry.
    for (let row = 0; row < 8; row++) {
      const share = row === column ? 0 : at(row, column) / at(column, column);
      if (share !== 0) rows[row] = (rows[row] as number[]).map((value, i) => value - share * at(column, i));
    }
  }
  return [...rows.map((_, row) => at(row, 8) / at(row, row)), 1];
}

function project(h: Homography, x: number, y: number): Point {
  const [h0 = 0, h1 = 0, h2 = 0, h3 = 0, h4 = 0, h5 = 0, h6 = 0, h7 = 0, h8 = 1] = h;
  const w = h6 * x + h7 * y + h8;
  return [(h0 * x + h1 * y + h2) / w, (h3 * x + h4 * y + h5) / w];
}

/** The longer ones of its opposite sides. */
function sizeOf([a, b, c, d]: Quad): [width: number, height: number] {
  const length = ([x, y]: Point, [u, v]: Point) => Math.hypot(u - x, v - y);
  return [Math.max(length(a, b), length(d, c)), Math.max(length(a, d), length(b, c))];
}

const rectangle = (width: number, height: number): Quad => [
  [0, 0],
  [width, 0],
  [width, height],
  [0, height],
];

/**
 * Straightens the quad src into an upright strip. Its size follows the source but stops at four
 * times the target: a side of 2000 pixels drawn at 100 becomes 400 columns, each averaging at
 * least 5 samples across.
 */
export function extractBannerStrip({ width, height, pixels }: Pixels, { src, dst }: Placement): Strip {
  const source = src.map(([x, y]) => [x * width, y * height]) as unknown as Quad;
  const natural = sizeOf(source);
  const target = sizeOf(dst);
  const [columns, rows] = natural.map((size, side) =>
    Math.max(1, Math.min(Math.round(size), Math.ceil(MAX_DETAIL * (target[side] ?? 0)))),
  ) as [number, number];
  // Goes from strip to source, so that each pixel of the strip gets a value and none is left as a
  // gap.
  const toSource = solveHomography(rectangle(columns, rows), source);
  const count = Math.max(1, Math.ceil(Math.max(natural[0] / columns, natural[1] / rows)));
  const inside = (value: number, size: number) => Math.min(Math.max(Math.floor(value), 0), size - 1);

  const data = new Float32Array(columns * rows * 4);
  for (let at = 0; at < data.length; at += 4) {
    const [column, row] = [(at / 4) % columns, Math.floor(at / 4 / columns)];
    const sum = [0, 0, 0, 0];
    for (let sample = 0; sample < count * count; sample++) {
      const x = column + ((sample % count) + 0.5) / count;
      const y = row + (Math.floor(sample / count) + 0.5) / count;
      const [u, v] = project(toSource, x, y);
      const from = (inside(v, height) * width + inside(u, width)) * 4;
      const alpha = (pixels[from + 3] ?? 0) / 255;
      for (let channel = 0; channel < 3; channel++) {
        sum[channel] = (sum[channel] ?? 0) + ((pixels[from + channel] ?? 0) / 255) * alpha;
      }
      sum[3] = (sum[3] ?? 0) + alpha;
    }
    data.set(
      sum.map((value) => value / count ** 2),
      at,
    );
  }
  return { width: columns, height: rows, data };
}

/** Draws into the picture itself. */
export function warpStripOnto({ width, height, pixels }: Pixels, strip: Strip, dst: Quad): void {
  const toStrip = solveHomography(dst, rectangle(strip.width, strip.height));
  const clamp = (value: number, size: number) => Math.min(Math.max(value, 0), size);
  const [xs, ys] = [dst.map(([x]) => x), dst.map(([, y]) => y)];
  // The smallest box of whole pixels around the quad, cut to the picture. For a quad quite
  // outside, one pair of ends falls together and nothing is drawn.
  const [left, right] = [Math.floor(Math.min(...xs)), Math.ceil(Math.max(...xs))].map((x) => clamp(x, width));
  const [top, bottom] = [Math.floor(Math.min(...ys)), Math.ceil(Math.max(...ys))].map((y) =>
    clamp(y, height),
  );
  const sum = new Float64Array(4);
  for (let y = top ?? 0; y < (bottom ?? 0); y++) {
    for (let x = left ?? 0; x < (right ?? 0); x++) {
      sum.fill(0);
      for (let sample = 0; sample < SAMPLES ** 2; sample++) {
        const sampleX = x + ((sample % SAMPLES) + 0.5) / SAMPLES;
        const sampleY = y + (Math.floor(sample / SAMPLES) + 0.5) / SAMPLES;
        const [u, v] = project(toStrip, sampleX, sampleY);
        // Samples outside the strip add nothing, yet addSample still divides by 16, so an edge
        // pixel with 4 samples inside an opaque strip gets an opacity of 0.25. This is what
        // smooths the edge.
        if (u >= 0 && v >= 0 && u <= strip.width && v <= strip.height) addSample(sum, strip, u, v);
      }
      blend(pixels, (y * width + x) * 4, sum);
    }
  }
}

/** Between the centres of the four pixels around the point. */
function addSample(sum: Float64Array, { width, height, data }: Strip, u: number, v: number) {
  // Pixel i of the strip has its centre at i + 0.5, so u = 3.2 lies at 2.7, that is 0.3 of pixel 2
  // and 0.7 of pixel 3. Near the border the clamp repeats the outermost pixel.
  const [x, y] = [Math.min(Math.max(u - 0.5, 0), width - 1), Math.min(Math.max(v - 0.5, 0), height - 1)];
  const [x0, y0] = [Math.floor(x), Math.floor(y)];
  const [x1, y1] = [Math.min(x0 + 1, width - 1), Math.min(y0 + 1, height - 1)];
  const [fx, fy] = [x - x0, y - y0];
  for (let channel = 0; channel < 4; channel++) {
    const at = (column: number, row: number) => data[(row * width + column) * 4 + channel] ?? 0;
    const upper = at(x0, y0) * (1 - fx) + at(x1, y0) * fx;
    const lower = at(x0, y1) * (1 - fx) + at(x1, y1) * fx;
    sum[channel] = (sum[channel] ?? 0) + (upper * (1 - fy) + lower * fy) / SAMPLES ** 2;
  }
}

/**
 * The sum is already multiplied by its opacity and the picture isn't, so the picture's colour is
 * weighted here and the result divided by the total. Half-opaque white over opaque black gives
 * (0.5 + 0 · 0.5) / 1, stored as 128.
 */
function blend(pixels: Uint8Array, at: number, [r = 0, g = 0, b = 0, alpha = 0]: Float64Array) {
  // Also keeps the division below from meeting a total of zero.
  if (alpha <= 0) return;
  const below = ((pixels[at + 3] ?? 0) / 255) * (1 - alpha);
  const total = alpha + below;
  const byte = (value: number) => Math.round(Math.min(1, value) * 255);
  [r, g, b].forEach((colour, channel) => {
    pixels[at + channel] = byte((colour + ((pixels[at + channel] ?? 0) / 255) * below) / total);
  });
  pixels[at + 3] = byte(total);
}
