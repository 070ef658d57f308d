// The automatic director as the operator sees it: what it shows, what comes next, and how long it keeps still.

interface NarratedCar {
  /** The car's number. */
  readonly num: string;
  readonly driver: string;
  readonly reason: string;
}

export interface DirectorNarration {
  /** What is left of the pause; 0 = none. */
  readonly pausedMs: number;
  readonly now: (NarratedCar & { readonly position: number }) | null;
  readonly next: (NarratedCar & { readonly camera: string }) | null;
  /** Until the next cut. */
  readonly dwellMs: number;
  /** What calls for the camera although the shot isn't over. */
  readonly override: NarratedCar | null;
}

let pausedUntil = 0;

/** Leaves the camera to the operator for so long; never shortens a pause. */
export function pauseAutoDirector(ms: number): void {
  pausedUntil = Math.max(pausedUntil, Date.now() + ms);
}

export function resumeAutoDirector(): void {
  pausedUntil = 0;
}

/** No cut is made or planned yet. */
export function readDirectorNarration(): DirectorNarration {
  const pausedMs = Math.max(0, pausedUntil - Date.now());
  return { pausedMs, now: null, next: null, dwellMs: 0, override: null };
}
