// The lap of the track intro: it is drawn once, then a car goes round on it.

/** How long the lap takes to be drawn. */
export const NV_TRACK_DRAW_MS = 9000;
/** And each lap after that. */
export const NV_TRACK_LAP_MS = 14_000;

export interface LapMoment {
  /** Where the car is, as a fraction of the lap. */
  readonly position: number;
  /** Up to where the lap is drawn. */
  readonly drawn: number;
}

export const drawnLap: LapMoment = { position: 0, drawn: 1 };

export function lapMomentAt(elapsedMs: number): LapMoment {
  if (elapsedMs < NV_TRACK_DRAW_MS) {
    const position = Math.max(0, elapsedMs) / NV_TRACK_DRAW_MS;
    return { position, drawn: position };
  }
  return { position: ((elapsedMs - NV_TRACK_DRAW_MS) % NV_TRACK_LAP_MS) / NV_TRACK_LAP_MS, drawn: 1 };
}

/** How much of the part from `from` to `to` is drawn. */
export function drawnShare(drawn: number, from: number, to: number): number {
  return Math.min(1, Math.max(0, (drawn - from) / (to - from)));
}
