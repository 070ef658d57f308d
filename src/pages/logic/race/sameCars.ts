import equal from 'fast-deep-equal';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** Whether two fields are the same to whoever shows only these facts of each car. */
export const sameCars =
  (facts: readonly (keyof StandingsCar)[]) =>
  (a: readonly StandingsCar[], b: readonly StandingsCar[]): boolean =>
    a.length === b.length &&
    a.every((car, index) => {
      const other = b[index];
      return car === other || (other !== undefined && facts.every((fact) => equal(car[fact], other[fact])));
    });
