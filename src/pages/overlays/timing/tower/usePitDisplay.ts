// Which rows show the pits: in the lane, parked in the box, or the time of a visit that has just ended.
import { useEffect, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { PIT_BLIP_SEC } from '#common/race/raceStates.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { offRoadPitTimer } from '../../../logic/race/pitGates.ts';
import type { PitSlot } from './contracts.ts';

/** How long a row shows the time of a visit after it. */
const OUT_MS = 10_000;
/** The word and the running time take turns. */
const TURN_MS = 5000;
/** A lane time that stands still for longer is that from before a replay: the car may have left long ago. */
const STILL_MS = 2000;

interface CarMemory {
  onPitRoad: boolean;
  /** The visit that is on: the last lane time seen and when it came, whether the car has stopped in its box, and its stops before. */
  lane: { sec: number; boxed: boolean; stops: number; at: number } | null;
  out: { at: number; timeSec: number } | null;
}

export interface PitMemory {
  seen: readonly StandingsCar[] | null;
  cars: Map<number, CarMemory>;
}

export function freshPitMemory(seen: PitMemory['seen'] = null): PitMemory {
  return { seen, cars: new Map() };
}

/** `now`: wall clock in ms. The same list counts once. */
export function stepPitMemory(memory: PitMemory, cars: readonly StandingsCar[], now: number): void {
  if (cars === memory.seen) return;
  memory.seen = cars;
  for (const car of cars) memory.cars.set(car.carIdx, nextCarMemory(memory.cars.get(car.carIdx), car, now));
}

const unseen: CarMemory = { onPitRoad: false, lane: null, out: null };

function nextCarMemory(before: CarMemory = unseen, car: StandingsCar, now: number): CarMemory {
  const { onPitRoad, pitTimeSec, pitBoxTimeSec } = car;
  const boxed = pitBoxTimeSec !== null || before.lane?.boxed === true;
  if (onPitRoad) {
    if (pitTimeSec === null) return { ...before, onPitRoad };
    const at = before.lane?.sec === pitTimeSec ? before.lane.at : now;
    return { ...before, onPitRoad, lane: { sec: pitTimeSec, boxed, stops: car.pitStopCount, at } };
  }
  // Parked beside the lane: the visit goes on.
  if (offRoadPitTimer(car)) return before;
  // Whoever leaves the car in the pits doesn't drive out.
  const drivesOut = before.onPitRoad && car.trackLoc !== 'not-in-world';
  return { onPitRoad, lane: null, out: drivesOut ? visitOf(before, car, now) : before.out };
}

/** A car that only crossed the lane, or blinked there, has made no visit. */
function visitOf({ lane, out }: CarMemory, car: StandingsCar, now: number): CarMemory['out'] {
  // A stop has its own time. Nobody knows that of a visit whose end a replay has hidden.
  const hasStopped = lane !== null && car.pitStopCount > lane.stops;
  const lastSeen = lane && now - lane.at < STILL_MS ? lane.sec : null;
  const driven = (lane && car.droveThroughSec) ?? car.pitTimeSec ?? lastSeen;
  const timeSec = hasStopped ? car.lastPitLaneSec : driven;
  const isBlip = lane !== null && !lane.boxed && lane.sec < PIT_BLIP_SEC;
  return timeSec === null || isBlip ? out : { at: now, timeSec };
}

export function pitSlotOf({ cars }: PitMemory, car: StandingsCar, now: number): PitSlot | null {
  const memory = cars.get(car.carIdx) ?? unseen;
  const isTimesTurn = Math.floor(now / TURN_MS) % 2 === 1;
  const { lane } = memory;
  const isOld = car.onPitRoad && lane !== null && now - lane.at >= STILL_MS;
  const showTime = isTimesTurn && car.pitTimeSec !== null && !isOld;
  const inPits = { kind: 'in', showTime, ...(isOld && { isOld }) } as const;
  if (car.onPitRoad) return inPits;
  if (offRoadPitTimer(car)) return lane && (lane.boxed || lane.sec >= PIT_BLIP_SEC) ? inPits : null;
  const visit = recentVisit(memory, now);
  return visit && { kind: 'out', timeSec: visit.timeSec };
}

/** By car index, for every car given. */
export function usePitDisplay(
  cars: readonly StandingsCar[],
  enabled = true,
): ReadonlyMap<number, PitSlot | null> {
  const [memory, setMemory] = useState(freshPitMemory);
  const [tick, setTick] = useState(Date.now);
  // The cars of now still stand in the pits of the session that has ended.
  useSessionReset(() => setMemory(freshPitMemory(cars)));
  // Between its ticks the clock goes on with the cars.
  const now = Math.max(tick, Date.now());
  stepPitMemory(memory, cars, now);

  const hasTimes = cars.some(
    (car) =>
      (car.pitTimeSec !== null && (car.onPitRoad || offRoadPitTimer(car))) ||
      recentVisit(memory.cars.get(car.carIdx) ?? unseen, now) !== null,
  );
  const ticks = enabled && hasTimes;
  useEffect(() => {
    if (!ticks) return;
    const clock = setInterval(() => setTick(Date.now()), 1000);
    return () => clearInterval(clock);
  }, [ticks]);
  // The same slots while they say the same, so that rows aren't drawn for nothing.
  const [last] = useState({ slots: new Map<number, PitSlot | null>() });
  last.slots = new Map(
    cars.map((car) => {
      const slot = enabled ? pitSlotOf(memory, car, now) : null;
      return [car.carIdx, keepSame(last.slots.get(car.carIdx), slot)];
    }),
  );
  return last.slots;
}

/** The visit that has ended lately enough to be told. */
function recentVisit({ out }: CarMemory, now: number): CarMemory['out'] {
  return out && now - out.at < OUT_MS ? out : null;
}
