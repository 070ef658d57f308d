// Nodes that make a new value of their operands.
import { type CalcFormat, type CalcUnit, calcFormats, calcLimits } from '#common/domain/calcLimits.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { isOneOf } from '../../validate/checks.ts';
import { formatNumber } from '../formatNumber.ts';
import { type CompiledNode, type DraftNode, isIssue, type Site } from '../site.ts';
import type { CalcValue } from '../types.ts';
import { refuseMismatch } from './choices.ts';

/**
 * The keys are also the list of operators that `readOp` accepts, so a new entry is allowed in
 * expressions at once. A new one also needs its unit rule in `unitOf`.
 */
const mathOps = {
  add: (a: number, b: number) => a + b,
  subtract: (a: number, b: number) => a - b,
  multiply: (a: number, b: number) => a * b,
  divide: (a: number, b: number) => a / b,
};

const compareOps = {
  eq: (a: CalcValue, b: CalcValue) => a === b,
  ne: (a: CalcValue, b: CalcValue) => a !== b,
  lt: (a: CalcValue, b: CalcValue) => a < b,
  lte: (a: CalcValue, b: CalcValue) => a <= b,
  gt: (a: CalcValue, b: CalcValue) => a > b,
  gte: (a: CalcValue, b: CalcValue) => a >= b,
};

/**
 * Operator and units are settled while compiling, so a run just computes. The first operand that
 * gives an issue ends the run, left before right.
 */
export function math(site: Site): DraftNode {
  const left = site.operand('left');
  const right = site.operand('right');
  const op = readOp(site, mathOps);
  const unit = unitOf(op, unitOfNumber(site, left), unitOfNumber(site, right));
  if (!unit) throw site.fault('unit_mismatch');
  // Made once here, because the site belongs to compiling; each run returns the same object.
  const divisionByZero = site.issue('divide_by_zero');
  const compute = mathOps[op];
  return {
    output: { type: 'number', unit },
    run(context) {
      const a = left.run(context);
      if (isIssue(a)) return a;
      const b = right.run(context);
      if (isIssue(b)) return b;
      return op === 'divide' && b === 0 ? divisionByZero : compute(a as number, b as number);
    },
  };
}

/** Null where the units don't go together. */
function unitOf(op: keyof typeof mathOps, left: CalcUnit, right: CalcUnit): CalcUnit | null {
  if (op === 'multiply' && left === 'scalar') return right;
  if (op !== 'multiply' && left === right) return op === 'divide' ? 'scalar' : left;
  return right === 'scalar' && (op === 'multiply' || op === 'divide') ? left : null;
}

export function compare(site: Site): DraftNode {
  const left = site.operand('left');
  const right = site.operand('right');
  const op = readOp(site, compareOps);
  refuseMismatch(site, left, right);
  const { type } = left.output;
  // Colours and images can't be compared at all. Texts and booleans can be equal or not, but have
  // no order here, so lt, lte, gt and gte are kept for numbers.
  if (type === 'color' || type === 'image') throw site.fault('type_mismatch');
  if (type !== 'number' && op !== 'eq' && op !== 'ne') throw site.fault('type_mismatch');
  const test = compareOps[op];
  return {
    output: { type: 'boolean' },
    run(context) {
      const a = left.run(context);
      if (isIssue(a)) return a;
      const b = right.run(context);
      return isIssue(b) ? b : test(a, b);
    },
  };
}

export function round(site: Site): DraftNode {
  const { decimals } = site.node;
  if (!isWholeWithin(decimals, 0, calcLimits.decimals)) throw site.fault('invalid_expression');
  // toFixed gives text, hence the way back through Number. It rounds the stored binary value:
  // 1.005 to two decimals gives 1, as the nearest double lies just below 1.005.
  return ofNumber(site, (value) => Number(value.toFixed(decimals)));
}

export function abs(site: Site): DraftNode {
  return ofNumber(site, Math.abs);
}

export function minmax(site: Site): DraftNode {
  const { op } = site.node;
  // Both names are also functions of Math, which lets the checked `op` index it below.
  if (op !== 'min' && op !== 'max') throw site.fault('invalid_expression');
  const values = site.operands('values', 2, calcLimits.minmaxValues);
  const [first] = values;
  if (first?.output.type !== 'number') throw site.fault('type_mismatch');
  // Comparing each value with the first is enough to give all of them one type and one unit, which
  // the result then takes over.
  for (const value of values) refuseMismatch(site, first, value);
  const choose = Math[op];
  return {
    output: first.output,
    run(context) {
      // Stays undefined until the first value, so that no starting number can win. For max of -5
      // and -3 it goes from undefined to -5 to -3; starting at 0 would give 0.
      let best: number | undefined;
      for (const node of values) {
        const value = node.run(context);
        if (isIssue(value)) return value;
        best = best === undefined ? Number(value) : choose(best, Number(value));
      }
      return best;
    },
  };
}

export function text(site: Site): DraftNode {
  const parts = site.operands('parts', 1, calcLimits.nodes);
  // Numbers and booleans may be parts: they are joined as JavaScript writes them, so 1.5 becomes
  // "1.5". Use `format` for another look.
  if (parts.some(({ output: { type } }) => type === 'color' || type === 'image'))
    throw site.fault('type_mismatch');
  const tooLong = site.issue('text_too_long');
  return {
    output: { type: 'text' },
    run(context) {
      let joined = '';
      for (const part of parts) {
        const value = part.run(context);
        if (isIssue(value)) return value;
        joined += value;
        // Tested after each part, so the text stops growing and later parts aren't run once the
        // limit is passed. A text of exactly the limit is accepted.
        if (joined.length > calcLimits.text) return tooLong;
      }
      return joined;
    },
  };
}

export function format(site: Site): DraftNode {
  const { as, decimals } = site.node;
  if (!isOneOf(as, Object.keys(calcFormats) as CalcFormat[])) throw site.fault('invalid_expression');
  // The limit on decimals depends on the format, so `as` has to be checked before this.
  const { decimals: usual, maxDecimals } = calcFormats[as];
  if (decimals !== undefined && !isWholeWithin(decimals, 0, maxDecimals))
    throw site.fault('invalid_expression');
  const value = site.operand('value');
  const unit = unitOfNumber(site, value);
  // Integers and ordinals take a count or a scalar; the other formats show time and take seconds
  // alone.
  const isTime = as !== 'integer' && as !== 'ordinal';
  if (isTime ? unit !== 'seconds' : unit !== 'count' && unit !== 'scalar') throw site.fault('unit_mismatch');
  return {
    output: { type: 'text' },
    run(context) {
      const number = value.run(context);
      // An omitted `decimals` falls back to the usual number for the format, while a written 0 is
      // kept. The text is null when the format can't show the number, such as a negative clock.
      return isIssue(number) ? number : formatNumber(number as number, as, decimals ?? usual);
    },
  };
}

function ofNumber(site: Site, change: (value: number) => number): DraftNode {
  const value = site.operand('value');
  // Called for its check alone; the change keeps the unit of the operand.
  unitOfNumber(site, value);
  return {
    output: value.output,
    run(context) {
      const number = value.run(context);
      return isIssue(number) ? number : change(number as number);
    },
  };
}

/** Refuses what is no number. */
function unitOfNumber(site: Site, { output }: CompiledNode): CalcUnit {
  if (output.type !== 'number') throw site.fault('type_mismatch');
  return output.unit;
}

function readOp<T extends string>(site: Site, ops: Readonly<Record<T, unknown>>): T {
  const { op } = site.node;
  // Reads the object's own keys, so an inherited name like "toString" is no operator.
  if (!isOneOf(op, Object.keys(ops) as T[])) throw site.fault('invalid_expression');
  return op;
}
