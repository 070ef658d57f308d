// The long lists of a state seldom change. They go from one thread to the other only then, and stay the same objects
// on the other side: whoever reads a state does its work anew only for another object.
import type { SimState } from '#common/domain/live/simState.ts';

const steadyFields = [
  'sessionResults',
  'roundResults',
  'stintHistory',
  'driverChanges',
  'driverBests',
  'cameraGroups',
] as const satisfies readonly (keyof SimState)[];
type Steady = (typeof steadyFields)[number];

/** Without the lists that are as they were in the state before. */
export type PackedState = Omit<SimState, Steady> & { [Field in Steady]: SimState[Field] | undefined };

export function createPacker(): (state: SimState) => PackedState {
  let before: SimState | null = null;
  return (state) => {
    const packed: PackedState = { ...state };
    for (const field of steadyFields) if (state[field] === before?.[field]) packed[field] = undefined;
    before = state;
    return packed;
  };
}

/** Takes every state that was packed, in their order. */
export function unpackState(packed: PackedState, before: SimState | null): SimState {
  const kept = steadyFields
    .filter((field) => packed[field] === undefined)
    .map((field) => [field, before?.[field]]);
  return Object.assign(packed, Object.fromEntries(kept)) as SimState;
}
