// Room in the row of a list: gaps, and what can move or get narrower for something new. Counted from the row's corner.
import type { GraphicElement } from '#common/document/format/elements.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { patched } from '#common/lib/patched.ts';
import { sum } from '#common/lib/sum.ts';
import { showsNumber } from './showsNumber.ts';
import { type AnyText, isText } from './textRoles.ts';
import type { TextRuler } from './textRuler.ts';

type Row = readonly GraphicElement[];

export interface RowContext {
  readonly row: Row;
  /** Of one row, px. */
  readonly w: number;
  readonly h: number;
  /** How texts are set here; without it their frames tell how much room they need. */
  readonly texts?: TextRuler | undefined;
}

/** Where the new element goes, and what that takes. */
export interface RowSlot {
  readonly x: number;
  readonly w: number;
  /** By element id, px to the right. */
  readonly shift?: Readonly<Record<string, number>>;
  /** Elements that give some of their width, by id what they keep: a text, and what lies behind it. */
  readonly shrink?: Readonly<Record<string, number>>;
}

export function makeRoom(row: Row, { shift = {}, shrink = {} }: RowSlot): Row {
  return row.map((element) => {
    const { frame, id } = element;
    const w = shrink[id] ?? frame.w;
    return patched(withTextsStretched(element, w - frame.w), {
      frame: { ...frame, x: frame.x + (shift[id] ?? 0), w },
    });
  });
}

/** In a stack: all that stand over each other, or the driver's name among those side by side. */
function withTextsStretched(element: GraphicElement, by: number): GraphicElement {
  if (element.type !== 'stack' || by === 0) return element;
  const takes = element.direction === 'column' ? isText : isDriver;
  const children = element.children.map((child) => {
    const { frame } = child;
    return takes(child) ? patched(child, { frame: { ...frame, w: Math.max(1, frame.w + by) } }) : child;
  });
  return patched(element, { children });
}

/** Where in a row something belongs: in front, behind the place, behind the number too, or at the end. */
export type RowSide = 'start' | 'afterPlace' | 'afterNumber' | 'end';

/** Between the elements of a row, px. */
const ROW_SPACING = 8;
/** A narrower gap isn't used, px. */
const LEAST_GAP = 24;
/** Texts keep at least so much, px, as a share of their frame and of their words. */
const LEAST_TEXT = 40;
const LEAST_TEXT_SHARE = 0.4;
const LEAST_WORDS_SHARE = 0.6;
/** Letters may lean out of their width, px. */
const WORDS_SPARE = 4;

/** It says nothing itself: what it carries lies in front of it. */
export const isDecoration = ({ type }: GraphicElement) => type === 'panel';
const isPlace = (element: GraphicElement) =>
  element.type === 'dataText' && /^(class)?position$/i.test(element.binding.field);
const isDriver = (element: GraphicElement) =>
  element.type === 'dataText' && /^(driver|display)Name$/.test(element.binding.field);
const holdsDriver = (element: GraphicElement) =>
  element.type === 'stack' ? element.children.some(isDriver) : isDriver(element);
const isNumber = (element: GraphicElement) =>
  element.type === 'dataText' && element.binding.field === 'carNumber';
export const isFullWidth = ({ frame }: GraphicElement, { w }: Pick<RowContext, 'w'>) =>
  frame.x <= 1 && frame.x + frame.w >= w - 1;

function leastWidth({ texts }: RowContext, text: AnyText): number {
  const words = texts?.frameWidth(text, texts.sampleOf(text)) ?? 0;
  return Math.max(LEAST_TEXT, LEAST_TEXT_SHARE * text.frame.w, LEAST_WORDS_SHARE * words);
}

/** What the operator writes into his tables, or a list brings, such as names of tracks: no race tells its longest. */
function isOfAnyLength(text: AnyText): boolean {
  if (text.type === 'text') return false;
  const point = findDataPoint(text.binding.scope, text.binding.field);
  if (point?.topic === 'customData') return true;
  return point?.scope === 'item' && point.valueType === 'string' && !point.nameValued;
}

/** Px that the text has beyond its longest words: nobody misses them. */
function airOf({ texts }: RowContext, text: AnyText): number {
  if (!texts || isOfAnyLength(text)) return 0;
  const words = texts.frameWidth(text, texts.sampleOf(text)) + WORDS_SPARE;
  return Math.max(0, Math.floor(text.frame.w - Math.max(LEAST_TEXT, words)));
}

/** Elements that overlap each other from left to right. */
export interface RowCluster {
  readonly a: number;
  readonly b: number;
  readonly ids: readonly string[];
  /** Something else than words that stand in every row. */
  readonly hasContent: boolean;
  readonly hasPlace: boolean;
  readonly hasNumber: boolean;
}

export function rowClusters(context: RowContext): RowCluster[] {
  const parts = context.row
    .filter((element) => !isFullWidth(element, context) && element.frame.w > 0)
    .toSorted((one, other) => one.frame.x - other.frame.x);
  const clusters: RowCluster[] = [];
  for (const element of parts) {
    const { x, w } = element.frame;
    const own = {
      a: x,
      b: x + w,
      ids: [element.id],
      hasContent: !isDecoration(element) && element.type !== 'text',
      hasPlace: isPlace(element),
      hasNumber: isNumber(element),
    };
    const last = clusters.at(-1);
    if (!last || x >= last.b) clusters.push(own);
    else
      clusters[clusters.length - 1] = {
        a: last.a,
        b: Math.max(last.b, own.b),
        ids: [...last.ids, element.id],
        hasContent: last.hasContent || own.hasContent,
        hasPlace: last.hasPlace || own.hasPlace,
        hasNumber: last.hasNumber || own.hasNumber,
      };
  }
  return clusters;
}

/** Room for something that may stand anywhere. Null: the row is full. */
export function findRowSlot(context: RowContext, width: number): RowSlot | null {
  const w = Math.min(Math.max(1, width), context.w);
  const gaps = gapsIn(context);
  const wide = gaps.find((gap) => gap.w >= w);
  if (wide) return { x: wide.x, w };
  const widest = gaps.reduce((most, gap) => (gap.w > most.w ? gap : most), { x: 0, w: 0 });
  if (widest.w >= LEAST_GAP) return widest;
  const text = sparestText(context, context.row);
  const clusters = rowClusters(context);
  const index = clusters.findIndex(({ ids }) => text && ids.includes(text.id)) + 1;
  const beside = text && slotBefore(context, clusters, { index, width: w, atEnd: false, keepsWords: true });
  if (beside) return beside;
  const left = text ? text.frame.w - w - ROW_SPACING : 0;
  return text && left >= leastWidth(context, text) && !isSharedEnd(context, text, left)
    ? { x: text.frame.x + left + ROW_SPACING, w, shrink: { [text.id]: left } }
    : null;
}

/** Something else stands where the text would end then. */
const isSharedEnd = ({ row }: RowContext, { id, frame }: GraphicElement, left: number) =>
  row.some(
    (other) =>
      other.id !== id &&
      !isDecoration(other) &&
      other.frame.x < frame.x + frame.w &&
      other.frame.x + other.frame.w > frame.x + left,
  );

function gapsIn(context: RowContext): { x: number; w: number }[] {
  const clusters = rowClusters(context);
  const gaps = clusters.map(({ a }, index) => {
    const before = clusters[index - 1];
    const x = before ? before.b + ROW_SPACING : 0;
    return { x, w: a - ROW_SPACING - x };
  });
  const last = clusters.at(-1);
  const x = last ? last.b + ROW_SPACING : 0;
  return [...gaps, { x, w: context.w - x }].filter(({ w }) => w > 0);
}

/** The text that can give the most of its width. */
function sparestText(context: RowContext, among: Row): AnyText | undefined {
  const spare = (text: AnyText) => text.frame.w - leastWidth(context, text);
  const texts = among.filter(isText).filter((text) => !isFullWidth(text, context));
  return texts.toSorted((one, other) => spare(other) - spare(one))[0];
}

/** Room where such a value belongs; null when the row is too full for it, or has nothing yet that it belongs to. */
export function sideSlot(context: RowContext, width: number, side: RowSide): RowSlot | null {
  const clusters = rowClusters(context);
  if (side !== 'end' && !clusters.some(({ hasContent }) => hasContent)) return null;
  return slotBefore(context, clusters, { index: indexOf(side, clusters), width, atEnd: side === 'end' });
}

/** Room between the columns where somebody lets it go: behind those whose middle lies further left. */
export function slotAt(context: RowContext, width: number, x: number): RowSlot | null {
  const clusters = rowClusters(context);
  const index = clusters.filter(({ a, b }) => (a + b) / 2 < x).length;
  return slotBefore(context, clusters, { index, width, atEnd: false });
}

interface SlotWish {
  readonly index: number;
  readonly width: number;
  readonly atEnd: boolean;
  /** No text gives room that its words need. */
  readonly keepsWords?: boolean;
}

/** `index`: of the column in front of which it goes. `atEnd`: behind the last one it stands at the end of the row. */
function slotBefore(
  context: RowContext,
  clusters: readonly RowCluster[],
  { index, width, atEnd, keepsWords = false }: SlotWish,
): RowSlot | null {
  const before = clusters[index - 1];
  const next = clusters[index];
  const end = clusters.at(-1)?.b ?? 0;
  const limit = Math.max(end, context.w - ROW_SPACING);
  if (!next) {
    const free = clusters.length > 0 ? end + ROW_SPACING : 0;
    const slot = { x: atEnd ? limit - width : Math.min(free, limit - width), w: width };
    const by = width - (limit - free);
    if (by <= 0) return slot;
    const aired = fromAir(context, clusters, { by, slot });
    if (aired || keepsWords) return aired;
    return narrowed(context, clusters, { from: 0, by, slot });
  }
  const start = before ? before.b + ROW_SPACING : Math.min(next.a, 0);
  const missing = width - (next.a - ROW_SPACING - start);
  if (missing <= 0) return { x: start, w: width };
  const shift = Object.fromEntries(
    clusters.slice(index).flatMap(({ ids }) => ids.map((id) => [id, missing])),
  );
  const slot = { x: start, w: width, shift };
  const over = end + missing - limit;
  if (over <= 0) return slot;
  const aired = fromAir(context, clusters, { by: over, slot, index });
  if (aired || keepsWords) return aired;
  const behind = narrowed(context, clusters, { from: index, by: over, slot });
  // Else a text in front of it gives the room, and it moves up with all that stands between.
  const inFront = behind ? null : narrowed(context, clusters, { from: 0, by: over, slot });
  return behind ?? (inFront && { ...inFront, x: start - over });
}

/** The row in a list that has another width now: its names take the room, or give it as far as they can. */
export function stretchRow(context: RowContext, width: number): Row {
  const parts = context.row.filter((element) => !isFullWidth(element, context));
  // Always the same one, however wide it is by now: the whole name stands behind the short one.
  const name =
    parts
      .filter(holdsDriver)
      .toSorted((one, other) => one.frame.x - other.frame.x)
      .at(-1) ??
    parts
      .filter((part) => isText(part) && !showsNumber(part))
      .toSorted((one, other) => one.frame.w - other.frame.w)
      .at(-1);
  if (!name) return context.row;
  const clusters = rowClusters(context);
  const by = Math.max(roomGained(clusters, context.w, width), Math.min(0, LEAST_TEXT - name.frame.w));
  if (by === 0) return context.row;
  return makeRoom(context.row, givenBy(name, context, clusters, { by: -by, slot: { x: 0, w: 0 } }));
}

/**
 * Negative for what is lost. Columns that stood out of the row, which got too narrow for them, fill it first, with as much room
 * behind them as in front.
 */
function roomGained(clusters: readonly RowCluster[], before: number, now: number): number {
  const gained = Math.floor(now) - Math.floor(before);
  const [left, right] = [clusters[0]?.a ?? 0, clusters.at(-1)?.b ?? 0];
  return gained > 0 && right > before ? Math.max(0, Math.floor(now) - right - left) : gained;
}

interface Giver {
  readonly text: AnyText;
  /** Of its column. */
  readonly at: number;
  readonly px: number;
}

const endOf = ({ frame }: GraphicElement) => frame.x + frame.w;

/** The text at the end of each column but `except`, those with the most room beyond their words first, until it is enough. */
function givers(context: RowContext, clusters: readonly RowCluster[], by: number, except = -1): Giver[] {
  let missing = by;
  return clusters
    .flatMap(({ ids }, at) => {
      const texts = context.row.filter((one) => ids.includes(one.id)).filter(isText);
      const [text] = texts.toSorted((one, other) => endOf(other) - endOf(one));
      return text && at !== except
        ? [{ text, at, px: Math.min(...texts.map((one) => airOf(context, one))) }]
        : [];
    })
    .toSorted((one, other) => other.px - one.px)
    .flatMap((giver) => {
      const px = Math.min(giver.px, missing);
      missing -= px;
      return px > 0 ? [{ ...giver, px }] : [];
    });
}

/** Null where words would have to give some of their room. What comes in before the column `index` moves up with it. */
function fromAir(
  context: RowContext,
  clusters: readonly RowCluster[],
  { by, slot, index = 0 }: { by: number; slot: RowSlot; index?: number },
): RowSlot | null {
  const giving = givers(context, clusters, by);
  if (sum(giving.map(({ px }) => px)) < by) return null;
  const inFront = sum(giving.flatMap(({ at, px }) => (at < index ? [px] : [])));
  return giving.reduce((now, { text, px }) => givenBy(text, context, clusters, { by: px, slot: now }), {
    ...slot,
    x: slot.x - inFront,
  });
}

/** The text gets as much wider as the others have room beyond their words, and all keep their order. */
export function widenText(context: RowContext, text: AnyText, by: number): Row {
  const clusters = rowClusters(context);
  const own = clusters.findIndex(({ ids }) => ids.includes(text.id));
  const giving = own < 0 ? [] : givers(context, clusters, by, own);
  const px = sum(giving.map((giver) => giver.px));
  if (px === 0) return context.row;
  const wider = givenBy(text, context, clusters, { by: -px, slot: { x: 0, w: 0 } });
  return makeRoom(
    context.row,
    giving.reduce((slot, one) => givenBy(one.text, context, clusters, { by: one.px, slot }), wider),
  );
}

function indexOf(side: RowSide, clusters: readonly RowCluster[]): number {
  const first = clusters.findIndex(({ hasContent }) => hasContent);
  if (side === 'end' || first < 0) return clusters.length;
  if (side === 'start') return first;
  const behind = clusters[first]?.hasPlace ? first + 1 : first;
  return side === 'afterNumber' && clusters[behind]?.hasNumber ? behind + 1 : behind;
}

/** One text from there on gives the missing width, and what stands behind it moves up, also what overlaps its end. */
function narrowed(
  context: RowContext,
  clusters: readonly RowCluster[],
  { from, by, slot }: { from: number; by: number; slot: RowSlot },
): RowSlot | null {
  const ids = new Set(clusters.slice(from).flatMap((cluster) => cluster.ids));
  const text = sparestText(
    context,
    context.row.filter(({ id }) => ids.has(id)),
  );
  if (!text || text.frame.w - by < leastWidth(context, text)) return null;
  return givenBy(text, context, clusters, { by, slot });
}

function givenBy(
  text: GraphicElement,
  context: RowContext,
  clusters: readonly RowCluster[],
  { by, slot }: { by: number; slot: RowSlot },
): RowSlot {
  const own = clusters.findIndex((cluster) => cluster.ids.includes(text.id));
  const end = text.frame.x + text.frame.w;
  const beside = context.row.filter(({ id }) => id !== text.id && clusters[own]?.ids.includes(id));
  const atEnd = beside.filter(({ frame }) => frame.x >= end - Math.max(0, by));
  // What lies behind it, and words above or below that would stick out beyond its new end.
  const grounds = beside.filter((element) => {
    const { x, w } = element.frame;
    const reachesEnd = isDecoration(element)
      ? x + w >= end
      : isText(element) && x + w <= end && x + w > end - Math.max(1, by);
    return reachesEnd && !atEnd.includes(element) && w > by;
  });
  const behind = [...atEnd.map(({ id }) => id), ...clusters.slice(own + 1).flatMap(({ ids: all }) => all)];
  const shift = { ...slot.shift };
  for (const id of behind) shift[id] = (shift[id] ?? 0) - by;
  const shrink = Object.fromEntries(
    [text, ...grounds].map(({ id, frame: { x, w } }) => [id, w - by + Math.max(0, end - x - w)]),
  );
  return { ...slot, shift, shrink: { ...slot.shrink, ...shrink } };
}
