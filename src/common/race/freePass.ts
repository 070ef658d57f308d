// Who gets a lap back at a caution: the car that gets the free pass, and the cars that are waved around.
import {
  isPacing,
  isPlaced,
  type PaceMode,
  paceFlag,
  type RacePhase,
  type SimFlag,
} from '../domain/enums.ts';
import type { SimCar } from '../domain/live/simState.ts';
import { lapsDownTo } from './lapsDown.ts';

type FreePassCar = Pick<
  SimCar,
  'carIdx' | 'position' | 'lapsCompleted' | 'lapDistPct' | 'trackLoc' | 'carFlag' | 'paceFlags'
>;
type PaceFlags = number | null | undefined;

/** Bits that cars still carry from an earlier caution. */
export interface StaleFreePassState {
  /** Null before the first update. */
  lastCaution: boolean | null;
  stale: Set<number>;
  staleWave: Set<number>;
}

export interface FreePassPick<C = SimCar> {
  car: C;
  /** Awarded by the simulator, not foreseen. */
  official: boolean;
}

export interface CandidateOptions<C> {
  /** Laps down; by default counted from the leader. */
  deficitOf?: (car: C) => number | null;
  /** Car indexes. */
  exclude?: ReadonlySet<number>;
}

export interface FreePassOptions {
  staleFreePass: ReadonlySet<number>;
  showProjection?: boolean;
  underCaution: boolean;
  ovalTrack: boolean;
  /** Foresee the car on road courses too. */
  projectionOverride?: boolean;
  /** The race model's choice: null = nobody; absent = choose here. */
  latchedCarIdx?: number | null;
}

export const hasEndOfLineBit = (paceFlags: PaceFlags) => ((paceFlags ?? 0) & paceFlag.endOfLine) !== 0;
export const hasFreePassBit = (paceFlags: PaceFlags) => ((paceFlags ?? 0) & paceFlag.freePass) !== 0;
export const hasWaveAroundBit = (paceFlags: PaceFlags) => ((paceFlags ?? 0) & paceFlag.wavedAround) !== 0;

/** The field is behind the pace car; a red flag alone doesn't put it there. */
export function isPacingCaution(
  flag: SimFlag,
  paceMode: PaceMode | null | undefined,
  phase: RacePhase,
): boolean {
  return flag === 'caution' || isPacing(paceMode, flag, phase);
}

/** Out of the question for a lap back, whatever its lap. */
export function isBarredFromFreePass(car: Pick<FreePassCar, 'carFlag' | 'paceFlags'>): boolean {
  const { carFlag, paceFlags } = car;
  const isPenalised = carFlag === 'black' || carFlag === 'dsq' || carFlag === 'meatball';
  return isPenalised || hasWaveAroundBit(paceFlags) || hasEndOfLineBit(paceFlags);
}

/** Cars one lap down that may get it back, by position. */
export function freePassCandidates<C extends FreePassCar>(
  cars: readonly C[],
  { deficitOf, exclude }: CandidateOptions<C> = {},
): C[] {
  const leader = cars.find((car) => car.position === 1);
  if (!deficitOf && !leader) return [];
  const lapsDown = deficitOf ?? ((car: C) => (leader ? lapsDownTo(leader, car) : null));
  const mayGetIt = (car: C) =>
    car.position > 1 &&
    isPlaced(car.position) &&
    car.trackLoc !== 'not-in-world' &&
    !isBarredFromFreePass(car) &&
    !exclude?.has(car.carIdx);
  return cars.filter((car) => mayGetIt(car) && lapsDown(car) === 1).sort(byPosition);
}

export function firstFreePassCandidate<C extends FreePassCar>(
  cars: readonly C[],
  options?: CandidateOptions<C>,
): C | null {
  return freePassCandidates(cars, options)[0] ?? null;
}

export function createStaleFreePassState(): StaleFreePassState {
  return { lastCaution: null, stale: new Set(), staleWave: new Set() };
}

/** Changes the state; gives the cars whose free-pass bit is an old one. */
export function updateStaleFreePass(
  state: StaleFreePassState,
  underCaution: boolean,
  cars: readonly FreePassCar[],
): ReadonlySet<number> {
  const hasBegun = underCaution && state.lastCaution === false;
  state.lastCaution = underCaution;
  const { stale, staleWave } = state;
  if (!hasBegun && stale.size === 0 && staleWave.size === 0) return stale;
  const carriers = (has: (flags: PaceFlags) => boolean, before: ReadonlySet<number>) =>
    new Set(
      cars.flatMap(({ carIdx, paceFlags }) =>
        underCaution && has(paceFlags) && (hasBegun || before.has(carIdx)) ? [carIdx] : [],
      ),
    );
  state.stale = carriers(hasFreePassBit, stale);
  state.staleWave = carriers(hasWaveAroundBit, staleWave);
  return state.stale;
}

export function isFreshFreePass(
  car: Pick<FreePassCar, 'carIdx' | 'paceFlags'>,
  stale: ReadonlySet<number>,
): boolean {
  return hasFreePassBit(car.paceFlags) && !stale.has(car.carIdx);
}

export function isFreshWaveAround(
  car: Pick<FreePassCar, 'carIdx' | 'paceFlags'>,
  staleWave: ReadonlySet<number>,
): boolean {
  return hasWaveAroundBit(car.paceFlags) && !staleWave.has(car.carIdx);
}

export function waveArounds<C extends FreePassCar>(
  cars: readonly C[],
  staleFreePass: ReadonlySet<number>,
  staleWave: ReadonlySet<number>,
): C[] {
  return cars
    .filter((car) => isFreshWaveAround(car, staleWave) && !isFreshFreePass(car, staleFreePass))
    .sort(byPosition);
}

/** The car to show: the simulator's choice first, else the one foreseen when that is wanted. */
export function freePassPick<C extends FreePassCar>(
  cars: readonly C[],
  options: FreePassOptions,
): FreePassPick<C> | null {
  const { staleFreePass, showProjection = false, latchedCarIdx } = options;
  const awarded = cars.filter((car) => isFreshFreePass(car, staleFreePass)).sort(byPosition)[0];
  if (awarded) return { car: awarded, official: true };
  const mayForesee = options.underCaution && (options.ovalTrack || options.projectionOverride);
  if (!showProjection || !mayForesee) return null;
  const latched = cars.find((other) => other.carIdx === latchedCarIdx);
  const car =
    latchedCarIdx === undefined
      ? firstFreePassCandidate(cars)
      : latched && !isBarredFromFreePass(latched)
        ? latched
        : null;
  return car && { car, official: false };
}

/** What the banner may show; `hideOfficial` takes off what the simulator awarded. */
export function freePassShow<C>(
  pick: FreePassPick<C> | null,
  waves: readonly C[],
  hideOfficial: boolean,
): { pick: FreePassPick<C> | null; waves: readonly C[] } | null {
  const shownPick = pick?.official && hideOfficial ? null : pick;
  const shownWaves = hideOfficial ? [] : waves;
  return shownPick || shownWaves.length > 0 ? { pick: shownPick, waves: shownWaves } : null;
}

function byPosition(a: FreePassCar, b: FreePassCar): number {
  return a.position - b.position;
}
