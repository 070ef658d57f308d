// The calculated fields of the operator's tables, each compiled with what its table may read.
import { scopeCovers } from '../../domain/calcLimits.ts';
import { findCalculationSource } from '../data/calculationSources.ts';
import type { CustomDataCollection, CustomDataField, FieldRef } from '../data/types.ts';
import { buildCalculationGraph, type CalculationGraph, type GraphIssue } from './calculationGraph.ts';
import type { CalcCompileScope, CalcValueType } from './types.ts';

/**
 * What a successful compile hands on: the graph of the calculated fields, and the very list of
 * collections it was built from.
 */
export interface CompiledCollections {
  readonly graph: CalculationGraph;
  readonly collections: readonly CustomDataCollection[];
}

/**
 * One entry goes to the graph for each field that has a calculation, with the type it must give.
 * The first issue reported by the graph builder is returned unchanged, so the caller gets either a
 * whole plan or an issue, not a partial plan.
 */
export function compileCollections(
  collections: readonly CustomDataCollection[],
): { ok: true; plan: CompiledCollections } | { ok: false; issue: GraphIssue } {
  // Built before the graph, so that all the calculated fields of one collection share a scope. The
  // cast below holds because each entry takes its collectionId from this same list.
  const scopes = new Map(
    collections.map((collection) => [collection.id, compileScopeFor(collections, collection)]),
  );
  const entries = collections.flatMap((collection) =>
    collection.fields
      .filter((field) => field.calculation !== undefined)
      .map((field) => ({
        collectionId: collection.id,
        fieldId: field.id,
        output: valueTypeOf(field),
        expression: field.calculation,
      })),
  );
  const built = buildCalculationGraph(
    entries,
    ({ collectionId }) => scopes.get(collectionId) as CalcCompileScope,
  );
  return built.ok ? { ok: true, plan: { graph: built.graph, collections } } : built;
}

/** What a calculated field of the reader may read. */
export function compileScopeFor(
  collections: readonly CustomDataCollection[],
  reader: Pick<CustomDataCollection, 'scope'>,
): CalcCompileScope {
  // Gives the field along with the scope of its collection, as the callers judge both; undefined
  // when either id is unknown.
  const find = ({ collectionId, fieldId }: FieldRef) => {
    const collection = collections.find(({ id }) => id === collectionId);
    const field = collection?.fields.find(({ id }) => id === fieldId);
    return collection && field && { scope: collection.scope, field };
  };
  // Any reader scope besides these two compiles as 'group'. The readers below still test against
  // the reader's own scope.
  return {
    scope: reader.scope === 'driver' || reader.scope === 'broadcast' ? reader.scope : 'group',
    field(ref) {
      const found = find(ref);
      return found && scopeCovers(reader.scope, found.scope) ? valueTypeOf(found.field) : undefined;
    },
    // Finds a field for reading by customer id, hence driver collections alone. A calculated field
    // counts as unknown here, whichever table asks.
    lookup(ref) {
      const found = find(ref);
      const isStored = found?.scope === 'driver' && found.field.calculation === undefined;
      return isStored ? valueTypeOf(found.field) : undefined;
    },
    source: (key) => findCalculationSource(key, reader.scope)?.output,
    // Asks as a driver whatever the reader is, so that a group table can aggregate a value that
    // each car has. The second test drops sources that a driver may read but that belong to a
    // wider scope.
    fieldSource(key) {
      const source = findCalculationSource(key, 'driver');
      return source?.scope === 'driver' ? source.output : undefined;
    },
  };
}

/**
 * A number with no unit is a scalar, so the unit checks of the nodes have one to compare.
 */
function valueTypeOf({ type, unit }: CustomDataField): CalcValueType {
  return type === 'number' ? { type, unit: unit ?? 'scalar' } : { type };
}
