// Nodes that bring values in: written ones, the operator's fields and the race.
import { calcUnits } from '#common/domain/calcLimits.ts';
import { isCustomDataId } from '#common/domain/data/customFields.ts';
import { isBrandColour, isCustomCellValue } from '../../data/cells.ts';
import type { FieldRef } from '../../data/types.ts';
import { isOneOf } from '../../validate/checks.ts';
import { valueFault } from '../checkCustomValue.ts';
import { fieldRefKey } from '../fieldRefKey.ts';
import { type DraftNode, isIssue, type Site } from '../site.ts';
import type { CalcValueType } from '../types.ts';

/**
 * The type follows from the written value, and a number without a unit is a scalar. A unit on a
 * text or boolean is refused, not ignored.
 */
export function literal(site: Site): DraftNode {
  const { value, unit } = site.node;
  if (typeof value !== 'number' && typeof value !== 'string' && typeof value !== 'boolean')
    throw site.fault('invalid_expression');
  if (unit !== undefined && (typeof value !== 'number' || !isOneOf(unit, calcUnits)))
    throw site.fault('unit_mismatch');
  const output: CalcValueType =
    typeof value === 'number'
      ? { type: 'number', unit: unit ?? 'scalar' }
      : { type: typeof value === 'string' ? 'text' : 'boolean' };
  // The value must also pass the check for its own type, so a bad constant fails while compiling
  // and not on each run.
  const code = valueFault(value, output);
  if (code) throw site.fault(code);
  return { output, run: () => value };
}

export function color(site: Site): DraftNode {
  const { value } = site.node;
  // Six hex digits after the "#"; the short form with three is refused. Anything else must be a
  // brand colour.
  const isColour = typeof value === 'string' && /^#[\da-f]{6}$/i.test(value);
  if (!isColour && !isBrandColour(value)) throw site.fault('invalid_expression');
  return { output: { type: 'color' }, run: () => value };
}

export function image(site: Site): DraftNode {
  const { value } = site.node;
  // Null is refused on its own, whatever the check for cells says of it: a written image has to
  // name one.
  if (value === null || !isCustomCellValue('image', value)) throw site.fault('invalid_expression');
  return { output: { type: 'image' }, run: () => value };
}

export function field(site: Site): DraftNode {
  const ref = readRef(site);
  const output = site.scope.field(ref);
  if (!output) throw site.fault('unknown_field');
  // Added once the scope has resolved the field, so refused references don't enter the reads.
  addRef(site, ref);
  return { output, run: (context) => context.field(ref) };
}

/**
 * The field is fixed while compiling, but the customer id is an operand and can change with each
 * run.
 */
export function lookup(site: Site): DraftNode {
  const ref = readRef(site);
  const output = site.scope.lookup(ref);
  if (!output) throw site.fault('unknown_field');
  const custId = site.operand('custId');
  // An id has no dimension, so seconds and other units are refused.
  if (custId.output.type !== 'number' || !isOneOf(custId.output.unit, ['scalar', 'count']))
    throw site.fault('type_mismatch', '.custId');
  addRef(site, ref);
  return {
    output,
    run(context) {
      const id = custId.run(context);
      if (isIssue(id)) return id;
      // An id that is zero, negative, fractional or too large for an exact integer gives null
      // without asking the context. It isn't an issue.
      return Number.isSafeInteger(id) && Number(id) > 0 ? context.lookup?.(ref, Number(id)) : null;
    },
  };
}

export function source(site: Site): DraftNode {
  const { key } = site.node;
  if (!isSourceKey(key)) throw site.fault('invalid_expression');
  const output = site.scope.source(key);
  if (!output) throw site.fault('unknown_source');
  site.reads.sources.add(key);
  return { output, run: (context) => context.source(key) };
}

export function isSourceKey(key: unknown): key is string {
  // A letter followed by at most 95 letters, digits or dots, so 96 characters in all.
  return typeof key === 'string' && /^[a-z][a-z\d.]{0,95}$/i.test(key);
}

/**
 * Checks the form of both ids alone; whether the field exists and may be read is for the scope to
 * say.
 */
export function readRef(site: Site): FieldRef {
  const { collectionId, fieldId } = site.node;
  if (!isCustomDataId(collectionId) || !isCustomDataId(fieldId)) throw site.fault('invalid_expression');
  return { collectionId, fieldId };
}

export function addRef({ reads }: Site, ref: FieldRef): void {
  const key = fieldRefKey(ref);
  // A field that is read twice is listed once, at the place where it was first met.
  if (!reads.fields.has(key)) reads.fields.set(key, ref);
}
