/*
 * Keeps remembered data with its driver when cars change slots. Each remembered car is looked up
 * by identity among the current ones, and one list of moves then rekeys the car memories,
 * qualifying, grid slots, stints and finish records.
 */
import { buildCarIdentityLookup } from '#common/race/carIdentity.ts';
import type { FinishTracker } from '../derive/finishLine.ts';
import type { RawCar } from '../types.ts';
import type { CarMemory } from './carMemory.ts';
import type { EventMemory, SessionMemory } from './memory.ts';

/** Old car index → new one, null for a car that is gone. Cars that stay aren't listed. */
type CarMoves = ReadonlyMap<number, number | null>;

/** Drivers can change car slots: what is remembered by car index then moves with them. */
export function followDrivers(
  event: EventMemory,
  session: SessionMemory,
  cars: readonly RawCar[],
  teamRacing: boolean,
): void {
  // Compares by reference: an equal but newly made identity also leads to the lookup, which then
  // ends without moves.
  const isNew = ({ who }: RawCar) => {
    const known = session.cars.get(who.carIdx);
    return known !== undefined && known.who !== who;
  };
  if (!cars.some(isNew)) return;

  const lookup = buildCarIdentityLookup(
    cars.map((car) => car.who),
    { teamRacing },
  );
  const moves = new Map<number, number | null>();
  const kept = new Map<number, CarMemory>();
  for (const [carIdx, memory] of session.cars) {
    const to = lookup(memory.who)?.carIdx ?? null;
    // If two memories match the same car, the first keeps the index and the other counts as gone.
    const isFree = to !== null && !kept.has(to);
    if (isFree) kept.set(to, memory);
    if (!isFree || to !== carIdx) moves.set(carIdx, isFree ? to : null);
  }
  if (moves.size === 0) return;

  session.cars = kept;
  moveKeys(event.qualifying, moves);
  moveKeys(session.grid.slots, moves);
  moveKeys(session.endurance.stints, moves);
  moveFinishers(session.finish, moves);
}

function moveKeys<T>(map: Map<number, T>, moves: CarMoves): void {
  // Copied first, so that a swap such as 3 → 5 and 5 → 3 loses neither value. Below, undefined
  // means the car stays.
  const entries = [...map];
  map.clear();
  for (const [carIdx, value] of entries) {
    const to = moves.get(carIdx);
    if (to !== null) map.set(to ?? carIdx, value);
  }
}

function moveFinishers(tracker: FinishTracker, moves: CarMoves): void {
  const { samples, lastInWorldAt, midLapLaps, lastLaps, lastCross, snapshot, finished } = tracker;
  for (const map of [samples, lastInWorldAt, midLapLaps, lastLaps, lastCross, snapshot, finished]) {
    moveKeys<unknown>(map, moves);
  }
  // A winner that is gone keeps its old index; the order drops such cars beforehand.
  const moved = (carIdx: number) => moves.get(carIdx) ?? carIdx;
  if (tracker.winner) tracker.winner = { ...tracker.winner, carIdx: moved(tracker.winner.carIdx) };
  tracker.order = tracker.order?.filter((carIdx) => moves.get(carIdx) !== null).map(moved) ?? null;
}
