// What a quick setting shows now, and what choosing something else changes about its layers.
import equal from 'fast-deep-equal';
import type { GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement, TextElement } from '#common/document/format/elements.ts';
import { type MotionPresetId, motionPresets } from '#common/document/format/motion.ts';
import { overStyle } from '#common/document/format/paints.ts';
import type { ColourValue, StyleSpec } from '#common/document/format/style.ts';
import { patched } from '#common/lib/patched.ts';
import { paintOf } from '../../../forms/raceDay/designColour.ts';
import { applyLiveValues, findElement } from '../../../overlays/custom/live/liveFields.ts';
import type { Edit } from '../../doc/edit.ts';
import { withElements } from '../../doc/elements.ts';
import { mapElementsDeep } from '../../doc/mapElements.ts';
import { withPreset } from '../../doc/motionPreset.ts';
import { movesAlike } from '../../doc/motionSide.ts';
import { pictureAround } from '../../doc/place/screenPlace.ts';

export type Setting<K extends QuickControl['kind']> = QuickControl & { readonly kind: K };

/**
 * The getters answer from the first target alone, while the setters change all of them, so layers
 * that differ are shown as the first one is. Null when there are no targets.
 */
const firstOf = (doc: GraphicDoc, { targets: [target] }: { readonly targets: Targets }) =>
  target ? findElement(doc, target.elementId) : null;

type Targets = readonly { readonly elementId: string }[];

/** Wherever the layers stand, also in rows of lists. */
function changeTargets(
  doc: GraphicDoc,
  targets: Targets,
  change: (element: GraphicElement) => GraphicElement,
): GraphicDoc {
  // A set of ids lets one walk through the tree serve all targets; elements outside it are handed
  // back as the same objects.
  const ids = new Set(targets.map(({ elementId }) => elementId));
  const elements = mapElementsDeep(doc.elements, (element) =>
    ids.has(element.id) ? change(element) : element,
  );
  return withElements(doc, elements);
}

export const colourNow = (doc: GraphicDoc, setting: Setting<'color'>): ColourValue | undefined =>
  paintOf(doc, setting);

/**
 * Each target names its own style property, hence one pass per target, each on the result of the
 * one before. A layer listed with two properties gets the colour in both.
 */
export const setColour =
  ({ targets }: Setting<'color'>, colour: ColourValue): Edit =>
  (doc) =>
    targets.reduce(
      (next, target) =>
        changeTargets(next, [target], (element) =>
          patched(element, { style: overStyle(element.style, painted(target.prop, colour)) }),
        ),
      doc,
    );

/**
 * A fill is a paint and needs the colour wrapped as a solid one; the other properties take the
 * bare colour value.
 */
const painted = (prop: Setting<'color'>['targets'][number]['prop'], color: ColourValue): StyleSpec => ({
  [prop]: prop === 'fill' ? { kind: 'solid', color } : color,
});

/**
 * Anything but `off: true` counts as shown, including a missing field and a setting whose layer
 * isn't found.
 */
export const isShown = (doc: GraphicDoc, setting: Setting<'toggle' | 'image'>): boolean =>
  firstOf(doc, setting)?.off !== true;

export const setShown =
  ({ targets }: Setting<'toggle' | 'image'>, isOn: boolean): Edit =>
  (doc) =>
    changeTargets(doc, targets, (element) => patched(element, { off: isOn ? undefined : true }));

/**
 * Choosing does two things that belong together: the layers take what the option says, and the
 * setting remembers the option as its `value`.
 */
export const chooseOption =
  (setting: Setting<'choice'>, optionId: string): Edit =>
  (doc) => {
    // Choosing the current option again changes nothing, so edits made to its layers by hand since
    // then stay.
    if (setting.value === optionId) return doc;
    // The setting passed in replaces the stored one as a whole, so it has to be the current one:
    // an older copy would bring back its old options.
    const controls = doc.controls?.map((one) =>
      one.id === setting.id ? { ...setting, value: optionId } : one,
    );
    return { ...doc, elements: withValue(doc, setting, optionId), ...(controls && { controls }) };
  };

/** With this option the graphic would reach further below the picture than it does. */
export function runsOut(doc: GraphicDoc, setting: Setting<'choice'>, optionId: string): boolean {
  const { y, h } = pictureAround(doc);
  // The lowest edge of the visible top-level layers. With none visible it is -Infinity, which
  // never counts as running out.
  const footOf = (elements: GraphicDoc['elements']) =>
    Math.max(...elements.filter(({ off }) => !off).map(({ frame }) => frame.y + frame.h));
  const foot = footOf(withValue(doc, setting, optionId));
  // Both conditions are needed, so that a graphic already too low doesn't count against an option
  // that makes it no worse. With the picture ending at 1080 and the graphic at 1090, an option
  // ending at 1100 runs out; with the graphic at 1120 it does not.
  return foot > y + h && foot > footOf(doc.elements);
}

export function textNow(
  doc: GraphicDoc,
  setting: Setting<'text'>,
  wordsOf: (text: TextElement) => string,
): string {
  const element = firstOf(doc, setting);
  return element?.type === 'text' ? wordsOf(element) : '';
}

export const setText =
  ({ targets }: Setting<'text'>, say: (element: GraphicElement) => GraphicElement): Edit =>
  (doc) =>
    changeTargets(doc, targets, say);

/** As it would be changed on air, whether that is offered or not. */
function withValue(doc: GraphicDoc, { live: _, ...setting }: QuickControl, value: string) {
  // The document is handed on with this setting as its sole control. Only the layers are taken
  // from the result, so the shortened list never reaches the caller.
  return applyLiveValues({ ...doc, controls: [setting] }, { [setting.id]: value }).elements;
}

/** Which of its values the layers show; -1: another one. */
export function fieldNow(doc: GraphicDoc, setting: Setting<'dataField'>): number {
  const element = firstOf(doc, setting);
  // Bindings are objects, so they are compared by content. A first layer that is missing or isn't
  // a `dataText` matches none and gives -1.
  return setting.fields.findIndex(
    (binding) => element?.type === 'dataText' && equal(binding, element.binding),
  );
}

/**
 * `index` is a position in `fields`, as `fieldNow` returns it. Its -1 must not be passed back in,
 * as there is no binding at that place.
 */
export const setField =
  ({ targets, fields }: Setting<'dataField'>, index: number): Edit =>
  (doc) =>
    changeTargets(doc, targets, (element) => patched(element, { binding: fields[index] }));

export function pictureNow(doc: GraphicDoc, setting: Setting<'image'>): string | undefined {
  const element = firstOf(doc, setting);
  // An image with a binding has no fixed picture to report, even if a `source` is still set on it.
  return element?.type === 'image' && !element.binding ? element.source : undefined;
}

/**
 * The binding has to go along with the new source, or `pictureNow` would go on answering
 * undefined.
 */
export const setPicture =
  ({ targets }: Setting<'image'>, source: string): Edit =>
  (doc) =>
    changeTargets(doc, targets, (element) => patched(element, { source, binding: undefined }));

/** The entrance of the layers, however long it takes; null for one of their own. */
export function presetNow(doc: GraphicDoc, setting: Setting<'motion'>): MotionPresetId | null {
  const enter = firstOf(doc, setting)?.enter;
  // Only presets that this setting offers and that have an entrance are compared. Without an
  // entrance on the layer none is alike, and the result is null.
  const alike = motionPresets.filter(
    (preset) =>
      setting.presets.includes(preset.id) && 'enter' in preset && enter && movesAlike(preset.enter, enter),
  );
  // Several presets may move alike and differ in easing: the one with the layer's easing wins,
  // otherwise the first alike.
  return (
    (alike.find((preset) => 'enter' in preset && preset.enter.easing === enter?.easing) ?? alike[0])?.id ??
    null
  );
}

export const setPreset =
  ({ targets }: Setting<'motion'>, id: MotionPresetId): Edit =>
  (doc) => {
    const preset = motionPresets.find((one) => one.id === id);
    // An id that no preset has leaves the document as it is.
    return preset ? changeTargets(doc, targets, (element) => withPreset(element, preset)) : doc;
  };
