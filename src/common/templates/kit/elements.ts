// The elements, one line each: id, frame, what it shows, how it looks, and everything else by its own name.

import type {
  DataTextElement,
  GraphicElement,
  ImageElement,
  PanelElement,
  RepeaterElement,
  SceneElement,
  TextElement,
} from '../../document/format/elements.ts';
import type { ElementType, EngineElementType } from '../../document/format/elementTypes.ts';
import type { EasingName, MotionSpec, motionSides } from '../../document/format/motion.ts';
import { readFallback } from '../../document/format/readFallback.ts';
import type { Frame } from '../../document/format/style.ts';
import type { VisibilityCondition } from '../../document/visibility.ts';
import type { DataBinding } from '../../domain/data/binding.ts';
import type { InFour } from '../types.ts';
import { type Look, style } from './look.ts';

export type Box = readonly [x: number, y: number, w: number, h: number];

/** A text in the four languages, or one that pages have. */
export type Words = Pick<TextElement, 'text' | 'versions' | 'i18nKey'>;

type Head = 'id' | 'type' | 'frame' | 'style';
type More<Element, Said extends string = never> = Partial<Omit<Element, Head | Said>>;

export function panel(id: string, box: Box, look: Look, more: More<PanelElement> = {}): PanelElement {
  return { id, type: 'panel', frame: frame(box), style: style(look), ...more };
}

export function text(
  id: string,
  box: Box,
  says: string | Words,
  look: Look,
  more: More<TextElement, keyof Words> = {},
): TextElement {
  const said = typeof says === 'string' ? { text: says } : says;
  return { id, type: 'text', frame: frame(box), ...said, style: style(look), ...more };
}

/** In the format "plain", unless `more` names another. */
export function value(
  id: string,
  box: Box,
  binding: DataBinding,
  look: Look,
  { fallback, ...more }: More<DataTextElement, 'binding'> = {},
): DataTextElement {
  return {
    id,
    type: 'dataText',
    frame: frame(box),
    binding,
    format: 'plain',
    style: style(look),
    ...(fallback !== undefined && { fallback: readFallback(fallback) }),
    ...more,
  };
}

type ElementOf<Type extends ElementType> = Type extends EngineElementType
  ? SceneElement
  : Extract<GraphicElement, { type: Type }>;

/** Any element that has no function of its own here. */
export function element<Type extends ElementType>(
  type: Type,
  id: string,
  box: Box,
  fields: Omit<ElementOf<Type>, Head>,
  look?: Look,
): GraphicElement {
  return { id, type, frame: frame(box), ...(look && { style: style(look) }), ...fields } as GraphicElement;
}

/** The league's logo, as the theme has it. */
export const leagueLogo = (id: string, box: Box, more: More<ImageElement> = {}) =>
  element('image', id, box, { source: 'brand:leagueLogo', fit: 'contain', ...more });

/** The cars in running order. `more` can name another list. Where the card of a row comes in, so does the row. */
export function standings(
  id: string,
  box: Box,
  [rowCount, rowHeight, rowGap = 0]: readonly [count: number, height: number, gap?: number],
  row: readonly GraphicElement[],
  more: More<RepeaterElement, 'row' | 'rowCount' | 'rowHeight' | 'rowGap'> & { readonly look?: Look } = {},
): RepeaterElement {
  const { look, ...fields } = more;
  return {
    id,
    type: 'repeater',
    frame: frame(box),
    list: { type: 'standingsAll' },
    sort: 'position',
    rowCount,
    rowHeight,
    rowGap,
    rowMotion: 'reflow',
    emptyText: '—',
    ...(look && { style: style(look) }),
    ...inWhole(row),
    ...fields,
  };
}

/** The cells would hang in the air until their card is there. */
function inWhole(row: readonly GraphicElement[]): Pick<RepeaterElement, 'row' | 'rowEnter' | 'rowStagger'> {
  const [card, ...cells] = row;
  if (!card?.enter) return { row };
  const { enter, ...still } = card;
  return { rowEnter: enter, rowStagger: { stepMs: 40 }, row: [still, ...cells] };
}

export function words(...[en, de, es, pt]: InFour): Words {
  return { text: en, versions: { de, es, 'pt-BR': pt } };
}

/** `english` shows where the key isn't known. */
export function known(english: string, i18nKey: string): Words {
  return { text: english, i18nKey };
}

/** The way in or out. A side is where it comes from, and where it leaves to. */
export function move(
  how: 'fade' | 'scale' | 'blur' | `${'slide' | 'wipe' | 'flip'} ${(typeof motionSides)[number]}`,
  durationMs: number,
  easing?: EasingName,
  delayMs?: number,
): MotionSpec {
  const [kind, from] = how.split(' ') as [MotionSpec['kind'], MotionSpec['from']?];
  return {
    kind,
    ...(from && { from }),
    durationMs,
    ...(delayMs !== undefined && { delayMs }),
    ...(easing && { easing }),
  };
}

/** The elements with a common condition; one that has a condition of its own keeps it. */
export function shownWhile(
  visible: VisibilityCondition,
  elements: readonly GraphicElement[],
): GraphicElement[] {
  return elements.map((one) => ({ visible, ...one }));
}

/**
 * What stands on a card fades in after it: else it would hang in the air until the card is there. What has a way in or
 * out of its own keeps it.
 */
export function onCard(
  elements: readonly GraphicElement[],
  moves: Pick<GraphicElement, 'enter' | 'exit'> = { enter: move('fade', 350) },
): GraphicElement[] {
  return elements.map((one) => ({ ...moves, ...one }));
}

/**
 * The parts of a card, the first of the elements, come and go as it does. Where they come one after another, only the
 * rule on its edge moves along; the rest fades in on it.
 */
export function asOne(elements: readonly GraphicElement[], staggerMs = 0): GraphicElement[] {
  const { enter, exit } = elements[0] ?? {};
  return elements.map((one, index) => ({
    ...(enter && { enter: index > 1 && staggerMs > 0 ? move('fade', 350) : enter }),
    ...(exit && { exit }),
    ...one,
  }));
}

/**
 * The surfaces of a card come and go together, as the first of them does; what stands on them fades in once they are
 * nearly there, and leaves with them. `staggerMs`: that of the graphic, which would shear the surfaces apart.
 */
export function laidOut(
  surfaces: readonly GraphicElement[],
  contents: readonly GraphicElement[],
  staggerMs = 40,
): GraphicElement[] {
  const { enter, exit } = surfaces[0] ?? {};
  const leaving = exit && { exit };
  return [
    ...surfaces.map((one, index) => ({
      ...leaving,
      ...one,
      ...(enter && { enter: { ...enter, delayMs: (surfaces.length - 1 - index) * staggerMs } }),
    })),
    ...onCard(contents, { enter: move('fade', 350, undefined, 120), ...leaving }),
  ];
}

/** Long texts get smaller, down to this size. */
export const shrink = (minFontPx: number) => ({ fit: 'shrink', minFontPx }) as const;
/** Lap times as results list them. */
export const exactLap = { format: 'lapTime', decimals: 3 } as const;
/** Nothing shows without a value. */
export const hide = { fallback: { mode: 'hide' } } as const;
/** "—" shows without a value. */
export const dash = { fallback: { mode: 'dash' } } as const;

export function frame([x, y, w, h]: Box): Frame {
  return { x, y, w, h };
}
