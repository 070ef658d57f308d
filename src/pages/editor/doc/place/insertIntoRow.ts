// New elements find their place in the row of a list, in the size and on the line of what stands there.
import type { DataTextElement, GraphicElement } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { scaledTo } from '../scale.ts';
import { boundsOf } from './keptIn.ts';
import {
  findRowSlot,
  isDecoration,
  isFullWidth,
  makeRoom,
  type RowContext,
  type RowSide,
  type RowSlot,
  sideSlot,
  slotAt,
} from './rowSlots.ts';
import { type AnyText, isText } from './textRoles.ts';

type Row = readonly GraphicElement[];

/** A panel up to this width stays a strip at the left of the row, px. */
const STRIP_WIDTH = 12;
/** Letters may stand out a little, px. */
const SPARE = 4;

interface Wish {
  /** Where a text belongs, when its value doesn't tell. */
  readonly side?: RowSide | undefined;
  /** Where it was let go: there it goes, whatever it is. */
  readonly x?: number | undefined;
}

/** The row with the elements in it; several keep their arrangement. Null: the row has no room for them. */
export function insertIntoRow(context: RowContext, elements: Row, wish: Wish = {}): Row | null {
  const [first, ...others] = elements;
  if (!first) return context.row;
  if (others.length > 0) return withGroup(context, elements, wish);
  if (isDecoration(first)) return withDecoration(context, first);
  return isText(first) ? withText(context, first, wish) : withPicture(context, first, wish);
}

/** Where it was let go, or else wherever the row has room. */
const slotFor = (context: RowContext, of: keyof typeof shares, wanted: number, { x }: Wish) =>
  (x !== undefined && firstSlot(of, wanted, (width) => slotAt(context, width, x))) ||
  firstSlot(of, wanted, (width) => findRowSlot(context, width));

/** The line on which the texts of the row stand. */
function rowTextLine(context: RowContext): { y: number; h: number; fontSize: number } {
  const texts = context.row.filter((element) => isText(element) && !isFullWidth(element, context));
  const padding = Math.max(2, Math.round(context.h * 0.12));
  const reference = texts[0]?.frame;
  const h = reference ? Math.min(reference.h, context.h) : Math.max(12, context.h - 2 * padding);
  const sizes = texts.flatMap(({ style }) => (style?.fontSize ? [style.fontSize] : []));
  return {
    y: reference ? clamp(reference.y, 0, context.h - h) : Math.round((context.h - h) / 2),
    h,
    fontSize: sizes.length > 0 ? Math.min(...sizes) : Math.max(10, Math.round(h * 0.7)),
  };
}

/** Behind what is there already, but for the ground of the row: that would hide it. */
function withDecoration(context: RowContext, element: GraphicElement): Row {
  const { row, w, h } = context;
  const { frame } = element;
  const isStrip = frame.w <= STRIP_WIDTH;
  if (!isStrip && (frame.w >= w || frame.h > 2 * h)) {
    const above = row.findIndex((one) => !isDecoration(one) || !isFullWidth(one, context));
    return row.toSpliced(above < 0 ? row.length : above, 0, { ...element, frame: { x: 0, y: 0, w, h } });
  }
  // It lies behind what stands at the end, where nothing is free.
  const atEnd = { x: Math.max(0, w - frame.w), w: frame.w };
  const { x, w: width } = isStrip ? { x: 0, w: frame.w } : (findRowSlot(context, frame.w) ?? atEnd);
  const at = row.findIndex((one) => !isDecoration(one));
  return row.toSpliced(at < 0 ? row.length : at, 0, { ...element, frame: { x, y: 0, w: width, h } });
}

function withText(context: RowContext, element: AnyText, wish: Wish): Row | null {
  const { texts } = context;
  const line = rowTextLine(context);
  const scaled = inSize(element, Math.min(1, line.h / element.frame.h));
  const { style = {} } = scaled;
  const fontSize = Math.min(style.fontSize ?? line.fontSize, line.fontSize);
  const words = texts?.frameWidth({ ...element, style: { ...style, fontSize } }, texts.sampleOf(element));
  const wanted = Math.min(words ? Math.ceil(words) + SPARE : scaled.frame.w, Math.round(context.w / 2));
  const side = wish.side ?? (element.type === 'dataText' ? sideOf(element) : null);
  // What stands on other lines of a high row neither is in the way nor makes room.
  const isOnLine = ({ frame }: GraphicElement) => frame.y < line.y + line.h && frame.y + frame.h > line.y;
  const onLine = { ...context, row: context.row.filter(isOnLine) };
  const beside =
    side && wish.x === undefined && firstSlot('text', wanted, (width) => sideSlot(onLine, width, side));
  const slot = beside || slotFor(onLine, 'text', wanted, wish);
  if (!slot) return null;
  const placed = {
    ...scaled,
    frame: { x: slot.x, y: line.y, w: slot.w, h: line.h },
    style: {
      ...style,
      fontSize,
      ...(beside && side === 'end' && !style.align && { align: 'right' as const }),
    },
  };
  return [...makeRoom(context.row, slot), placed];
}

/** Pictures, flags and badges stand in the middle of the row's height. */
function withPicture(context: RowContext, element: GraphicElement, wish: Wish): Row | null {
  const padding = Math.max(2, Math.round(context.h * 0.1));
  const scaled = inSize(element, Math.min(1, (context.h - 2 * padding) / element.frame.h));
  const { h } = scaled.frame;
  const wanted = Math.min(scaled.frame.w, Math.round(context.w / 2));
  const slot = slotFor(context, 'picture', wanted, wish);
  if (!slot) return null;
  const frame = { x: slot.x, y: Math.round((context.h - h) / 2), w: slot.w, h };
  return [...makeRoom(context.row, slot), { ...scaled, frame }];
}

function withGroup(context: RowContext, elements: Row, wish: Wish): Row | null {
  const bounds = boundsOf(elements) ?? { x: 0, y: 0, w: 1, h: 1 };
  const padding = Math.max(2, Math.round(context.h * 0.1));
  const wanted = Math.min(1, (context.h - 2 * padding) / bounds.h, context.w / 2 / bounds.w);
  const slot = slotFor(context, 'picture', Math.round(bounds.w * wanted), wish);
  if (!slot) return null;
  const by = Math.min(wanted, slot.w / bounds.w);
  const top = Math.round((context.h - bounds.h * by) / 2);
  const placed = elements.map((element) => {
    const scaled = inSize(element, by);
    const { x, y } = element.frame;
    const frame: Frame = {
      ...scaled.frame,
      x: slot.x + Math.round((x - bounds.x) * by),
      y: top + Math.round((y - bounds.y) * by),
    };
    return { ...scaled, frame };
  });
  return [...makeRoom(context.row, slot), ...placed];
}

/** How much of their width things may lose, so that they come in at all. Of texts less: nobody could read them. */
const shares = { text: [1, 0.75, 0.55], picture: [1, 0.75, 0.55, 0.35] } as const;

function firstSlot(
  of: keyof typeof shares,
  wanted: number,
  find: (width: number) => RowSlot | null,
): RowSlot | undefined {
  for (const share of shares[of]) {
    const slot = find(Math.round(share * wanted));
    if (slot) return slot;
  }
  return undefined;
}

function inSize(element: GraphicElement, by: number): GraphicElement {
  const { frame } = element;
  const size = { w: Math.max(1, Math.round(frame.w * by)), h: Math.max(1, Math.round(frame.h * by)) };
  return by === 1 ? element : scaledTo(element, { ...frame, ...size }, { x: by, y: by, text: by });
}

/** Where viewers look for such a value. */
function sideOf({ binding, format }: DataTextElement): RowSide | null {
  const { field } = binding;
  if (/^(class)?position$|^rank$/i.test(field)) return 'start';
  if (/number|country/i.test(field)) return 'afterPlace';
  if (/name|team/i.test(field)) return 'afterNumber';
  const isTime = format === 'gap' || format === 'lapTime' || /sec$|gap|points|laps|stops/i.test(field);
  return isTime ? 'end' : null;
}
