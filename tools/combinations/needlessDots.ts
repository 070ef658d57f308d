// Texts that end in dots though their row has room for more.
import type { DrawnBox } from '../checks/drawnBoxes.ts';
import type { Place, SeenText } from '../checks/seenTexts.ts';
import { isBeside, platesOf } from './crowded.ts';
import type { Fault } from './fault.ts';

/** Of a letter: less is no room. */
const ROOM = 5;

export function needlessDots(texts: readonly SeenText[], boxes: readonly DrawnBox[]): readonly Fault[] {
  return texts.flatMap((text) => {
    const { id, picture, box, fontPx } = text;
    if (!text.isShortened && !text.text.endsWith('…')) return [];
    const plates = platesOf(text, boxes);
    // A chip grows with its word.
    const chip = plates.find(({ w }) => w < box.w + 2 * fontPx);
    const own = chip ?? box;
    const row = plates.find(({ w }) => w > own.w + 1);
    if (!row) return [];
    const others: readonly Place[] = [
      // In a list the longest text of the next column counts.
      ...texts.filter((other) => listOf(other) === listOf(text) || isBeside(own, other.box)).map(inPicture),
      ...boxes.filter((other) => isBeside(own, other)),
    ].filter((other) => other.picture === picture);
    const left = Math.max(row.x, ...others.map(({ x, w }) => x + w).filter((end) => end < own.x + 1));
    const right = Math.min(
      row.x + row.w,
      ...others.map(({ x }) => x).filter((start) => start > own.x + own.w - 1),
    );
    const free = Math.max(own.x - left, right - own.x - own.w);
    return free > ROOM * fontPx
      ? [{ id, what: 'needless dots', text: text.text, detail: `${free.toFixed(0)} px free` }]
      : [];
  });
}

const inPicture = ({ box, picture }: SeenText) => ({ ...box, picture });
/** Texts that stand in none have one each. */
const listOf = ({ column, phrase }: SeenText) => (column ? column.split(' ')[0] : `phrase ${phrase}`);
