import type { EventKind } from '#common/race/incidents/describeEvent.ts';

/** Seconds of the replay before and after the moment. */
export interface ClipRoll {
  readonly pre: number;
  readonly post: number;
}

/** A flag follows what it is for; a fastest lap is seen from its last corners on. */
export const clipRolls: Readonly<Record<EventKind | 'mark', ClipRoll>> = {
  crash: { pre: 6, post: 8 },
  slow: { pre: 5, post: 6 },
  incident: { pre: 6, post: 6 },
  tow: { pre: 8, post: 4 },
  flag: { pre: 15, post: 5 },
  pit: { pre: 6, post: 6 },
  fastestLap: { pre: 12, post: 5 },
  mark: { pre: 8, post: 6 },
};
