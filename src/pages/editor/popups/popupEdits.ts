// Changes of the popups of a graphic.
import type { GraphicDoc, GraphicTrigger } from '#common/document/format/document.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { deleteSelected } from '../doc/arrange.ts';
import type { Edit } from '../doc/edit.ts';
import { popupIdFrom } from '../doc/popupPresets.ts';
import { renamePopup } from '../doc/renamePopup.ts';
import { tidyGraphic } from '../doc/tidy.ts';
import { walkElements } from '../doc/walk.ts';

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
    fireOn: undefined,
    ignore: undefined,
    maxCars: undefined,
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

/** Of those that bring the whole graphic: its layers no longer wait for it. */
export const removeGraphicPopup =
  (id: string): Edit =>
  (doc) => {
    const elements = mapSame(doc.elements, (element) => {
      const all = element.visible?.all.filter(({ binding }) => binding.trigger !== id) ?? [];
      return patched(element, { visible: all.length > 0 ? { ...element.visible, all } : undefined });
    });
    return without({ ...doc, elements }, id);
  };

interface Loss {
  /** Layers that show its values go with it. */
  readonly gone: number;
  /** Others that only wait for it. */
  readonly off: number;
  /** The whole graphic waits for it, and none of it is about the popup. */
  readonly bringsGraphic: boolean;
}

export function lossWith(doc: GraphicDoc, id: string): Loss {
  const left = without(doc, id);
  const gone = walkElements(doc).length - walkElements(left).length;
  const isWaitedFor = doc.elements.every(({ visible }) =>
    visible?.all.some(({ binding }) => binding.trigger === id),
  );
  const off = switchedOff(doc, left).length;
  return { gone, off, bringsGraphic: isWaitedFor && gone === 0 && off > 0 };
}

function without(doc: GraphicDoc, id: string): GraphicDoc {
  const triggers = doc.triggers?.filter((popup) => popup.id !== id);
  return tidyGraphic(patched(doc, { triggers: triggers?.length ? triggers : undefined }), doc);
}

function switchedOff(before: GraphicDoc, after: GraphicDoc) {
  const were = new Set(walkElements(before).flatMap(({ element }) => (element.off ? [element.id] : [])));
  return walkElements(after).filter(({ element }) => element.off && !were.has(element.id));
}
