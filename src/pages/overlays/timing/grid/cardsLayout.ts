// How the cells of a whole field share the picture. All sizes in px.

export interface CardsLayout {
  columns: number;
  rowH: number;
  /** Position and plate stand above each other, as on a driver's own card. */
  isTall: boolean;
  nameW: number;
  /** For team and other small words; beside a short name they have more. */
  notesW: number;
  /** Of the car's picture beside the name; 0 = none. */
  carW: number;
  /** Where team and other small words stand. */
  notes: 'below' | 'beside' | 'none';
}

const WIDTH = 1728;
const HEIGHT = 856;
const GAP = 4;
const COLUMN_GAP = 8;
/** A class with its name above. */
const HEAD = 46;
const MOST_COLUMNS = 5;

/** Names in lower rows can't be read. */
const LEAST_ROW = 44;
const mostRow = { standard: 240, compact: 64 };
const TWO_LINES = 60;
const TALL_ROW = 90;
/** Position and plate, as the sheet has them: as parts of the row's height, and where they stand above each other. */
const SIDE = 1.14 + 1.72;
const SIDE_TALL = 150;
/** Narrower places have no room for first names. */
export const LEAST_NAME = 240;
const NOTES = 330;
/** Left and right of the name. */
const PADDING = 28;

/**
 * `groups`: cars of each class, one number where they stand together. A field that doesn't fit gets more columns than
 * the operator has chosen, so that its names stay large enough.
 */
export function cardsLayout(
  groups: readonly number[],
  { columns: wanted, density }: { columns: number; density: 'standard' | 'compact' },
): CardsLayout {
  const heads = groups.length > 1 ? groups.length * HEAD : 0;
  const fitted = (columns: number) => {
    const rows = groups.reduce((sum, cars) => sum + Math.ceil(cars / columns), 0);
    return Math.floor((HEIGHT - heads) / Math.max(1, rows)) - GAP;
  };
  let columns = wanted;
  while (columns < MOST_COLUMNS && fitted(columns) < LEAST_ROW) columns++;
  const rowH = Math.min(mostRow[density], Math.max(LEAST_ROW, fitted(columns)));
  const isTall = rowH >= TALL_ROW;

  const cellW = Math.floor((WIDTH - (columns - 1) * COLUMN_GAP) / columns);
  const room = cellW - (isTall ? SIDE_TALL : rowH * SIDE) - PADDING;
  if (rowH < TWO_LINES) {
    const notes = room >= 2 * NOTES ? 'beside' : 'none';
    const notesW = notes === 'beside' ? NOTES : 0;
    return { columns, rowH, isTall, carW: 0, nameW: room - notesW, notesW, notes };
  }
  const wantedCar = Math.round(Math.min(rowH * 2.4, room * 0.52));
  const carW = room - wantedCar >= LEAST_NAME ? wantedCar : 0;
  const nameW = room - carW;
  return { columns, rowH, isTall, carW, nameW, notesW: nameW, notes: 'below' };
}

/** "Klassenpole" in the usual font; px. */
export const POLE_W = 121;

/** What the other small words leave for the team, px. */
export function teamRoom(
  notesW: number,
  { pole, hasPlace, className }: { pole: string; hasPlace: boolean; className: string },
): number {
  const chip = className ? 34 + 11 * className.length : 0;
  const poleW = pole ? 24 + Math.min(POLE_W, 11 * pole.length) : 0;
  return notesW - poleW - (hasPlace ? 48 : 0) - chip;
}
