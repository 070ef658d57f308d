// Who is worth watching: the drivers of the ones-to-watch board and of the camera wall.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OnesToWatch } from '#common/domain/scene/onesToWatch.ts';
import { carByNumber } from '#common/race/carTables.ts';
import { isClassified, isNotRunning } from '#common/race/raceStates.ts';
import { SWAPPED_PLACES } from './smoothNets.ts';

export interface WatchPick {
  car: StandingsCar;
  /** Places won since the start, lost ones below 0; null when that isn't known or not told. */
  net: number | null;
}

export interface WatchOptions
  extends Pick<OnesToWatch, 'source' | 'pool' | 'minMove' | 'sameClassOnly' | 'manualCars'> {
  /** Of the followed car. */
  focusClassId: number | null;
  isRace: boolean;
  /** The race is on, so places have been won and lost. */
  raceStories: boolean;
  /** On the board already, by car index: they may fall back by a place. */
  incumbents: ReadonlySet<number>;
}

type Nets = ReadonlyMap<number, number>;

/** At most `pool` picks, the best story first. */
export function onesToWatchPicks(
  cars: readonly StandingsCar[],
  nets: Nets,
  options: WatchOptions,
): WatchPick[] {
  const { source, raceStories, sameClassOnly, focusClassId, isRace } = options;
  const picks = cars
    .filter((car) => !sameClassOnly || focusClassId === null || car.classId === focusClassId)
    .map((car): WatchPick => ({ car, net: (raceStories ? nets.get(car.carIdx) : null) ?? null }));
  const pickable = picks.filter(({ car }) => isPickable(car, isRace));
  return sourcePicks(source, picks, pickable, options).slice(0, Math.max(1, Math.floor(options.pool)));
}

function sourcePicks(
  source: OnesToWatch['source'],
  picks: readonly WatchPick[],
  pickable: readonly WatchPick[],
  options: WatchOptions,
): WatchPick[] {
  if (source === 'manual') return manualPicks(picks, options.manualCars);
  const isStory = ({ car, net }: WatchPick) => {
    if (source === 'top') return true;
    if (source === 'irating') return (car.iRating ?? 0) > 0;
    if (net === null || Math.abs(net) < leastMove(car, options)) return false;
    return source === 'swing' || (source === 'gainers' ? net > 0 : net < 0);
  };
  return inOrder(source, pickable.filter(isStory));
}

/** The best story first, as its figures are now; the better placed car of two equal ones. */
export function inOrder(source: OnesToWatch['source'], picks: readonly WatchPick[]): WatchPick[] {
  if (source === 'manual') return [...picks];
  const worth = (pick: WatchPick) => worthIn(source, pick);
  return picks.toSorted((a, b) => worth(b) - worth(a) || a.car.position - b.car.position);
}

function worthIn(source: OnesToWatch['source'], { car, net }: WatchPick): number {
  if (source === 'top') return 0;
  if (source === 'irating') return car.iRating ?? 0;
  if (source === 'losers') return -(net ?? 0);
  // Of two swings of the same size, the one upwards.
  return source === 'swing' ? Math.abs(net ?? 0) + ((net ?? 0) > 0 ? 0.5 : 0) : (net ?? 0);
}

/**
 * Whether a pick of a while ago is still one of those who won or lost most. `best`: who is it now, as many as the list
 * has room for.
 */
export function isStillPicked(pick: WatchPick, best: readonly WatchPick[], options: WatchOptions): boolean {
  const { source, pool } = options;
  if (source === 'manual' || source === 'top' || source === 'irating') return true;
  const last = best.length < pool ? undefined : best.at(-1);
  const least = last ? worthIn(source, last) - SWAPPED_PLACES : 0;
  return worthIn(source, pick) >= Math.max(1, least);
}

/** In the operator's order, each car once. */
function manualPicks(picks: readonly WatchPick[], numbers: readonly string[]): WatchPick[] {
  const byCar = new Map(picks.map((pick) => [pick.car, pick]));
  const cars = [...byCar.keys()];
  const found = numbers.flatMap((number) => {
    const car = carByNumber(cars, number);
    return (car && byCar.get(car)) ?? [];
  });
  return [...new Set(found)];
}

function leastMove({ carIdx }: StandingsCar, { minMove, incumbents }: WatchOptions): number {
  return Math.max(1, Math.floor(minMove) - (incumbents.has(carIdx) ? 1 : 0));
}

function isPickable(car: StandingsCar, isRace: boolean): boolean {
  return isClassified(car) && !isNotRunning(car, !isRace);
}

/** The columns that mean something: without a race nobody has started or moved. */
export function offeredStats<Key extends string>(keys: readonly Key[], raceStories: boolean): readonly Key[] {
  return raceStories ? keys : keys.filter((key) => key !== 'start' && key !== 'net');
}
