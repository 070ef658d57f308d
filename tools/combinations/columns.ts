// What is wrong with texts that stand below each other, though each of them can be read.
import type { SeenText } from '../checks/seenTexts.ts';
import type { Fault } from './fault.ts';

/** Letters differ at their edges, px. */
const CROOKED = 4;
/** Of the smallest: from there on people see two sizes. */
const UNEVEN = 1.12;
/** Of the widest text. */
const FILLED = 0.85;
/** Of a name. */
const USUAL_LETTERS = 34;
/** Rows of one list. */
const LEAST_ROWS = 3;

export function columnFaults(texts: readonly SeenText[]): readonly Fault[] {
  const columns = Map.groupBy(
    texts.filter(({ column, opacity }) => column && opacity > 0.35),
    ({ picture, column }) => `${picture} ${column}`,
  );
  // An initial is as small as the surname that follows it.
  const phrases = Map.groupBy(texts, ({ phrase }) => phrase);
  const partsOf = (text: SeenText) => phrases.get(text.phrase) ?? [text];
  return [...columns.values()].flatMap((column) => [
    ...fontsIn(column),
    ...sizesIn(column, partsOf),
    ...edgesIn(column),
    ...linesIn(column),
  ]);
}

/** Their letters come from a font of their own, and are as large as those beside them. */
const otherScripts = /[^\P{L}\p{Script=Latin}]/u;

/** Signs come from whatever font has them. */
const isWritten = ({ text }: SeenText) => /[\p{L}\p{N}]/u.test(text);

function fontsIn(column: readonly SeenText[]): readonly Fault[] {
  const byFont = Map.groupBy(column.filter(isWritten), ({ font }) => font);
  const fonts = [...byFont.values()].toSorted((a, b) => a.length - b.length);
  const [odd] = fonts[0] ?? [];
  return odd && fonts.length > 1
    ? [{ id: odd.id, what: 'two fonts', text: odd.text, detail: fonts.map(([one]) => one?.font).join(' ') }]
    : [];
}

/** The smallest letters beside the largest. Words aren't held to figures, nor are names that are longer than usual. */
function sizesIn(
  column: readonly SeenText[],
  partsOf: (text: SeenText) => readonly SeenText[],
): readonly Fault[] {
  const lettersOf = (text: SeenText) => partsOf(text).reduce((sum, part) => sum + part.text.length, 0);
  const widthOf = (text: SeenText) =>
    Math.max(...partsOf(text).map(({ box }) => box.x + box.w)) -
    Math.min(...partsOf(text).map(({ box }) => box.x));
  const kinds = Map.groupBy(
    column.filter((text) => lettersOf(text) <= USUAL_LETTERS && !otherScripts.test(text.text)),
    ({ text }) => /\d/.test(text),
  );
  return [...kinds.values()].flatMap((texts): readonly Fault[] => {
    const sorted = texts.toSorted((a, b) => a.fontPx - b.fontPx);
    const widest = Math.max(...texts.map(widthOf));
    // Who fills the column has to be small.
    const least = sorted.find((text) => widthOf(text) < FILLED * widest);
    const most = sorted.at(-1);
    if (!least || !most || most.fontPx <= UNEVEN * least.fontPx) return [];
    const detail = `${least.fontPx.toFixed(1)} px, "${most.text}" has ${most.fontPx.toFixed(1)} px`;
    return [{ id: least.id, what: 'two sizes', text: least.text, detail }];
  });
}

/** Names of tracks may take two lines there. */
const CALENDAR = 'league-schedule';

/** One text that is broken among others in one line. */
function linesIn(column: readonly SeenText[]): readonly Fault[] {
  const broken = column.filter(({ lines }) => lines > 1);
  const [odd] = broken;
  return odd && odd.id !== CALENDAR && 2 * broken.length < column.length
    ? [{ id: odd.id, what: 'two lines', text: odd.text, detail: `${column.length} in one` }]
    : [];
}

/** Names stand in line at their left, figures also at their right or in their middle. */
function edgesIn(all: readonly SeenText[]): readonly Fault[] {
  // "3 laps" among gaps ends with its word.
  const gaps = all.filter(({ text }) => /^[+-]/.test(text));
  const column = gaps.length > 0 ? gaps : all;
  const [first] = column;
  const rows = new Set(column.map(({ box }) => Math.round(box.y / 8)));
  const isFigures = column.every(({ text }) => /^[+#P-]?[\d.,:]+$/.test(text));
  const isNames = first?.column.includes('driverName');
  // Several in a row, or all in one, are no column.
  if (!first || !(isFigures || isNames) || rows.size < column.length || column.length < LEAST_ROWS) return [];
  const spread = (edge: (text: SeenText) => number) =>
    Math.max(...column.map(edge)) - Math.min(...column.map(edge));
  const left = spread(({ box }) => box.x);
  const right = spread(({ box }) => box.x + box.w);
  const middle = spread(({ box }) => box.x + box.w / 2);
  const least = isNames ? ofMost(column.map(({ box }) => box.x)) : Math.min(left, right, middle);
  return least > CROOKED
    ? [{ id: first.id, what: 'out of line', text: first.text, detail: `${least.toFixed(1)} px` }]
    : [];
}

/** How far apart all but one stand: the followed car's name may have a sign before it. */
function ofMost(edges: readonly number[]): number {
  const sorted = edges.toSorted((a, b) => a - b);
  const apart = (from: number, to: number) => (sorted.at(to) ?? 0) - (sorted.at(from) ?? 0);
  return Math.min(apart(0, -2), apart(1, -1));
}
