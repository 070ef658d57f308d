// What is wrong with the triggers of a graphic, and with whatever refers to them.
import type { GraphicDoc, GraphicTrigger } from '#common/document/format/document.ts';
import { isStyleId } from '#common/document/format/ids.ts';
import { docLimits, triggerLimits as limits } from '#common/document/format/limits.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { triggerSnapshotField } from '#common/domain/data/other.ts';
import { triggerName } from '../../overlays/custom/triggers/triggerName.ts';
import { type Problem, problem, problemOf } from './problem.ts';
import { type ElementVisit, walkElements } from './walk.ts';

/** By trigger id the names of the values that it keeps. */
type Known = ReadonlyMap<string, ReadonlySet<string>>;

export function triggerProblems(doc: GraphicDoc): Problem[] {
  const { triggers = [] } = doc;
  // Filled by ownProblems while it goes through the triggers. That has to be finished before the
  // elements are walked, or references to triggers that do exist would be reported as unknown.
  const known = new Map<string, ReadonlySet<string>>();
  const found = triggers.flatMap((trigger) => ownProblems(trigger, known));
  const isTooMany = triggers.length > docLimits.triggers;
  return [
    ...(isTooMany ? [problem('tooManyTriggers', { count: triggers.length, max: docLimits.triggers })] : []),
    ...found,
    ...walkElements(doc).flatMap((visit) => referenceProblems(visit, known)),
  ];
}

/**
 * Besides returning the problems it enters the trigger into known, with the names of its kept
 * values.
 */
function ownProblems(trigger: GraphicTrigger, known: Map<string, ReadonlySet<string>>): Problem[] {
  const { id, source, holdMs, settleMs, fireOn, ignore, armedWhile } = trigger;
  // Nothing can refer to it; all else would only repeat that.
  if (!isStyleId(id)) return [problem('triggerId', { id: id || '?' })];
  const found: Problem[] = [];
  const name = triggerName(id);
  const add = (text: string, vars: Problem['vars'] = {}) => found.push(problem(text, { id: name, ...vars }));
  // Has to come before the trigger itself is entered below, or each would be a duplicate of
  // itself. Of two with the same id, the later one's names replace the earlier one's.
  if (known.has(id)) add('triggerIdDuplicate');

  // At most one problem with the source is reported. A trigger for each car must read a car value
  // without a selector; that is tested first, so a wrong scope there gives triggerSourceCar even
  // if the source is another trigger.
  if (trigger.scope === 'car' && (source.scope !== 'car' || source.selector)) add('triggerSourceCar');
  else if (source.scope === 'trigger') add('triggerSourceTrigger');
  else if (!isKnown(source)) add('triggerSource', { field: source.field });

  // Both ends are allowed, and a time that isn't set is fine. Written as a negation so that NaN,
  // which fails both comparisons, counts as outside.
  const isOutside = (ms: number | undefined, [min, max]: readonly [number, number]) =>
    ms !== undefined && !(ms >= min && ms <= max);
  if (isOutside(holdMs, limits.holdMs)) add('triggerHold', { max: limits.holdMs[1] / 1000 });
  if (isOutside(settleMs, limits.settleMs)) add('triggerSettle', { max: limits.settleMs[1] / 1000 });
  for (const values of [fireOn, ignore])
    if (values && (values.length === 0 || values.length > limits.values))
      add('triggerValues', { max: limits.values });

  // Entered even if problems were found above, so that elements which refer to this trigger aren't
  // reported as well.
  known.set(id, snapshotKeys(trigger, add));
  for (const { binding } of armedWhile?.all ?? [])
    if (binding.scope === 'trigger' && binding.trigger === id) add('triggerCycle');
  return found;
}

/**
 * Gives the names that elements may refer to. A name whose binding is wrong is still among them:
 * the fault is reported once, here, and not again at each element that shows it.
 */
function snapshotKeys(
  { scope, snapshot = [] }: GraphicTrigger,
  add: (text: string, vars?: Problem['vars']) => void,
): ReadonlySet<string> {
  if (snapshot.length > limits.snapshots) add('triggerSnapshotCap', { max: limits.snapshots });
  const keys = new Set<string>();
  for (const { key, binding } of snapshot) {
    // A malformed or repeated name is reported and skipped, so its binding isn't looked at.
    if (!isStyleId(key) || keys.has(key)) {
      add('triggerSnapshotKey', { key: key || '?' });
      continue;
    }
    keys.add(key);
    // With a selector the binding picks a car by itself, while a trigger with the scope "car" may
    // only keep values that need no selector.
    const readsOther = scope === 'car' && binding.scope === 'car' && binding.selector !== undefined;
    if (readsOther || binding.scope === 'trigger' || !isKnown(binding))
      add('triggerSnapshotBinding', { key });
  }
  return keys;
}

const isKnown = ({ scope, field }: DataBinding) => findDataPoint(scope, field) !== undefined;

function referenceProblems(visit: ElementVisit, known: Known): Problem[] {
  const { element } = visit;
  const missing = (trigger = '') =>
    known.has(trigger) ? null : problemOf(visit, 'triggerRefUnknown', { id: triggerName(trigger) || '?' });
  // Null when the binding is fine or isn't about a trigger. An unknown trigger is reported before
  // an unknown name, so one binding gives one problem at most.
  const ofBinding = ({ scope, trigger = '', field }: DataBinding): Problem | null => {
    if (scope !== 'trigger') return null;
    const key = triggerSnapshotField(field);
    // One return for two cases: missing gives the problem if the trigger is unknown, and null if
    // it is known and the field is either no kept value or one that it does keep.
    if (!known.has(trigger) || key === undefined || known.get(trigger)?.has(key)) return missing(trigger);
    return problemOf(visit, 'triggerSnapRefUnknown', { id: triggerName(trigger), key });
  };
  const bindings = [
    ...(element.visible?.all ?? []).map(({ binding }) => binding),
    ...(element.emphasis?.when?.all ?? []).map(({ binding }) => binding),
    ...('binding' in element && element.binding ? [element.binding] : []),
  ];
  // Such a list names its trigger directly, without a binding, so only the existence of the
  // trigger is checked.
  const list = element.type === 'repeater' && element.list.type === 'triggered' ? element.list : null;
  return [...bindings.map(ofBinding), list && missing(list.trigger)].filter((found) => found !== null);
}
