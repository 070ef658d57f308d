import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { oncePer } from '#common/lib/oncePer.ts';

/** What the field has only one of needs no column. */
export interface FieldFacts {
  readonly isSingleClass: boolean;
  readonly classNames: readonly string[];
  readonly hasSeveralCountries: boolean;
}

/** Every overlay of the page asks about the same field. */
const factsOf = oncePer(
  (cars: StandingsPayload['cars']): FieldFacts => ({
    isSingleClass: new Set(cars.map(({ classId }) => classId)).size === 1,
    classNames: [...new Set(cars.map(({ className }) => className.trim()))].sort(),
    hasSeveralCountries: new Set(cars.flatMap(({ country }) => country?.trim().toLowerCase() || [])).size > 1,
  }),
);

export const fieldFacts = ({ cars }: StandingsPayload): FieldFacts => factsOf(cars);
