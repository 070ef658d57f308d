// Whatever names an element, a group or a trigger loses it when it goes. Else the service would refuse the graphic.
import equal from 'fast-deep-equal';
import type {
  ComponentLink,
  ComponentSpec,
  ElementGroup,
  GraphicDoc,
  QuickControl,
} from '#common/document/format/document.ts';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import { forEachElement } from '#common/document/format/forEachElement.ts';
import { patched } from '#common/lib/patched.ts';
import { pruneSequenceTargets } from '../../overlays/custom/sequence/sequenceStates.ts';
import { followFrames } from './followFrames.ts';
import { dropLostPopups } from './lostPopups.ts';
import { fitMinFontSizes } from './minFontSizes.ts';
import { oneCutEach } from './oneCutEach.ts';
import { growStacks } from './stacks/growStacks.ts';
import { heirsOf } from './stacks/heirs.ts';

/** Runs after every change. The very same graphic when nothing is loose. */
export function tidyGraphic(doc: GraphicDoc, before: GraphicDoc): GraphicDoc {
  // Compared by identity: an edit that changes only, say, the name leaves these five as they were
  // and ends here.
  const parts = ['elements', 'groups', 'controls', 'sequence', 'triggers'] as const;
  if (parts.every((part) => doc[part] === before[part])) return doc;
  // Each step gets what the one before it left. Groups come before the sequence, which has to know
  // which of them still exist. The graphic from before the edit stays the same for all steps.
  const parted = [
    dropLostPopups,
    growStacks,
    oneCutEach,
    tidyControls,
    tidyGroups,
    tidySequence,
    tidyCards,
  ].reduce((next, tidy) => tidy(next, before), doc);
  const tidied = patched(parted, { elements: fitMinFontSizes(parted.elements) });
  // Comes last, so that it sees the elements as the other steps left them.
  return followFrames(tidied, before);
}

/** A quick setting goes with its last element, and a choice with the last but one of its options. */
function tidyControls(doc: GraphicDoc): GraphicDoc {
  if (!doc.controls?.length) return doc;
  const times = new Map<string, number>();
  forEachElement(doc.elements, ({ id }) => times.set(id, (times.get(id) ?? 0) + 1));
  // With two of one id nobody could say which is meant.
  const isThere = ({ elementId }: { readonly elementId: string }) => times.get(elementId) === 1;
  const controls = doc.controls.flatMap((control): QuickControl[] => {
    if (control.kind !== 'choice') {
      const targets = control.targets.filter(isThere);
      // The targets that are still there stay, so a toggle for "a" and "b" goes on working for "b"
      // alone.
      return targets.length > 0 ? [patched(control, { targets })] : [];
    }
    const options = control.options.flatMap((option) => {
      const patches = option.patches.filter(isThere);
      return patches.length > 0 ? [patched(option, { patches })] : [];
    });
    // Options without patches are already gone here, also one that had none from the start.
    if (options.length < 2) return [];
    const isOffered = options.some(({ id }) => id === control.value);
    // A value that names a lost option is taken away; no other option is chosen in its place.
    return [patched(control, { options, value: isOffered ? control.value : undefined })];
  });
  // Without any control left the field itself goes, not just its content.
  return patched(doc, { controls: controls.length > 0 ? controls : undefined });
}

/** One member alone is no group, and no element is in two. */
function tidyGroups(doc: GraphicDoc, before: GraphicDoc): GraphicDoc {
  if (!doc.groups) return doc;
  // Members of the groups handled so far: the earlier group keeps an element that two of them
  // claim.
  const taken = new Set<string>();
  const groups = doc.groups.flatMap((group): ElementGroup[] => {
    const heirs = heirsOf(doc, before, group.repeaterId);
    // A member may have no heir or several, and two members may share one, so doubles are dropped
    // before counting. With groups of "a", "b" and of "b", "c" the second is left with "c" alone
    // and goes.
    const elementIds = [...new Set(group.elementIds.flatMap(heirs))].filter((id) => !taken.has(id));
    if (elementIds.length < 2) return [];
    // Marked only once the group is sure to stay, so a dissolved group doesn't keep its member
    // from a later one.
    for (const id of elementIds) taken.add(id);
    // A group whose members are the same in the same order is kept as the very same object, its
    // component untouched.
    return [equal(elementIds, group.elementIds) ? group : tidyComponent({ ...group, elementIds })];
  });
  return patched(doc, { groups });
}

/** What a component says about members that are gone. */
function tidyComponent(group: ElementGroup): ElementGroup {
  const { component, spec, elementIds } = group;
  if (!component) return group;
  const known = component.slots.filter(({ elementId }) => elementIds.includes(elementId));
  const added = elementIds.filter((id) => !known.some(({ elementId }) => elementId === id));
  // Known members keep their slots, because properties and variants refer to those. A new member
  // gets a slot named after its own id.
  const slots = [...known, ...added.map((id) => ({ slotId: id, elementId: id }))];
  const isThere = ({ slotId }: { readonly slotId: string }) => slots.some((slot) => slot.slotId === slotId);
  const properties = spec?.properties?.flatMap((property) => {
    const targets = property.targets.filter(isThere);
    // A property without targets would set nothing, so it goes.
    return targets.length > 0 ? [{ ...property, targets }] : [];
  });
  // A variant stays even when no override is left, unlike a property.
  const variants = spec?.variants?.map((variant) => ({
    ...variant,
    overrides: variant.overrides.filter(isThere),
  }));
  const left: ComponentSpec = { ...(properties && { properties }), ...(variants && { variants }) };
  // The values are sifted only where the spec lists properties; without such a list they stay as
  // they are.
  return {
    ...group,
    component: { ...component, slots, ...(properties && component.props && propsOf(component, properties)) },
    ...(spec && { spec: left }),
  };
}

function propsOf(
  { props = {} }: ComponentLink,
  properties: readonly { readonly id: string }[],
): Pick<ComponentLink, 'props'> {
  // A value whose property has just been dropped goes with it.
  const known = Object.entries(props).filter(([id]) => properties.some((property) => property.id === id));
  return { props: Object.fromEntries(known) };
}

function tidySequence(doc: GraphicDoc, before: GraphicDoc): GraphicDoc {
  if (!doc.sequence) return doc;
  // Groups inside the row of a list are no targets for a sequence, and neither are triggers that
  // belong to a car.
  const groups = (doc.groups ?? []).filter(({ repeaterId }) => repeaterId === undefined);
  const triggers = (doc.triggers ?? []).filter(({ scope }) => scope !== 'car');
  const heirs = heirsOf(doc, before);
  const targetsFor = (target: string): readonly string[] => {
    // Looked up in the graphic from before, since a group that was just dissolved is no longer in
    // this one. A target that was no group is an element.
    const was = before.groups?.find(({ id }) => id === target);
    if (!was) return heirs(target);
    // All of it may have gone into one stack.
    const [first = [], ...others] = was.elementIds.map(heirs);
    // If "a" and "b" both went into a stack "s", their heirs are equal and the step targets "s"
    // instead of the lost group. If the heirs differ, the old name stays, and the pruning below
    // decides about it.
    const isStack = !groups.some(({ id }) => id === target) && others.every((other) => equal(other, first));
    return isStack ? first : [target];
  };
  const steps = doc.sequence.steps.map((step) => {
    // Two targets may end up in the same heir, which a step should name once.
    const targets = new Set(step.targets.flatMap(targetsFor));
    // A step that would be left empty keeps its old targets for now; pruneSequenceTargets gets the
    // ids that exist and deals with it.
    return targets.size > 0 ? patched(step, { targets: [...targets] }) : step;
  });
  const sequence = pruneSequenceTargets(patched(doc.sequence, { steps }), {
    elementIds: new Set(doc.elements.map(({ id }) => id)),
    groupIds: new Set(groups.map(({ id }) => id)),
    sessionTriggerIds: new Set(triggers.map(({ id }) => id)),
  });
  return patched(doc, { sequence });
}

/** A card whose trigger is gone shows with the pop-out of its list. */
function tidyCards(doc: GraphicDoc): GraphicDoc {
  const triggers = (doc.triggers ?? []).filter(({ scope }) => scope === 'car').map(({ id }) => id);
  const isLoose = ({ popout }: RepeaterElement) =>
    popout?.card?.show === 'trigger' && !triggers.includes(popout.card.trigger ?? '');
  // Returns the same graphic if no card is loose, so nothing looks changed without need.
  if (!doc.elements.some((element) => element.type === 'repeater' && isLoose(element))) return doc;
  const elements = doc.elements.map((element) => {
    if (element.type !== 'repeater' || !element.popout?.card || !isLoose(element)) return element;
    // Both fields go together: "show" asks for a trigger, and there is none to name any more. The
    // rest of the card stays.
    const { show: _, trigger: __, ...card } = element.popout.card;
    return { ...element, popout: { ...element.popout, card } };
  });
  return { ...doc, elements };
}
