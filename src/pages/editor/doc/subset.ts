// Elements on their way into another graphic, with the pictures and triggers that they need.
import equal from 'fast-deep-equal';
import type { GraphicDoc, GraphicTrigger } from '#common/document/format/document.ts';
import { assetPrefix, type GraphicElement, skyIcons } from '#common/document/format/elements.ts';
import { texturePrefix } from '#common/document/format/style.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { copyElement } from './copyElement.ts';
import type { Edit } from './edit.ts';
import { changeElements, elementsIn, type Selection, withElements } from './elements.ts';
import { type DocLanguage, turnedTexts, writtenLanguage } from './languages.ts';
import { newId } from './newId.ts';
import { avoidStacking } from './place/avoidStacking.ts';
import { boundsOf, keptIn } from './place/keptIn.ts';
import { withRoomFor } from './place/roomFor.ts';
import { rowOrGraphic } from './place/rowOrGraphic.ts';
import { rowBox } from './siblings.ts';

export interface Subset {
  readonly elements: readonly GraphicElement[];
  /** In which their texts are written. */
  readonly language: DocLanguage;
  readonly assets: NonNullable<GraphicDoc['assets']>;
  readonly triggers: readonly GraphicTrigger[];
  /** Something that they need isn't in the graphic: they can't be put anywhere. */
  readonly isBroken: boolean;
}

/** What is selected, in the order in which it is drawn. */
export function extractSubset(doc: GraphicDoc, selection: Selection): Subset {
  const elements: GraphicElement[] = [];
  changeElements(doc, selection, (element) => {
    elements.push(element);
    return element;
  });
  return subsetOf(doc, elements);
}

/** With all that the elements refer to, directly or through triggers that wait for others. */
export function subsetOf(doc: GraphicDoc, elements: Subset['elements']): Subset {
  const { assets = [], triggers = [] } = doc;
  const needed = { pictures: new Set<string>(), triggers: new Set<string>() };
  const look = (part: unknown) =>
    withRefs(part, {
      picture: (id) => {
        needed.pictures.add(id);
        return id;
      },
      trigger: (id) => {
        if (needed.triggers.has(id)) return id;
        needed.triggers.add(id);
        look(triggers.find((trigger) => trigger.id === id));
        return id;
      },
    });
  look(elements);
  const subset = {
    elements,
    language: writtenLanguage(doc),
    assets: assets.filter(({ id }) => needed.pictures.has(id)),
    triggers: triggers.filter(({ id }) => needed.triggers.has(id)),
  };
  const isWhole =
    subset.assets.length === needed.pictures.size && subset.triggers.length === needed.triggers.size;
  return { ...subset, isBroken: !isWhole };
}

/**
 * Puts them into the row of the list, or else into the graphic: also where the row can't take them. They are selected
 * then.
 */
export const mergeSubset =
  (subset: Subset, listId?: string): Edit =>
  (doc, selection) => {
    if (subset.isBroken) return { refused: 'control.builder.clipboard.rejected' };
    if (subset.elements.length === 0) return doc;
    const merged = withNeeds(doc, subset);
    const made = merged.elements.map(copyElement);
    const ids = made.map(({ id }) => id);
    const list = doc.elements.find(({ id }) => id === listId);
    const box = list && rowBox(list);
    const row = list && box && [...elementsIn(doc, list.id), ...keptIn(box, made, PASTE_OFFSET)];
    const inRow = row && {
      doc: withElements(merged.doc, row, list.id),
      selection: { ids, listId: list.id },
    };
    return rowOrGraphic(doc, selection, inRow, () => ({
      doc: withPasted(merged.doc, made),
      selection: { ids },
    }));
  };

function withPasted(before: GraphicDoc, made: readonly GraphicElement[]): GraphicDoc {
  const { doc } = withRoomFor(before, boundsOf(made) ?? { w: 0, h: 0 });
  return { ...doc, elements: [...doc.elements, ...avoidStacking(doc, keptIn(doc.box, made))] };
}

/** From a cell to its copy, px. */
const PASTE_OFFSET = 24;

/**
 * The graphic with the pictures and triggers of the subset, and its elements as they refer to them there, written in
 * its language. What the graphic has already isn't stored twice; what only has the same name gets another one.
 */
export function withNeeds(
  doc: GraphicDoc,
  { elements, language, assets, triggers }: Subset,
): { doc: GraphicDoc; elements: readonly GraphicElement[] } {
  const { assets: oldAssets = [], triggers: oldTriggers = [] } = doc;
  const pictureIds = new Map<string, string>();
  const newAssets = assets.flatMap((asset) => {
    const same = oldAssets.find(({ dataUrl }) => dataUrl === asset.dataUrl);
    const isTaken = oldAssets.some(({ id }) => id === asset.id);
    const id = same?.id ?? (isTaken ? newId('picture') : asset.id);
    pictureIds.set(asset.id, id);
    return same ? [] : [{ ...asset, id }];
  });

  const clashes = triggers.filter(({ id }) => oldTriggers.some((old) => old.id === id));
  const isOther = clashes.some((trigger) => !oldTriggers.some((old) => equal(old, trigger)));
  const triggerIds = new Map(isOther ? clashes.map(({ id }) => [id, newId('popup')]) : []);
  const refs: Refs = {
    picture: (id) => pictureIds.get(id) ?? id,
    trigger: (id) => triggerIds.get(id) ?? id,
  };
  const newTriggers = withRefs(triggers, refs)
    .map((trigger) => ({ ...trigger, id: refs.trigger(trigger.id) }))
    .filter(({ id }) => !oldTriggers.some((old) => old.id === id));
  return {
    doc: {
      ...doc,
      ...(newAssets.length > 0 && { assets: [...oldAssets, ...newAssets] }),
      ...(newTriggers.length > 0 && { triggers: [...oldTriggers, ...newTriggers] }),
    },
    elements: turnedTexts(withRefs(elements, refs), language, writtenLanguage(doc)),
  };
}

interface Refs {
  picture(id: string): string;
  trigger(id: string): string;
}

/** Fields that hold the source of an image. */
const sourceFields: ReadonlySet<string> = new Set(['source', 'fallbackSource', ...skyIcons]);

/** Another name for each picture and trigger that some part of a graphic refers to. */
function withRefs<T>(part: T, refs: Refs): T {
  if (Array.isArray(part)) return part.map((item) => withRefs(item, refs)) as T;
  if (!isRecord(part)) return part;
  const renamed = Object.entries(part).map(([field, value]) => {
    if (typeof value !== 'string') return [field, withRefs(value, refs)];
    if (field === 'trigger') return [field, refs.trigger(value)];
    if (field === 'assetId' && !value.startsWith(texturePrefix)) return [field, refs.picture(value)];
    if (sourceFields.has(field) && value.startsWith(assetPrefix))
      return [field, `${assetPrefix}${refs.picture(value.slice(assetPrefix.length))}`];
    return [field, value];
  });
  return Object.fromEntries(renamed) as T;
}
