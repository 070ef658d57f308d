// How the rounds of a season share the card. All lengths in px of the picture.
import { clamp } from '#common/lib/clamp.ts';

const WIDTH = 420;
/** More for a further column with long texts, and for one beside outlines, which would leave names no room. */
const WIDER = 60;
/** What a further column has beside names. */
const EXTRA = 90;
/** Of all rounds together: what the longest card leaves below its head. */
const HEIGHT = 740;
const TALL = 52;
const LOW = 34;
/** More rounds than this stand in low rows. */
const MOST_TALL = 10;

export const NUMBER = 64;
const OUTLINE = 62;
const TICK = 32;
/** A letter of a date or of the extra column. */
const LETTER = 9;
const NAME_LETTER = 12;
/** What a date may take from long names. */
const DATE = 110;

/** Words break where they end, so two lines hold less than twice as much. */
const TWO_LINES = 1.7;
/** In parts of the type size. */
const USUAL_LETTER = 0.5;

/** A column's texts have about one size: that of its longest, within what is easy to read. */
function sizeOf(letters: number, width: number, [least, most]: readonly [number, number]): number {
  return Math.round(clamp(width / Math.max(1, letters) / USUAL_LETTER, least, most));
}

interface Columns {
  /** Letters of the longest text; 0 = nobody needs the column. */
  names: number;
  extras: number;
  dates: number;
  outlines: boolean;
}

/** Widths are 0 for columns that aren't shown. Names get what the others leave. */
export function scheduleLayout(count: number, { names, extras, dates, outlines }: Columns) {
  const isTall = count <= MOST_TALL;
  const outline = outlines ? OUTLINE : 0;
  const dateWidth = Math.max(40, 8 + dates * LETTER);
  const extraWidth = extras > 0 ? 10 + extras * LETTER : 0;
  const widerExtra = names > 0 && extraWidth > EXTRA ? WIDER : 0;
  const mostExtra = EXTRA + widerExtra;
  const width = WIDTH + widerExtra + (outlines && extras > 0 ? WIDER : 0);
  const room = width - NUMBER - outline - TICK;
  const free = room - Math.min(mostExtra, extraWidth) - 10 - names * NAME_LETTER;
  const wanted = Math.min(dateWidth, Math.max(DATE, free));
  const extra = Math.min(names > 0 ? mostExtra : room - wanted, extraWidth);
  const name = names > 0 ? room - wanted - extra : 0;
  const date = room - name - extra;
  // Some themes draw a margin round the rows: the widest column gives way.
  const widest = Math.max(name, extra, date);
  const cells = [NUMBER, outline, name, extra, date, TICK].filter((width) => width > 0);
  const lines = isTall ? TWO_LINES : 1;
  return {
    width,
    isTall,
    sizes: {
      name: sizeOf(names / lines, name, isTall ? [15, 21] : [14, 19]),
      extra: sizeOf(extras / lines, extra, [13, 17]),
      date: sizeOf(dates, date, [14, 19]),
    },
    rowH: isTall ? TALL : Math.min(LOW, Math.floor(HEIGHT / count)),
    cells: cells.map((width) => (width === widest ? 'minmax(0, 1fr)' : `${width}px`)).join(' '),
    outline,
    name,
    extra,
    date,
  };
}
