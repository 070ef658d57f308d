/*
 * Works out a table's calculated columns, row by row, against the live race. A plan is built from
 * all tables, a context is made for the requested row, and the plan's graph is evaluated for this
 * table's calculated columns alone. The function handed out is rebuilt when the tables or the race
 * change, while the last result of each row outlives it in a ref.
 */
import { useMemo, useRef } from 'react';
import { fieldRefKey } from '#common/document/calc/fieldRefKey.ts';
import type { CalculatedValue, CustomDataCollection } from '#common/document/data/types.ts';
import { subjectContexts } from '#common/document/engine/subjects.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { previewRows } from '../../data/previewRows.ts';
import { raceOfTopics } from '../../data/raceOfTopics.ts';
import { type LiveSnapshot, useLiveSnapshot, useRaceSource } from '../../values/liveSnapshot.ts';
import { calculationPlan } from './calculationPlan.ts';
import type { CalculatedRow } from './GridRow.tsx';

const calculationTopics: readonly Topic[] = ['standings', 'session', 'championship', 'director', 'liveData'];
const noTopics: readonly Topic[] = [];
const noRace: LiveSnapshot = {};

/** The race that calculations read, and nothing without one: an invented race would give numbers that nobody has. */
export function useRaceForCalculations(isWanted: boolean): LiveSnapshot {
  // The hook runs in either case, as hooks can't be called conditionally; when nothing is wanted
  // it gets the empty topic list.
  const live = useLiveSnapshot(isWanted ? calculationTopics : noTopics, { isPlain: true });
  return useRaceSource() === 'sample' ? noRace : live;
}

/** Works out the calculated columns of a row with the race of this moment. Null for a table without any. */
export function useCalculatedRows(
  table: CustomDataCollection,
  tables: readonly CustomDataCollection[],
): ((rowKey: string) => CalculatedRow) | null {
  const fields = useMemo(
    () => table.fields.filter(({ calculation }) => calculation !== undefined),
    [table.fields],
  );
  const isWanted = fields.length > 0;
  const live = useRaceForCalculations(isWanted);
  // What stays the same needn't be drawn again.
  const known = useRef(new Map<string, CalculatedRow>());
  return useMemo(() => {
    if (!isWanted) return null;
    const { plan, faults } = calculationPlan(tables);
    const cars = live.standings?.cars ?? [];
    // A row whose key isn't among the session's preview rows is missing here, and its context gets
    // a null car.
    const carOf = new Map(previewRows(table.scope, cars).map(({ key, car }) => [key, car]));
    const contextOf = plan && subjectContexts({ plan, cars, race: raceOfTopics(live) }, new Map());
    const keyOf = (fieldId: string) => fieldRefKey({ collectionId: table.id, fieldId });
    const wanted = fields.map(({ id }) => keyOf(id));
    return (rowKey) => {
      const context = contextOf?.({
        car: carOf.get(rowKey) ?? null,
        custId: table.scope === 'driver' ? Number(rowKey) : null,
        row: { scope: table.scope, key: rowKey },
      });
      const results = context && plan?.graph.evaluate(context, wanted);
      const row = Object.fromEntries(
        fields.flatMap(({ id }): [string, CalculatedValue][] => {
          // A fault of the plan goes before a result. A column with neither gets no entry at all,
          // unlike a failed one, whose entry has a null value and an error code.
          const fault = faults.get(keyOf(id));
          const result = results?.get(keyOf(id));
          if (fault !== undefined) return [[id, { value: null, error: fault }]];
          if (!result) return [];
          return [[id, result.ok ? { value: result.value } : { value: null, error: result.issue.code }]];
        }),
      );
      // The ref is not reset with the memo, so a row worked out after a race update is compared
      // with what was handed out before it.
      const kept = keepSame(known.current.get(rowKey), row);
      known.current.set(rowKey, kept);
      return kept;
    };
  }, [isWanted, fields, tables, table.id, table.scope, live]);
}
