/*
 * Turns the compiled tables and the current cars into one snapshot of calculated values. The
 * broadcast is evaluated first, and its results are handed as a seed to the evaluations of cars
 * and then of saved drivers who aren't racing. Results become rows keyed by collection and scope
 * key. The evaluation memory carries results, lists and rows from one call to the next, so
 * unchanged rows keep their identity; it must be replaced when the plan changes.
 */
import type { SimCar } from '../../domain/live/simState.ts';
import { keepSame } from '../../lib/keepSame.ts';
import type { CalcResults } from '../calc/calculationGraph.ts';
import { fieldRefKey } from '../calc/fieldRefKey.ts';
import type { CalcResult } from '../calc/types.ts';
import { scopeKeyFor } from '../data/scopeKeys.ts';
import type { CalculatedSnapshot, CalculatedValue, CustomDataCollection, FieldRef } from '../data/types.ts';
import {
  type CalculationInput,
  type EvaluationMemory,
  type StoredRow,
  type Subject,
  savedDrivers,
  subjectContexts,
} from './subjects.ts';

/** Each car costs an evaluation, and so does each saved driver of a table who isn't in the session. */
const MAX_CARS = 64;
/**
 * Also read by the engine, so that its warning uses the same limit as the cut itself.
 */
export const MAX_ABSENT_DRIVERS = 256;

/**
 * One collection with its calculated fields. Entries of fields and wanted match by index, and
 * rowOf relies on that.
 */
interface Table {
  readonly collection: CustomDataCollection;
  readonly fields: readonly FieldRef[];
  /** The keys of the fields. */
  readonly wanted: readonly string[];
}

export interface SnapshotInput extends CalculationInput {
  readonly revision: number;
  readonly withSavedDrivers?: boolean;
}

/** The values of every calculated field: of the broadcast, of each car and, when wanted, of saved drivers. */
export function computeCalculatedSnapshot(
  input: SnapshotInput,
  memory: EvaluationMemory = newEvaluationMemory(),
): CalculatedSnapshot {
  const { plan, cars } = input;
  const tables = plan.collections
    .map((collection) => tableOf(collection, plan.graph.order))
    .filter(({ fields }) => fields.length > 0);
  const ofBroadcast = tables.filter(({ collection }) => collection.scope === 'broadcast');
  const ofCars = tables.filter(({ collection }) => collection.scope !== 'broadcast');

  const contextOf = subjectContexts(input, memory.lists);
  // Whoever isn't asked for any more is forgotten.
  const { results: known, rows: knownRows } = memory;
  // The old maps were taken out just above and stay readable during this call; only what is asked
  // for again moves into the new ones.
  memory.results = new Map();
  memory.rows = new Map();
  const evaluate = (subject: Subject, wanted: readonly string[], seed?: CalcResults) => {
    const { custId } = subject;
    // A driver missing from the session may be saved in several tables. The map of this call is
    // looked up first, so all his evaluations share one.
    const remembered = memory.results.get(custId) ?? known.get(custId) ?? new Map();
    memory.results.set(custId, remembered);
    return plan.graph.evaluate(contextOf(subject), wanted, seed, remembered);
  };

  const values: CalculatedSnapshot['values'] = {};
  const store = ({ collection, fields, wanted }: Table, rowKey: string, results: CalcResults) => {
    const id = `${collection.id} ${rowKey}`;
    const row = rowOf(
      fields,
      wanted.map((key) => results.get(key)),
      knownRows.get(id),
    );
    memory.rows.set(id, row);
    const rows = values[collection.id] ?? {};
    rows[rowKey] = row.values;
    values[collection.id] = rows;
  };

  // Has to run before the cars and drivers, whose evaluations take these results as their seed.
  const seed = evaluate(
    { car: null, custId: null },
    ofBroadcast.flatMap(({ wanted }) => wanted),
  );
  for (const table of ofBroadcast) store(table, 'broadcast', seed);

  // Without tables below the broadcast no car needs evaluating, and a large field then doesn't
  // count as cut.
  const racing = ofCars.length > 0 ? [...firstCars(cars)] : [];
  const wantedOfCars = ofCars.flatMap(({ wanted }) => wanted);
  for (const [custId, car] of racing.slice(0, MAX_CARS)) {
    const results = evaluate({ car, custId }, wantedOfCars, seed);
    for (const table of ofCars) {
      const rowKey = scopeKeyFor(table.collection.scope, { car, custId });
      // A null key means that the car has no row in this table.
      if (rowKey !== null) store(table, rowKey, results);
    }
  }

  let isCut = racing.length > MAX_CARS;
  const ofDrivers = input.withSavedDrivers
    ? ofCars.filter(({ collection }) => collection.scope === 'driver')
    : [];
  for (const table of ofDrivers) {
    // Compares with all cars, not just the first 64, so the driver of a 65th car isn't mistaken
    // for an absent one.
    const absent = absentDrivers(table.collection, cars);
    isCut ||= absent.length > MAX_ABSENT_DRIVERS;
    // The ids come in ascending order, so the lowest 256 are kept and the choice doesn't shift
    // between evaluations.
    for (const custId of absent.slice(0, MAX_ABSENT_DRIVERS))
      store(table, String(custId), evaluate({ car: null, custId }, table.wanted, seed));
  }
  // The truncated key is left out entirely when nothing was cut.
  return { definitionRevision: input.revision, values, ...(isCut && { truncated: true }) };
}

export function newEvaluationMemory(): EvaluationMemory {
  return { results: new Map(), lists: new Map(), rows: new Map() };
}

/** The row of the last time when all its results stand. */
function rowOf(
  fields: readonly FieldRef[],
  results: StoredRow['results'],
  before: StoredRow | undefined,
): StoredRow {
  // Compares by identity, so a single new result object is enough to build the row again.
  if (before && results.every((result, i) => result === before.results[i])) return before;
  const values = Object.fromEntries(fields.map(({ fieldId }, i) => [fieldId, entryOf(results[i])]));
  // Results may be new objects that say the same; the published values then still keep their
  // identity.
  return { results, values: keepSame(before?.values, values) };
}

/** The saved drivers of a table who aren't in the session, by member id. */
export function absentDrivers(collection: CustomDataCollection, cars: readonly SimCar[]): number[] {
  const racing = firstCars(cars);
  return savedDrivers(collection).filter((custId) => !racing.has(custId));
}

/** One car for each member id. */
function firstCars(cars: readonly SimCar[]): Map<number, SimCar> {
  const first = new Map<number, SimCar>();
  // Cars without a positive whole member id are skipped, and of two cars with the same id the
  // first in the list counts.
  for (const car of cars)
    if (Number.isInteger(car.custId) && car.custId > 0 && !first.has(car.custId)) first.set(car.custId, car);
  return first;
}

function tableOf(collection: CustomDataCollection, order: readonly FieldRef[]): Table {
  const fields = order.filter(({ collectionId }) => collectionId === collection.id);
  return { collection, fields, wanted: fields.map(fieldRefKey) };
}

/**
 * A failed result gives null with its issue code, and a field without any result gives null with
 * 'missing'.
 */
function entryOf(result: CalcResult | undefined): CalculatedValue {
  if (result?.ok) return { value: result.value };
  return { value: null, error: result?.issue.code ?? 'missing' };
}
