// What a graphic says about popups that are gone: they never show again.
import { evalConditionOp } from '#common/document/evalConditionOp.ts';
import type {
  ElementGroup,
  GraphicDoc,
  GraphicTrigger,
  QuickControl,
} from '#common/document/format/document.ts';
import type { ElementState, GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { changeParts, eachOf, type Siblings } from './siblings.ts';

/** The ids of popups that are gone. */
type Lost = ReadonlySet<string>;

/**
 * Layers and lists that read such a popup go with it, and so do the looks that waited for it. A layer that only waited
 * for it stays, switched off: without its condition it would always be on air.
 */
export function dropLostPopups(doc: GraphicDoc, before: GraphicDoc): GraphicDoc {
  // Most of the safety here rests on identity: an edit that hands on the same `triggers` array
  // ends at once, without a walk through the elements.
  if (doc.triggers === before.triggers) return doc;
  const there = new Set(doc.triggers?.map(({ id }) => id));
  // Lost are the ids that stood in the earlier graphic and no longer stand in this one: from "a,
  // b" to "b, c" only "a" is lost. A popup whose id changes therefore counts as lost too.
  const lost = new Set(before.triggers?.map(({ id }) => id).filter((id) => !there.has(id)));
  if (lost.size === 0) return doc;
  return patched(doc, {
    elements: keptElements(doc.elements, lost),
    triggers: doc.triggers && mapSame(doc.triggers, (trigger) => freeTrigger(trigger, lost)),
    controls: doc.controls?.flatMap((control) => freeControl(control, lost)),
    groups: doc.groups?.map((group) => freeComponent(group, lost)),
  });
}

/**
 * Searches plain data at any depth, since a reference may sit in a binding, a list, a style or a
 * component's props. An object counts only if its `scope` or `type` marks it as a reference and
 * its `trigger` is lost; the same id elsewhere, say in a text, does not.
 */
function reads(part: unknown, lost: Lost): boolean {
  if (Array.isArray(part)) return part.some((one) => reads(one, lost));
  if (!isRecord(part)) return false;
  const isRef = part.scope === 'trigger' || part.type === 'triggered';
  return (
    (isRef && lost.has(part.trigger as string)) || Object.values(part).some((value) => reads(value, lost))
  );
}

function keptElements(elements: Siblings, lost: Lost): Siblings {
  const inside = (siblings: Siblings) => keptElements(siblings, lost);
  return eachOf(elements, (element) => {
    // Freed first, judged afterwards: conditions on lost popups are already out, so whatever
    // `reads` still finds is something that the element can't do without. The other way round, a
    // layer that only waited for a popup would be deleted.
    const free = freeElement(element, lost);
    if (reads(ownPart(free), lost)) return null;
    if (free.type !== 'stack') return changeParts(free, inside);
    // A stack that loses its last child goes too, while one that was empty before stays.
    const children = inside(free.children);
    return children.length > 0 || free.children.length === 0 ? patched(free, { children }) : null;
  });
}

/** Without the elements that it holds. */
function ownPart(element: GraphicElement): object {
  // Held elements are judged by themselves in `keptElements`. Left in here, a single child that
  // reads a lost popup would take its whole parent along.
  const {
    row: _,
    children: __,
    groupHeader: ___,
    popout: ____,
    ...own
  } = element as unknown as Record<string, unknown>;
  return own;
}

function freeElement(element: GraphicElement, lost: Lost): GraphicElement {
  const { visible, emphasis, states, style } = element;
  const shown = withoutLost(visible, lost);
  // `off` is only ever set here, so a layer that was switched off before stays so.
  return patched(element, {
    visible: shown.condition,
    ...(shown.isNever && { off: true }),
    ...(emphasis && { emphasis: freeEffect(emphasis, lost) }),
    ...(states && { states: orNone(states.flatMap((state) => freeState(state, lost))) }),
    ...(style?.sheen && { style: patched(style, { sheen: freeEffect(style.sheen, lost) }) }),
  });
}

/** Something that may wait for a condition, and else goes on all the time. */
function freeEffect<E extends { readonly when?: VisibilityCondition }>(effect: E, lost: Lost): E | undefined {
  const { condition, isNever } = withoutLost(effect.when, lost);
  const free = patched(effect, { when: condition });
  // Dropped when its condition can't hold, or when something besides `when` still reads a lost
  // popup. An effect whose tests all held loses its condition and goes on all the time.
  return isNever || reads(free, lost) ? undefined : free;
}

function freeState(state: ElementState, lost: Lost): ElementState[] {
  const { condition, isNever } = withoutLost(state.when, lost);
  // Unlike an effect, a state without any condition left is dropped, even if the tests taken out
  // would hold.
  return condition && !isNever && !reads(state.style, lost) ? [patched(state, { when: condition })] : [];
}

function freeTrigger(trigger: GraphicTrigger, lost: Lost): GraphicTrigger {
  return patched(trigger, {
    armedWhile: withoutLost(trigger.armedWhile, lost).condition,
    holdWhile: withoutLost(trigger.holdWhile, lost).condition,
  });
}

interface Freed {
  /** The tests that are left; none when there are none. */
  readonly condition: VisibilityCondition | undefined;
  /** It can't hold any more. */
  readonly isNever?: boolean;
}

function withoutLost(condition: VisibilityCondition | undefined, lost: Lost): Freed {
  const gone = condition?.all.filter(({ binding }) => isOf(binding, lost)) ?? [];
  if (!condition || gone.length === 0) return { condition };
  const all = condition.all.filter((test) => !gone.includes(test));
  // A popup that is gone is never active, so its `active` field is read as false and its other
  // fields as null. Each test taken out thus has a fixed result, which decides what its removal
  // means.
  const holds = gone.map(({ binding, op, value }) =>
    evalConditionOp(binding.field === 'active' ? false : null, op, value),
  );
  const isAny = condition.match === 'any';
  // One test that always holds is enough for "any".
  if (isAny && holds.includes(true)) return { condition: undefined };
  // With "all", a lost test that fails makes the whole fail, even if others are left: one that
  // failed beside one on a lap gives the lap test and `isNever`. With "any", the same pair leaves
  // the lap test alone to decide, and `isNever` comes only when no test is left.
  return {
    condition: all.length > 0 ? { ...condition, all } : undefined,
    isNever: isAny ? all.length === 0 : holds.includes(false),
  };
}

const isOf = ({ scope, trigger = '' }: DataBinding, lost: Lost) => scope === 'trigger' && lost.has(trigger);
const orNone = <T>(list: readonly T[]) => (list.length > 0 ? list : undefined);

function freeControl(control: QuickControl, lost: Lost): QuickControl[] {
  if (control.kind === 'dataField') {
    // A control of data fields keeps those that still have a source, and goes when none is left.
    const fields = control.fields.filter((field) => !isOf(field, lost));
    return fields.length > 0 ? [patched(control, { fields })] : [];
  }
  if (control.kind !== 'choice') return [control];
  // Only the patches go. An option stays even without any, so the choice keeps its number and
  // order of options.
  const options = control.options.map((option) =>
    patched(option, { patches: option.patches.filter(({ set }) => !reads(set, lost)) }),
  );
  return [patched(control, { options })];
}

function freeComponent(group: ElementGroup, lost: Lost): ElementGroup {
  const { component } = group;
  if (!component?.props || !reads(component.props, lost)) return group;
  // Only the props that read a lost popup are taken out; the group and its other props stay.
  const props = Object.entries(component.props).filter(([, value]) => !reads(value, lost));
  return { ...group, component: { ...component, props: Object.fromEntries(props) } };
}
