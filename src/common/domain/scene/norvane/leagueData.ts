import { filledText, list, oneOf, optional, record, required, type ValueOf } from '../section.ts';

export const MAX_LEAGUE_CELLS = 4;
export const MAX_LEAGUE_LABEL = 24;

const cell = record({
  /** From the driver's profile, the league's record, or a field of the custom data. */
  source: required(oneOf(['profile', 'record', 'field'])),
  key: required(filledText(200)),
  /** Absent = the key's own caption. */
  label: optional(filledText(MAX_LEAGUE_LABEL)),
});
export type NorvaneLeagueCell = ValueOf<typeof cell>;

/** League figures on the set's driver card. */
export const norvaneLeagueData = optional(
  record({
    driverCard: list(cell, { max: MAX_LEAGUE_CELLS, by: ({ source, key }) => `${source}:${key}` }),
  }),
);
