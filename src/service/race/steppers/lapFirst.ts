// Which car completed the newest lap first, from readings in which lap counts and places don't change together.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { isLapFraction } from '#common/race/lapStep.ts';
import { FRESH_CROSSING_SEC, PACK_PROXIMITY, TIE_SEC } from './constants.ts';

export interface LapLeader {
  carIdx: number;
  custId: number;
  carNumber: string;
  name: string;
}

export interface LapFirst {
  /** The highest number of completed laps. */
  lap: number;
  /** The first car that completed it; null when nobody was seen to. */
  car: LapLeader | null;
  /** Cars that crossed the line too close to tell, the first one included. */
  tie?: LapLeader[];
  /** Car index → lap that was counted before the car was seen beyond the line. */
  early: ReadonlyMap<number, number>;
  /** Car index → completed laps when the car left the track. */
  offWorld: ReadonlyMap<number, number>;
  /** Cars whose lap was counted while they were away. */
  towed: ReadonlySet<number>;
}

export function lapLeader(car: SimCar): LapLeader;
export function lapLeader(car: SimCar | null | undefined): LapLeader | null;
export function lapLeader(car: SimCar | null | undefined): LapLeader | null {
  return car
    ? { carIdx: car.carIdx, custId: car.custId, carNumber: car.carNumber, name: car.driverName }
    : null;
}

export function stepLapFirst(
  before: LapFirst | null,
  cars: readonly SimCar[],
  leaderCarIdx: number | null,
): LapFirst | null {
  const marks = markCars(before, cars, leaderCarIdx);
  const running = cars.filter((car) => isRunning(car) && !marks.towed.has(car.carIdx));
  const lap = running.reduce((most, car) => Math.max(most, car.lapsCompleted), -1);
  if (lap < 0) return before && { ...before, ...marks };
  const first = before && lap === before.lap ? before : firstOverLine(before, running, lap);
  return correctToLeader({ ...first, ...marks }, cars, leaderCarIdx);
}

/** Another car whose count rose early is ahead on the road: the official order has to decide. */
export function isChallenged({ lap, car, early, towed }: LapFirst, cars: readonly SimCar[]): boolean {
  const first = cars.find((other) => other.carIdx === car?.carIdx);
  if (!first || !isOnLap(first, lap)) return false;
  return cars.some((other) => {
    if (other === first || early.get(other.carIdx) !== lap || towed.has(other.carIdx)) return false;
    const lead = isOnLap(other, lap) ? roadLead(other, first) : 0;
    return lead > 0 && lead <= PACK_PROXIMITY;
  });
}

function markCars(before: LapFirst | null, cars: readonly SimCar[], leaderCarIdx: number | null) {
  const early = new Map<number, number>();
  const offWorld = new Map(before?.offWorld);
  const towed = new Set<number>();
  for (const car of cars) {
    const { carIdx, lapsCompleted: laps } = car;
    const leftAt = before?.offWorld.get(carIdx);
    if (!isRunning(car)) {
      if (leftAt === undefined && Number.isFinite(laps)) offWorld.set(carIdx, laps);
      continue;
    }
    const cameBackAhead = leftAt !== undefined && laps > leftAt && carIdx !== leaderCarIdx;
    const stays = before?.early.get(carIdx) === laps;
    if (cameBackAhead || (stays && before?.towed.has(carIdx))) towed.add(carIdx);
    const isCountedEarly = (!before || laps > before.lap) && !isBeyondLine(car);
    if (cameBackAhead || stays || isCountedEarly) early.set(carIdx, laps);
    if (isLapFraction(car.lapDistPct)) offWorld.delete(carIdx);
    else offWorld.set(carIdx, laps);
  }
  return { early, offWorld, towed };
}

function firstOverLine(
  before: LapFirst | null,
  running: readonly SimCar[],
  lap: number,
): Pick<LapFirst, 'lap' | 'car' | 'tie'> {
  if (!before || lap < before.lap) return { lap, car: null };
  const isNextLap = lap === before.lap + 1;
  const beyondLine = ({ lapDistPct: pct }: SimCar) =>
    Number.isFinite(pct) ? pct - (isNextLap && pct > 0.5 ? 1 : 0) : -1;
  const onLap = running
    .filter((car) => car.lapsCompleted === lap)
    .sort((a, b) => beyondLine(b) - beyondLine(a) || a.position - b.position);
  const [first, ...others] = onLap;
  if (!first) return { lap, car: null };
  const car = lapLeader(first);
  const lapSec = [first.lastLapTimeSec, first.bestLapTimeSec].find((sec) => sec !== null && sec > 0);
  const lead = beyondLine(first);
  if (!isNextLap || !lapSec || lead * lapSec > FRESH_CROSSING_SEC) return { lap, car };
  const tied = others.filter((other) => (lead - beyondLine(other)) * lapSec <= TIE_SEC);
  return tied.length > 0 ? { lap, car, tie: [car, ...tied.map((other) => lapLeader(other))] } : { lap, car };
}

/** The leader was first if its count rose early too and nobody who may have beaten it is ahead of it now. */
function correctToLeader(first: LapFirst, cars: readonly SimCar[], leaderCarIdx: number | null): LapFirst {
  const { lap, car, tie } = first;
  if (leaderCarIdx === null || leaderCarIdx === car?.carIdx || tie) return first;
  const leader = cars.find((other) => other.carIdx === leaderCarIdx);
  if (!leader || first.early.get(leaderCarIdx) !== lap || !isOnLap(leader, lap)) return first;
  const rival = cars.find((other) => other.carIdx === car?.carIdx);
  const isBeaten = rival !== undefined && isOnLap(rival, lap) && roadLead(rival, leader) >= 0;
  return isBeaten ? first : { ...first, car: lapLeader(leader) };
}

function isRunning(car: SimCar): boolean {
  return car.trackLoc !== 'not-in-world' && car.lapsCompleted >= 0 && isPlaced(car.position);
}

function isOnLap(car: SimCar, lap: number): boolean {
  return isRunning(car) && car.lapsCompleted === lap && isLapFraction(car.lapDistPct);
}

function isBeyondLine({ lapDistPct }: SimCar): boolean {
  return isLapFraction(lapDistPct) && lapDistPct <= 0.5;
}

/** How far `a` is ahead of `b` on the road, the short way round. */
function roadLead(a: SimCar, b: SimCar): number {
  const lead = a.lapDistPct - b.lapDistPct;
  return lead - Math.round(lead);
}
