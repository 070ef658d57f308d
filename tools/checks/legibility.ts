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
  for (let row = Math.max(0, Math.floor(y)); row < Math.min(withText.height, y + h); row++) {
    for (let column = Math.max(0, Math.floor(x)); column < Math.min(withText.width, x + w); column++) {
      const at = 4 * (row * withText.width + column);
      const by = Math.max(
        ...[0, 1, 2, 3].map((channel) =>
          Math.abs(byte(withText, at + channel) - byte(without, at + channel)),
        ),
      );
      race += 1 - byte(without, at + 3) / 255;
      count += 1;
      if (by >= FAINTEST) inks.push({ at, by });
    }
  }
  const most = Math.max(0, ...inks.slice(0, 50_000).map(({ by }) => by));
  const letters = inks.filter(({ by }) => by >= INK * most);
  const onRace = [0, 255].map((ground) => {
    const ratios = letters.map(({ at }) => ratioOf(over(withText, at, ground), over(without, at, ground)));
    return ratios.sort((a, b) => a - b)[Math.floor(ratios.length / 2)] ?? 1;
  });
  return { contrast: Math.max(...onRace), race: count > 0 ? race / count : 0 };
}

const byte = ({ data }: Pixels, at: number) => data[at] ?? 0;

/** What is seen of the pixel over a grey. */
function over(pixels: Pixels, at: number, ground: number): readonly number[] {
  const alpha = byte(pixels, at + 3) / 255;
  return [0, 1, 2].map((channel) => byte(pixels, at + channel) * alpha + ground * (1 - alpha));
}

function ratioOf(a: readonly number[], b: readonly number[]): number {
  const [light = 0, dark = 0] = [luminance(a), luminance(b)].sort((one, other) => other - one);
  return (light + 0.05) / (dark + 0.05);
}

function luminance(rgb: readonly number[]): number {
  const [r = 0, g = 0, b = 0] = rgb.map((value) => {
    const share = value / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}
