// What the incident detector is tuned with, for road courses and for ovals, where everybody is fast and near.

/** Speeds in km/h; an operator may change each value. */
export interface IncidentTuning {
  /** Slower than this, a car stands in the way. */
  stopKph: number;
  /** A car that wasn't this fast has nothing to lose control of. */
  movingKph: number;
  /** Lost from one frame to the next. */
  decelKph: number;
  /** So near to each other, as a part of the lap, cars can touch. */
  proximityPct: number;
  perCarCooldownMs: number;
  pairCoolMs: number;
  /** Two cars that touched both show it within this time. */
  contactWindowMs: number;
  /** A graver kind changes the record of the same car instead of adding one. */
  upgradeMs: number;
  stoppedHoldMs: number;
  offHoldMs: number;
  mechHoldMs: number;
  dnfHoldMs: number;
  mechMaxKph: number;
  /** Frames of a car before it is judged, and running cars before anybody is. */
  warmupTicks: number;
  revealMinCars: number;
  /** More points at once are a late sum, not one incident. */
  maxSingleInc: number;
  /** Predict nothing while the field slows down for a flag. */
  cautionSuppress: boolean;
  /** A contact needs a trace of the second car, not only its place. */
  requireContactCorroboration: boolean;
  minConfidence: number;
  /** After the green. */
  startGraceSec: number;
  /** A lap that takes this many times the car's best is slow. */
  slowLapFactor: number;
  /** Share of its usual speed at that place that a car keeps through traffic and small mistakes. */
  spinPaceFloor: number;
  /** Frames further apart are a pause or a jump of the replay. */
  maxTickGapMs: number;
  /** Frames that a car must be somewhere before it counts: the simulator's readings flap. */
  flapGuardTicks: number;
  /** Lost within a moment, over several frames. */
  cumulativeDecelKph: number;
  bigOneMinCars: number;
  bigOneDecelKph: number;
  bigOneWindowMs: number;
  /** When so many cars slow down together, the race does, not they. */
  cascadeFieldFraction: number;
  cascadeMinCars: number;
}

export type IncidentTrackType = 'road' | 'oval';

const road: IncidentTuning = {
  stopKph: 37,
  movingKph: 70,
  decelKph: 30,
  proximityPct: 0.001,
  perCarCooldownMs: 3000,
  pairCoolMs: 500,
  contactWindowMs: 1800,
  upgradeMs: 5000,
  stoppedHoldMs: 3000,
  offHoldMs: 600,
  mechHoldMs: 5500,
  dnfHoldMs: 8000,
  mechMaxKph: 60,
  warmupTicks: 4,
  revealMinCars: 5,
  maxSingleInc: 4,
  cautionSuppress: true,
  requireContactCorroboration: true,
  minConfidence: 0.2,
  startGraceSec: 0,
  slowLapFactor: 1.25,
  spinPaceFloor: 0.8,
  maxTickGapMs: 1000,
  flapGuardTicks: 2,
  cumulativeDecelKph: 65,
  bigOneMinCars: 3,
  bigOneDecelKph: 90,
  bigOneWindowMs: 500,
  cascadeFieldFraction: 0.5,
  cascadeMinCars: 6,
};

const oval: IncidentTuning = {
  ...road,
  decelKph: 60,
  perCarCooldownMs: 2000,
  pairCoolMs: 1500,
  contactWindowMs: 700,
  stoppedHoldMs: 2500,
  offHoldMs: 500,
  mechHoldMs: 5000,
  minConfidence: 0.45,
  startGraceSec: 12,
  spinPaceFloor: 0.85,
  cumulativeDecelKph: 80,
  bigOneDecelKph: 100,
  bigOneWindowMs: 400,
  cascadeFieldFraction: 0.6,
};

export const incidentPresets: Readonly<Record<IncidentTrackType, { label: string; cfg: IncidentTuning }>> = {
  road: { label: 'Road', cfg: road },
  oval: { label: 'Oval', cfg: oval },
};

/** By the simulator's category; a track without one is judged by its name. */
export function incidentTrackType(
  trackCategory: string | null | undefined,
  trackName: string | null | undefined,
): IncidentTrackType {
  const category = trackCategory?.trim();
  const isOval = category ? /oval/i.test(category) : /oval|speedway/i.test(trackName ?? '');
  return isOval ? 'oval' : 'road';
}

/** "live": the simulator tells the points of at least two cars, so nothing needs to be guessed. */
export function incidentMode(requested: string | null | undefined, liveCount: number): 'live' | 'predicted' {
  if (requested === 'live' || requested === 'predicted') return requested;
  return liveCount >= 2 ? 'live' : 'predicted';
}

export type SurfaceKind = 'gravel' | 'grass' | 'dirt' | 'wall';

/** Of the simulator's number for the ground under a car; null on asphalt and where it is unknown. */
export function surfaceKind(material: number | null | undefined): SurfaceKind | null {
  if (material == null) return null;
  if (material === 9 || material === 10) return 'gravel';
  if (material >= 11 && material <= 14) return 'grass';
  if (material >= 15 && material <= 19) return 'dirt';
  return material === 24 || material === 25 ? 'wall' : null;
}
