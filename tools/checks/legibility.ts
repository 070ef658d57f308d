// How well letters stand out, read from two pictures of the same page: with and without them.
import sharp from 'sharp';

export interface Pixels {
  readonly data: Buffer;
  readonly width: number;
  readonly height: number;
}

export async function readPixels(png: Buffer): Promise<Pixels> {
  const { data, info } = await sharp(png).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  return { data, width: info.width, height: info.height };
}

export interface Legibility {
  /** 1 to 21; on the race picture whichever of a dark and a bright one is the better ground. */
  readonly contrast: number;
  /** Of 1: how much of the race shows behind the letters. */
  readonly race: number;
}

interface Area {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** Pixels between two letters, and at their soft edges, are no ink. */
const INK = 0.75;
const FAINTEST = 6;

/** Contrast 1 where no letter can be seen. */
export function legibilityAt(withText: Pixels, without: Pixels, { x, y, w, h }: Area): Legibility {
  const inks: { readonly at: number; readonly by: number }[] = [];
  let race = 0;
  let count = 0;
  let most = 0;
  const [left, top] = [Math.max(0, Math.floor(x)), Math.max(0, Math.floor(y))];
  const [right, bottom] = [Math.min(withText.width, x + w), Math.min(withText.height, y + h)];
  for (let row = top; row < bottom; row++) {
    for (let column = left; column < right; column++) {
      const at = 4 * (row * withText.width + column);
      let by = 0;
      for (let channel = at; channel < at + 4; channel++)
        by = Math.max(by, Math.abs(byte(withText, channel) - byte(without, channel)));
      race += 1 - byte(without, at + 3) / 255;
      count += 1;
      if (by >= FAINTEST) inks.push({ at, by });
      if (by > most) most = by;
    }
  }
  const letters = inks.filter(({ by }) => by >= INK * most);
  const onRace = [0, 255].map((ground) => {
    const ratios = letters.map(({ at }) =>
      ratioOf(luminance(withText, at, ground), luminance(without, at, ground)),
    );
    return ratios.sort((a, b) => a - b)[Math.floor(ratios.length / 2)] ?? 1;
  });
  return { contrast: Math.max(...onRace), race: count > 0 ? race / count : 0 };
}

const byte = ({ data }: Pixels, at: number) => data[at] ?? 0;

/** Of each value of a channel. */
const light = Float64Array.from({ length: 256 }, (_, value) => {
  const share = value / 255;
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
});

/** Of the pixel over a grey. */
function luminance(pixels: Pixels, at: number, ground: number): number {
  const alpha = byte(pixels, at + 3) / 255;
  const channel = (index: number) =>
    light[Math.round(byte(pixels, at + index) * alpha + ground * (1 - alpha))] ?? 0;
  return 0.2126 * channel(0) + 0.7152 * channel(1) + 0.0722 * channel(2);
}

const ratioOf = (one: number, other: number) => (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05);
