// The language of calculated fields: what is compiled, with what, and what comes of it.
import type { CalcUnit } from '../../domain/calcLimits.ts';
import type { CustomCellValue, FieldRef } from '../data/types.ts';

export type CalcValue = NonNullable<CustomCellValue>;

export type CalcValueType =
  | { readonly type: 'number'; readonly unit: CalcUnit }
  | { readonly type: 'text' | 'boolean' | 'color' | 'image' };

export type CalcIssueCode =
  // Of the expression:
  | 'depth_limit'
  | 'node_limit'
  | 'invalid_expression'
  /** Made by a newer version. */
  | 'unsupported_kind'
  | 'unit_mismatch'
  | 'unknown_field'
  | 'unknown_source'
  /** Needs a driver, but stands in a table of something else. */
  | 'scope_mismatch'
  // Of one evaluation:
  | 'missing'
  | 'non_finite'
  | 'source_unavailable'
  | 'divide_by_zero'
  | 'not_enough_laps'
  // Of both:
  | 'type_mismatch'
  | 'text_too_long';

/** `path` names the node: "$", "$.left", "$.parts.2". */
export interface CalcIssue {
  readonly code: CalcIssueCode;
  readonly path: string;
}

export type CalcResult =
  { readonly ok: true; readonly value: CalcValue } | { readonly ok: false; readonly issue: CalcIssue };

/** What the expression may read. Each member gives nothing for what it may not. */
export interface CalcCompileScope {
  readonly scope: 'driver' | 'broadcast' | 'group';
  field(ref: FieldRef): CalcValueType | undefined;
  /** Stored fields of driver tables. */
  lookup(ref: FieldRef): CalcValueType | undefined;
  source(key: string): CalcValueType | undefined;
  /** Sources that each car has. */
  fieldSource(key: string): CalcValueType | undefined;
}

export type GapTarget =
  'leader' | 'classLeader' | 'ahead' | 'behind' | 'teammate' | { readonly carNumber: string };

export interface FieldValue {
  readonly custId: number;
  readonly classId: number;
  readonly value: CustomCellValue | undefined;
}

export type TableValue = Omit<FieldValue, 'classId'>;

type Maybe<T> = T | null | undefined;

/** What one subject, a driver or the broadcast, reads during an evaluation. */
export interface CalcContext {
  field(ref: FieldRef): Maybe<CustomCellValue>;
  source(key: string): Maybe<CustomCellValue>;
  lookup?(ref: FieldRef, custId: number): Maybe<CustomCellValue>;
  /** Of every car. The same list object means the same values. */
  fieldValues?(sourceKey: string): Maybe<readonly FieldValue[]>;
  self?(): Maybe<{ readonly custId: number; readonly classId: number }>;
  /** As the source stood at the end of the lap so many laps ago. */
  memory?(sourceKey: string, lapsBack: number): Maybe<CustomCellValue>;
  /** Seconds behind the target, negative ahead of it. */
  gap?(target: GapTarget): Maybe<number>;
  /** Of all rows of a driver table, or of the drivers in the race. */
  tableValues?(ref: FieldRef, among: 'table' | 'race'): Maybe<readonly TableValue[]>;
  /** The subject's member id. */
  driver?(): Maybe<number>;
}

export interface CalculationPlan {
  readonly output: CalcValueType;
  // What it reads, each once, in the order first met:
  readonly fields: readonly FieldRef[];
  readonly sources: readonly string[];
  readonly memorySources: readonly string[];
  readonly aggregateSources: readonly string[];
  /** How many nodes the expression has. */
  readonly nodes: number;
  /** Never throws: what the context throws becomes an issue. */
  evaluate(context: CalcContext): CalcResult;
}
