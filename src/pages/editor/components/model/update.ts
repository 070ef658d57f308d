// An instance follows another version of its component, and keeps what is its own.
import equal from 'fast-deep-equal';
import type { ComponentSpec, ElementGroup, GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { componentGroupOf } from '#common/document/groups/components.ts';
import { patched } from '#common/lib/patched.ts';
import type { Refusal } from '../../doc/edit.ts';
import { elementsIn, withElements } from '../../doc/elements.ts';
import { growTexts } from '../../doc/growTexts.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import { subsetOf } from '../../doc/subset.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';
import { type Choice, instanceOf, layersBySlot } from './instance.ts';
import { forSlots, specFor, specOf } from './spec.ts';

/** What stays as somebody has set it in this graphic, also when the version says otherwise. */
export interface Keeps {
  readonly texts: boolean;
  readonly values: boolean;
}

export interface Update {
  readonly record: SavedTemplate;
  /** The version that the group follows now: what differs from it is its own. Without it all of it is. */
  readonly followed?: SavedTemplate;
  readonly spec?: ComponentSpec;
  /** Which option it shows, and its settings. */
  readonly choice?: Choice;
  readonly keeps?: Keeps;
  /** For own words that need more room than those of the version. */
  readonly ruler: TextRuler;
}

/** The graphic with the group as the version has it. */
export function updateInstance(doc: GraphicDoc, group: ElementGroup, update: Update): GraphicDoc | Refusal {
  const { record, followed, ruler, keeps = { texts: true, values: true } } = update;
  const { component } = group;
  const slots = new Set(componentGroupOf(record)?.component.slots.map(({ slotId }) => slotId));
  const spec = forSlots(update.spec ?? specFor(group, record, followed), slots);
  const choice = known(update.choice ?? component ?? {}, spec);
  const next = instanceOf(doc, group, record, spec, choice);
  if ('refused' in next) return next;
  const before = followed && instanceOf(doc, group, followed, specOf(group, followed), component ?? {});
  const untouched = before && !('refused' in before) ? before.layers : null;

  const now = layersBySlot(doc, group);
  const layers = [...next.layers].map(([slotId, element]) => {
    const shown = now.get(slotId);
    if (!shown) return element;
    const before = untouched?.get(slotId) ?? null;
    const next = withOwn(element, shown, before, keeps);
    return before && followed?.id === record.id ? withOwnMoves(next, shown, before) : next;
  });
  const old = new Set(group.elementIds);
  const place = (elements: readonly GraphicElement[]) =>
    withElements(
      next.doc,
      inPlaceOf(old, elements, elementsIn(next.doc, group.repeaterId)),
      group.repeaterId,
    );
  const placed = growTexts(place(layers), place([...next.layers.values()]), ruler);

  const { component: _, spec: __, ...plain } = group;
  const updated: ElementGroup = {
    ...plain,
    elementIds: layers.map(({ id }) => id),
    component: {
      sourceId: component?.sourceId ?? '',
      revisionId: record.id,
      slots: [...next.layers].map(([slotId, { id }]) => ({ slotId, elementId: id })),
      ...choice,
    },
    ...(spec && { spec }),
  };
  const groups = placed.groups?.map((one) => (one.id === group.id ? updated : one));
  return withoutLost({ ...placed, ...(groups && { groups }) }, doc, [...now.values()]);
}

/** Without what the component doesn't have. */
function known({ variant, props = {} }: Choice, spec: ComponentSpec | undefined): Choice {
  const values = Object.entries(props).filter(([id]) => spec?.properties?.some((one) => one.id === id));
  return {
    ...(spec?.variants?.some(({ id }) => id === variant) && { variant }),
    ...(values.length > 0 && { props: Object.fromEntries(values) }),
  };
}

const words = ['text', 'versions', 'i18nKey'];
const valueFields: Readonly<Partial<Record<GraphicElement['type'], readonly string[]>>> = {
  dataText: ['binding', 'format', 'formatWords', 'fallback', 'prefix', 'suffix', 'decimals'],
  image: ['binding', 'source', 'animation'],
  progress: ['binding', 'range', 'fallback'],
  flag: ['binding'],
};

/** `untouched`: as it would be if nobody had changed it in this graphic. */
function withOwn(
  element: GraphicElement,
  shown: GraphicElement,
  untouched: GraphicElement | null,
  keeps: Keeps,
): GraphicElement {
  if (element.type !== shown.type) return element;
  const fields = element.type === 'text' ? words : (valueFields[element.type] ?? []);
  if (!(element.type === 'text' ? keeps.texts : keeps.values)) return element;
  const field = (of: GraphicElement, name: string): unknown => Reflect.get(of, name);
  // They belong together: another value with the format of the old one would say nonsense.
  const isOwn = untouched
    ? fields.some((name) => !equal(field(shown, name), field(untouched, name)))
    : shown.type !== 'image' || shown.binding !== undefined;
  return isOwn
    ? patched(element, Object.fromEntries(fields.map((name) => [name, field(shown, name)])))
    : element;
}

const moves = ['enter', 'exit', 'emphasis', 'keyframes', 'textAnimator', 'states', 'visible'];

/** Another option of the same version leaves the rules and the movements that somebody has added here. */
function withOwnMoves(
  element: GraphicElement,
  shown: GraphicElement,
  untouched: GraphicElement,
): GraphicElement {
  const own = moves.filter((name) => !equal(Reflect.get(shown, name), Reflect.get(untouched, name)));
  return patched(element, Object.fromEntries(own.map((name) => [name, Reflect.get(shown, name)])));
}

/** They take the places of the old ones in the order of the version, so that a new ground lies below its texts. */
function inPlaceOf(
  old: ReadonlySet<string>,
  layers: readonly GraphicElement[],
  siblings: readonly GraphicElement[],
): readonly GraphicElement[] {
  const places = siblings.filter(({ id }) => old.has(id)).length;
  let place = 0;
  return siblings.flatMap((element) => {
    if (!old.has(element.id)) return element;
    place += 1;
    return place === places ? layers.slice(place - 1) : layers.slice(place - 1, place);
  });
}

/** Pictures that only the old layers have shown take no room any more. */
function withoutLost(next: GraphicDoc, before: GraphicDoc, old: readonly GraphicElement[]): GraphicDoc {
  const { assets, ...rest } = next;
  const shown = new Set(subsetOf(before, old).assets.map(({ id }) => id));
  if (!assets || shown.size === 0) return next;
  const text = JSON.stringify(rest);
  const kept = assets.filter(({ id }) => !shown.has(id) || text.includes(`${id}"`));
  return patched(next, { assets: kept.length > 0 ? kept : undefined });
}
