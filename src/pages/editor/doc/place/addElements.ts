import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { listLimits } from '#common/document/format/limits.ts';
import type { Frame, Point, Size, StyleSpec } from '#common/document/format/style.ts';
import { countRowElements } from '#common/document/validate/elements/stack.ts';
import { isItemList } from '#common/domain/data/lists.ts';
import { aboutRow } from '../cars.ts';
import { newFault } from '../check.ts';
import { copyElement } from '../copyElement.ts';
import type { Edit, Refusal } from '../edit.ts';
import { elementsIn, type Selection, withElements } from '../elements.ts';
import { lineSize } from '../growTexts.ts';
import { turnedTexts, writtenLanguage } from '../languages.ts';
import { rowBox } from '../siblings.ts';
import { contains } from './freeSpot.ts';
import { insertIntoRow } from './insertIntoRow.ts';
import { boundsOf } from './keptIn.ts';
import { placeNewText, type TextPlacement } from './placeNewText.ts';
import { momentFor, sharedMoment, withMoment } from './sharedMoment.ts';
import { motionOnGround, sharedMotion, withMotion } from './sharedMotion.ts';
import type { Spot } from './spot.ts';
import { isRound } from './textHosts.ts';
import { type AnyText, isNumberText, isText } from './textRoles.ts';
import type { TextRuler } from './textRuler.ts';
import { withPlaced } from './withPlaced.ts';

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
    // Ready elements are written in English.
    const copies = turnedTexts(made, 'en', writtenLanguage(doc)).map(copyElement);
    const ids = copies.map(({ id }) => id);
    const list = doc.elements.find(({ id }) => id === selection.listId);
    const box = list && rowBox(list);
    const inGraphic = () => ({ doc: withNewLayers(doc, copies, spot, selection), selection: { ids } });
    const besideRow = { note: 'control.builder.rowEdit.blockTopLevel' };
    if (!list || !box) return inGraphic();
    if (spot.besideLists) return { ...inGraphic(), ...besideRow };

    const isOfCars = 'list' in list && !isItemList(list.list);
    const ofRow = spot.followsRow && isOfCars ? copies.map(aboutRow(list)) : copies;
    const before = elementsIn(doc, list.id);
    const withRow = (row: readonly GraphicElement[]) => withElements(doc, row, list.id);
    if (newFault(doc, withRow([...before, ...ofRow])) !== null) {
      const placed = inGraphic();
      if (newFault(doc, placed.doc) === null) return { ...placed, ...besideRow };
    }
    const x = spot.at ? columnUnder(list, box, spot.at) : undefined;
    const row = insertIntoRow({ row: before, ...box, texts: spot.texts }, ofRow, { x });
    if (!row || countRowElements(row) > listLimits.rowElements) return rowFull;
    return { doc: withRow(row), selection: { ids, listId: list.id } };
  };

/** Where in its row somebody lets something go, also over another row; undefined beside the list. */
function columnUnder(list: GraphicElement, { w }: Size, { x }: Point): number | undefined {
  const along = x - list.frame.x;
  if (along < 0 || along > list.frame.w) return undefined;
  const step = w + (list.type === 'repeater' ? (list.columnGap ?? 0) : 0);
  return along % step;
}

/** Once they have their place: they come and go with what they stand on. */
function withNewLayers(
  doc: GraphicDoc,
  copies: readonly GraphicElement[],
  spot: Spot,
  { ids }: Selection,
): GraphicDoc {
  const placed = withLayers(doc, copies, spot, ids);
  const isNew = ({ id }: GraphicElement) => copies.some((copy) => copy.id === id);
  // A card may have grown for them.
  const around = { ...placed, elements: placed.elements.filter((one) => !isNew(one)) };
  const moment = momentFor(around, boundsOf(placed.elements.filter(isNew)), ids);
  const motion = sharedMotion(around.elements);
  const elements = placed.elements.flatMap((one) =>
    isNew(one)
      ? withMoment([withMotion(one, motionOnGround(motion, one.frame, around.elements))], moment)
      : one,
  );
  return { ...placed, elements };
}

function withLayers(
  doc: GraphicDoc,
  layers: readonly GraphicElement[],
  spot: Spot,
  ids: readonly string[],
): GraphicDoc {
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
  const [behind = panel] = withMoment([{ ...panel, frame }], sharedMoment({ elements: chosen }));
  return { ...doc, elements: doc.elements.toSpliced(place, 0, behind) };
}

function withText(
  doc: GraphicDoc,
  text: AnyText,
  spot: Spot,
  ruler: TextRuler,
  selectedId: string | undefined,
): GraphicDoc {
  const { sampleOf, ...setting } = ruler;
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
  if (!placement.frame)
    return withPlaced(doc, [{ ...styled, frame: madeToMeasure(styled, ruler, doc.box) }], spot);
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

/** Its words stand where it stands: in the middle of the picture, or at an edge. */
function madeToMeasure(text: AnyText, ruler: TextRuler, box: Size): Frame {
  const { w, h } = lineSize(text, ruler);
  const isLine = ruler.sampleOf(text).trim() !== '' && w <= box.w;
  return isLine ? { ...text.frame, w: Math.ceil(w), h: Math.ceil(h) } : text.frame;
}

/** Its look is more than letters in a colour. */
function hasOwnFill(style: StyleSpec): boolean {
  const { materialId, fill, background, backgroundRaw, textGradient, textStroke } = style;
  return Boolean(
    materialId || fill || background || backgroundRaw || textGradient || (textStroke?.width ?? 0) > 0,
  );
}

const styleIn = ({ style, align }: TextPlacement): StyleSpec => (align ? { ...style, align } : style);
