// How many cards each look has room for, and how wide they are.
import { clamp } from '#common/lib/clamp.ts';

export interface HotLapSkin {
  /** Never more cards than this. */
  readonly most: number;
  /** Px of the first card and of the others; the same for all without `first`. */
  readonly widths: (count: number) => { first?: number; other: number };
  /** Narrower cards leave out the picture and the figures. */
  readonly compactBelow?: number;
  readonly gap: number;
  /** Tells how many more there are. */
  readonly countsRest?: true;
}

/** The full width of the picture between its margins, px. */
const ROOM_PX = 1824;
const SIGNAL_PX = 1722;
const SIGNAL_GAP_PX = 14;

const usual: HotLapSkin = { most: 5, widths: () => ({ other: 355 }), gap: 12 };

const skins: Readonly<Record<string, HotLapSkin>> = {
  plov: { most: 3, widths: () => ({ other: 470 }), gap: 12 },
  /** One large card; the others wait beside it. */
  zeb: { most: 4, widths: () => ({ first: 560, other: 300 }), compactBelow: 301, gap: 12 },
  'ferro-signal': {
    most: 5,
    widths(count) {
      const slots = clamp(count, 3, 5);
      return { other: Math.floor((SIGNAL_PX - (slots - 1) * SIGNAL_GAP_PX) / slots) };
    },
    compactBelow: 400,
    gap: SIGNAL_GAP_PX,
    countsRest: true,
  },
};

export function hotLapSkin(themeId: string): HotLapSkin {
  return skins[themeId] ?? usual;
}

/** So many of the wanted cards stand beside each other when everything is drawn `scale` times as large. */
export function fittingCards({ most, widths, gap }: HotLapSkin, wanted: number, scale: number): number {
  let count = Math.min(wanted, most);
  while (count > 1 && widthOf(count) * scale > ROOM_PX) count--;
  return count;

  function widthOf(cards: number): number {
    const { other, first = other } = widths(cards);
    return first + (cards - 1) * (other + gap);
  }
}
