// Lists that stand in the tower's place: their rows are as tall as the card has room for. All in px.
import type { CSSProperties } from 'react';

/** What the picture has for all columns. */
const MOST_W = 1824;

/** Of a column, where the operator wants it `width` wide. */
export function columnWidth(width: number, columns: number): number {
  return Math.min(width, Math.floor(MOST_W / columns));
}

/** For the title, beside a word on whose points these are. */
export function headRoom(width: number): number {
  return width - 200;
}

interface ListRoom {
  /** Of all rows and headers. */
  height: number;
  /** What it may grow to for larger texts, and before there are several columns. */
  most?: number;
  tallest: number;
  least?: number;
  /** Of a column, as the operator wants it. */
  width: number;
  textScale: number;
}

/** Places, numbers and points grow with the letters: more of them to a column's width leave its names some room. */
const LEAST_LETTERS = 16;

export interface ListSizes {
  columns: number;
  rowH: number;
  type: number;
}

export function listSizes(lines: number, room: ListRoom): ListSizes {
  const { tallest, least = 24, width, textScale, most: highest = room.height } = room;
  const enlarged = Math.max(1, textScale);
  const height = lines * least > room.height ? highest : Math.min(highest, room.height * enlarged);
  const most = Math.floor(height / least);
  // A header may move on to the next column, which is then longer by one.
  const columns = lines <= most ? 1 : Math.ceil(lines / (most - 1));
  const perColumn = Math.max(1, Math.ceil(lines / columns) + (columns > 1 ? 1 : 0));
  const wanted = tallest * enlarged;
  const rowH = Math.max(least, Math.min(Math.floor(height / perColumn), Math.round(wanted)));
  const usual = 12 + tallest * 0.3;
  const type = Math.min(
    rowH * 0.8,
    usual * textScale,
    Math.max(usual, columnWidth(width, columns) / LEAST_LETTERS),
  );
  return { columns, rowH, type: Math.round(type * 10) / 10 };
}

/** Names in the dock of a tower, in px. */
export const DOCKED_NAME = 21;

export function listStyle({ rowH, type }: ListSizes): CSSProperties {
  return { '--cho-h': `${rowH}px`, '--cho-type': `${type}px` } as CSSProperties;
}

/** In order; a header that would end a column begins the next one. */
export function listColumns<Line>(
  lines: readonly Line[],
  columns: number,
  isHeader: (line: Line) => boolean,
): Line[][] {
  const result: Line[][] = [];
  let from = 0;
  for (let left = columns; left > 0 && from < lines.length; left--) {
    let to = from + Math.ceil((lines.length - from) / left);
    const last = lines[to - 1];
    if (to < lines.length && last !== undefined && isHeader(last) && to - 1 > from) to--;
    result.push(lines.slice(from, to));
    from = to;
  }
  return result;
}
