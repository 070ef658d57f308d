/** Moments of a race that can cover the tower: with a wipe of its own or with a sponsor's takeover. */
export const RACE_STATES = [
  'caution',
  'green',
  'checkered',
  'oneToGreen',
  'white',
  'stageEnd',
  'overtime',
] as const;
export type RaceState = (typeof RACE_STATES)[number];
