import type { StandingsPayload } from '#common/domain/live/payloads.ts';

/** What the field has only one of needs no column. */
export interface FieldFacts {
  readonly isSingleClass: boolean;
  readonly classNames: readonly string[];
  readonly hasSeveralCountries: boolean;
}

type Cars = StandingsPayload['cars'];

/** Every overlay of the page asks about the same field. */
const known = new WeakMap<Cars, FieldFacts>();

export function fieldFacts({ cars }: StandingsPayload): FieldFacts {
  let facts = known.get(cars);
  if (!facts) {
    facts = {
      isSingleClass: new Set(cars.map(({ classId }) => classId)).size === 1,
      classNames: [...new Set(cars.map(({ className }) => className.trim()))].sort(),
      hasSeveralCountries:
        new Set(cars.flatMap(({ country }) => country?.trim().toLowerCase() || [])).size > 1,
    };
    known.set(cars, facts);
  }
  return facts;
}
