/*
 * Keeps a switch and a video for race states, and tells whether a state's wipe is on.
 */
import { address } from '../address.ts';
import { RACE_STATES, type RaceState } from '../raceStates.ts';
import { bool, int, map, record, required, type ValueOf, whole } from '../section.ts';

/** Both maps are written whole. */
export const stateWipes = whole(map(bool(false), { keys: RACE_STATES }));
export const stateWipeVideos = whole(
  map(record({ url: required(address()), durationMs: int(0, 0, 120_000) }), { keys: RACE_STATES }),
);

const ON_AT_FIRST: readonly RaceState[] = ['caution', 'green', 'checkered'];

export function stateWipeOn(
  ovalPylon: { readonly stateWipes: ValueOf<typeof stateWipes> },
  state: RaceState,
): boolean {
  // A stored false has to win over the starting list, hence `??` and not `||`: caution is on while
  // absent, off once stored as false.
  return ovalPylon.stateWipes[state] ?? ON_AT_FIRST.includes(state);
}
