/** Px of the card's place on the screen. */
const CARD = 900;
export const SPONSOR_PX = 172;
export const STORY_PX = 260;
/** Px of what can stand beside the part with the name, and beside the name in it. */
const outside = {
  place: 110,
  plate: 140,
  photo: 114,
  story: STORY_PX,
  corner: SPONSOR_PX,
  car: 200,
} as const;
const inside = { flag: 50, tyre: 48, make: 80, badge: 130, sponsor: SPONSOR_PX } as const;
const MARGINS = 46;

/** Names need no more; with less a long one is too small to read. */
const MOST = 560;
const LEAST = 200;

type Parts = Partial<Record<keyof typeof outside | keyof typeof inside, unknown>>;

interface CardRoom {
  /** Px for the part with the name, and for the name. */
  main: number;
  name: number;
  /** The car is the first to make way. */
  hasCar: boolean;
}

/** What a card leaves for the name, by what else it shows and how large the car's number is. */
export function cardRoom(parts: Parts, numberScale = 1): CardRoom {
  const wider = parts.plate ? outside.plate * Math.max(0, numberScale - 1) : 0;
  const main = Math.floor(CARD - widthOf(outside, parts) - wider);
  const name = main - MARGINS - widthOf(inside, parts);
  if (parts.car && name < LEAST) return cardRoom({ ...parts, car: false }, numberScale);
  return { main, name: Math.min(MOST, name), hasCar: Boolean(parts.car) };
}

function widthOf(widths: Readonly<Record<string, number>>, parts: Readonly<Record<string, unknown>>): number {
  return Object.entries(widths).reduce((sum, [part, px]) => sum + (parts[part] ? px : 0), 0);
}
