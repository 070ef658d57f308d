// Elements in another size, with all that they hold: rows, layers and cards.
import type {
  GraphicElement,
  PopoutCard,
  RepeaterElement,
  StackElement,
  TickerElement,
} from '#common/document/format/elements.ts';
import {
  chartLimits,
  listLimits,
  popoutLimits,
  ringWidth,
  stackLimits,
  tickerLimits,
} from '#common/document/format/limits.ts';
import type { Frame, Point, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from './edit.ts';
import { isRound } from './place/textHosts.ts';
import { type Scaling, scaledLength, scaledStyle, scaledText, scaledType } from './scaleStyle.ts';
import { changeSiblings } from './siblings.ts';
import { typeInfo } from './typeInfo.ts';

/** The selected elements grow or shrink about a point, as far as their box has room for all of them. */
export const scaleSelected =
  (origin: Point, factor: number): Edit =>
  (doc, selection) => {
    const chosen = new Set(selection.ids);
    // Locked elements neither change nor limit the others.
    const scales = ({ id, locked }: GraphicElement) => chosen.has(id) && !locked;
    return changeSiblings(doc, selection, (siblings, box) => {
      const frames = siblings.filter(scales).map(({ frame }) => frame);
      // One factor for the whole selection, so its parts keep their places relative to each other.
      // Without a box it is 1, which changes nothing.
      const by = box ? Math.min(factor, roomToGrow(frames, origin, box)) : 1;
      // Written as a negation so that NaN is caught along with zero and negative factors.
      // Returning the same array says that nothing changed.
      if (!(by > 0) || by === 1) return siblings;
      return siblings.map((element) => (scales(element) ? scaledAbout(element, origin, by) : element));
    });
  };

/** What reaches out of the box already sets no limit. */
function roomToGrow(frames: readonly Frame[], { x, y }: Point, box: Size): number {
  // How far each edge can move away from the pivot before it meets the box. With a pivot at 50 in
  // a room of 100, an edge at 20 allows 50 / 30, about 1.67, and a far edge at 90 allows 50 / 40 =
  // 1.25. An edge that doesn't lie beyond the pivot on its side gives no limit.
  const along = (from: number, size: number, pivot: number, room: number) => [
    from < pivot && from >= 0 ? pivot / (pivot - from) : Number.POSITIVE_INFINITY,
    from + size > pivot && from + size <= room
      ? (room - pivot) / (from + size - pivot)
      : Number.POSITIVE_INFINITY,
  ];
  const limits = frames.flatMap((frame) => [
    ...along(frame.x, frame.w, x, box.w),
    ...along(frame.y, frame.h, y, box.h),
  ]);
  // Never below 1, so an element at the very edge stops growth but doesn't shrink, and a factor
  // under 1 passes unchanged. Without frames the minimum is Infinity, which limits nothing.
  return Math.max(1, Math.min(...limits));
}

function scaledAbout(element: GraphicElement, origin: Point, by: number): GraphicElement {
  const scaling = { x: by, y: by, text: by };
  return scaledTo(element, cellOf(element.frame, scaling, origin), scaling);
}

/** The frame, scaled about a point. Each edge is rounded by itself, so that neighbours still touch. */
function cellOf({ x, y, w, h }: Frame, by: Pick<Scaling, 'x' | 'y'>, origin: Point = { x: 0, y: 0 }): Frame {
  // At 1.5 about 0, a frame from 3 to 8 runs from 5 to 12, and a neighbour that starts at 8 starts
  // at 12 too. Rounding the width by itself would give 8 and make them overlap by a pixel.
  const across = (edge: number) => Math.round(origin.x + (edge - origin.x) * by.x);
  const down = (edge: number) => Math.round(origin.y + (edge - origin.y) * by.y);
  const [left, top] = [across(x), down(y)];
  // Sizes are differences of rounded edges, which can be 0 for something small; one pixel is the
  // least.
  return { x: left, y: top, w: Math.max(1, across(x + w) - left), h: Math.max(1, down(y + h) - top) };
}

/** The element in its new frame, with all that it holds in the new size. */
export function scaledTo(element: GraphicElement, frame: Frame, by: Scaling): GraphicElement {
  // Such a type gets the new frame and nothing else: its style, states and content stay as they
  // are.
  if (typeInfo(element.type).fitsItself) return patched(element, { frame });
  // Lines grow only where type does.
  const lines = Math.min(keepsShape(element) ? Math.min(by.x, by.y) : by.text, Math.max(1, by.text));
  // The factor for lines never exceeds the larger of 1 and the text factor. A round element at
  // twice its size with a text factor of 1 gets min(2, 1) = 1 and keeps its lines; at 0.8 both
  // ways with text at 0.5 it gets min(0.8, 1) = 0.8.
  const { style, states } = element;
  const hasText = element.type === 'text' || element.type === 'dataText';
  // Outside text elements, type may grow no more than lines do. For text elements the type in the
  // main style is left to scaledText, called through scaledContent below; doing it here too would
  // scale it twice. The styles of states are scaled here in both cases.
  const type = hasText ? by : { ...by, text: Math.min(by.text, lines) };
  const styled = patched(element, {
    frame,
    style: style && (hasText ? scaledStyle(style, lines) : scaledType(scaledStyle(style, lines), type)),
    states: states?.map((state) =>
      state.style ? { ...state, style: scaledType(scaledStyle(state.style, lines), type) } : state,
    ),
  });
  // The styled element already has its new frame, so the old one is passed along for those who
  // must compare the two heights.
  return scaledContent(styled, element.frame, by, lines);
}

const keepsShape = (element: GraphicElement) => typeInfo(element.type).keepsShape || isRound(element);

/**
 * Expects an element whose frame is already the new one; old is the frame it had before. Types
 * without lengths of their own come back untouched.
 */
function scaledContent(element: GraphicElement, old: Frame, by: Scaling, lines: number): GraphicElement {
  switch (element.type) {
    case 'text':
    case 'dataText':
      return scaledText(element, old.h, by);
    case 'stack':
      return scaledStack(element, by);
    case 'repeater':
      return scaledList(element, old, by);
    case 'ticker':
      return scaledTicker(element, by);
    case 'sectors':
      return patched(element, { gap: optional(element.gap, lines) });
    case 'driverPhoto':
    case 'cameraFrame':
      return patched(element, {
        ring: element.ring && { ...element.ring, width: scaledLength(element.ring.width, lines, ringWidth) },
      });
    case 'chart':
      return patched(element, { lineWidth: optional(element.lineWidth, lines, chartLimits.lineWidth) });
    default:
      return element;
  }
}

/**
 * A length that isn't set stays unset, so the element goes on using its default instead of getting
 * a fixed number.
 */
function optional(
  length: number | undefined,
  by: number,
  range?: readonly [min: number, max: number],
): number | undefined {
  return length === undefined ? undefined : scaledLength(length, by, range);
}

/** Elements in what is being scaled with them. */
export function scaledInside(elements: readonly GraphicElement[], by: Scaling): GraphicElement[] {
  return elements.map((element) => {
    // Frames in here are measured from the corner of what holds them, so they scale about 0, 0.
    const cell = cellOf(element.frame, by);
    // Rounded edge by edge a circle wouldn't be one any more.
    const isFixed = isRound(element) || (by.x !== by.y && keepsShape(element));
    // Round elements are centred even when both factors are equal; others that keep their shape
    // only when the factors differ.
    return scaledTo(element, isFixed ? centredIn(cell, element.frame, by) : cell, by);
  });
}

/**
 * Uses the smaller factor both ways and centres the result in the cell. A 20 by 20 circle at 0, 0,
 * scaled by 2 across and 1 down, has a cell of 40 by 20: it stays 20 by 20 and moves to x 10.
 */
function centredIn(cell: Frame, { w, h }: Size, by: Scaling): Frame {
  const least = Math.min(by.x, by.y);
  const size = { w: Math.max(1, Math.round(w * least)), h: Math.max(1, Math.round(h * least)) };
  return {
    x: Math.round(cell.x + (cell.w - size.w) / 2),
    y: Math.round(cell.y + (cell.h - size.h) / 2),
    ...size,
  };
}

function scaledStack(stack: StackElement, by: Scaling): StackElement {
  // This frame is already the new one, so the limits below for the least size and for the children
  // hold in the new size.
  const { frame, direction, gap, padding, minW, minH, children } = stack;
  const room = [0, stackLimits.padding] as const;
  // The gap follows the axis along which the children run. Padding given per side follows the axis
  // of each side; a single number serves both axes and takes the smaller factor.
  return patched(stack, {
    gap: optional(gap, direction === 'row' ? by.x : by.y, [0, stackLimits.gap]),
    padding:
      typeof padding === 'object'
        ? {
            t: scaledLength(padding.t, by.y, room),
            r: scaledLength(padding.r, by.x, room),
            b: scaledLength(padding.b, by.y, room),
            l: scaledLength(padding.l, by.x, room),
          }
        : optional(padding, Math.min(by.x, by.y), room),
    minW: optional(minW, by.x, [0, frame.w]),
    minH: optional(minH, by.y, [0, frame.h]),
    // None may be larger than the stack.
    children: scaledInside(children, by).map((child) => ({
      ...child,
      frame: { x: 0, y: 0, w: Math.min(child.frame.w, frame.w), h: Math.min(child.frame.h, frame.h) },
    })),
  });
}

function scaledList(list: RepeaterElement, old: Frame, by: Scaling): RepeaterElement {
  const { groupHeader, popout } = list;
  // What is measured across follows by.x, what is measured down follows by.y. Optional parts are
  // scaled only where they are set.
  return patched(list, {
    ...rowsIn(list, old, by),
    columnGap: optional(list.columnGap, by.x),
    columnStagger: optional(list.columnStagger, by.y),
    groupHeaderHeight: optional(list.groupHeaderHeight, by.y),
    row: scaledInside(list.row, by),
    groupHeader: groupHeader && scaledInside(groupHeader, by),
    popout: popout && {
      ...popout,
      ...(popout.width !== undefined && { width: scaledLength(popout.width, by.x, popoutLimits.width) }),
      ...(popout.card && { card: scaledCard(popout.card, by) }),
    },
  });
}

/** Rows are whole pixels high. Rounded up, many of them could leave a frame that held them before. */
function rowsIn(
  list: RepeaterElement,
  old: Frame,
  by: Scaling,
): Pick<RepeaterElement, 'rowHeight' | 'rowGap'> {
  const { rowCount, columns = 1, rowHeight, rowGap = 0, frame } = list;
  // Rows side by side share a line, so 10 rows in 3 columns make 4 lines. There is at least one.
  const lines = Math.max(1, Math.ceil(Math.min(rowCount, listLimits.rows) / columns));
  // Gaps lie only between lines, one fewer than there are lines.
  const heightOf = (height: number, gap: number) => lines * height + (lines - 1) * gap;
  const height = Math.max(1, Math.round(rowHeight * by.y));
  const gap = Math.max(0, Math.round(rowGap * by.y));
  // Ten rows of 25 px in a frame of 250, halved: 12.5 rounds to 13, and 130 is more than the new
  // 125, so the height becomes 12. A list that was cut before keeps the rounded height.
  const isTooHigh = heightOf(height, gap) > frame.h && heightOf(rowHeight, rowGap) <= old.h;
  const fitting = Math.floor((frame.h - (lines - 1) * gap) / lines);
  // The clamp keeps a row at least one pixel high, even where the gaps alone use up the frame.
  return {
    rowHeight: isTooHigh ? clamp(fitting, 1, height) : height,
    ...(list.rowGap !== undefined && { rowGap: gap }),
  };
}

function scaledCard(card: PopoutCard, by: Scaling): PopoutCard {
  // Both sizes are held within their limits, so the card may change by less than was asked.
  const [w, h] = [
    scaledLength(card.w, by.x, popoutLimits.cardW),
    scaledLength(card.h, by.y, popoutLimits.cardH),
  ];
  // At its largest or smallest it follows no further; neither does what stands on it.
  const followed = { ...by, x: w / card.w, y: h / card.h };
  // If limits let a card grow only from 200 to 300 when it was to double, its row is scaled across
  // by 1.5 and still fits. The text factor stays as given, and the gap, which lies outside the
  // card, keeps following by.x.
  return {
    ...card,
    w,
    h,
    ...(card.gap !== undefined && { gap: scaledLength(card.gap, by.x, popoutLimits.cardGap) }),
    row: scaledInside(card.row, followed),
  };
}

function scaledTicker(ticker: TickerElement, by: Scaling): TickerElement {
  // Items run sideways, so their width and the gap follow by.x alone, within the ticker's limits,
  // while the row in each item is scaled both ways.
  return patched(ticker, {
    itemWidth: scaledLength(ticker.itemWidth, by.x, tickerLimits.itemWidth),
    gap: optional(ticker.gap, by.x, tickerLimits.gap),
    row: scaledInside(ticker.row, by),
  });
}
