import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { listLimits } from '#common/document/format/limits.ts';
import type { Point, Size, StyleSpec } from '#common/document/format/style.ts';
import { countRowElements } from '#common/document/validate/elements/stack.ts';
import { isItemList } from '#common/domain/data/lists.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';
import { aboutRow } from '../cars.ts';
import { newFault } from '../check.ts';
import { copyElement } from '../copyElement.ts';
import type { Edit, Refusal } from '../edit.ts';
import { elementsIn, type Selection, withElements } from '../elements.ts';
import { rowBox } from '../siblings.ts';
import { overlayOf } from '../typeInfo.ts';
import { avoidStacking } from './avoidStacking.ts';
import { contains, findFreeSpot, placeAround } from './freeSpot.ts';
import { insertIntoRow } from './insertIntoRow.ts';
import { boundsOf, keptIn, movedBy } from './keptIn.ts';
import { placeNewText, type TextPlacement } from './placeNewText.ts';
import { onWholePicture, withRoomFor } from './roomFor.ts';
import { sharedMoment, withMoment } from './sharedMoment.ts';
import { coversBox, hostPanelFor, innerPadding, isRound } from './textHosts.ts';
import { type AnyText, isNumberText, isText } from './textRoles.ts';
import type { TextRuler } from './textRuler.ts';

/** Where what comes into a graphic belongs. */
export interface Spot {
  /** Where their middle lies, whatever is there already. */
  readonly at?: Point | null;
  /** What is seen of the graphic: there they belong. */
  readonly view?: Rect | null;
  /** Where the pointer rests on it: as near to that as there is room. */
  readonly pointer?: Point | null;
  /** The graphic that they are copied from: they keep the place that they have in it, where nothing else stands there. */
  readonly from?: string;
  /** How texts are set here. With it a single text takes its place among the others, in their style. */
  readonly texts?: TextRuler;
  /** A text keeps its own style, whatever stands beside it. One with a ground or a gradient of its own always does. */
  readonly keepsStyle?: boolean;
  /** Nobody has said whose data they show: in the row of a list it is that of the row. */
  readonly followsRow?: boolean;
}

/** No row shows more, or has room for more. */
export const rowFull: Refusal = { refused: 'control.myData.place.rowFull' };

/**
 * The one way into a graphic: elements, as copies, in the row that is being edited or else in the graphic itself, also
 * where they can't stand in a row. They are selected then. A row without room refuses them.
 */
export const addElements =
  (made: readonly GraphicElement[], spot: Spot = {}): Edit =>
  (doc, selection) => {
    if (made.length === 0) return doc;
    const copies = made.map(copyElement);
    const ids = copies.map(({ id }) => id);
    const list = doc.elements.find(({ id }) => id === selection.listId);
    const box = list && rowBox(list);
    const inGraphic = () => ({ doc: withNewLayers(doc, copies, spot, selection), selection: { ids } });
    if (!list || !box) return inGraphic();

    const isOfCars = 'list' in list && !isItemList(list.list);
    const ofRow = spot.followsRow && isOfCars ? copies.map(aboutRow) : copies;
    const before = elementsIn(doc, list.id);
    const withRow = (row: readonly GraphicElement[]) => withElements(doc, row, list.id);
    if (newFault(doc, withRow([...before, ...ofRow])) !== null) {
      const placed = inGraphic();
      if (newFault(doc, placed.doc) === null)
        return { ...placed, note: 'control.builder.rowEdit.blockTopLevel' };
    }
    const row = insertIntoRow({ row: before, ...box, texts: spot.texts }, ofRow);
    if (!row || countRowElements(row) > listLimits.rowElements) return rowFull;
    return { doc: withRow(row), selection: { ids, listId: list.id } };
  };

function withNewLayers(
  doc: GraphicDoc,
  copies: readonly GraphicElement[],
  spot: Spot,
  { ids }: Selection,
): GraphicDoc {
  const layers = withMoment(copies, sharedMoment(doc));
  const [first, ...others] = layers;
  const isAlone = first && isText(first) && others.length === 0 && spot.from === undefined;
  const isGround = first?.type === 'panel' && first.frame.h >= LEAST_GROUND && !isRound(first);
  const hasPlace = spot.at || spot.from !== undefined;
  const behind = isGround && others.length === 0 && !hasPlace && withPanelBehind(doc, first, ids);
  if (behind) return behind;
  return isAlone && spot.texts
    ? withText(doc, first, spot, spot.texts, ids.at(-1))
    : withPlaced(doc, layers, spot, ids.at(-1));
}

/** Lower panels are lines, px. */
const LEAST_GROUND = 30;
/** Around texts that it is put behind, px. */
const ASIDE = 20;
const ABOVE = 12;

/** Whoever has chosen texts that stand on nothing wants the panel below them. */
function withPanelBehind(doc: GraphicDoc, panel: GraphicElement, ids: readonly string[]): GraphicDoc | null {
  const chosen = doc.elements.filter(({ id }) => ids.includes(id));
  const bounds = boundsOf(chosen);
  const [lowest] = chosen;
  if (!lowest || !bounds || !chosen.every(isText)) return null;
  const place = doc.elements.indexOf(lowest);
  const stands = doc.elements.some(
    ({ type, frame, off }, index) =>
      index < place && !off && type !== 'text' && type !== 'dataText' && contains(frame, bounds),
  );
  if (stands) return null;
  const [x, y] = [Math.max(0, bounds.x - ASIDE), Math.max(0, bounds.y - ABOVE)];
  const frame = {
    x,
    y,
    w: Math.min(doc.box.w, bounds.x + bounds.w + ASIDE) - x,
    h: Math.min(doc.box.h, bounds.y + bounds.h + ABOVE) - y,
  };
  return { ...doc, elements: doc.elements.toSpliced(place, 0, { ...panel, frame }) };
}

/** Together: at the place that was named, else in what is seen, where they hide nothing. */
function withPlaced(
  before: GraphicDoc,
  elements: readonly GraphicElement[],
  spot: Spot,
  selectedId?: string,
): GraphicDoc {
  const bounds = boundsOf(elements);
  if (!bounds) return before;
  const room = withRoomFor(before, bounds);
  const placed = placedIn(room, elements, bounds, spot, selectedId);
  if (placed) return placed;
  // Rather beside a small graphic than over what it says.
  const larger = onWholePicture(before);
  const next = larger.doc === before ? null : placedIn(larger, elements, bounds, spot, selectedId);
  return next ?? placedIn(room, elements, bounds, spot, selectedId, true) ?? before;
}

/** Null where they would hide something, unless they may. */
function placedIn(
  { doc, by }: ReturnType<typeof withRoomFor>,
  elements: readonly GraphicElement[],
  bounds: Rect,
  spot: Spot,
  selectedId?: string,
  mayHide = false,
): GraphicDoc | null {
  const moved = <P extends Point>(point?: P | null) =>
    point && { ...point, x: point.x + by.x, y: point.y + by.y };
  const [at, view, pointer] = [moved(spot.at), moved(spot.view), moved(spot.pointer)];
  const to = ({ x, y }: Point) => movedBy(elements, Math.round(x) - bounds.x, Math.round(y) - bounds.y);
  if (at) {
    const there = keptIn(doc.box, to({ x: at.x - bounds.w / 2, y: at.y - bounds.h / 2 }));
    return { ...doc, elements: [...doc.elements, ...avoidStacking(doc, there)] };
  }
  // A background is there to be covered.
  const frames = doc.elements.map(({ frame }) => frame).filter((frame) => !coversBox(frame, doc.box));
  const kept = spot.from === undefined ? null : inTheirPlace(doc, elements, frames, spot.from);
  if (kept) return { ...doc, elements: [...doc.elements, ...kept] };
  const seen = view ?? { x: 0, y: 0, ...doc.box };
  const isPointed = pointer && contains(seen, { ...pointer, w: 0, h: 0 });
  const middle = isPointed ? pointer : { x: seen.x + seen.w / 2, y: seen.y + seen.h / 2 };
  const onCard = elements.every(standsOnCards) && spotOnCard(doc, bounds, selectedId, middle);
  const place = onCard || placeAround(middle, bounds, { box: doc.box, frames, view: view ?? null });
  const isFree = onCard || !frames.some((frame) => intersects(frame, { ...bounds, ...place }));
  return isFree || mayHide ? { ...doc, elements: [...doc.elements, ...to(place)] } : null;
}

/** Between what a graphic has and what comes beside it from another one, px. */
const BESIDE = 24;

/**
 * Copies stand where their originals do, a little aside; what comes from another graphic where it stood there, else
 * behind or below all others. Null: there is no room for it.
 */
function inTheirPlace(
  doc: GraphicDoc,
  elements: readonly GraphicElement[],
  frames: readonly Rect[],
  from: string,
): readonly GraphicElement[] | null {
  const there = keptIn(doc.box, elements);
  if (from === doc.id) return avoidStacking(doc, there);
  const bounds = boundsOf(there);
  if (!bounds || coversBox(bounds, doc.box)) return there;
  const right = Math.max(0, ...frames.map(({ x, w }) => x + w)) + BESIDE;
  const below = Math.max(0, ...frames.map(({ y, h }) => y + h)) + BESIDE;
  const free = [bounds, { ...bounds, x: right }, { ...bounds, y: below }].find(
    (place) =>
      contains({ x: 0, y: 0, ...doc.box }, place) && !frames.some((frame) => intersects(frame, place)),
  );
  return free ? movedBy(there, free.x - bounds.x, free.y - bounds.y) : null;
}

/** What brings no ground of its own. */
const standsOnCards = (element: GraphicElement) =>
  element.type !== 'panel' && element.type !== 'stack' && !isText(element) && !overlayOf(element);

/** Null where the card has no room for it. */
function spotOnCard(doc: GraphicDoc, size: Size, selectedId: string | undefined, seen: Point): Point | null {
  const card = hostPanelFor(doc, selectedId, seen)?.frame;
  if (!card || coversBox(card, doc.box)) return null;
  const inner = innerPadding(card);
  const region = {
    x: card.x + inner,
    y: card.y + inner,
    w: card.w - 2 * inner,
    h: card.h - 2 * inner,
  };
  // A board is filled from its top, a strip along its middle.
  const down = card.w > 3 * card.h ? (region.h - size.h) / 2 : 0;
  const wanted = { x: Math.round(region.x + (region.w - size.w) / 2), y: Math.round(region.y + down) };
  const obstacles = doc.elements.filter(({ off }) => !off).map(({ frame }) => frame);
  return findFreeSpot(wanted, size, {
    box: doc.box,
    region,
    obstacles: obstacles.filter((frame) => !contains(frame, card)),
  });
}

function withText(
  doc: GraphicDoc,
  text: AnyText,
  spot: Spot,
  { sampleOf, ...setting }: TextRuler,
  selectedId: string | undefined,
): GraphicDoc {
  const { view, at, pointer, keepsStyle } = spot;
  const { style = {}, frame } = text;
  const numeric = isNumberText(text);
  // What a graphic begins with is what it is about.
  const role = doc.elements.some(isText) ? 'body' : 'display';
  const placement = placeNewText(
    doc,
    {
      ...{ role: numeric ? 'data' : role, sample: sampleOf(text), numeric, frame },
      ...((keepsStyle || hasOwnFill(style)) && { keepStyle: style }),
    },
    {
      ...setting,
      selectedId,
      ...(view && { view, point: pointer ?? { x: view.x + view.w / 2, y: view.y + view.h / 2 } }),
    },
  );
  // The first text of a graphic has nothing to go by but the look.
  const isFirst = !doc.elements.some(isText) && !placement.hostId && !placement.style.textStyleId;
  const styled = { ...text, style: isFirst ? style : styleIn(placement) };
  if (!placement.frame) return withPlaced(doc, [styled], spot);
  if (at) {
    const { w, h } = placement.frame;
    return withPlaced(doc, [{ ...styled, frame: { ...frame, w, h } }], spot);
  }
  const grown = new Map(placement.grown.map(({ id, frame }) => [id, frame]));
  const elements = doc.elements.map((element) => {
    const frame = grown.get(element.id);
    return frame ? { ...element, frame } : element;
  });
  return { ...doc, elements: [...elements, { ...styled, frame: placement.frame }] };
}

/** Its look is more than letters in a colour. */
function hasOwnFill(style: StyleSpec): boolean {
  const { materialId, fill, background, backgroundRaw, textGradient, textStroke } = style;
  return Boolean(
    materialId || fill || background || backgroundRaw || textGradient || (textStroke?.width ?? 0) > 0,
  );
}

const styleIn = ({ style, align }: TextPlacement): StyleSpec => (align ? { ...style, align } : style);
