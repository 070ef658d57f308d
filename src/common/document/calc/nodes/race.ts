// Nodes that look beyond one value: at other cars, other rows and earlier laps.
import { calcGapTargets, calcLimits } from '#common/domain/calcLimits.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { isOneOf } from '../../validate/checks.ts';
import type { DraftNode, Site } from '../site.ts';
import type { CalcContext, CalcValueType, FieldValue, GapTarget, TableValue } from '../types.ts';
import { addRef, isSourceKey, readRef } from './values.ts';

/**
 * Ranks are counts, so `format` accepts them as an ordinal.
 */
const rankOutput: CalcValueType = { type: 'number', unit: 'count' };

/**
 * Reduces one number per car to a single one, over the whole field or the reader's class. A table
 * without a driver can use the field, but it has no class of its own.
 */
export function aggregate(site: Site): DraftNode {
  const { op, over } = site.node;
  if (!isOneOf(op, ['sum', 'average', 'count', 'min', 'max'])) throw site.fault('invalid_expression');
  if (!isOneOf(over, ['field', 'class'])) throw site.fault('invalid_expression');
  const { key, output } = readFieldSource(site);
  if (over === 'class') refuseWithoutDriver(site);
  // Recorded while compiling, so that the plan names the lists its runs will ask for.
  site.reads.aggregateSources.add(key);
  const unavailable = site.issue('source_unavailable');
  // How many cars there are is a count, whatever unit the source has; the other operations keep
  // the source's unit.
  return {
    output: op === 'count' ? rankOutput : output,
    run(context) {
      const list = context.fieldValues?.(key);
      if (!list) return unavailable;
      // Null asks for all classes, whereas undefined means that the reader's car isn't known. The
      // two must stay apart, or an unknown car would get the totals of the whole field.
      const classId = over === 'class' ? context.self?.()?.classId : null;
      return classId === undefined ? null : totalsOf(list, classId)[op];
    },
  };
}

export function rank(site: Site): DraftNode {
  const { over, order } = site.node;
  if (!isOneOf(over, ['field', 'class']) || !isOneOf(order, ['asc', 'desc']))
    throw site.fault('invalid_expression');
  const { key } = readFieldSource(site);
  refuseWithoutDriver(site);
  site.reads.aggregateSources.add(key);
  const unavailable = site.issue('source_unavailable');
  return {
    output: rankOutput,
    run(context) {
      const list = context.fieldValues?.(key);
      if (!list) return unavailable;
      const self = context.self?.();
      if (!self) return null;
      const rivals = numbersOf(list, over === 'class' ? self.classId : null);
      // A car whose own value is no finite number isn't among the rivals, so it gets null and no
      // rank.
      const own = rivals.find(({ custId }) => custId === self.custId)?.value;
      if (own === undefined) return null;
      // Ties share a rank. With 80, 81, 81 and 82 in ascending order, both cars at 81 have one
      // value below them and rank 2; the car at 82 ranks 4.
      return 1 + rivals.filter(({ value }) => (order === 'asc' ? value < own : value > own)).length;
    },
  };
}

export function tableRank(site: Site): DraftNode {
  const ref = readRef(site);
  const { order, among = 'table' } = site.node;
  if (!isOneOf(order, ['asc', 'desc']) || !isOneOf(among, ['table', 'race']))
    throw site.fault('invalid_expression');
  // Uses the rules for lookups, so the ranked field must be a stored one in a driver collection.
  const output = site.scope.lookup(ref);
  if (!output) throw site.fault('unknown_field');
  if (output.type !== 'number') throw site.fault('type_mismatch');
  refuseWithoutDriver(site);
  addRef(site, ref);
  const unavailable = site.issue('source_unavailable');
  return {
    output: rankOutput,
    run(context) {
      const list = context.tableValues?.(ref, among);
      if (!Array.isArray(list)) return unavailable;
      const { byDriver, sorted } = rankingOf(list);
      // The ranking holds ids above 0 alone, so the 0 for an absent driver finds nothing and leads
      // to null.
      const own = byDriver.get(context.driver?.() ?? 0);
      if (own === undefined) return null;
      const lower = countBelow(sorted, (value) => value < own);
      // With 10, 20, 20, 30 and an own value of 20, ascending gives 1 + 1 = 2. Descending gives 1
      // + 4 - 3 = 2, as three values are at most 20 and one is higher.
      return order === 'asc' ? 1 + lower : 1 + sorted.length - countBelow(sorted, (value) => value <= own);
    },
  };
}

/**
 * Reads the value from a number of laps ago, 1 when omitted. The limit is the same as for
 * `lapAverage`.
 */
export function previousLap(site: Site): DraftNode {
  const { lapsBack = 1 } = site.node;
  if (!isWholeWithin(lapsBack, 1, calcLimits.memoryLaps)) throw site.fault('invalid_expression');
  const { key, output } = readMemorySource(site);
  const unavailable = site.issue('source_unavailable');
  return {
    output,
    run: (context) => (context.memory ? context.memory(key, lapsBack) : unavailable),
  };
}

export function lapAverage(site: Site): DraftNode {
  const { laps } = site.node;
  if (!isWholeWithin(laps, 2, calcLimits.memoryLaps)) throw site.fault('invalid_expression');
  const { key, output } = readMemorySource(site);
  const unavailable = site.issue('source_unavailable');
  const tooFew = site.issue('not_enough_laps');
  return {
    output,
    run(context) {
      if (!context.memory) return unavailable;
      let sum = 0;
      // Lap 1 is the latest one remembered, as in `previousLap`. Each lap must have a finite
      // number: with `laps` 3 and two known values the result is the issue, not an average of two.
      for (let lap = 1; lap <= laps; lap++) {
        const value = context.memory(key, lap);
        if (typeof value !== 'number' || !Number.isFinite(value)) return tooFew;
        sum += value;
      }
      return sum / laps;
    },
  };
}

export function gap(site: Site): DraftNode {
  const { to } = site.node;
  if (!isGapTarget(to)) throw site.fault('invalid_expression');
  refuseWithoutDriver(site);
  const unavailable = site.issue('source_unavailable');
  return {
    output: { type: 'number', unit: 'seconds' },
    run: (context: CalcContext) => (context.gap ? context.gap(to) : unavailable),
  };
}

/**
 * Either one of the fixed names or an object with `carNumber` and no other key. The car number is
 * a text of one to four letters or digits, so "07" and "7" stay different and the number 7 is
 * refused.
 */
function isGapTarget(to: unknown): to is GapTarget {
  if (!isRecord(to)) return isOneOf(to, calcGapTargets);
  const { carNumber, ...others } = to;
  return (
    Object.keys(others).length === 0 && typeof carNumber === 'string' && /^[a-z\d]{1,4}$/i.test(carNumber)
  );
}

/**
 * Memory belongs to one car, so the reader must be a driver table. The key is recorded after that
 * check.
 */
function readMemorySource(site: Site) {
  const source = readFieldSource(site);
  refuseWithoutDriver(site);
  site.reads.memorySources.add(source.key);
  return source;
}

/** The key of a number that each car has. */
function readFieldSource(site: Site): { key: string; output: CalcValueType } {
  const { source: key } = site.node;
  if (!isSourceKey(key)) throw site.fault('invalid_expression', '.source');
  // Asks for sources that each car has, even when the reader is a group table.
  const output = site.scope.fieldSource(key);
  if (!output) throw site.fault('unknown_source', '.source');
  if (output.type !== 'number') throw site.fault('type_mismatch', '.source');
  return { key, output };
}

function refuseWithoutDriver(site: Site): void {
  if (site.scope.scope !== 'driver') throw site.fault('scope_mismatch');
}

interface NumberValue {
  custId: number;
  value: number;
}

/** Made once for each list and class, however many cars ask. Null stands for all classes. */
const madeOf = oncePer((_list: readonly FieldValue[]) => ({
  numbers: new Map<number | null, NumberValue[]>(),
  totals: new Map<number | null, Totals>(),
}));

function numbersOf(list: readonly FieldValue[], classId: number | null): NumberValue[] {
  const { numbers } = madeOf(list);
  let found = numbers.get(classId);
  if (!found) {
    // The list is cut before it is filtered, so unusable rows count towards the limit.
    // Number.isFinite converts nothing, which drops null and texts as well as NaN.
    found = list
      .slice(0, calcLimits.fieldRows)
      .filter((entry): entry is FieldValue & NumberValue => Number.isFinite(entry.value))
      .filter((entry) => classId === null || entry.classId === classId);
    numbers.set(classId, found);
  }
  return found;
}

/**
 * The names match the operations of `aggregate`, which picks its result by them.
 */
interface Totals {
  count: number;
  sum: number | null;
  average: number | null;
  min: number | null;
  max: number | null;
}

function totalsOf(list: readonly FieldValue[], classId: number | null): Totals {
  const { totals } = madeOf(list);
  let found = totals.get(classId);
  if (!found) {
    const values = numbersOf(list, classId).map(({ value }) => value);
    const count = values.length;
    const sum = values.reduce((total, value) => total + value, 0);
    // Without values the count is 0 and the rest null; computing them would give 0 / 0 = NaN and
    // infinite extremes.
    found =
      count === 0
        ? { count, sum: null, average: null, min: null, max: null }
        : { count, sum, average: sum / count, min: Math.min(...values), max: Math.max(...values) };
    totals.set(classId, found);
  }
  return found;
}

const rankingOf = oncePer((list: readonly TableValue[]) => {
  const byDriver = new Map<number, number>();
  for (const { custId, value } of list.slice(0, calcLimits.tableRows)) {
    if (typeof value !== 'number' || !Number.isFinite(value)) continue;
    // The first usable row of a driver wins. Rows without a finite number are skipped before this,
    // so they don't take the place of a later good one.
    if (Number.isInteger(custId) && custId > 0 && !byDriver.has(custId)) byDriver.set(custId, value);
  }
  // Sorted as numbers, since the default order compares texts and puts 10 before 9. `countBelow`
  // relies on this order.
  return { byDriver, sorted: [...byDriver.values()].sort((a, b) => a - b) };
});

/** How many at the start of a sorted list pass the test. */
function countBelow(sorted: readonly number[], isBelow: (value: number) => boolean): number {
  let low = 0;
  let high = sorted.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (isBelow(sorted[middle] as number)) low = middle + 1;
    else high = middle;
  }
  return low;
}
