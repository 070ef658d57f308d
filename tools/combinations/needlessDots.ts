// Texts that are cut or shortened though their row has room for more.
import type { Entry } from '../../src/pages/editor/checks/combinations/hardRace.ts';
import { lettersWide } from '../../src/pages/overlays/kit/lettersWide.ts';
import { nameForms } from '../../src/pages/overlays/kit/nameForms.ts';
import type { DrawnBox } from '../checks/drawnBoxes.ts';
import type { Place, SeenText } from '../checks/seenTexts.ts';
import { isBeside, platesOf } from './crowded.ts';
import type { Fault } from './fault.ts';

/** Of a letter: less is no room. */
const ROOM = 5;
/** Classes beside names have no more, whatever the row leaves: they stand in line. */
const CLASS_LETTERS = 8;

export function needlessDots(texts: readonly SeenText[], boxes: readonly DrawnBox[]): readonly Fault[] {
  return texts.flatMap((text) => {
    const { isShortened, text: words } = text;
    if (!isShortened && !/…\u200F?$/.test(words)) return [];
    if (words.length <= CLASS_LETTERS && !text.column.includes('driverName')) return [];
    const free = freeBeside(text, texts, boxes);
    return free > ROOM * text.fontPx
      ? [{ id: text.id, what: 'needless dots', text: text.text, detail: `${free.toFixed(0)} px free` }]
      : [];
  });
}

/** "Fontana" and "Hohenberg-W." where "della Fontana" and "Hohenberg-Westerwald" have room. */
export function needlesslyShort(
  texts: readonly SeenText[],
  boxes: readonly DrawnBox[],
  drivers: readonly Entry[],
): readonly Fault[] {
  const longer = new Map<string, string>();
  for (const { name = '' } of drivers) {
    const [, withInitial = '', last = '', ...shorter] = nameForms(name, true);
    for (const short of shorter) {
      if (short === withInitial) continue;
      longer.set(short.toLowerCase(), withInitial);
      longer.set(short.replace(/^\S+\. /, '').toLowerCase(), last);
    }
    longer.delete(last.toLowerCase());
  }
  return texts.flatMap((text) => {
    const whole = longer.get(text.text.toLowerCase());
    if (!whole) return [];
    const needed = text.box.w * (lettersWide(whole) / lettersWide(text.text) - 1);
    const free = freeBeside(text, texts, boxes) - text.fontPx / 2;
    return free > needed
      ? [
          {
            id: text.id,
            what: 'needlessly short',
            text: text.text,
            detail: `${whole}, ${free.toFixed(0)} px free`,
          },
        ]
      : [];
  });
}

/** Px between the text and its neighbours in the row. */
function freeBeside(text: SeenText, texts: readonly SeenText[], boxes: readonly DrawnBox[]): number {
  const { picture, box, fontPx } = text;
  const plates = platesOf(text, boxes);
  // A chip grows with its word.
  const chip = plates.find(({ w }) => w < box.w + 2 * fontPx);
  const own = chip ?? box;
  const row = plates.find(({ w }) => w > own.w + 1);
  if (!row) return 0;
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
  return Math.max(own.x - left, right - own.x - own.w);
}

const inPicture = ({ box, picture }: SeenText) => ({ ...box, picture });
/** Texts that stand in none have one each. */
const listOf = ({ column, phrase }: SeenText) => (column ? column.split(' ')[0] : `phrase ${phrase}`);
