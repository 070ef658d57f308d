// What one subject of the calculations reads: the broadcast, a car or a driver who isn't in the session.
import { calcLimits } from '../../domain/calcLimits.ts';
import type { SimCar } from '../../domain/live/simState.ts';
import { keepSame } from '../../lib/keepSame.ts';
import type { CalcResults } from '../calc/calculationGraph.ts';
import type { CompiledCollections } from '../calc/compileCollections.ts';
import { fieldRefKey } from '../calc/fieldRefKey.ts';
import type { Remembered } from '../calc/remembered.ts';
import type { CalcContext, CalcResult, FieldValue, TableValue } from '../calc/types.ts';
import { findCalculationSource, type RaceSources } from '../data/calculationSources.ts';
import { type RowSubject, scopeKeyFor } from '../data/scopeKeys.ts';
import type { CalculatedValue, CustomCellValue, CustomDataCollection, FieldRef } from '../data/types.ts';
import { gapToTarget } from './gapToTarget.ts';

export interface LapMemoryReader {
  read(custId: number, sourceKey: string, lapsBack: number): CustomCellValue;
}

export interface CalculationInput {
  readonly plan: CompiledCollections;
  readonly cars: readonly SimCar[];
  readonly race: RaceSources;
  readonly lapMemory?: LapMemoryReader;
}

/** Kept from one evaluation to the next, so that only what reads something new is worked out again. */
export interface EvaluationMemory {
  /** By member id, null for the broadcast, then by field. */
  results: Map<number | null, Map<string, Remembered>>;
  rows: Map<string, StoredRow>;
  readonly lists: Map<string, readonly (FieldValue | TableValue)[]>;
}

export interface StoredRow {
  readonly results: readonly (CalcResult | undefined)[];
  /** As they are published, by field. */
  readonly values: Record<string, CalculatedValue>;
}

export interface Subject {
  readonly car: SimCar | null;
  readonly custId: number | null;
  /** Names a row of a team or a class directly, as editors do. */
  readonly row?: RowSubject['row'];
}

/** All calculated fields for one subject, by the key of the field. */
export function evaluateForSubject(input: CalculationInput, subject: Subject): CalcResults {
  return input.plan.graph.evaluate(subjectContexts(input, new Map())(subject));
}

/** Gives the contexts of one evaluation; its lists are made once for all subjects. */
export function subjectContexts(
  { plan, cars, race, lapMemory }: CalculationInput,
  lists: EvaluationMemory['lists'],
): (subject: Subject) => CalcContext {
  const drivers = cars.filter(({ custId }) => custId > 0);
  const field = cars.slice(0, calcLimits.fieldRows);
  const made = new Map<string, readonly (FieldValue | TableValue)[]>();
  /** The list of the last time when it says the same: whatever was made of it stands. */
  const once = <T extends FieldValue | TableValue>(key: string, make: () => readonly T[]): readonly T[] => {
    let list = made.get(key) as readonly T[] | undefined;
    if (!list) {
      list = keepSame(lists.get(key), make());
      made.set(key, list);
      lists.set(key, list);
    }
    return list;
  };

  return ({ car, custId: given, row }) => {
    const custId = given ?? car?.custId ?? null;
    const source = { ...race, car, custId };
    const hasId = custId !== null && Number.isInteger(custId) && custId > 0;
    return {
      field(ref) {
        const collection = collectionOf(plan, ref);
        const key = collection && scopeKeyFor(collection.scope, { car, custId, ...(row && { row }) });
        return collection ? cellOf(collection, ref, key) : null;
      },
      lookup(ref, id) {
        const collection = collectionOf(plan, ref);
        const isKnown = collection?.scope === 'driver' && Object.hasOwn(collection.rows, id);
        return isKnown ? cellOf(collection, ref, String(id)) : null;
      },
      source: (key) => findCalculationSource(key, 'driver')?.read(source),
      fieldValues: (key) =>
        once(key, () => {
          const read = findCalculationSource(key, 'driver');
          if (read?.scope !== 'driver') return [];
          return drivers.slice(0, calcLimits.fieldRows).map((car) => ({
            custId: car.custId,
            classId: car.classId,
            value: read.read({ ...race, car, custId: car.custId }),
          }));
        }),
      tableValues: (ref, among) =>
        once(`${among} ${fieldRefKey(ref)}`, () => {
          const collection = collectionOf(plan, ref);
          if (!collection) return [];
          const ids = among === 'race' ? new Set(drivers.map((car) => car.custId)) : savedDrivers(collection);
          return [...ids]
            .slice(0, calcLimits.tableRows)
            .map((id) => ({ custId: id, value: cellOf(collection, ref, String(id)) }));
        }),
      self: () => (car && car.custId > 0 ? car : null),
      driver: () => (hasId ? custId : null),
      memory: (key, lapsBack) => (hasId ? lapMemory?.read(custId, key, lapsBack) : null),
      gap: (target) => car && gapToTarget(car, field, target),
    };
  };
}

/** The members who have a row, by id. */
export function savedDrivers({ rows }: CustomDataCollection): number[] {
  return Object.keys(rows)
    .map(Number)
    .filter((custId) => Number.isInteger(custId) && custId > 0)
    .sort((a, b) => a - b);
}

function collectionOf({ collections }: CompiledCollections, { collectionId }: FieldRef) {
  return collections.find(({ id }) => id === collectionId);
}

/** Without a cell the field's default. */
function cellOf(
  { fields, rows }: CustomDataCollection,
  { fieldId }: FieldRef,
  rowKey: string | null | undefined,
): CustomCellValue {
  const row = rowKey != null && Object.hasOwn(rows, rowKey) ? rows[rowKey] : undefined;
  const cell = row && Object.hasOwn(row, fieldId) ? row[fieldId] : null;
  return cell ?? fields.find(({ id }) => id === fieldId)?.defaultValue ?? null;
}
