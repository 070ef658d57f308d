// Whether two graphics can be on screen at the same moment.

import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';

type Test = VisibilityCondition['all'][number];
type Comparison = Pick<Test, 'op' | 'value'>;

/** The conditions of its layers: one of them must hold. Null: it always shows something. */
export function showConditionsOf({
  elements,
}: Pick<GraphicDoc, 'elements'>): readonly VisibilityCondition[] | null {
  // Layers that are switched off don't count. Every other layer keeps an entry here, also one
  // without a condition, so that the lengths can be compared below.
  const seen = elements.filter(({ off }) => !off).map(({ visible }) => visible);
  const conditions = seen.filter((condition) => condition && condition.all.length > 0);
  // Fewer conditions than layers: at least one layer shows unconditionally, hence null. Without
  // any layer that is on, both are empty and the answer is an empty list, which meets no other
  // list of conditions.
  return conditions.length < seen.length ? null : (conditions as VisibilityCondition[]);
}

type Moments = ReturnType<typeof showConditionsOf>;

export function canMeet(a: Moments, b: Moments): boolean {
  // One pair of conditions that may hold together is enough.
  return !a || !b || a.some((one) => b.some((other) => !excludes(one, other)));
}

/** They can never hold together. */
function excludes(a: VisibilityCondition, b: VisibilityCondition): boolean {
  // What is held for a while may meet what comes next.
  const isStrict = ({ all, match, holdMs = 0 }: VisibilityCondition) =>
    holdMs === 0 && (match !== 'any' || all.length === 1);
  // With `any` of several tests, a contradiction between two of them proves nothing, since another
  // test may hold. In doubt they can meet.
  if (!isStrict(a) || !isStrict(b)) return false;
  // All tests of a strict condition hold at once, so one contradicting pair on the same binding
  // rules out both conditions.
  return a.all.some((test) =>
    b.all.some((other) => equal(test.binding, other.binding) && predicatesContradict(test, other)),
  );
}

/** No value meets both. */
function predicatesContradict(a: Comparison, b: Comparison): boolean {
  const ops = [a.op, b.op];
  if (ops.includes('isSet') && ops.includes('isEmpty')) return true;
  const [own, others] = [listedBy(a), listedBy(b)];
  // Compared as text: `eq` 3 and `in` ['3', '4'] share '3' and can meet, `eq` 5 and that list
  // can't.
  if (own && others) return !own.some((value) => others.includes(value));
  if (ops.includes('eq') && ops.includes('neq')) return String(a.value) === String(b.value);
  const [first, second] = [rangeOf(a), rangeOf(b)];
  if (!first || !second) return false;
  const low = Math.max(first.low, second.low);
  const high = Math.min(first.high, second.high);
  const touches = [first, second].every(
    (range) => !(range.isOpen && (range.low === low || range.high === high)),
  );
  // `gt` 5 and `between` 1 and 5 give low 5 and high 5, and the open end lies just there, so no
  // value is left. With `gte` 5 the 5 itself remains.
  return low > high || (low === high && !touches);
}

/** All that the value may be, where they are named. */
function listedBy({ op, value }: Comparison): readonly string[] | null {
  return op === 'eq' || op === 'in' ? [value ?? ''].flat().map(String) : null;
}

interface Range {
  readonly low: number;
  readonly high: number;
  /** Without its end. */
  readonly isOpen?: true;
}

function rangeOf({ op, value }: Comparison): Range | null {
  if (op === 'between') {
    // Ends that aren't numbers become NaN and fail `low <= high`; like reversed ends they give no
    // range, and nothing is excluded.
    const [low, high] = Array.isArray(value) ? value.map(Number) : [];
    return low !== undefined && high !== undefined && low <= high ? { low, high } : null;
  }
  // `Number` turns blank text into 0, which would make a limit that nobody set.
  const number = typeof value === 'string' && value.trim() === '' ? Number.NaN : Number(value);
  if (Array.isArray(value) || typeof value === 'boolean' || Number.isNaN(number)) return null;
  const [low, high] = [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
  switch (op) {
    case 'eq':
      return { low: number, high: number };
    case 'gt':
      return { low: number, high, isOpen: true };
    case 'gte':
      return { low: number, high };
    case 'lt':
      return { low, high: number, isOpen: true };
    case 'lte':
      return { low, high: number };
    default:
      return null;
  }
}
