// Where things stand: whether all of them are seen, on every television.
import { canvasOffAir, docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Frame, Point } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { engineTypeInfo } from '../../../overlays/custom/engine/engineTypes.ts';
import { drawnBounds } from '../../doc/place/drawn.ts';
import { boundsOf } from '../../doc/place/keptIn.ts';
import { edgeMargin } from '../../doc/place/screenPlace.ts';
import { isText } from '../../doc/place/textRoles.ts';
import { sideKeys } from '../../graphic/templateElements.ts';
import { moveBy } from '../fixes/mend.ts';
import { moveGraphic } from '../fixes/moveGraphic.ts';
import type { PreflightRule, Subject } from './types.ts';

/**
 * Checks positions against the edges of the picture: elements cut by an edge, and elements too
 * close to it. Which of the two rules for closeness applies depends on whether the screen has safe
 * areas, so they never both report. Frames are stored relative to the anchor of the graphic and
 * pass through placed before they are compared with the canvas. Sides that stand where a template
 * put them are left out of the distances.
 */
const preflight = 'control.te.preflight.';
const air = 'control.te.check.air.';

export const placeRules: readonly PreflightRule[] = [
  {
    id: 'drawn-off-canvas',
    check: 'textOffCanvas',
    category: 'layout',
    severity: 'advisory',
    find({ doc, context }) {
      const screen = { x: 0, y: 0, ...docCanvas(doc) };
      // Uses the bounds as drawn, with the style taken into account, where the margin rules below
      // use the bare frame. Texts are left out of this rule.
      const cut = tellingElements({ doc, context }).filter(
        (element) => !isText(element) && isCutBy(screen, drawnOn(element, doc)),
      );
      if (cut.length === 0) return [];
      return [
        {
          text: counted('drawnOffCanvas', cut.length),
          onAir: { key: `${air}textOffCanvas` },
          items: cut.map(({ id }) => ({ id })),
        },
      ];
    },
  },
  {
    id: 'safe-margin',
    check: 'titleSafe',
    category: 'layout',
    severity: 'advisory',
    applies: ({ doc, context }) => !context.screen.safeAreas && !context.look && !canvasOffAir(doc),
    find({ doc, context }) {
      const near = tellingElements({ doc, context }).filter((element) => isInMargin(element, doc, context));
      if (near.length === 0) return [];
      // The shift is for the graphic as a whole and is worked out from all seen elements, not just
      // those near the edge. When it is null the finding stays, but without a mend.
      const shift = marginShift(doc);
      const px = edgeMargin(docCanvas(doc));
      return [
        {
          text: counted('safeMargin', near.length, { px }),
          onAir: { key: `${air}safeMargin`, vars: { px } },
          items: near.map(({ id }) => ({ id })),
          mends: shift ? [moveBy('moveInMargin', (now) => moveGraphic(now, shift))] : [],
        },
      ];
    },
  },
  {
    id: 'safe-area',
    check: 'titleSafe',
    category: 'layout',
    severity: 'advisory',
    applies: ({ doc, context }) => context.screen.safeAreas && !canvasOffAir(doc),
    find({ doc, context }) {
      const { w, h } = docCanvas(doc);
      const outside = tellingElements({ doc, context }).filter((element) => {
        const { across, down } = ownDistances(element, doc, context);
        // On a canvas of 1920 by 1080 the sides must keep 96 px across and 54 px down; exactly
        // that much passes. A side beyond the edge has a negative distance and counts as outside.
        return (
          across.some((distance) => distance < SAFE_SHARE * w) ||
          down.some((distance) => distance < SAFE_SHARE * h)
        );
      });
      if (outside.length === 0) return [];
      return [
        {
          text: counted('safeArea', outside.length),
          onAir: { key: `${air}safeArea` },
          items: outside.map(({ id }) => ({ id })),
        },
      ];
    },
  },
];

/**
 * Gives two text keys, one for several and one with "One" at its end for a single thing. Both keys
 * must exist among the texts for each name passed in. The vars are spread after count, so an entry
 * named count would replace it.
 */
export function counted(text: string, count: number, vars: Readonly<Record<string, string | number>> = {}) {
  return { key: `${preflight}${text}`, one: `${preflight}${text}One`, vars: { count, ...vars } };
}

/**
 * An element without width or height shows nothing, and its frame would distort the bounds used
 * for the shift.
 */
const seenElements = ({ elements }: Pick<GraphicDoc, 'elements'>) =>
  elements.filter(({ off, frame }) => !off && frame.w > 0 && frame.h > 0);

/** On the picture. */
export function placed(frame: Frame, { anchor }: Pick<GraphicDoc, 'anchor'>): Frame {
  // With an anchor at x 40, a frame at x 100 stands at 140 on the picture. A missing anchor counts
  // as 0, and the size stays the same.
  return { ...frame, x: frame.x + (anchor?.x ?? 0), y: frame.y + (anchor?.y ?? 0) };
}

const drawnOn = ({ frame, style }: GraphicElement, doc: GraphicDoc): Rect =>
  placed(drawnBounds(frame, style), doc);

/** Rounding and the tip of a turned corner are no cut, px. */
const UNSEEN = 4;

/** A part of it lies outside. What lies wholly outside waits there for its way in. */
export function isCutBy(screen: Rect, { x, y, w, h }: Rect): boolean {
  // On a screen 1920 wide, an element at x -3 is still whole, while one at x -10 with a width of
  // 200 is cut.
  const isWhole =
    x >= screen.x - UNSEEN &&
    y >= screen.y - UNSEEN &&
    x + w <= screen.x + screen.w + UNSEEN &&
    y + h <= screen.y + screen.h + UNSEEN;
  // No tolerance here: an element at x -200 with a width of 200 ends exactly on the left edge and
  // counts as gone, so it is not reported.
  const isGone =
    x + w <= screen.x || y + h <= screen.y || x >= screen.x + screen.w || y >= screen.y + screen.h;
  return !isWhole && !isGone;
}

/**
 * What viewers would miss if the edge were cut off. Plain areas may run to it, and a built-in overlay keeps its distance
 * within its frame.
 */
function tellingElements({ doc, context }: Pick<Subject, 'doc' | 'context'>): readonly GraphicElement[] {
  const isPlain = ({ type }: GraphicElement) =>
    type === 'panel' || type === 'vector' || type === 'builtinScene' || engineTypeInfo(type) !== undefined;
  // An element is left out when all four of its sides stand where a template has them. Moving one
  // side is enough to bring it back.
  return seenElements(doc).filter(
    (element) =>
      !isPlain(element) &&
      !Object.values(sideKeys(element, doc.anchor)).every((side) => context.templates.sides.has(side)),
  );
}

/** These are made to touch the edge; a text never is. */
const mayTouchEdge: ReadonlySet<string> = new Set([
  'image',
  'ticker',
  'progress',
  'cameraFrame',
  'carRender',
]);

/** Of the picture from each edge, as the canvas shows the safe area. */
const SAFE_SHARE = 0.05;

/**
 * True when a side that matters is closer to its edge than the margin. An element that spans the
 * picture in one direction is judged in the other alone, and one that fills it both ways never
 * counts, as it is meant to reach the edges.
 */
function isInMargin(element: GraphicElement, doc: GraphicDoc, context: Subject['context']): boolean {
  const screen = docCanvas(doc);
  const { x, y, w, h } = placed(element.frame, doc);
  const isWide = x <= 0 && x + w >= screen.w;
  const isHigh = y <= 0 && y + h >= screen.h;
  if (isWide && isHigh) return false;
  const { across, down } = ownDistances(element, doc, context);
  const margin = edgeMargin(screen);
  // Touching means a distance of exactly 0. An image at 0 passes, but at 3 px it looks misplaced
  // and is reported, as it is when it sticks out by 3.
  return [...(isWide ? [] : across), ...(isHigh ? [] : down)].some(
    (distance) => distance < margin && !(distance === 0 && mayTouchEdge.has(element.type)),
  );
}

/** From the edges of the picture, px; without the sides that stand where a ready template has them. */
function ownDistances(element: GraphicElement, doc: GraphicDoc, { templates }: Subject['context']) {
  const screen = docCanvas(doc);
  const { x, y, w, h } = placed(element.frame, doc);
  const { left, top, right, bottom } = sideKeys(element, doc.anchor);
  // A side known from the templates yields an empty array and so vanishes when spread. The lists
  // hold from none to two distances, with nothing to tell which side one belongs to.
  const own = (key: string, distance: number) => (templates.sides.has(key) ? [] : [distance]);
  return {
    across: [...own(left, x), ...own(right, screen.w - (x + w))],
    down: [...own(top, y), ...own(bottom, screen.h - (y + h))],
  };
}

/** The shortest way for the whole graphic out of the margin; null when there is none. */
function marginShift(doc: GraphicDoc): Point | null {
  const screen = docCanvas(doc);
  const elements = seenElements(doc).map(({ frame }) => ({ frame: placed(frame, doc) }));
  const bounds = boundsOf(elements);
  // A graphic with an element that spans the picture cannot be shifted without pulling that
  // element off an edge.
  const spans = elements.some(
    ({ frame: { x, y, w, h } }) => (x <= 0 && x + w >= screen.w) || (y <= 0 && y + h >= screen.h),
  );
  const margin = edgeMargin(screen);
  // A graphic larger than the room between the margins would leave one margin only to enter the
  // other. Passing this test means that at most one side in each direction needs correcting.
  if (!bounds || spans || bounds.w > screen.w - 2 * margin || bounds.h > screen.h - 2 * margin) return null;
  const along = (from: number, size: number, room: number) => {
    // With a margin of 40 and room of 1920, a start at 10 gives 30. A start at 1700 with a size of
    // 200 ends at 1900 and gives -20. Anything between gives 0.
    if (from < margin) return Math.round(margin - from);
    return Math.min(0, Math.round(room - margin - (from + size)));
  };
  const shift = { x: along(bounds.x, bounds.w, screen.w), y: along(bounds.y, bounds.h, screen.h) };
  // No movement is returned as null, so that no mend is offered that would change nothing.
  return shift.x === 0 && shift.y === 0 ? null : shift;
}
