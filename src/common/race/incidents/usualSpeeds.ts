// How fast the cars of a class usually are at each place of the lap, learned while they drive.

/** Places on the lap. */
const PLACES = 100;
/** A faster car moves what is usual by this share of the difference. */
const RISE = 0.3;
/** A slower one lowers it by this share, for the track may get wet. */
const FALL = 0.005;
/** Below this share of what is usual a car comes out of the pits or is in trouble. */
const RACING = 0.8;

/** Class id → km/h at each place, 0 where nobody has been. */
export type UsualSpeeds = Map<number, Float64Array>;

/** Between the middles of two places, because a car that brakes is much slower at the end of one. Null where unknown. */
export function usualKph(speeds: UsualSpeeds, classId: number, pct: number): number | null {
  const ofClass = speeds.get(classId);
  if (!ofClass) return null;
  const at = pct * PLACES - 0.5;
  const before = ofClass[(Math.floor(at) + PLACES) % PLACES] || null;
  const after = ofClass[(Math.floor(at) + 1) % PLACES] || null;
  if (before === null || after === null) return before ?? after;
  return before + (after - before) * (at - Math.floor(at));
}

export function learnSpeed(speeds: UsualSpeeds, classId: number, pct: number, kph: number): void {
  let ofClass = speeds.get(classId);
  if (!ofClass) {
    ofClass = new Float64Array(PLACES);
    speeds.set(classId, ofClass);
  }
  const place = Math.min(PLACES - 1, Math.floor(pct * PLACES));
  const usual = ofClass[place] || kph;
  if (kph >= usual) ofClass[place] = usual + RISE * (kph - usual);
  else if (kph > RACING * usual) ofClass[place] = Math.max(kph, usual * (1 - FALL));
}
