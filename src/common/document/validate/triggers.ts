// The triggers of a document. Whatever else the document holds may refer to them, so they are checked first.
import type { DataBinding } from '../../domain/data/binding.ts';
import { findDataPoint } from '../../domain/data/find.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { isWholeWithin } from '../../lib/isWholeWithin.ts';
import { isStyleId } from '../format/ids.ts';
import { docLimits, triggerLimits as limits } from '../format/limits.ts';
import { validateBinding } from './binding.ts';
import {
  fieldError,
  firstError,
  isListOf,
  isOneOf,
  isOptional,
  isRecordOf,
  isScalar,
  isWithin,
} from './checks.ts';
import { validateVisibility } from './condition.ts';
import type { DocContext, TriggerRefs } from './context.ts';

/**
 * The two forms are told apart by error, so refs can be read only once error is known to be null.
 */
export type TriggerListResult =
  { readonly error: string } | { readonly error: null; readonly refs: TriggerRefs };

/** Counts the bindings of the triggers. `refs`: what the rest of the document may refer to. */
export function validateTriggerList(triggers: unknown, context: DocContext): TriggerListResult {
  if (triggers === undefined) return { error: null, refs: context.triggers };
  if (!Array.isArray(triggers)) return { error: 'triggers_invalid' };
  if (triggers.length > docLimits.triggers) return { error: 'too_many_triggers' };

  // By trigger id, and within that by key. It is filled in two steps: register enters the bindings
  // as they were written, and triggerError replaces them with their stored form. refs holds these
  // same collections and so sees both steps.
  const snapshots = new Map<string, Map<string, DataBinding>>();
  const carScoped = new Set<string>();
  const refs: TriggerRefs = { snapshots, carScoped };
  // All names first: a trigger may refer to one that comes after it.
  const nameFault = firstError(triggers, (trigger) => register(trigger, snapshots, carScoped));
  // A shallow copy: the triggers are new, but counts is still the caller's object, so the bindings
  // counted below reach the caller.
  const withTriggers = { ...context, triggers: refs };
  // The second pass runs only if register has accepted the whole list. Its casts rest on that:
  // each trigger is a record with a valid id, and its snapshot is absent or a list of records with
  // distinct keys.
  const error =
    nameFault ?? firstError(triggers, (trigger) => triggerError(trigger, withTriggers, snapshots));
  return error === null ? { error, refs } : { error };
}

function register(
  trigger: unknown,
  snapshots: Map<string, Map<string, DataBinding>>,
  carScoped: Set<string>,
): string | null {
  if (!isRecord(trigger)) return 'trigger_invalid';
  const { id, scope, snapshot } = trigger;
  if (!isStyleId(id) || snapshots.has(id)) return 'trigger_id_invalid';
  if (!isOptional(scope, (word) => isOneOf(word, ['session', 'car']))) return 'trigger_scope_invalid';
  const kept = new Map<string, DataBinding>();
  // Entered even if the trigger keeps nothing, because the keys of this map are also the list of
  // ids: the test for duplicates above reads them.
  snapshots.set(id, kept);
  if (scope === 'car') carScoped.add(id);
  if (snapshot === undefined) return null;
  if (!isListOf(snapshot, 1, limits.snapshots)) return 'trigger_snapshot_invalid';
  return firstError(snapshot, (entry) => {
    if (!isRecord(entry) || !isStyleId(entry.key) || kept.has(entry.key))
      return 'trigger_snapshot_key_invalid';
    // Not validated yet. It is entered so that other triggers can refer to the key, whatever their
    // place in the list.
    kept.set(entry.key, entry.binding as DataBinding);
    return null;
  });
}

function triggerError(
  trigger: Fields,
  context: DocContext,
  snapshots: ReadonlyMap<string, Map<string, DataBinding>>,
): string | null {
  // A trigger without a scope counts as one of the session.
  const isCar = trigger.scope === 'car';
  const within = (field: string, [min, max]: readonly [number, number], code: string) =>
    fieldError(trigger, [field], (value) => isWithin(value, min, max), code);
  const word = (field: string, words: readonly string[], code: string) =>
    fieldError(trigger, [field], (value) => isOneOf(value, words), code);
  // The first fault ends the chain, and the conditions come last: with both holdMs and holdWhile
  // wrong, the code is trigger_hold_invalid.
  return (
    sourceError(trigger.source, isCar, context) ??
    firstError((trigger.snapshot ?? []) as Fields[], ({ key, binding }) => {
      const valid = snapshotBinding(binding, isCar, context);
      if (typeof valid === 'string') return valid;
      // From here on, readers of the refs get the stored form instead of what was written.
      snapshots.get(trigger.id as string)?.set(key as string, valid);
      return null;
    }) ??
    fieldError(
      trigger,
      ['fireOn', 'ignore'],
      (values) => isListOf(values, 1, limits.values) && values.every(isScalar),
      'trigger_values_invalid',
    ) ??
    within('holdMs', limits.holdMs, 'trigger_hold_invalid') ??
    within('settleMs', limits.settleMs, 'trigger_settle_invalid') ??
    word('retrigger', ['restart', 'ignore', 'queue'], 'trigger_retrigger_invalid') ??
    word('initial', ['ignore', 'fire'], 'trigger_initial_invalid') ??
    word('once', ['session'], 'trigger_once_invalid') ??
    word('onSessionChange', ['reset', 'keep'], 'trigger_session_change_invalid') ??
    fieldError(trigger, ['every'], (every) => !isCar && isEvery(every), 'trigger_every_invalid') ??
    fieldError(
      trigger,
      ['maxCars'],
      (count) => isCar && isWholeWithin(count, ...limits.cars),
      'trigger_max_cars_invalid',
    ) ??
    validateVisibility(trigger.holdWhile, context) ??
    (testsItself(trigger.armedWhile, trigger.id) ? 'trigger_cycle' : null) ??
    validateVisibility(trigger.armedWhile, context)
  );
}

/** The value that fires it. A trigger of single cars names no car: it watches them all. */
function sourceError(source: unknown, isCar: boolean, context: DocContext): string | null {
  if (isCar) {
    // validateBinding would ask for a selector, which such a source must not have, so the field is
    // looked up directly.
    if (!isCarField(source)) return 'trigger_source_invalid';
    context.counts.bindings++;
    return null;
  }
  const bound = validateBinding(source, context);
  // An unknown binding gets a code that names the source. Others, such as selector_required, are
  // passed on as they are.
  if (bound.error !== null) return bound.error === 'binding_unknown' ? 'trigger_source_invalid' : bound.error;
  context.counts.bindings++;
  // Valid as a binding, but not as a source: no trigger is fired by the value of another. Its
  // conditions may still read one.
  return bound.binding.scope === 'trigger' ? 'trigger_source_invalid' : null;
}

/** The binding in its stored form, or a code. In a trigger of single cars "car" means the one that fired it. */
function snapshotBinding(binding: unknown, isCar: boolean, context: DocContext): DataBinding | string {
  // Just the scope car is special here. A session value kept by a trigger of single cars goes
  // through validateBinding below.
  if (isCar && isRecord(binding) && binding.scope === 'car') {
    if (!isCarField(binding)) return 'trigger_snapshot_binding_invalid';
    context.counts.bindings++;
    // Built anew from two fields, so whatever else the binding held isn't stored.
    return { scope: 'car', field: binding.field };
  }
  const bound = validateBinding(binding, context);
  if (bound.error !== null)
    return bound.error === 'binding_unknown' ? 'trigger_snapshot_binding_invalid' : bound.error;
  // A trigger can't keep what another trigger keeps, even if the reference is valid.
  if (bound.binding.scope === 'trigger') return 'trigger_snapshot_binding_invalid';
  context.counts.bindings++;
  return bound.binding;
}

/**
 * A selector makes the binding invalid even if the field exists, since the car is given by the
 * trigger and not by the binding.
 */
function isCarField(binding: unknown): binding is { readonly scope: 'car'; readonly field: string } {
  if (!isRecord(binding) || binding.scope !== 'car' || binding.selector !== undefined) return false;
  return typeof binding.field === 'string' && findDataPoint('car', binding.field) !== undefined;
}

/**
 * sec is required and whole: 10 passes, 9 doesn't. whileRunning is absent or true; an explicit
 * false is refused.
 */
function isEvery(every: unknown): boolean {
  return (
    isRecordOf(every, ['sec', 'whileRunning']) &&
    isWholeWithin(every.sec, ...limits.everySec) &&
    isOptional(every.whileRunning, (value) => value === true)
  );
}

/**
 * The condition isn't validated yet, so each level is tested before it is read, and one of another
 * shape gives false and is left to validateVisibility. For the trigger yellow, a single test in
 * all with the scope trigger and the name yellow is enough, whichever field it reads.
 */
function testsItself(condition: unknown, id: unknown): boolean {
  if (!isRecord(condition) || !Array.isArray(condition.all)) return false;
  return condition.all.some(
    (test) =>
      isRecord(test) &&
      isRecord(test.binding) &&
      test.binding.scope === 'trigger' &&
      test.binding.trigger === id,
  );
}
