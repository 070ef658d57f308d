// What operators change in a graphic while it is on air: texts, switches, choices and colours. The design stays as it is.
import type { GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { forEachElement } from '#common/document/format/forEachElement.ts';
import { controlLimits } from '#common/document/format/limits.ts';
import { overStyle, singleColour } from '#common/document/format/paints.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Language } from '../../../core/texts/translate.ts';
import { wordsIn } from '../elements/wordsIn.ts';
import { type ElementPatches, patchElements } from './patchElements.ts';

const liveKinds = ['text', 'toggle', 'choice', 'color'] as const;

export type LiveField = QuickControl & { readonly kind: (typeof liveKinds)[number] };
export type LiveValue = string | boolean;
export type LiveValues = Readonly<Record<string, LiveValue>>;

type Doc = Pick<GraphicDoc, 'elements' | 'controls'>;
type ColourField = Extract<LiveField, { kind: 'color' }>;
type ColourProp = ColourField['targets'][number]['prop'];

/**
 * Six digits exactly, in either case: short forms such as #f00 and forms with alpha don't pass.
 */
const hexColour = /^#[\da-f]{6}$/i;

/**
 * Takes fields by kind alone, including those with live: false, which liveFields then drops.
 */
export function liveFieldControls({ controls = [] }: Pick<Doc, 'controls'>): LiveField[] {
  return controls.filter((control): control is LiveField => liveKinds.some((kind) => kind === control.kind));
}

/** Those that the design offers on air. */
export function liveFields(doc: Pick<Doc, 'controls'>): LiveField[] {
  return liveFieldControls(doc).filter(({ live }) => live !== false);
}

export function findElement({ elements }: Pick<Doc, 'elements'>, id: string): GraphicElement | null {
  let found: GraphicElement | null = null;
  forEachElement(elements, (element) => {
    // If an id occurs twice, the first element visited wins.
    if (element.id === id) found ??= element;
  });
  return found;
}

/** With the words that viewers see, where a field changes them. */
export function spokenIn(doc: GraphicDoc, language: Language): GraphicDoc {
  // Only elements that a live text field aims at are changed; other texts keep their own.
  const texts = liveFields(doc).flatMap((field) => (field.kind === 'text' ? field.targets : []));
  const speak = (element: GraphicElement) =>
    element.type === 'text' ? { ...element, text: wordsIn(element, language) } : element;
  // An element that several fields aim at gets one entry, as the map holds one per id.
  const patches = new Map(texts.map(({ elementId }) => [elementId, [speak]]));
  return { ...doc, elements: patchElements(doc.elements, patches) };
}

/** What the field shows as long as nobody changes it. */
export function designValue(doc: Doc, field: LiveField): LiveValue {
  // A choice is handled first, as it has options instead of targets.
  if (field.kind === 'choice') return field.value ?? field.options[0]?.id ?? '';
  // The first target speaks for the whole field. Without one, a text or colour is empty and a
  // switch is on.
  const target = field.targets[0];
  const element = target ? findElement(doc, target.elementId) : null;
  switch (field.kind) {
    case 'text':
      return element?.type === 'text' ? element.text : '';
    case 'toggle':
      // An element without off counts as shown.
      return element?.off !== true;
    case 'color':
      return plainColour(element?.style, field.targets[0]?.prop);
  }
}

/**
 * Gives an empty string unless the colour has a raw value of six hex digits; '#AABBCC' becomes
 * '#aabbcc'.
 */
function plainColour(style: StyleSpec = {}, prop?: ColourProp): string {
  const colour = prop && singleColour(style, prop);
  const raw = colour && 'raw' in colour ? colour.raw : '';
  return hexColour.test(raw) ? raw.toLowerCase() : '';
}

export function currentValue(doc: Doc, field: LiveField, values: LiveValues | undefined): LiveValue {
  const stored = values?.[field.id];
  // Compared with undefined, as false and the empty string are proper stored values. One that no
  // longer fits its field gives way to the design.
  return stored !== undefined && isValidLiveValue(field, stored) ? stored : designValue(doc, field);
}

/**
 * Undefined fits no kind, which changedLiveValues relies on for fields without a new value. The
 * length of a text isn't checked here: fieldPatches cuts it.
 */
export function isValidLiveValue(field: LiveField, value: unknown): boolean {
  switch (field.kind) {
    case 'text':
      return typeof value === 'string';
    case 'toggle':
      return typeof value === 'boolean';
    case 'choice':
      return field.options.some(({ id }) => id === value);
    case 'color':
      return typeof value === 'string' && hexColour.test(value);
  }
}

/**
 * A field can lower the general limit but not raise it.
 */
export function textFieldMaxLength(field: Extract<LiveField, { kind: 'text' }>): number {
  return Math.min(field.maxLength ?? controlLimits.text, controlLimits.text);
}

/** The graphic as the operator has it now; the same object when that is the design. */
export function applyLiveValues<D extends Doc>(doc: D, values: LiveValues | undefined): D {
  if (!values) return doc;
  // Patches are collected by element first, so that the elements are walked once for all fields.
  const patches = new Map<string, ((element: GraphicElement) => GraphicElement)[]>();
  for (const field of liveFields(doc)) {
    const value = values[field.id];
    if (value === undefined || !isValidLiveValue(field, value)) continue;
    for (const { elementId, patch } of fieldPatches(field, value)) {
      // Where several fields change one element, their patches run in the order of the controls,
      // each on the result of the one before.
      patches.set(elementId, [...(patches.get(elementId) ?? []), patch]);
    }
  }
  const elements = patchElements(doc.elements, patches satisfies ElementPatches);
  // patchElements gives back the same array when no element was replaced. Passing on the same
  // document then keeps memos that depend on it.
  return elements === doc.elements ? doc : { ...doc, elements };
}

interface Patch {
  elementId: string;
  patch(element: GraphicElement): GraphicElement;
}

function fieldPatches(field: LiveField, value: LiveValue): readonly Patch[] {
  switch (field.kind) {
    case 'text': {
      // With a maxLength of 12, 'The longest round' becomes 'The longest ', the space included.
      const text = String(value).slice(0, textFieldMaxLength(field));
      return field.targets.map(({ elementId }) => ({
        elementId,
        patch: (element) => withText(element, text),
      }));
    }
    case 'toggle':
      return field.targets.map(({ elementId }) => ({
        elementId,
        // The value says whether the element shows, while off says the opposite, hence the
        // negation.
        patch: (element) => ({ ...element, off: value !== true }),
      }));
    case 'choice': {
      const option = field.options.find(({ id }) => id === value);
      // Unlike other kinds, each option names its own elements and what to set on them; an option
      // may have no patches.
      return (option?.patches ?? []).map(({ elementId, set }) => ({
        elementId,
        patch: (element) => withFields(element, set),
      }));
    }
    case 'color': {
      const raw = String(value).toLowerCase();
      return field.targets.map(({ elementId, prop }) => ({
        elementId,
        patch: (element) => ({ ...element, style: withColour(element.style, prop, raw) }),
      }));
    }
  }
}

/** What the operator types is shown as it is, in every language. */
function withText(element: GraphicElement, text: string): GraphicElement {
  // A target of another type comes back as the same object, so it doesn't count as changed.
  if (element.type !== 'text') return element;
  // The key and the versions go, so that this text is the only one the element has.
  const { i18nKey: _, versions: __, ...rest } = element;
  return { ...rest, text };
}

/** Of a style only the fields that the option names change. */
function withFields(element: GraphicElement, set: Readonly<Record<string, unknown>>): GraphicElement {
  // If set has no style this is false, and spreading false below adds nothing.
  const style = isRecord(set.style) && { style: overStyle(element.style, set.style) };
  // The merged style has to come last: the one in set would otherwise replace the whole style.
  // Fields other than style are replaced outright.
  return { ...element, ...set, ...style } as GraphicElement;
}

/** A tint stays a tint: what lies on it could not be read otherwise. */
function withColour(style: StyleSpec = {}, prop: ColourProp, raw: string): StyleSpec {
  // A fill with alpha 0.1 that is set to '#ff0000' becomes that red with alpha 0.1. Other
  // properties take the new colour without the old alpha.
  const alpha = prop === 'fill' ? singleColour(style, prop)?.alpha : undefined;
  const color = { raw, ...(alpha !== undefined && { alpha }) };
  // A fill is a paint and needs its kind, while the other properties take the colour directly.
  return overStyle(style, { [prop]: prop === 'fill' ? { kind: 'solid', color } : color });
}

/** Those of the new values that can be had and differ from what is on air. */
export function changedLiveValues(
  doc: Doc,
  fields: readonly LiveField[],
  stored: LiveValues | undefined,
  next: LiveValues,
): LiveValues {
  const changed = fields.filter((field) => {
    const value = next[field.id];
    // Compared with what shows now, be it stored or from the design, so going back to the design's
    // value counts as a change if another is stored.
    return isValidLiveValue(field, value) && value !== currentValue(doc, field, stored);
  });
  // The cast holds because the filter let through only values that fit their field.
  return Object.fromEntries(changed.map(({ id }) => [id, next[id] as LiveValue]));
}
