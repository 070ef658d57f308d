import { optional, record, text, type ValueOf } from '../section.ts';

const series = record({
  /** Blank = no mark. */
  name: text(40),
  /** The part of the name that stands out. */
  accent: text(40),
});
export type NorvaneSeries = ValueOf<typeof series>;

/** The series mark on the set's cards. */
export const norvaneSeries = optional(series);

/** The mark while none is set. */
export const defaultNorvaneSeries: NorvaneSeries = { name: 'NORVANE', accent: '' };
