// The race whose result the operator wants to check and count: the page of the championships begins with it.
import { listeners } from '#common/lib/listeners.ts';

const changed = listeners<void>();
let asked: string | null = null;

export const onRaceToCount = changed.subscribe;

/** The id of its round. */
export const raceToCount = () => asked;

export function askToCount(roundId: string | null): void {
  asked = roundId;
  changed.emit();
}
