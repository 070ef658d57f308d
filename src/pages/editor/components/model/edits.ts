// What can be done with a component inside one graphic.
import type {
  ComponentPropertyKind,
  ComponentSpec,
  ElementGroup,
  GraphicDoc,
} from '#common/document/format/document.ts';
import { componentLimits as limits } from '#common/document/format/limits.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit, Edited } from '../../doc/edit.ts';
import { elementsIn, withElements } from '../../doc/elements.ts';
import { isGroupLocked } from '../../doc/groups.ts';
import type { SavedTemplate } from '../../graphic/myTemplates.ts';
import { pageRuler } from '../../graphic/textRuler.ts';
import { instanceOf, layersBySlot, refused } from './instance.ts';
import { overrideOf } from './options.ts';
import { applyProperty, type PropertyValue, propertyKindsOf } from './properties.ts';
import { specOf } from './spec.ts';
import { type Update, updateInstance } from './update.ts';

/** By id: where several are changed one after another each change finds the group as the one before has left it. */
const ofGroup =
  (groupId: string, change: (doc: GraphicDoc, group: ElementGroup) => Edited): Edit =>
  (doc) => {
    const group = doc.groups?.find(({ id }) => id === groupId);
    // A group that was deleted and one that has lost its link get the same refusal, so the changes
    // below can count on a link.
    return group?.component ? change(doc, group) : refused('gone');
  };

const withGroup = (doc: GraphicDoc, next: ElementGroup): GraphicDoc =>
  patched(doc, { groups: doc.groups?.map((group) => (group.id === next.id ? next : group)) });

/** Follows the version. */
export const followVersion = (groupId: string, update: Omit<Update, 'ruler'>): Edit =>
  ofGroup(groupId, (doc, group) =>
    isGroupLocked(doc, group)
      ? refused('locked')
      : updateInstance(doc, group, { ...update, ruler: pageRuler() }),
  );

/** Without one: the component as it was saved. */
export const chooseOption = (groupId: string, record: SavedTemplate, option?: string): Edit =>
  ofGroup(groupId, (doc, group) => {
    // The property values go along, otherwise changing the option would reset them. Without an
    // option the `variant` key is left out altogether.
    const { props } = group.component ?? {};
    const choice = { ...(option !== undefined && { variant: option }), ...(props && { props }) };
    // The record is both the version followed so far and the one to follow, so only the choice
    // differs. Going through `followVersion` also refuses locked groups.
    return followVersion(groupId, { record, followed: record, choice })(doc, { ids: [] });
  });

/** What the group changes about the component becomes a new option, or that of the one with the id. */
export const saveOption = (groupId: string, record: SavedTemplate, label: string, id?: string): Edit =>
  ofGroup(groupId, (doc, group) => {
    const spec = specOf(group, record);
    const { component } = group;
    // Compared with the component without any option but with its property values. If a property
    // has set a title to "Live", the plain layer says "Live" too and the option doesn't record it.
    // Leaving out the current option means that saving over it records its full difference, not
    // just what was changed since.
    const plain = instanceOf(doc, group, record, spec, component?.props ? { props: component.props } : {});
    if (!component || 'refused' in plain) return refused('cannot');
    const now = layersBySlot(doc, group);
    // Slots whose layer is gone from the group, or whose layer is unchanged, add nothing. Styles
    // are stored at the component's own size: in a group shown at 0.5 they are resized by 2 first.
    const overrides = [...plain.layers].flatMap(([slotId, element]) => {
      const shown = now.get(slotId);
      return (shown && overrideOf(slotId, element, shown, plain.scale)) ?? [];
    });
    const { variants = [] } = spec ?? {};
    const known = variants.find((variant) => variant.id === id);
    // Saving over a known option is possible even when the number of options is at its limit, as
    // it adds none. The limit on overrides holds in both cases.
    if (overrides.length > limits.overrides || (!known && variants.length >= limits.variants))
      return refused('tooManyOptions');
    // A known option keeps its id, since groups refer to it by that. An empty label falls back to
    // the former one, then to "Option".
    const option = {
      id: known?.id ?? freeId(label, variants),
      label: label.trim().slice(0, limits.label) || known?.label || 'Option',
      overrides,
    };
    const next = known ? variants.map((one) => (one === known ? option : one)) : [...variants, option];
    // The layers already look like the new option, so selecting it changes the link and the spec
    // but no element.
    return withGroup(doc, {
      ...group,
      component: { ...component, variant: option.id },
      spec: { ...spec, variants: next },
    });
  });

export const removeOption = (groupId: string, record: SavedTemplate, id: string): Edit =>
  ofGroup(groupId, (doc, group) => {
    const spec = specOf(group, record);
    const left = patched(spec ?? {}, { variants: spec?.variants?.filter((variant) => variant.id !== id) });
    // The group shows another option or none, so its layers owe nothing to the removed one and
    // just the list gets shorter.
    if (group.component?.variant !== id) return withGroup(doc, { ...group, spec: left });
    const { variant: _, ...choice } = group.component;
    // What it had changed goes with it: the group still knows the option by which that is told.
    return followVersion(groupId, { record, followed: record, spec: left, choice })(doc, { ids: [] });
  });

interface NewProperty {
  readonly elementId: string;
  readonly kind: ComponentPropertyKind;
  readonly label: string;
}

/**
 * `elementId` is that of the layer in this graphic, but the property stores its slot, which stays
 * the same across graphics. A layer without a slot in the link, or of a type that lacks this kind,
 * is refused. No value is set yet, so the layer looks as before.
 */
export const addProperty = (
  groupId: string,
  record: SavedTemplate | undefined,
  { elementId, kind, label }: NewProperty,
): Edit =>
  ofGroup(groupId, (doc, group) => {
    const slotId = group.component?.slots.find((slot) => slot.elementId === elementId)?.slotId;
    const element = elementsIn(doc, group.repeaterId).find(({ id }) => id === elementId);
    if (!slotId || !element || !propertyKindsOf(element.type).includes(kind)) return refused('cannot');
    const spec = specOf(group, record);
    const { properties = [] } = spec ?? {};
    if (properties.length >= limits.properties) return refused('tooManyProperties');
    const id = freeId(label, properties);
    // A label that is blank after trimming shows the id instead.
    const property = { id, label: label.trim().slice(0, limits.label) || id, kind, targets: [{ slotId }] };
    return withGroup(doc, { ...group, spec: { ...spec, properties: [...properties, property] } });
  });

/** What it has set stays. */
export const removeProperty = (groupId: string, record: SavedTemplate | undefined, id: string): Edit =>
  ofGroup(groupId, (doc, group) => {
    const spec: ComponentSpec = specOf(group, record) ?? {};
    // The value goes together with the definition, so that none is left for a property that no
    // longer exists. When it was the last one, `props` becomes undefined instead of an empty
    // object.
    const { [id]: _, ...props } = group.component?.props ?? {};
    return withGroup(doc, {
      ...group,
      ...(group.component && {
        component: patched(group.component, { props: Object.keys(props).length > 0 ? props : undefined }),
      }),
      spec: patched(spec, { properties: spec.properties?.filter((property) => property.id !== id) }),
    });
  });

export const setProperty = (
  groupId: string,
  record: SavedTemplate | undefined,
  id: string,
  value: PropertyValue,
): Edit =>
  ofGroup(groupId, (doc, group) => {
    const spec = specOf(group, record);
    const property = spec?.properties?.find((one) => one.id === id);
    const { component } = group;
    // An unknown property leaves the graphic as it is, without a refusal.
    if (!spec || !property || !component) return doc;
    const slots = new Set(property.targets.map(({ slotId }) => slotId));
    // Goes from the property's slots to the ids that this graphic has for them; a property can
    // have several targets, and a layer that was deleted simply matches nothing.
    const ids = component.slots.filter(({ slotId }) => slots.has(slotId)).map(({ elementId }) => elementId);
    const elements = elementsIn(doc, group.repeaterId).map((element) =>
      ids.includes(element.id) ? applyProperty(element, property.kind, value) : element,
    );
    // The value is applied to the layers and also remembered in the link. `instanceOf` builds
    // layers afresh from the version and puts the values back from there; without this entry the
    // next change of option would lose it.
    const props = { ...component.props, [id]: value };
    return withGroup(withElements(doc, elements, group.repeaterId), {
      ...group,
      component: { ...component, props },
      spec,
    });
  });

/**
 * Ids are unique within the given list only. With "winner" taken the next one is "winner-2", then
 * "winner-3"; a number that has become free is used again.
 */
function freeId(label: string, taken: readonly { readonly id: string }[]): string {
  const start = nameSlug(label, 'look');
  let id = start;
  for (let number = 2; taken.some((one) => one.id === id); number += 1) id = `${start}-${number}`;
  return id;
}
