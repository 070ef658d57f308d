// Plates on which nothing stands, and rows that lack what their neighbours have.
import { sharedArea } from '#common/lib/rects.ts';
import type { DrawnBox } from '../checks/drawnBoxes.ts';
import type { SeenText } from '../checks/seenTexts.ts';
import { isBeside } from './crowded.ts';
import type { Fault } from './fault.ts';

/** Smaller ones are lines, lamps and bars, px. */
const LEAST_HEIGHT = 20;
const LEAST_WIDTH = 24;
/** Its lights are no plates. */
const LIGHTS = 'flag-board';
/** What is larger by so much is the card that it stands on. */
const MOST_TIMES = 8;
/** The first of a class has nobody ahead, and not every driver a team. */
const mayBeEmpty = /^\d+ (interval|gap|timeBox|teamName) /;
/** Each of its rows tells something else. */
const NO_TABLE = 'race-recap';
/** Of the rows of a list. */
const MOST_ROWS = 0.75;
const LEAST_ROWS = 4;

export function emptyPlates(texts: readonly SeenText[], boxes: readonly DrawnBox[]): readonly Fault[] {
  const things = [
    ...texts.map(({ box, picture }) => ({ ...box, picture })),
    // Cars stand before their grounds, and are wider.
    ...boxes.filter(({ kind }) => kind === 'picture'),
  ];
  return boxes.flatMap((plate) => {
    const { id, kind, isEmpty, x, y, w, h, picture } = plate;
    if (kind !== 'plate' || !isEmpty || id === LIGHTS || w < LEAST_WIDTH || h < LEAST_HEIGHT) return [];
    const isGround = things.some(
      (thing) =>
        thing.picture === picture && thing.w * thing.h < MOST_TIMES * w * h && sharedArea(thing, plate) > 0,
    );
    const where = [x, y, w, h].map(Math.round).join(',');
    return isGround ? [] : [{ id, what: 'empty plate', text: where, detail: '' }];
  });
}

export function missingCells(texts: readonly SeenText[], boxes: readonly DrawnBox[]): readonly Fault[] {
  const lists = Map.groupBy(
    boxes.filter(({ kind }) => kind === 'row'),
    ({ picture, list }) => `${picture} ${list}`,
  );
  return [...lists.values()].flatMap((rows) => {
    const things = [
      ...texts.map((text) => ({ ...text.box, column: text.column, id: text.id })),
      ...boxes.filter(({ kind }) => kind === 'picture'),
    ];
    // Of a single text they are the titles of what follows.
    const inRow = rows
      .map((row) => things.filter((thing) => isIn(thing, row)))
      .filter((row) => row.length !== 1);
    const columns = Map.groupBy(
      inRow.flatMap((row, index) =>
        row.flatMap((thing) => ('column' in thing && thing.column ? [{ ...thing, index }] : [])),
      ),
      ({ column }) => column,
    );
    return [...columns].flatMap(([column, cells]) => {
      if (mayBeEmpty.test(column) || cells[0]?.id === NO_TABLE) return [];
      const filled = new Set(cells.map(({ index }) => index));
      if (inRow.length < LEAST_ROWS || filled.size === inRow.length || filled.size < MOST_ROWS * inRow.length)
        return [];
      const left = Math.min(...cells.map(({ x }) => x));
      const right = Math.max(...cells.map(({ x, w }) => x + w));
      return inRow.flatMap((row, index): Fault[] => {
        const [first] = cells;
        if (!first || filled.has(index) || row.some(({ x, w }) => x < right && x + w > left)) return [];
        const name = row.flatMap((thing) => ('column' in thing ? [thing] : [])).length;
        return [
          {
            id: first.id,
            what: 'missing cell',
            text: `row ${index + 1}`,
            detail: `${column}, ${name} texts`,
          },
        ];
      });
    });
  });
}

/** Its middle lies on the plate. */
function isIn(thing: SeenText['box'], plate: SeenText['box']): boolean {
  const x = thing.x + thing.w / 2;
  return x > plate.x && x < plate.x + plate.w && isBeside(thing, plate) && thing.w <= plate.w + 1;
}
