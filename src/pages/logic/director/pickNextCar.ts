import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirector } from '#common/domain/scene/autoDirector.ts';
import { carsOwedAirTime } from './airTime.ts';
import type { DirectorMemory } from './directorMemory.ts';
import type { DirectorTick } from './directorTick.ts';
import { firstOtherCar, pickCameraTarget } from './pickCameraTarget.ts';
import { type CameraCandidate, isBattleReason } from './scoreCameraTargets.ts';

/** While nobody fights, the camera goes around the field and comes back to a car after this time at the earliest, ms. */
const TOUR_MS = 90_000;
const nobody: ReadonlySet<number> = new Set();

/** The best of the others, as if the shot were over now; null when the one on air is still the best. */
export function pickNextCar(tick: DirectorTick): CameraCandidate | null {
  const { memory, view, settings, candidates, onAirIdx, onAir, now } = tick;
  const { stickyMargin, varietyPenalty, varietyWindowSec, maxHoldSec } = settings.config;
  // On the last lap a car further back has to make room, even if it fights.
  const isCandidate = onAir !== null && candidates.includes(onAir);
  const pool = [...freshCars(tick), ...(isCandidate ? [onAir] : [])];
  const recentlyShown = varietyPenalty > 0 ? shownSince(memory, now - varietyWindowSec * 1000) : nobody;
  // Nobody leaves a fight on the last lap because he has seen enough of it.
  const isHeldTooLong =
    !view.finalLap &&
    !(onAir && isLeadersShow(settings) && isLeaderInFight(onAir)) &&
    now - memory.lastCutAt >= maxHoldSec * 1000;
  const carIdx =
    pickCameraTarget(pool, onAirIdx, { stickyMargin, varietyPenalty, recentlyShown }) ??
    (isHeldTooLong ? (rivalForLead(tick) ?? firstOtherCar(pool, onAirIdx)) : null);
  return candidates.find((candidate) => candidate.carIdx === carIdx) ?? null;
}

/** The lead may change any moment: when its fight was long enough on air, the other car of it gives a new picture. */
function rivalForLead(tick: DirectorTick): number | null {
  const { context, candidates, onAirIdx } = tick;
  const fight = context.battles.find(
    ({ cars }) => cars.some(isFirst) && cars.some(({ car }) => car.carIdx === onAirIdx),
  );
  const others = candidates.filter(({ carIdx }) => carIdx !== onAirIdx);
  const isRival = ({ carIdx }: CameraCandidate) => fight?.cars.some(({ car }) => car.carIdx === carIdx);
  return carsOwedAirTime(tick, others).find(isRival)?.carIdx ?? null;
}

const isFirst = ({ car }: { car: StandingsCar }) => car.position === 1;

/** Not those in the picture already; among the ones whose turn it is, not straight back to the car before. */
function freshCars(tick: DirectorTick): readonly CameraCandidate[] {
  const { memory, settings, candidates, companions, onAirIdx, now } = tick;
  const others = candidates.filter(({ carIdx }) => carIdx !== onAirIdx && !companions.has(carIdx));
  const isQuiet = !others.some(({ reasons }) => reasons.some(isBattleReason));
  const seen = isQuiet ? shownSince(memory, now - TOUR_MS) : nobody;
  const previous = previousCar(memory, onAirIdx);
  const owed = carsOwedAirTime(tick, others);
  const mayReturn = (candidate: CameraCandidate) =>
    candidate.carIdx !== previous || (isLeadersShow(settings) && isLeaderInFight(candidate));
  const fresh = owed.filter((candidate) => mayReturn(candidate) && !seen.has(candidate.carIdx));
  return fresh.length > 0 ? fresh : owed;
}

/** The operator gives the first car more weight than any fight: it stays on air for as long as it has one. */
function isLeadersShow({ config: { weights } }: AutoDirector): boolean {
  return weights.leader > weights.battle;
}

function isLeaderInFight({ reasons }: CameraCandidate): boolean {
  return reasons.includes('leader') && reasons.some(isBattleReason);
}

function shownSince({ shownAt }: DirectorMemory, since: number): Set<number> {
  return new Set([...shownAt].flatMap(([carIdx, at]) => (at >= since ? carIdx : [])));
}

function previousCar({ shownAt }: DirectorMemory, onAirIdx: number | null): number | null {
  const [previous] = [...shownAt].filter(([carIdx]) => carIdx !== onAirIdx).sort(([, a], [, b]) => b - a);
  return previous?.[0] ?? null;
}
