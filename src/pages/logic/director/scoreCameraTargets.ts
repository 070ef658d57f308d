/*
 * Works out what each car that may be shown is worth to the camera, and sorts them by it. Place,
 * battle, pits, incidents and the last laps are added up by weight in worthOf; only then may
 * selected cars get a common lift on top. The reasons gathered on the way are more than text for
 * the operator: stepDirector tells a battle by its first word and a leader by its last, so a
 * change of wording changes its cuts.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirectorConfig, CameraSelection } from '#common/domain/scene/autoDirector.ts';
import { isSelectionEmpty } from '#common/domain/scene/isSelectionEmpty.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type DirectorBattle, type DirectorContext, isInPits } from './directorContext.ts';
import { eligibleCars, type SelectionScope } from './eligibleCars.ts';
import { matchesSelection } from './filterOverlayCars.ts';
import { incidentScore } from './incidentScore.ts';

/** A car as a target of the camera. */
export interface CameraCandidate {
  carIdx: number;
  /** What the car itself is worth. */
  intrinsic: number;
  /** The same with the lift of a selected car. */
  score: number;
  selected: boolean;
  /** What its score is made of, for the operator to read. */
  reasons: string[];
}

/** Puts selected cars above equals. */
const LIFT_STEP = 0.001;

/** All cars that may be shown, the best first; equal ones stay in order. */
export function scoreCameraTargets(
  cars: readonly StandingsCar[],
  selection: CameraSelection,
  scope: SelectionScope,
  context: DirectorContext,
  config: AutoDirectorConfig,
  includeClassLeaders = false,
  favourWholeField = true,
): CameraCandidate[] {
  const hasSelection = !isSelectionEmpty(selection);
  const gaps = closestGaps(context.battles);
  const candidates = eligibleCars(cars, selection, scope, includeClassLeaders, favourWholeField).map(
    (car): CameraCandidate => {
      const { worth, reasons } = worthOf(car, gaps.get(car.carIdx), context, config);
      const selected = hasSelection && matchesSelection(car, selection);
      return { carIdx: car.carIdx, intrinsic: worth, score: worth, selected, reasons };
    },
  );
  // The lift is measured against the best car that is not selected: with a bias of 0.5 and a best
  // worth of 2 it is 0.5 * 2.001 = 1.0005, so a selected car worth 1 goes past with 2.0005. The
  // intrinsic worth stays without it.
  if (scope === 'favour' && hasSelection && config.selectionBias > 0) {
    // The 0 matters when all candidates are selected: Math.max of nothing is -Infinity.
    const top = Math.max(0, ...candidates.filter((one) => !one.selected).map((one) => one.intrinsic));
    const lift = config.selectionBias * (top + LIFT_STEP);
    for (const candidate of candidates) if (candidate.selected) candidate.score += lift;
  }
  return candidates.sort((a, b) => b.score - a.score);
}

function worthOf(
  car: StandingsCar,
  gap: number | undefined,
  { incidents, lapsRemaining, underCaution, now }: DirectorContext,
  config: AutoDirectorConfig,
): { worth: number; reasons: string[] } {
  const { weights, lateRace } = config;
  const reasons: string[] = [];
  // Kept apart from the pits and incidents, since the late-race factor below works on this part
  // alone.
  let racing = 0;
  if (car.position === 1) {
    racing += weights.leader;
    reasons.push('leader');
  } else if (car.classPosition === 1) {
    racing += weights.classLeader;
    reasons.push('class leader');
  }
  const front = frontness(car.classPosition, config.frontRunningTo);
  racing += weights.frontRunning * front;
  // Under caution a small gap earns nothing and leaves no battle reason either.
  const closeness = gap === undefined || underCaution ? 0 : battleCloseness(gap, config.battleCloseSec);
  if (gap !== undefined && closeness > 0) {
    racing += weights.battle * closeness * (1 + config.battlePositionBias * front);
    reasons.push(battleReason(gap));
  }

  let worth = racing;
  if (config.followPit && isInPits(car)) {
    // A class position of 0 is no place, so such a car gets the lower-placed pit weight.
    const isLeading = car.classPosition >= 1 && car.classPosition <= config.pitLeadersTo;
    worth += isLeading ? weights.pit : weights.pitBack;
    reasons.push(isLeading ? 'pit (lead)' : 'pit');
  }
  const incident = incidentScore(car.carIdx, incidents, config.incidentDecaySec, now);
  if (incident > 0) {
    worth += weights.incident * incident;
    reasons.push('incident');
  }
  const isLate = lateRace.enabled && lapsRemaining !== null && lapsRemaining <= lateRace.fromLapsRemaining;
  if (isLate && lateRace.multiplier > 1 && racing > 0) {
    // The base is in the sum already, so only the excess is added: a multiplier of 1.5 turns a
    // racing part of 2 into 3.
    worth += (lateRace.multiplier - 1) * racing;
    reasons.push('final laps');
  }
  return { worth, reasons };
}

/** 1 for the first of a class, falling to 0 behind the front-running places. */
function frontness(classPosition: number, frontRunningTo: number): number {
  const isFront = classPosition >= 1 && classPosition <= frontRunningTo;
  // With five front-running places the first gets 1, the third 0.6, the fifth 0.2 and the sixth 0.
  return isFront ? 1 - (classPosition - 1) / frontRunningTo : 0;
}

/** From 0 at the gap where a battle begins to count to 1 side by side. */
export function battleCloseness(gap: number, battleCloseSec: number): number {
  return battleCloseSec > 0 ? clamp(1 - gap / battleCloseSec, 0, 1) : 0;
}

export function battleReason(gap: number): string {
  return `battle ${gap.toFixed(3)}s`;
}

/**
 * Has to fit the text of battleReason, blank included.
 */
export function isBattleReason(reason: string): boolean {
  return reason.startsWith('battle ');
}

/**
 * The middle car of a train is in two pairs, and its smaller gap counts: 0.8 ahead and 0.3 behind
 * give 0.3.
 */
function closestGaps(battles: readonly DirectorBattle[]): Map<number, number> {
  const gaps = new Map<number, number>();
  for (const { cars, minGap } of battles) {
    for (const { car } of cars) gaps.set(car.carIdx, Math.min(minGap, gaps.get(car.carIdx) ?? minGap));
  }
  return gaps;
}
