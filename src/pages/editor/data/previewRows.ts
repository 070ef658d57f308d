import { scopeKeyFor } from '#common/document/data/scopeKeys.ts';
import type { CustomDataScope } from '#common/document/data/types.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** What is asked of a car. */
export type EntityCar = Pick<
  StandingsCar,
  'custId' | 'driverName' | 'carNumber' | 'team' | 'classId' | 'className'
>;

export interface PreviewRow<C extends EntityCar = StandingsCar> {
  /** Of the row that the car's driver, team or class has, or could have. */
  readonly key: string;
  readonly label: string;
  readonly car: C;
}

/** Whom of the session a table of the scope can be about, each once, in the order of the cars. */
export function previewRows<C extends EntityCar>(
  scope: CustomDataScope,
  cars: readonly C[],
): readonly PreviewRow<C>[] {
  const rows = new Map<string, PreviewRow<C>>();
  for (const car of cars) {
    const key = scopeKeyFor(scope, { car });
    if (key !== null && !rows.has(key)) rows.set(key, { key, label: labelOf(scope, car), car });
  }
  return [...rows.values()];
}

function labelOf(
  scope: CustomDataScope,
  { team, className, classId, carNumber, driverName }: EntityCar,
): string {
  if (scope === 'team') return team ?? '';
  return scope === 'class' ? `${className} (${classId})` : `#${carNumber} ${driverName}`;
}
