// What a picture is like, so that one knows what it needs to be seen on the race.

export interface ImageAnalysis {
  /** All that it draws is nearly white, or nearly black. */
  readonly tone: 'light' | 'dark' | null;
  /** Much of it is transparent: it has no ground of its own. */
  readonly isCutOut: boolean;
  /** Across or down: so much of it, of 1, has nothing that stands out there, as a dark word beside a bright sign on a dark plate. */
  readonly lostOn: { readonly light: number; readonly dark: number };
}

/** It is looked at in so many pixels. */
const SIZE = 48;
const SOLID_ALPHA = 128;
/** Of 255. */
const LIGHT = 200;
const DARK = 60;
/** Of all pixels that are drawn: the others are edges. */
const MOST = 0.85;
const CUT_OUT = 0.25;

/** `pixels`: four bytes each, as a canvas gives them. */
export function judgePixels(pixels: Uint8ClampedArray): ImageAnalysis {
  const counts = { solid: 0, light: 0, dark: 0 };
  for (let at = 0; at < pixels.length; at += 4) {
    const brightness = brightnessAt(pixels, at);
    if (brightness === null) continue;
    counts.solid++;
    if (brightness >= LIGHT) counts.light++;
    if (brightness <= DARK) counts.dark++;
  }
  const all = pixels.length / 4;
  const isCutOut = counts.solid > 0 && 1 - counts.solid / all >= CUT_OUT;
  const lostOn = {
    light: lostShare(pixels, (light) => light >= LIGHT),
    dark: lostShare(pixels, (light) => light <= DARK),
  };
  const isMostly = (count: number) => isCutOut && count >= MOST * counts.solid;
  return { isCutOut, lostOn, tone: isMostly(counts.light) ? 'light' : isMostly(counts.dark) ? 'dark' : null };
}

/** Null where it lets the ground through. */
function brightnessAt(pixels: Uint8ClampedArray, at: number): number | null {
  const [r = 0, g = 0, b = 0, alpha = 0] = pixels.subarray(at, at + 4);
  return alpha < SOLID_ALPHA ? null : 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

/** The larger share of columns or of rows in which hardly a pixel stands out. An outline around bright letters loses none. */
function lostShare(pixels: Uint8ClampedArray, isLost: (brightness: number) => boolean): number {
  const side = Math.round(Math.sqrt(pixels.length / 4));
  const steps = Array.from({ length: side }, (_, index) => index);
  const shareOf = (pixelAt: (line: number, step: number) => number) => {
    const lines = steps
      .map((line) => steps.flatMap((step) => brightnessAt(pixels, 4 * pixelAt(line, step)) ?? []))
      .filter((line) => line.length > 0);
    const lost = lines.filter((line) => line.filter(isLost).length >= MOST * line.length);
    return lines.length > 0 ? lost.length / lines.length : 0;
  };
  return Math.max(
    shareOf((line, step) => line * side + step),
    shareOf((line, step) => step * side + line),
  );
}

const known = new Map<string, Promise<ImageAnalysis | null>>();

/** Once for each address. Null for a picture that can't be read. */
export function analyseImage(address: string): Promise<ImageAnalysis | null> {
  let analysis = known.get(address);
  if (!analysis) {
    analysis = readPixels(address).then(judgePixels, () => null);
    known.set(address, analysis);
  }
  return analysis;
}

async function readPixels(address: string): Promise<Uint8ClampedArray> {
  const image = new Image(SIZE, SIZE);
  image.crossOrigin = 'anonymous';
  image.src = address;
  await image.decode();
  const canvas = document.createElement('canvas');
  canvas.width = SIZE;
  canvas.height = SIZE;
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('no canvas');
  context.drawImage(image, 0, 0, SIZE, SIZE);
  return context.getImageData(0, 0, SIZE, SIZE).data;
}
