import { scopeKeyFor } from '#common/document/data/scopeKeys.ts';
import type { CustomDataScope } from '#common/document/data/types.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

export interface PreviewRow {
  /** Of the row that the car's driver, team or class has, or could have. */
  readonly key: string;
  readonly label: string;
  readonly car: StandingsCar;
}

/** Whom of the session a table of the scope can be about, each once, in the order of the cars. */
export function previewRows(scope: CustomDataScope, cars: readonly StandingsCar[]): readonly PreviewRow[] {
  const rows = new Map<string, PreviewRow>();
  for (const car of cars) {
    const key = scopeKeyFor(scope, { car });
    if (key !== null && !rows.has(key)) rows.set(key, { key, label: labelOf(scope, car), car });
  }
  return [...rows.values()];
}

function labelOf(
  scope: CustomDataScope,
  { team, className, classId, carNumber, driverName }: StandingsCar,
): string {
  if (scope === 'team') return team ?? '';
  return scope === 'class' ? `${className} (${classId})` : `#${carNumber} ${driverName}`;
}
