// Texts that touch their neighbour or the edge of their plate.
import type { DrawnBox } from '../checks/drawnBoxes.ts';
import type { SeenText } from '../checks/seenTexts.ts';
import type { Fault } from './fault.ts';

/** Paler letters are ornaments. */
const PALE = 0.35;
/** Between two texts: px, and of a letter. */
const LEAST_GAP = 3.5;
const LEAST_PART = 0.25;
/** Between a text and its plate's edge, px. */
const AT_EDGE = 1;
/** Between two cells, px. */
const SEAM = 3;
/** Of a letter: letters that lie further over each other are covered. */
const OVER = 0.5;

export function touching(all: readonly SeenText[]): readonly Fault[] {
  const texts = all.filter(({ text, opacity, ink }) => opacity * ink > PALE && /[\p{L}\d]/u.test(text));
  return texts.flatMap((text) => {
    const next = texts.find((other) => {
      const gap = other.box.x - text.box.x - text.box.w;
      const letter = Math.min(text.fontPx, other.fontPx);
      return (
        other.picture === text.picture &&
        !isOnePhrase(text, other) &&
        isBeside(text.box, other.box) &&
        gap > -OVER * letter &&
        gap < Math.min(LEAST_GAP, LEAST_PART * letter)
      );
    });
    if (!next) return [];
    const gap = (next.box.x - text.box.x - text.box.w).toFixed(1);
    return [{ id: text.id, what: 'touching', text: text.text, detail: `"${next.text}", ${gap} px` }];
  });
}

export function atEdge(all: readonly SeenText[], boxes: readonly DrawnBox[]): readonly Fault[] {
  return all.flatMap((text) => {
    const { box, opacity, ink, id } = text;
    const [plate] = platesOf(text, boxes);
    if (!plate || opacity * ink <= PALE) return [];
    const gaps = [
      { gap: box.x - plate.x, edge: plate.x },
      { gap: plate.x + plate.w - box.x - box.w, edge: plate.x + plate.w },
    ];
    const gap = Math.min(...gaps.filter(({ edge }) => !goesOn(plate, edge, boxes)).map((one) => one.gap));
    return gap < AT_EDGE
      ? [{ id, what: 'at the edge', text: text.text, detail: `${gap.toFixed(1)} px` }]
      : [];
  });
}

/** A cell of the same colour follows there: nobody sees the edge. */
function goesOn(plate: DrawnBox, edge: number, boxes: readonly DrawnBox[]): boolean {
  const isNear = (x: number) => Math.abs(x - edge) < SEAM;
  return boxes.some(
    (next) =>
      next !== plate &&
      next.kind === 'plate' &&
      next.ground === plate.ground &&
      isBeside(next, plate) &&
      (edge === plate.x ? isNear(next.x + next.w) : isNear(next.x)),
  );
}

/** "P" and "3", "12" and "/ 16" belong together, as a figure and its unit. */
const isOnePhrase = (one: SeenText, next: SeenText) =>
  one.phrase === next.phrase || /^[P#+]$/.test(one.text) || /^([/.:%°]|[a-z]$)/.test(next.text);

/** Those that it stands on, the smallest first. */
export function platesOf({ id, picture, box }: SeenText, boxes: readonly DrawnBox[]): readonly DrawnBox[] {
  const [x, y] = [box.x + box.w / 2, box.y + box.h / 2];
  return boxes
    .filter(
      (plate) =>
        plate.kind === 'plate' &&
        plate.id === id &&
        plate.picture === picture &&
        x > plate.x &&
        x < plate.x + plate.w &&
        y > plate.y &&
        y < plate.y + plate.h,
    )
    .toSorted((a, b) => a.w * a.h - b.w * b.h);
}

/** In one row. */
export function isBeside(one: SeenText['box'], other: SeenText['box']): boolean {
  const shared = Math.min(one.y + one.h, other.y + other.h) - Math.max(one.y, other.y);
  return shared > 0.5 * Math.min(one.h, other.h);
}
