// Finds the data point behind a binding. A field without one is no binding, even when the payload has it.
import { carPoints } from './car.ts';
import { championshipPoints } from './championship.ts';
import { customFieldDataPoint } from './customFields.ts';
import { itemDataPoints } from './items.ts';
import { otherPoints, triggerSnapshotField, triggerSnapshotPoint } from './other.ts';
import { sessionPoints } from './session.ts';
import type { DataPoint, DataScope } from './types.ts';

/** Everything but list rows and the operator's tables, in the order editors show it. */
export const dataPointCatalogue: readonly DataPoint[] = [
  ...carPoints,
  ...sessionPoints,
  ...championshipPoints,
  ...otherPoints,
];

/** The points that can fill a colour. */
export const colourDataPoints = dataPointCatalogue.filter((point) => point.colorValued);

const byName = new Map<string, DataPoint>();
for (const point of [...dataPointCatalogue, ...itemDataPoints]) {
  const name = `${point.scope}.${point.key}`;
  if (!byName.has(name)) byName.set(name, point);
}

/** Finds retired points too. Where lists share a field, the first list's; `itemDataPointFor` knows the list. */
export function findDataPoint(scope: string, field: string): DataPoint | undefined {
  if (field.startsWith('custom.')) return customFieldDataPoint(scope as DataScope, field);
  if (scope === 'trigger' && triggerSnapshotField(field)) return triggerSnapshotPoint(field);
  return byName.get(`${scope}.${field}`);
}
