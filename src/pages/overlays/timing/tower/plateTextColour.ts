import { contrastRatio } from '../../../core/theme/colour.ts';

const HEX = /^#([0-9a-f]{3}|[0-9a-f]{6})$/i;
const BRIGHT = 0.55;
/** Of white figures as large as those on plates. */
const READABLE = 3;

export function isHexColour(colour: string | null | undefined): colour is string {
  return HEX.test(colour ?? '');
}

/** Dark or white, whichever is read on a plate of that colour: "#" and 3 or 6 digits. */
export function plateTextColour(colour: string): '#0b0d10' | '#fff' {
  const digits = colour.slice(1);
  const long = digits.length === 3 ? [...digits].map((digit) => digit + digit).join('') : digits;
  const [red = 0, green = 0, blue = 0] = [0, 2, 4].map(
    (at) => Number.parseInt(long.slice(at, at + 2), 16) / 255,
  );
  const isBright = 0.2126 * red + 0.7152 * green + 0.0722 * blue > BRIGHT;
  // Salmon and its like count as dark, and white still can't be read on them.
  return isBright || (contrastRatio('#ffffff', `#${long}`) ?? READABLE) < READABLE ? '#0b0d10' : '#fff';
}
