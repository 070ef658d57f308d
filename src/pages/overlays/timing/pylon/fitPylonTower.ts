import { clamp } from '#common/lib/clamp.ts';

/** All in the tower's own pixels. */
interface Inputs {
  /** As it stands, without the dock. */
  readonly towerH: number;
  /** Rows that it lacks now, for the dock or for a short list of results. */
  readonly missingRows: number;
  /** Rows that have made room for the dock already. */
  readonly trim: number;
  readonly maxTrim: number;
  readonly rowStep: number;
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
}

/**
 * Makes the tower as large as its place allows with all its rows. A card in its dock takes the place of rows, and leaves the
 * size alone: it would catch the eye. Only a card that is higher than all of them makes everything smaller.
 */
export function fitPylonTower(inputs: Inputs): PylonFit {
  const { towerH, missingRows, trim, maxTrim, rowStep, dockMargin, dockNatural, budget } = inputs;
  const wholeH = towerH + missingRows * rowStep;
  const scale = scaleFor(budget, wholeH);
  if (dockNatural === null) return { scale, trim: 0 };

  const withDockH = wholeH + dockMargin + dockNatural;
  // A scale is rounded: what it lacks by that is no row.
  const lacking = Math.ceil((withDockH - budget / scale - 1) / rowStep);
  const needed = clamp(Math.max(trim, lacking), 0, maxTrim);
  if (needed >= lacking) return { scale, trim: needed };
  return { scale: scaleFor(budget, withDockH - needed * rowStep), trim: needed };
}

function scaleFor(budget: number, height: number): number {
  return Math.round(1000 * Math.min(1, budget / height)) / 1000;
}
