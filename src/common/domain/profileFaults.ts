// What is wrong with the files of this installation, for the operator to know.

/** Changes are on air, but not on disk: a restart would lose them. */
export interface SaveFailure {
  readonly reason: 'full' | 'denied' | 'other';
  readonly folder: string;
}

export const damageableParts = [
  'graphics',
  'looks',
  'fonts',
  'templates',
  'tables',
  'drivers',
  'media',
  'clips',
  'history',
] as const;
export type DamageablePart = (typeof damageableParts)[number];

/** Parts of which something can't be read since the start, and where its files lie. */
export interface Damage {
  readonly parts: readonly DamageablePart[];
  readonly folder: string;
}
