import { surnameApart } from '#common/race/driverNames.ts';

export interface SplitName {
  /** Drawn before the surname, and quieter; empty for a single name. */
  lead: string;
  surname: string;
}

/** The surname stands out. */
export const splitSpotlightName: (name: string) => SplitName = surnameApart;
