// What the kinds of nodes are built with.
import type { FieldRef } from '../data/types.ts';
import type {
  CalcCompileScope,
  CalcContext,
  CalcIssue,
  CalcIssueCode,
  CalcValue,
  CalcValueType,
} from './types.ts';

/** While evaluating, an issue travels in the place of a value. */
export type Outcome = CalcValue | CalcIssue;

export interface CompiledNode {
  readonly output: CalcValueType;
  run(context: CalcContext): Outcome;
}

/** A kind gives whatever it finds; the compiler has it checked against `output`. */
export interface DraftNode {
  readonly output: CalcValueType;
  run(context: CalcContext): unknown;
}

/** What an expression reads, in the order first met. */
export interface PlanReads {
  /** By the key of the field. */
  readonly fields: Map<string, FieldRef>;
  readonly sources: Set<string>;
  readonly memorySources: Set<string>;
  readonly aggregateSources: Set<string>;
}

/** One node while it is compiled. */
export interface Site {
  readonly node: Readonly<Record<string, unknown>>;
  readonly path: string;
  readonly scope: CalcCompileScope;
  readonly reads: PlanReads;
  /** To be thrown; `below` names an operand. */
  fault(code: CalcIssueCode, below?: string): CalcFault;
  /** For evaluations. */
  issue(code: CalcIssueCode): CalcIssue;
  operand(key: string): CompiledNode;
  /** The nodes of a list with so many members. */
  operands(key: string, min: number, max: number): CompiledNode[];
}

/** Thrown by the first fault of an expression; it never leaves the compiler. */
export class CalcFault extends Error {
  readonly issue: CalcIssue;

  constructor(code: CalcIssueCode, path: string) {
    super(code);
    this.issue = { code, path };
  }
}

export function isIssue(outcome: unknown): outcome is CalcIssue {
  return typeof outcome === 'object' && outcome !== null && 'code' in outcome;
}
