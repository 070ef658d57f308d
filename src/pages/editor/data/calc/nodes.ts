// The expression of a calculated field, as editors build it. `compileCalculation` says whether it holds.
import type { CustomDataCollection, CustomDataScope, FieldRef } from '#common/document/data/types.ts';
import type { CalcKind, CalcUnit } from '#common/domain/calcLimits.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Translate } from '#common/lib/translateType.ts';
import '../dataTexts.ts';

/** Its other members depend on the kind. */
export interface CalcNode {
  readonly kind: string;
  readonly [member: string]: unknown;
}

export function isCalcNode(value: unknown): value is CalcNode {
  return isRecord(value) && typeof value.kind === 'string';
}

export function calcLiteral(value: number | string | boolean = 0, unit?: CalcUnit): CalcNode {
  return { kind: 'literal', value, ...(unit && { unit }) };
}

/** A value of the race. */
export function calcSource(key: string): CalcNode {
  return { kind: 'source', key };
}

/** One of two values, by whether the condition holds. */
export function calcChoice(condition: CalcNode, whenTrue: CalcNode, whenFalse: CalcNode): CalcNode {
  // biome-ignore lint/suspicious/noThenProperty: stored expressions have it, and nobody awaits them.
  return { kind: 'if', condition, then: whenTrue, else: whenFalse };
}

interface Owner {
  readonly id: string;
  readonly scope: CustomDataScope;
}

/** With what a node of the kind begins. Its words are ordinary texts from then on, in the language of this moment. */
export function defaultCalcNode(
  kind: CalcKind,
  owner: Owner,
  tables: readonly CustomDataCollection[],
  t: Translate,
): CalcNode {
  const isDriver = owner.scope === 'driver';
  const nothing = { collectionId: '', fieldId: '' };
  const yes = calcLiteral(true);
  switch (kind) {
    case 'literal':
      return calcLiteral();
    case 'source':
      return calcSource('session.remaining');
    case 'field':
      return { kind, ...nothing };
    case 'lookup':
      return { kind, ...nothing, custId: calcLiteral(0, 'count') };
    case 'math':
      return { kind, op: 'add', left: calcLiteral(), right: calcLiteral() };
    case 'compare':
      return { kind, op: 'eq', left: calcLiteral(), right: calcLiteral() };
    case 'round':
      return { kind, value: calcLiteral(), decimals: 2 };
    case 'if':
      return calcChoice(
        yes,
        calcLiteral(t('control.myData.node.ready')),
        calcLiteral(t('control.myData.node.waiting')),
      );
    case 'fallback':
      return { kind, value: calcLiteral(), otherwise: calcLiteral() };
    case 'text':
      return { kind, parts: [calcLiteral(''), calcLiteral()] };
    case 'all':
    case 'any':
      return { kind, conditions: [yes, yes] };
    case 'minmax':
      return { kind, op: 'max', values: [calcLiteral(), calcLiteral()] };
    case 'abs':
      return { kind, value: calcLiteral() };
    case 'aggregate':
      return { kind, op: 'average', source: 'driver.lastLapTimeSec', over: isDriver ? 'class' : 'field' };
    case 'rank':
      return { kind, source: 'driver.bestLapTimeSec', over: 'class', order: 'asc' };
    case 'tableRank':
      return { kind, ...(firstDriverNumberField(tables, owner.id) ?? nothing), order: 'desc' };
    case 'previousLap':
      return { kind, source: 'driver.lastLapTimeSec', lapsBack: 1 };
    case 'lapAverage':
      return { kind, source: 'driver.lastLapTimeSec', laps: 5 };
    case 'gap':
      return { kind, to: 'ahead' };
    case 'format':
      return isDriver
        ? { kind, as: 'lapTime', decimals: 3, value: calcSource('driver.bestLapTimeSec') }
        : { kind, as: 'clock', decimals: 0, value: calcSource('session.remaining') };
    case 'color':
      return { kind, value: 'brand:accent' };
    case 'image':
      return { kind, value: '' };
  }
}

/** A number that is typed in and not worked out: of the owner's table, else of another table of drivers. */
export function firstDriverNumberField(
  tables: readonly CustomDataCollection[],
  ownerId: string,
): FieldRef | null {
  const ofDrivers = tables.filter(({ scope }) => scope === 'driver');
  const ordered = [...ofDrivers.filter(({ id }) => id === ownerId), ...ofDrivers];
  for (const { id, fields } of ordered) {
    const field = fields.find(({ type, calculation }) => type === 'number' && calculation === undefined);
    if (field) return { collectionId: id, fieldId: field.id };
  }
  return null;
}

/** "left.value" leads from the node itself to what stands there; "" is the node. */
export function calcNodeAt(node: unknown, path: string): unknown {
  return stepsOf(path).reduce<unknown>(
    (at, step) => (typeof at === 'object' && at !== null ? (at as Record<string, unknown>)[step] : undefined),
    node,
  );
}

export function stepsOf(path: string): readonly string[] {
  return path.split('.').filter((step) => step !== '');
}

/** A copy in which `value` stands at the place. */
export function withCalcNodeAt(node: unknown, path: string | readonly string[], value: unknown): unknown {
  const [step, ...rest] = typeof path === 'string' ? stepsOf(path) : path;
  if (step === undefined) return value;
  if (Array.isArray(node))
    return node.map((item, index) => (String(index) === step ? withCalcNodeAt(item, rest, value) : item));
  const record = node as CalcNode;
  return { ...record, [step]: withCalcNodeAt(record[step], rest, value) };
}
