// Popups and the values that they keep, under other names. Whatever refers to them follows.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';

/** Layers, lists, cards, conditions, a sequence: each of them names a popup in a field of this name. */
interface PopupRef {
  readonly trigger: string;
  readonly field?: unknown;
}

export function renamePopup(doc: GraphicDoc, from: string, to: string): GraphicDoc {
  const triggers = doc.triggers?.map((trigger) => (trigger.id === from ? { ...trigger, id: to } : trigger));
  return withRefs(patched(doc, { triggers }), ({ trigger }) => (trigger === from ? { trigger: to } : {}));
}

export function renameKeptValue(doc: GraphicDoc, popup: string, from: string, to: string): GraphicDoc {
  const triggers = doc.triggers?.map((trigger) => {
    if (trigger.id !== popup) return trigger;
    const snapshot = trigger.snapshot?.map((kept) => (kept.key === from ? { ...kept, key: to } : kept));
    return patched(trigger, { snapshot });
  });
  return withRefs(patched(doc, { triggers }), ({ trigger, field }) =>
    trigger === popup && field === `snap.${from}` ? { field: `snap.${to}` } : {},
  );
}

type Change = (ref: PopupRef) => Partial<PopupRef>;

const withRefs = (doc: GraphicDoc, change: Change): GraphicDoc =>
  patched(doc, {
    elements: changeRefs(doc.elements, change),
    triggers: changeRefs(doc.triggers, change),
    controls: changeRefs(doc.controls, change),
    groups: changeRefs(doc.groups, change),
    sequence: changeRefs(doc.sequence, change),
  });

/** The very same part when nothing in it changes. */
function changeRefs<T>(part: T, change: Change): T {
  if (Array.isArray(part)) return mapSame(part, (one) => changeRefs(one, change)) as T;
  if (!isRecord(part)) return part;
  const inside = Object.fromEntries(
    Object.entries(part).map(([key, value]) => [key, changeRefs(value, change)]),
  );
  const own = typeof part.trigger === 'string' ? change(part as unknown as PopupRef) : {};
  return patched(part, { ...inside, ...own }) as T;
}
