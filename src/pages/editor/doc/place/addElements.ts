import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Point, Size, StyleSpec } from '#common/document/format/style.ts';
import { isItemList } from '#common/domain/data/lists.ts';
import type { Rect } from '#common/lib/rects.ts';
import { aboutRow } from '../cars.ts';
import { copyElement } from '../copyElement.ts';
import type { Edit } from '../edit.ts';
import { elementsIn, type Selection, withElements } from '../elements.ts';
import { rowBox } from '../siblings.ts';
import { overlayOf } from '../typeInfo.ts';
import { avoidStacking } from './avoidStacking.ts';
import { contains, findFreeSpot, placeAround } from './freeSpot.ts';
import { insertIntoRow } from './insertIntoRow.ts';
import { boundsOf, keptIn, movedBy } from './keptIn.ts';
import { placeNewText, type TextPlacement } from './placeNewText.ts';
import { withRoomFor } from './roomFor.ts';
import { rowOrGraphic } from './rowOrGraphic.ts';
import { sharedMoment, withMoment } from './sharedMoment.ts';
import { coversBox, hostPanelFor, innerPadding, isRound } from './textHosts.ts';
import { type AnyText, isNumberText, isText } from './textRoles.ts';
import type { TextRuler } from './textRuler.ts';

/** Where new elements belong. */
export interface Spot {
  /** Where their middle lies, whatever is there already. */
  readonly at?: Point | null;
  /** What is seen of the graphic: there they belong. */
  readonly view?: Rect | null;
  /** How texts are set here. With it a single text takes its place among the others, in their style. */
  readonly texts?: TextRuler;
  /** A text keeps its own style, whatever stands beside it. One with a ground or a gradient of its own always does. */
  readonly keepsStyle?: boolean;
  /** Nobody has said whose data they show: in the row of a list it is that of the row. */
  readonly followsRow?: boolean;
}

/**
 * New elements, as copies, in the row that is being edited or else in the graphic: also where the row can't take them.
 * They are selected then.
 */
export const addElements =
  (made: readonly GraphicElement[], spot: Spot = {}): Edit =>
  (doc, selection) => {
    if (made.length === 0) return doc;
    const copies = made.map(copyElement);
    const ids = copies.map(({ id }) => id);
    const { listId } = selection;
    const list = doc.elements.find(({ id }) => id === listId);
    const box = list && rowBox(list);
    const isOfCars = list && 'list' in list && !isItemList(list.list);
    const ofRow = spot.followsRow && isOfCars ? copies.map(aboutRow) : copies;
    const row = list && box && insertIntoRow({ row: elementsIn(doc, list.id), ...box }, ofRow);
    const inRow = row && { doc: withElements(doc, row, listId), selection: { ids, listId: list.id } };
    return rowOrGraphic(doc, selection, inRow, () => ({
      doc: withNewLayers(doc, copies, spot, selection),
      selection: { ids },
    }));
  };

function withNewLayers(
  doc: GraphicDoc,
  copies: readonly GraphicElement[],
  spot: Spot,
  { ids }: Selection,
): GraphicDoc {
  const layers = withMoment(copies, sharedMoment(doc));
  const [first, ...others] = layers;
  const isAlone = first && isText(first) && others.length === 0;
  const isGround = first?.type === 'panel' && first.frame.h >= LEAST_GROUND && !isRound(first);
  const behind = isGround && others.length === 0 && !spot.at && withPanelBehind(doc, first, ids);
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
  const { doc, by } = withRoomFor(before, bounds);
  const at = spot.at && { x: spot.at.x + by.x, y: spot.at.y + by.y };
  const view = spot.view && { ...spot.view, x: spot.view.x + by.x, y: spot.view.y + by.y };
  const to = ({ x, y }: Point) => movedBy(elements, Math.round(x) - bounds.x, Math.round(y) - bounds.y);
  if (at) {
    const there = keptIn(doc.box, to({ x: at.x - bounds.w / 2, y: at.y - bounds.h / 2 }));
    return { ...doc, elements: [...doc.elements, ...avoidStacking(doc, there)] };
  }
  const seen = view ?? { x: 0, y: 0, ...doc.box };
  // A background is there to be covered.
  const frames = doc.elements.map(({ frame }) => frame).filter((frame) => !coversBox(frame, doc.box));
  const middle = { x: seen.x + seen.w / 2, y: seen.y + seen.h / 2 };
  const place =
    (elements.every(standsOnCards) && spotOnCard(doc, bounds, selectedId, middle)) ||
    placeAround(middle, bounds, { box: doc.box, frames, view: view ?? null });
  return { ...doc, elements: [...doc.elements, ...to(place)] };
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
  const { view, at, keepsStyle } = spot;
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
      ...(view && { view, point: { x: view.x + view.w / 2, y: view.y + view.h / 2 } }),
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
