// How editors speak of tables, units and calculations that can't be worked out.

import type { GraphIssueCode } from '#common/document/calc/calculationGraph.ts';
import type { CalcIssueCode } from '#common/document/calc/types.ts';
import type { CustomDataField, CustomDataScope } from '#common/document/data/types.ts';
import type { CalcUnit } from '#common/domain/calcLimits.ts';
import type { Translate } from '#common/lib/translateType.ts';
import './dataTexts.ts';

/** "inline" stands within a sentence. */
export type ScopeWord = 'row' | 'rowInline' | 'input' | 'inputInline' | 'choose' | 'help';

/** What a table of the scope is about: a driver, a team, a class or the broadcast. */
export function scopeText(scope: CustomDataScope, word: ScopeWord, t: Translate): string {
  return t(`control.myData.scope.${scope}.${word}`);
}

/** What stands in a column. */
export function typeLabel(
  { type, calculation }: Pick<CustomDataField, 'type' | 'calculation'>,
  t: Translate,
): string {
  return t(`control.myData.type.${calculation === undefined ? type : 'calculated'}`);
}

export function truthLabel(value: boolean, t: Translate): string {
  return t(value ? 'control.myData.true' : 'control.myData.false');
}

export function unitLabel(unit: CalcUnit, t: Translate): string {
  return t(`control.myData.unit.${unit}`);
}

type ErrorCode = CalcIssueCode | GraphIssueCode;

const known: ReadonlySet<string> = new Set<ErrorCode>([
  ...(['missing', 'divide_by_zero', 'unit_mismatch', 'type_mismatch', 'unknown_field'] as const),
  ...(['unknown_source', 'output_type_mismatch', 'cycle', 'field_limit', 'node_limit'] as const),
  ...(['total_node_limit', 'depth_limit', 'non_finite', 'text_too_long', 'source_unavailable'] as const),
  ...(['scope_mismatch', 'not_enough_laps', 'unsupported_kind'] as const),
]);

/**
 * Why a calculation has no value. The check of whole tables names the same codes with "calculation_" before them.
 * `empty`: the names of the columns that it reads and doesn't find.
 */
export function calcErrorMessage(code: string, t: Translate, empty: readonly string[] = []): string {
  const name = code.replace(/^calculation_/, '');
  if (name === 'missing' && empty.length > 0)
    return t('control.myData.calcError.missingIn', { columns: empty.join(', ') });
  const key = known.has(name)
    ? name.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())
    : 'incomplete';
  return t(`control.myData.calcError.${key}`);
}
