// The shot before the one in the picture, whoever cut: an operator's key leads back to it.
import type { ShotCar } from '../liveShot.ts';

export interface Shot extends ShotCar {
  readonly group: number | null;
}

/** The car and its camera change one after the other: what lies between is no shot. */
const MIN_SHOT_MS = 1000;

export interface ShotMemory {
  see: (shot: Shot) => void;
  /** Null until there were two. */
  previous: () => Shot | null;
}

export function createShotMemory(now: () => number = Date.now): ShotMemory {
  let current: (Shot & { since: number }) | null = null;
  let previous: Shot | null = null;
  return {
    see(shot) {
      if (current?.carIdx === shot.carIdx && current.group === shot.group) return;
      if (current && now() - current.since >= MIN_SHOT_MS) previous = current;
      current = { ...shot, since: now() };
    },
    previous: () => previous,
  };
}
