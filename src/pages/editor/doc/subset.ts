// Elements on their way into another graphic, with the pictures and triggers that they need.
import equal from 'fast-deep-equal';
import type {
  DocLanguage,
  ElementGroup,
  GraphicDoc,
  GraphicTrigger,
} from '#common/document/format/document.ts';
import { assetPrefix, type GraphicElement, skyIcons } from '#common/document/format/elements.ts';
import { texturePrefix } from '#common/document/format/style.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { withCopiedGroups } from './copiedGroups.ts';
import type { Edit } from './edit.ts';
import { elementsIn, type Selection, selectedElements } from './elements.ts';
import { turnedTexts, writtenLanguage } from './languages.ts';
import { newId } from './newId.ts';
import { addElements } from './place/addElements.ts';
import type { Source, Spot } from './place/spot.ts';
import { popupIdFrom } from './popupPresets.ts';
import { originOf } from './siblings.ts';
import { framesInStack } from './stacks/framesInStack.ts';
import { withoutStack } from './stacks/unwrapStack.ts';

export interface Subset {
  /** The graphic that they stand in. */
  readonly from: Source;
  readonly elements: readonly GraphicElement[];
  /** Those that are among them as a whole. */
  readonly groups?: readonly ElementGroup[];
  /** In which their texts are written. */
  readonly language: DocLanguage;
  readonly assets: NonNullable<GraphicDoc['assets']>;
  readonly triggers: readonly GraphicTrigger[];
  /** Something that they need isn't in the graphic: they can't be put anywhere. */
  readonly isBroken: boolean;
}

/** What is selected, in the order in which it is drawn. */
export function extractSubset(doc: GraphicDoc, selection: Selection): Subset {
  const elements = selectedElements(doc, selection);
  const groups = doc.groups?.filter(({ elementIds }) =>
    elementIds.every((id) => elements.some((element) => element.id === id)),
  );
  const placed = elements.map((element) => onGraphic(doc, selection.listId, element));
  return { ...subsetOf(doc, placed), ...(groups && { groups }) };
}

/** What a stack or a row holds counts its place from there: by itself it would land in the corner of the picture. */
function onGraphic(doc: GraphicDoc, listId: string | undefined, element: GraphicElement): GraphicElement {
  const siblings = elementsIn(doc, listId);
  const list = doc.elements.find(({ id }) => id === listId);
  const { x, y } = list ? originOf(list, element.id) : { x: 0, y: 0 };
  const stack = siblings.find((one) => one.type === 'stack' && one.children.includes(element));
  const frame = stack?.type === 'stack' && framesInStack(stack)[stack.children.indexOf(element)];
  const free = stack?.type === 'stack' && frame ? withoutStack(stack, element, frame) : element;
  return x === 0 && y === 0
    ? free
    : { ...free, frame: { ...free.frame, x: free.frame.x + x, y: free.frame.y + y } };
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
    from: { id: doc.id, corner: doc.anchor ?? { x: 0, y: 0 } },
    elements,
    language: writtenLanguage(doc),
    assets: assets.filter(({ id }) => needed.pictures.has(id)),
    triggers: triggers.filter(({ id }) => needed.triggers.has(id)),
  };
  const isWhole =
    subset.assets.length === needed.pictures.size && subset.triggers.length === needed.triggers.size;
  return { ...subset, isBroken: !isWhole };
}

/** Brings them in with all that they need: into the row of the list, or else into the graphic. */
export const mergeSubset =
  (subset: Subset, listId?: string, spot: Spot = { from: subset.from }): Edit =>
  (doc, selection) => {
    if (subset.isBroken) return { refused: 'control.builder.clipboard.rejected' };
    if (subset.elements.length === 0) return doc;
    const merged = withNeeds(doc, subset);
    const into = { ids: selection.ids, ...(listId !== undefined && { listId }) };
    const added = addElements(merged.elements, { followsRow: true, ...spot })(merged.doc, into);
    if (!('selection' in added)) return added;
    const { ids, listId: landedIn } = added.selection;
    const copies = new Map(ids.map((id, index) => [subset.elements[index]?.id ?? id, id]));
    return { ...added, doc: withCopiedGroups(added.doc, subset.groups, copies, landedIn) };
  };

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
  const taken = [...oldTriggers, ...triggers].map(({ id }) => id);
  const triggerIds = new Map<string, string>();
  // People read them as names: "Fastest lap 2".
  for (const { id } of isOther ? clashes : [])
    triggerIds.set(id, popupIdFrom(id, [...taken, ...triggerIds.values()]));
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
