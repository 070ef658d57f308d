// A card of its own for something that happens in the race, with the popup that brings it.
import type { GraphicDoc, GraphicTrigger } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Rect } from '#common/lib/rects.ts';
import { eachCar, session, trigger, when } from '#common/templates/kit/data.ts';
import { type Box, element, hide, panel, shrink, text, value } from '#common/templates/kit/elements.ts';
import type { Edit } from '../doc/edit.ts';
import { motionRecipe } from '../doc/motionRecipe.ts';
import { newId } from '../doc/newId.ts';
import { pictureAround } from '../doc/place/screenPlace.ts';
import { popupIdFrom } from '../doc/popupPresets.ts';

interface RaceEvent extends Omit<GraphicTrigger, 'id'> {
  readonly holdMs: number;
}

const usual = { holdMs: 6000, initial: 'ignore' } as const;

/** A newer record takes the place of the one before: in a queue viewers would be told of old ones. */
const record = (event: 'fastestLapEvent' | 'fastestSectorEvent') =>
  ({
    source: session(`${event}Id`),
    ...usual,
    snapshot: [
      { key: 'driver', binding: session(`${event}Driver`) },
      { key: 'time', binding: session(`${event}Time`) },
      { key: 'class', binding: session(`${event}ClassName`) },
    ],
  }) as const;

const ofCar = [
  { key: 'driver', binding: eachCar('driverName') },
  { key: 'number', binding: eachCar('carNumber') },
] as const;

// biome-ignore format: one event a line
const events = {
  flag: { source: session('flag'), ignore: ['none'], holdMs: 4000, initial: 'ignore' },
  fastestLap: record('fastestLapEvent'),
  fastestSector: record('fastestSectorEvent'),
  pit: { scope: 'car', source: eachCar('onPitRoad'), fireOn: [true], ...usual, retrigger: 'queue', snapshot: ofCar },
} as const satisfies Readonly<Record<string, RaceEvent>>;

export type EventKind = keyof typeof events;
export const eventKinds = Object.keys(events) as EventKind[];

/** The card as it is drawn at full size. */
const card = { w: 540, h: 150 } as const;
/** To the edges of the picture, and between two cards. */
const MARGIN = 32;
const CARD_GAP = 12;
const MOST_CARDS = 3;

/** Down at the left, over all else. Cars in the pits have a card each. */
export const addEventPopup =
  (kind: EventKind, title: string): Edit =>
  (doc) => {
    const { triggers = [] } = doc;
    const taken = triggers.map((one) => one.id);
    const id = popupIdFrom(title, taken);
    const seen = seenPart(doc);
    const w = Math.min(card.w, seen.w);
    const h = Math.min(card.h, seen.h);
    const x = seen.x + Math.min(MARGIN, seen.w - w);
    const isList = kind === 'pit';
    const above = Math.max(0, seen.h - h - MARGIN);
    const y = seen.y + (isList ? Math.min(MARGIN, above) : above);
    const layers = cardLayers(kind, title, id, { w, h }, isList ? [0, 0] : [x, y]);
    const made = isList ? [cardList(id, layers, [x, y, w, seen.y + seen.h - y], h)] : layers;
    return {
      doc: {
        ...doc,
        triggers: [...triggers, { id, ...events[kind] }],
        elements: [...doc.elements, ...made],
      },
      selection: { ids: made.map((layer) => layer.id) },
    };
  };

/** Some graphics are larger than what is left of the picture beside them. */
function seenPart(doc: GraphicDoc): Rect {
  const { box } = doc;
  const picture = pictureAround(doc);
  const x = Math.max(0, picture.x);
  const y = Math.max(0, picture.y);
  const w = Math.min(box.w, picture.x + picture.w) - x;
  const h = Math.min(box.h, picture.y + picture.h) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : { x: 0, y: 0, ...box };
}

function cardLayers(
  kind: EventKind,
  title: string,
  popup: string,
  { w, h }: Size,
  [left, top]: readonly [number, number],
): GraphicElement[] {
  const scale = Math.min(w / card.w, h / card.h);
  const at = (...[x, y, width, height]: Box): Box => [
    left + x * scale,
    top + y * scale,
    width * scale,
    height * scale,
  ];
  const small = shrink(Math.round(14 * scale));
  const isFlag = kind === 'flag';
  const isPit = kind === 'pit';
  const layers: GraphicElement[] = [
    panel(newId('panel'), [left, top, w, h], { fill: 'panel', radius: 10, opacity: 0.96 }),
    text(newId('text'), at(20, 12, 500, 28), title, { ink: 'accent', font: [20 * scale, 800] }, small),
    value(
      newId('dataText'),
      at(20, 48, 500, 44),
      trigger(popup, isFlag ? 'value' : 'snap.driver'),
      { ink: 'text', font: [30 * scale, 700] },
      { format: isFlag ? 'flagLabel' : 'plain', fallback: '—', ...small },
    ),
  ];
  if (!isFlag)
    layers.push(
      value(
        newId('dataText'),
        at(20, 98, 250, 30),
        trigger(popup, isPit ? 'snap.number' : 'snap.time'),
        { ink: 'text', font: [24 * scale, 700] },
        { ...(isPit && { prefix: '#' }), fallback: '—', ...small },
      ),
    );
  if (!isFlag && !isPit)
    layers.push(
      value(
        newId('dataText'),
        at(280, 98, 240, 30),
        trigger(popup, 'snap.class'),
        { ink: 'textDim', font: [24 * scale, 700], align: 'right' },
        // Each class has its own record. Where there are none, there is nothing to say.
        { ...hide, ...small },
      ),
    );
  return layers.map((layer, index) => ({
    ...layer,
    ...motionRecipe('cascade', 'normal', false, index),
    visible: when(trigger(popup, 'active'), 'eq', true),
  }));
}

/** As high as its cards: what lies below them can still be pressed. */
function cardList(
  popup: string,
  row: readonly GraphicElement[],
  [x, y, w, room]: Box,
  rowHeight: number,
): GraphicElement {
  const step = rowHeight + CARD_GAP;
  const rowCount = clamp(Math.floor((room + CARD_GAP) / step), 1, MOST_CARDS);
  const box: Box = [x, y, w, rowCount * step - CARD_GAP];
  const list = { type: 'triggered', trigger: popup } as const;
  return element('repeater', newId('repeater'), box, { list, row, rowCount, rowHeight, rowGap: CARD_GAP });
}
