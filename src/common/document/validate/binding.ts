/*
 * Turns a binding of unknown shape into either a fault code or a typed binding with the data point
 * it names. The lookup by scope and field comes first; then the place of the binding (in a row, of
 * which list, with which triggers) decides whether that point can be used there. The point handed
 * back can differ from the one found, since list items and trigger snapshots change what is known
 * of a value. Only bindingError counts a valid binding; whoever calls validateBinding directly has
 * to count it.
 */
import type { DataBinding } from '../../domain/data/binding.ts';
import { findDataPoint } from '../../domain/data/find.ts';
import { itemDataPointFor } from '../../domain/data/items.ts';
import { isItemList } from '../../domain/data/lists.ts';
import { triggerSnapshotField } from '../../domain/data/other.ts';
import { isSelectorType } from '../../domain/data/selectors.ts';
import type { DataPoint } from '../../domain/data/types.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import type { DocContext, TriggerRefs } from './context.ts';

/**
 * Comparing `error` with null narrows the union, so `binding` and `point` can be read only once a
 * fault is ruled out.
 */
export type BindingResult =
  | { readonly error: string }
  | { readonly error: null; readonly binding: DataBinding; readonly point: DataPoint };

/**
 * A whole DocContext fits here as it is, but the counts stay out of reach of the check.
 */
type Place = Pick<DocContext, 'inRow' | 'list' | 'triggers'>;

/** Whether the binding names a value that exists where it stands, and what is known of that value. */
export function validateBinding(binding: unknown, place: Place): BindingResult {
  if (!isRecord(binding)) return { error: 'binding_invalid' };
  const { scope, field, selector, trigger } = binding;
  if (typeof scope !== 'string' || typeof field !== 'string') return { error: 'binding_invalid' };
  const found = findDataPoint(scope, field);
  if (!found) return { error: 'binding_unknown' };
  const point = pointInPlace(found, binding, place);
  if (typeof point === 'string') return { error: point };
  return {
    error: null,
    binding: {
      scope,
      field,
      ...(selector !== undefined && { selector }),
      ...(typeof trigger === 'string' && { trigger }),
    } as DataBinding,
    point,
  };
}

/** Counts the binding when it is valid. */
export function bindingError(binding: unknown, context: DocContext): string | null {
  const { error } = validateBinding(binding, context);
  if (error === null) context.counts.bindings++;
  return error;
}

/**
 * `{ type: 'row' }` passes when inRow is true and gives selector_row_outside_repeater otherwise.
 */
export function validateCarSelector(selector: unknown, inRow: boolean): string | null {
  if (!isRecord(selector) || typeof selector.type !== 'string') return 'selector_required';
  if (!isSelectorType(selector.type)) return 'selector_unsupported';
  return selector.type === 'row' && !inRow ? 'selector_row_outside_repeater' : null;
}

/** The point as it counts here, or the code of a fault. */
function pointInPlace(
  point: DataPoint,
  binding: Fields,
  { inRow, list, triggers }: Place,
): DataPoint | string {
  switch (point.scope) {
    case 'car':
      return validateCarSelector(binding.selector, inRow) ?? point;
    case 'championship':
      // Points with rowField need a selector under the same rule as car points; the others refuse
      // one, even an empty `{}`, as only undefined passes.
      if (point.rowField) return validateCarSelector(binding.selector, inRow) ?? point;
      return binding.selector === undefined ? point : 'championship_selector_unexpected';
    case 'item':
      if (!inRow || !isItemList(list)) return 'item_binding_outside_list';
      // The key is looked up again for this type of list: `stint` is a known item field, yet in a
      // `carLaps` list it gives item_field_wrong_kind.
      return itemDataPointFor(list.type, point.key) ?? 'item_field_wrong_kind';
    case 'listRow':
      return inRow && list !== undefined ? point : 'list_row_outside_list';
    case 'trigger':
      return triggerPoint(point, binding.trigger, triggers);
    default:
      return point;
  }
}

function triggerPoint(point: DataPoint, trigger: unknown, { snapshots }: TriggerRefs): DataPoint | string {
  const kept = typeof trigger === 'string' ? snapshots.get(trigger) : undefined;
  if (!kept) return 'trigger_ref_unknown';
  const key = triggerSnapshotField(point.key);
  // Such a field is not a kept value, so a known trigger is all it needs.
  if (key === undefined) return point;
  if (!kept.has(key)) return 'trigger_snapshot_ref_unknown';
  // A kept value is a text, but a kept colour is still a colour.
  const { colorValued, imageValued, countryValued, nameValued } = pointOf(kept.get(key)) ?? {};
  return {
    ...point,
    ...(colorValued && { colorValued }),
    ...(imageValued && { imageValued }),
    ...(countryValued && { countryValued }),
    ...(nameValued && { nameValued }),
  };
}

/** While the triggers are checked, the binding may still be anything. */
function pointOf(binding: unknown): DataPoint | undefined {
  // A malformed kept binding is no fault here; the caller falls back to `{}` and adds no flags.
  if (!isRecord(binding) || typeof binding.scope !== 'string' || typeof binding.field !== 'string')
    return undefined;
  return findDataPoint(binding.scope, binding.field);
}
