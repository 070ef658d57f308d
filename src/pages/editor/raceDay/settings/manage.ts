// The list of quick settings itself: which there are, in which order, and which layers each of them changes.
import type { GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { controlLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from '../../doc/edit.ts';
import { mapElementsDeep } from '../../doc/mapElements.ts';
import { colourPropOf, type QuickKind } from '../../doc/quickSettings.ts';
import { overlayOf } from '../../doc/typeInfo.ts';

/** Without any there is no list. */
export const setControls =
  (change: (controls: readonly QuickControl[]) => readonly QuickControl[]): Edit =>
  (doc) => {
    const controls = change(doc.controls ?? []);
    return patched(doc, { controls: controls.length > 0 ? controls : undefined });
  };

export const patchControl = (id: string, patch: object): Edit =>
  setControls((controls) =>
    controls.map((control) => (control.id === id ? patched(control, patch) : control)),
  );

/** Of the field with the name of a setting, or of one of its options. */
export const nameFieldId = (controlId = '', optionId = '') => `opt-name-${controlId}-${optionId}`;

export const removeControl = (id: string): Edit =>
  setControls((controls) => controls.filter((control) => control.id !== id));

export const moveControl = (id: string, by: 1 | -1): Edit =>
  setControls((controls) => {
    const at = controls.findIndex((control) => control.id === id);
    const moved = controls[at];
    return moved ? controls.toSpliced(at, 1).toSpliced(Math.max(0, at + by), 0, moved) : controls;
  });

export function layersOf(control: QuickControl): ReadonlySet<string> {
  const named =
    control.kind === 'choice' ? control.options.flatMap(({ patches }) => patches) : control.targets;
  return new Set(named.map(({ elementId }) => elementId));
}

/** Which settings make sense for a layer. */
export function offeredKinds(element: GraphicElement, inRow: boolean): readonly QuickKind[] {
  const isPainted = !overlayOf(element) && element.type !== 'stack' && element.type !== 'ticker';
  return [
    ...(isPainted ? (['color'] as const) : []),
    'toggle',
    ...(element.type === 'text' ? (['text'] as const) : []),
    ...(element.type === 'image' && !element.animation ? (['image'] as const) : []),
    // What stands in rows comes in with its list.
    ...(inRow ? [] : (['motion'] as const)),
    ...(showsName(element) ? (['nameStyle'] as const) : []),
  ];
}

const showsName = (element: GraphicElement): boolean =>
  element.type === 'dataText' && element.binding.scope === 'car' && element.binding.field === 'driverName';

export const kindOfSetting = (kind: QuickKind): QuickControl['kind'] =>
  kind === 'nameStyle' ? 'choice' : kind;

/** A way to write names: each of its options sets the format of its layers, and nothing else. */
const isNameStyle = (control: QuickControl): boolean =>
  control.kind === 'choice' &&
  control.options.every(({ patches }) => patches.every(({ set }) => Object.keys(set).join() === 'format'));

/** Other choices know their layers by themselves. */
export const takesLayers = (control: QuickControl): boolean =>
  control.kind !== 'choice' || isNameStyle(control);

/** Whether the setting could change this layer as well. */
export function canTake(control: QuickControl, element: GraphicElement, inRow: boolean): boolean {
  const { kind } = control;
  if (kind === 'choice') return isNameStyle(control) && showsName(element);
  return kind !== 'dataField' && offeredKinds(element, inRow).includes(kind);
}

export const isFull = (control: QuickControl): boolean => layersOf(control).size >= controlLimits.targets;

/** A name is written like the others of the setting from then on. */
export const addLayer = (control: QuickControl, element: GraphicElement): Edit => {
  const elementId = element.id;
  if (control.kind !== 'choice') {
    const target = { elementId, ...(control.kind === 'color' && { prop: colourPropOf(element) }) };
    return patchControl(control.id, { targets: [...control.targets, target] });
  }
  const options = control.options.map((option) => {
    const [like] = option.patches;
    return like ? { ...option, patches: [...option.patches, { ...like, elementId }] } : option;
  });
  const now = options.find(({ id }) => id === control.value)?.patches.at(-1)?.set;
  const written = (doc: GraphicDoc) =>
    mapElementsDeep(doc.elements, (one) => (one.id === elementId && now ? patched(one, now) : one));
  return (doc, selection) =>
    patchControl(control.id, { options })({ ...doc, elements: written(doc) }, selection);
};

/** Without its last layer the setting goes. */
export const removeLayer = (control: QuickControl, elementId: string): Edit => {
  const stays = (one: { readonly elementId: string }) => one.elementId !== elementId;
  if (control.kind !== 'choice') {
    const targets = control.targets.filter(stays);
    return targets.length > 0 ? patchControl(control.id, { targets }) : removeControl(control.id);
  }
  const options = control.options.map((option) => ({ ...option, patches: option.patches.filter(stays) }));
  const isLeft = options.some(({ patches }) => patches.length > 0);
  return isLeft ? patchControl(control.id, { options }) : removeControl(control.id);
};

export const hasRoom = ({ controls = [] }: Pick<GraphicDoc, 'controls'>): boolean =>
  controls.length < controlLimits.controls;
