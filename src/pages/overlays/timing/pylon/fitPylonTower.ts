import { clamp } from '#common/lib/clamp.ts';

/** All in the tower's own pixels. */
interface Inputs {
  /** As it stands, without the dock. */
  readonly towerH: number;
  /** Rows that have made room for the dock already. */
  readonly trim: number;
  readonly maxTrim: number;
  readonly rowStep: number;
  /** Rows that are gone for a while only: the tower is to keep its size. */
  readonly hiddenRowsH: number;
  readonly dockMargin: number;
  /** Of the card in the dock; null without one. */
  readonly dockNatural: number | null;
  /** What the tower may take. */
  readonly budget: number;
}

export interface PylonFit {
  readonly scale: number;
  /** Rows that are to make room. */
  readonly trim: number;
  /** Left over below the tower. */
  readonly room: number;
}

/** Makes the tower as large as its place allows. A card in its dock takes the place of rows before all gets smaller. */
export function fitPylonTower(inputs: Inputs): PylonFit {
  const { towerH, trim, maxTrim, rowStep, hiddenRowsH, dockMargin, dockNatural, budget } = inputs;
  const wholeH = towerH + trim * rowStep;
  const scale = scaleFor(budget, wholeH + hiddenRowsH);
  const roomBelow = (height: number, at: number) => budget / at - height - hiddenRowsH - dockMargin;
  if (dockNatural === null) return { scale, trim: 0, room: wholePx(roomBelow(wholeH, scale)) };

  const missing = dockNatural - roomBelow(wholeH, scale);
  const needed = clamp(Math.max(trim, Math.ceil(missing / rowStep)), 0, maxTrim);
  const trimmedH = wholeH - needed * rowStep;
  const dockedScale = Math.min(scale, scaleFor(budget, trimmedH + hiddenRowsH + dockMargin + dockNatural));
  return { scale: dockedScale, trim: needed, room: wholePx(roomBelow(trimmedH, dockedScale)) };
}

function scaleFor(budget: number, height: number): number {
  return Math.round(1000 * Math.min(1, budget / height)) / 1000;
}

function wholePx(px: number): number {
  return Math.max(0, Math.floor(px));
}
