// Changes of the popups of a graphic.
import type { GraphicDoc, GraphicTrigger } from '#common/document/format/document.ts';
import { deleteSelected } from '../doc/arrange.ts';
import type { Edit } from '../doc/edit.ts';
import { type Patch, patched } from '../doc/elements.ts';
import { renamePopup } from '../doc/renamePopup.ts';
import { tidyGraphic } from '../doc/tidy.ts';
import { walkElements } from '../doc/walk.ts';
import { popupIdFrom } from './presets.ts';

type Popup = GraphicTrigger;

export const changePopup =
  (id: string, patch: Patch<Popup>): Edit =>
  (doc) =>
    patched(doc, {
      triggers: doc.triggers?.map((popup) => (popup.id === id ? patched(popup, patch) : popup)),
    });

/** What it waits for begins anew, and what it keeps is about the car that it is for. */
export function scopePatch(scope: 'session' | 'car', { snapshot }: Popup): Patch<Popup> {
  const isCar = scope === 'car';
  return {
    scope: isCar ? 'car' : undefined,
    source: isCar ? { scope: 'car', field: 'carFlag' } : { scope: 'session', field: 'flag' },
    ...{ fireOn: undefined, ignore: undefined, maxCars: undefined },
    snapshot: snapshot?.map((kept) => ({ ...kept, binding: bindingFor(scope, kept.binding) })),
  };
}

/** Popups for each car mean that one; all others have to say whose value it is. */
export function bindingFor(scope: Popup['scope'], binding: Popup['source']): Popup['source'] {
  if (binding.scope !== 'car') return binding;
  const { selector = { type: 'focused' }, ...field } = binding;
  return scope === 'car' ? field : { ...field, selector };
}

/** The id stands for the name: whatever refers to it follows. */
export function namePopup(doc: GraphicDoc, id: string, name: string): { doc: GraphicDoc; id: string } {
  const others = (doc.triggers ?? []).flatMap((popup) => (popup.id === id ? [] : [popup.id]));
  const next = popupIdFrom(name, others);
  return next === id ? { doc, id } : { doc: renamePopup(doc, id, next), id: next };
}

/** `withLayers`: also those that only waited for it, and else would stay switched off. */
export const removePopup =
  (id: string, withLayers = false): Edit =>
  (doc) => {
    const left = without(doc, id);
    if (!withLayers) return left;
    const waiting = switchedOff(doc, left);
    return [...new Set(waiting.map(({ listId }) => listId))].reduce<GraphicDoc>((next, listId) => {
      const ids = waiting.filter((visit) => visit.listId === listId).map(({ element }) => element.id);
      const edited = deleteSelected(next, { ids, ...(listId !== undefined && { listId }) });
      return 'doc' in edited ? edited.doc : next;
    }, left);
  };

/** How many layers a popup takes along, and how many stay, switched off. */
export function lossWith(doc: GraphicDoc, id: string): { readonly gone: number; readonly off: number } {
  const left = without(doc, id);
  return { gone: walkElements(doc).length - walkElements(left).length, off: switchedOff(doc, left).length };
}

function without(doc: GraphicDoc, id: string): GraphicDoc {
  const triggers = doc.triggers?.filter((popup) => popup.id !== id);
  return tidyGraphic(patched(doc, { triggers: triggers?.length ? triggers : undefined }), doc);
}

function switchedOff(before: GraphicDoc, after: GraphicDoc) {
  const were = new Set(walkElements(before).flatMap(({ element }) => (element.off ? [element.id] : [])));
  return walkElements(after).filter(({ element }) => element.off && !were.has(element.id));
}
