// Every second row of a list in another shade.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ElementState, GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { fillOf } from '#common/document/format/paints.ts';
import type { ColourValue, FillSpec } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { patched } from '#common/lib/patched.ts';
import { toOklch } from '../../core/theme/colour.ts';
import { type LookColours, measureColour } from '../checks/measureColour.ts';
import { changeElements } from '../doc/elements.ts';
import { newId } from '../doc/newId.ts';
import { rowBox } from '../doc/siblings.ts';
import { freshRuleId, isFull } from './looks/ruleList.ts';
import { sameCondition } from './showWhen/recognise.ts';

const everySecond: VisibilityCondition = {
  all: [{ binding: { scope: 'listRow', field: 'even' }, op: 'eq', value: true }],
};

const isAlternate = ({ when, variant, style = {} }: ElementState) =>
  !variant && sameCondition(when, everySecond) && fillOf(style) !== undefined;

export const alternates = ({ states = [] }: GraphicElement) => states.some(isAlternate);

/** The element with the other shade or without it; the very same one when it can't take it. */
export function withAltShade<E extends GraphicElement>(element: E, isOn: boolean, colours: LookColours): E {
  const { states = [], style = {} } = element;
  if (isOn === alternates(element)) return element;
  if (!isOn) {
    const others = states.filter((state) => !isAlternate(state));
    return patched(element, { states: others.length > 0 ? others : undefined });
  }
  const fill = altRowsPaint(fillOf(style), colours);
  if (!fill || isFull(states)) return element;
  // Below all other rules, so that a car in the pits looks the same in every row.
  return patched(element, {
    states: [...states, { id: freshRuleId(states), when: everySecond, style: { fill } }],
  });
}

/** What lies behind everything else of the row. */
function rowGround(list: RepeaterElement): GraphicElement | undefined {
  const box = rowBox(list);
  return list.row.find(
    ({ type, frame, off }) =>
      type === 'panel' && !off && box !== null && frame.w >= box.w * 0.9 && frame.h >= box.h * 0.8,
  );
}

export const hasAltRows = (list: RepeaterElement): boolean => list.row.some(alternates);

/** The very same graphic when the list can't take them. */
export function setAltRows(doc: GraphicDoc, listId: string, isOn: boolean, colours: LookColours): GraphicDoc {
  return changeElements(doc, { ids: [listId] }, (list) => {
    if (list.type !== 'repeater') return list;
    const ground = rowGround(list);
    if (!isOn || ground) {
      const row = list.row.map((element) =>
        !isOn || element === ground ? withAltShade(element, isOn, colours) : element,
      );
      return row.some((element, at) => element !== list.row[at]) ? { ...list, row } : list;
    }
    const frame = { x: 0, y: 0, w: rowBox(list)?.w ?? list.frame.w, h: list.rowHeight };
    const panel: GraphicElement = { id: newId('panel'), type: 'panel', frame };
    return { ...list, row: [withAltShade(panel, true, colours), ...list.row] };
  });
}

/** Enough to lead the eye along a row, and too little to be read as a mark. */
const SHADE = 0.9;
const FAINT = 0.07;

/** Null where no other shade can be told: a picture. */
function altRowsPaint(paint: FillSpec | undefined, colours: LookColours): FillSpec | null {
  if (!paint) return { kind: 'solid', color: { token: 'text', alpha: FAINT } };
  if (paint.kind === 'solid')
    return { kind: 'solid', color: shaded(paint.color, isDark(paint.color, colours)) };
  if (paint.kind === 'image') return null;
  const { animate: _, ...still } = paint;
  const dark = paint.stops.filter(({ color }) => isDark(color, colours)).length;
  const isLighter = dark > paint.stops.length / 2;
  return { ...still, stops: paint.stops.map((stop) => ({ ...stop, color: shaded(stop.color, isLighter) })) };
}

/** Colours that come with the data count as bright. */
function isDark(colour: ColourValue, colours: LookColours): boolean {
  const measured = measureColour(colour, colours);
  return measured !== null && toOklch(measured.rgb).l < 0.5;
}

const shaded = (colour: ColourValue, isLighter: boolean): ColourValue => ({
  ...colour,
  mix: { with: isLighter ? '#ffffff' : '#000000', amount: SHADE * (colour.mix?.amount ?? 1) },
});
