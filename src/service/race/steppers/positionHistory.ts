// Each car's place at the end of every lap, and its lap times, for the charts.
import { isPlaced } from '#common/domain/enums.ts';
import type { PositionHistory } from '#common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';
import { FRAME_GAP_SEC, MAX_CHART_CARS, MAX_LAP_NUMBER } from './constants.ts';
import {
  type CrossingLedger,
  createCrossingLedger,
  enterCrossings,
  type LinePlaces,
  placesAtLine,
} from './crossingLedger.ts';
import { createLapTimeChart, type LapTimeChart, stepLapTimes } from './lapTimeRows.ts';

/** Replaced, never changed: published histories hold its lists. */
interface CarTrack {
  classId: number;
  start: number | null;
  /** Places by lap; index 0 is the start. */
  pos: (number | null)[];
  cls: (number | null)[];
  /** Laps behind the leader as it ended each of its own. */
  down: number[];
  /** Completed laps when last seen. */
  lastDone: number;
}

export interface PositionHistoryState {
  sessionKey: string;
  /** Leader lap from which places are known. */
  anchorLap: number | null;
  /** First lap that was seen from its start by every car. */
  firstFullLap: number | null;
  lastFrameTime: number | null;
  ledger: CrossingLedger;
  cars: Map<number, CarTrack>;
  lapTimes: LapTimeChart;
}

export interface PositionHistoryInput
  extends Pick<SimState, 'subSessionId' | 'sessionNum' | 'sessionKind' | 'sessionTime' | 'cars'> {
  leaderLap: number | null;
  /** False while a replay plays. */
  live: boolean;
}

/** Changes the state, which lives for a whole session; gives it as a new object when pages see a difference. */
export function stepPositionHistory(
  previous: PositionHistoryState | undefined,
  input: PositionHistoryInput,
): PositionHistoryState {
  const { live, leaderLap, sessionTime: now } = input;
  if (!live && previous) return previous;
  const sessionKey = historySessionKey(input);
  const state = previous?.sessionKey === sessionKey ? previous : freshHistory(sessionKey);
  state.anchorLap ??= leaderLap;
  if (!live || input.sessionKind !== 'race') return state;
  const cars = input.cars.filter(hasLapCount);
  if (cars.length === 0) return state;
  state.firstFullLap ??= 1 + Math.max(...cars.map((car) => car.lapsCompleted));

  const hasGap = state.lastFrameTime !== null && now - state.lastFrameTime > FRAME_GAP_SEC;
  state.lastFrameTime = now;
  const displaced = enterCrossings(state.ledger, cars, now, hasGap);
  const isRegrouped = regroup(state.cars, cars);
  let hasNews = stepLapTimes(state.lapTimes, cars) || isRegrouped;
  const racing = cars.filter((car) => isPlaced(car.position) && !car.isSpectator);
  const mostLaps = Math.max(0, ...racing.map((car) => car.lapsCompleted));
  for (const car of racing) {
    const before = state.cars.get(car.carIdx);
    if (!before && state.cars.size >= MAX_CHART_CARS) continue;
    const down = mostLaps - car.lapsCompleted;
    const track = before ? stepTrack(state, before, car, cars, hasGap, down) : newTrack(car, cars, down);
    if (track === before) continue;
    state.cars.set(car.carIdx, track);
    hasNews = true;
  }
  for (const { carIdx, lap } of displaced) {
    const track = state.cars.get(carIdx);
    const places = ledgerPlaces(state, lap, carIdx);
    // A place that was never told stays so.
    if (!track || !places || typeof track.pos[lap] !== 'number') continue;
    state.cars.set(carIdx, {
      ...track,
      pos: track.pos.with(lap, places.pos),
      cls: track.cls.with(lap, places.cls),
    });
    hasNews = true;
  }
  return hasNews ? { ...state } : state;
}

function hasLapCount({ lapsCompleted: laps }: SimCar): boolean {
  return Number.isInteger(laps) && laps >= 0 && laps <= MAX_LAP_NUMBER;
}

function freshHistory(sessionKey: string): PositionHistoryState {
  return {
    sessionKey,
    anchorLap: null,
    firstFullLap: null,
    lastFrameTime: null,
    ledger: createCrossingLedger(),
    cars: new Map(),
    lapTimes: createLapTimeChart(),
  };
}

function newTrack(car: SimCar, cars: readonly SimCar[], down: number): CarTrack {
  const { classId, startPosition: start, lapsCompleted: lastDone } = car;
  const track = { classId, start, pos: [start], cls: [classStart(car, cars)], down: [0], lastDone };
  return lastDone > 0 ? withLap(track, lastDone, currentPlaces(car), down) : track;
}

function stepTrack(
  state: PositionHistoryState,
  track: CarTrack,
  car: SimCar,
  cars: readonly SimCar[],
  hasGap: boolean,
  down: number,
): CarTrack {
  const { lapsCompleted: done, carIdx } = car;
  const nextLap = track.pos.length;
  // The grid may still change before the start.
  if (nextLap === 1 && done === 0 && car.startPosition !== track.start) return newTrack(car, cars, down);
  if (done === track.lastDone) return track;
  const seen = { ...track, lastDone: done };
  if (done < nextLap) return seen;
  if (hasGap) {
    let filled = seen;
    for (let lap = nextLap; lap <= done; lap++)
      filled = withLap(filled, lap, ledgerPlaces(state, lap, carIdx, lap < done), down);
    return filled;
  }
  const isNext = done === nextLap && done === track.lastDone + 1;
  return withLap(seen, done, (isNext && ledgerPlaces(state, done, carIdx)) || currentPlaces(car), down);
}

/** A league can put cars into other classes during the race: all its laps are counted in those then, as the grid is. */
function regroup(tracks: Map<number, CarTrack>, cars: readonly SimCar[]): boolean {
  const moved = cars.flatMap(({ carIdx, classId }) => {
    const track = tracks.get(carIdx);
    return track && track.classId !== classId ? { carIdx, track: { ...track, classId } } : [];
  });
  if (moved.length === 0) return false;
  for (const { carIdx, track } of moved) tracks.set(carIdx, track);
  const classes = Map.groupBy([...tracks.values()], ({ classId }) => classId);
  const placesOf = ({ classId, pos }: CarTrack) =>
    pos.map((place, lap) => {
      const isAhead = (other: CarTrack) => isPlaced(other.pos[lap]) && other.pos[lap] < (place ?? 0);
      return isPlaced(place) ? 1 + (classes.get(classId) ?? []).filter(isAhead).length : null;
    });
  for (const [carIdx, track] of tracks) tracks.set(carIdx, { ...track, cls: placesOf(track) });
  return true;
}

/** Laps that were skipped stay unknown. */
function withLap(track: CarTrack, lap: number, places: LinePlaces | null, down: number): CarTrack {
  const extend = (list: readonly (number | null)[], place: number | null) => [
    ...list,
    ...Array<null>(lap - list.length).fill(null),
    place,
  ];
  return {
    ...track,
    pos: extend(track.pos, places?.pos ?? null),
    cls: extend(track.cls, places?.cls ?? null),
    down: [...track.down, ...Array<number>(lap + 1 - track.down.length).fill(down)],
  };
}

/** Null for laps that not every car was seen to run. */
function ledgerPlaces(
  { ledger, firstFullLap }: PositionHistoryState,
  lap: number,
  carIdx: number,
  strict = false,
): LinePlaces | null {
  return lap >= (firstFullLap ?? 0) ? placesAtLine(ledger, lap, carIdx, strict) : null;
}

function currentPlaces({ position, classPosition }: SimCar): LinePlaces {
  return { pos: position, cls: isPlaced(classPosition) ? classPosition : null };
}

function classStart(
  { startPosition, classId, classPosition }: SimCar,
  cars: readonly SimCar[],
): number | null {
  if (!isPlaced(startPosition)) return isPlaced(classPosition) ? classPosition : null;
  const isAhead = (car: SimCar) =>
    car.classId === classId && isPlaced(car.startPosition) && car.startPosition < startPosition;
  return 1 + cars.filter(isAhead).length;
}

/** Null while no car has completed a lap. */
export function publishedHistory(state: PositionHistoryState | undefined): PositionHistory | null {
  if (!state) return null;
  const { lapTimeRows, lapTimeFromLap } = state.lapTimes;
  const history: PositionHistory = { anchorLap: Math.max(0, state.anchorLap ?? 0), cars: {} };
  let isEmpty = true;
  for (const [carIdx, { start, pos, cls, down }] of state.cars) {
    if (pos.length < 2) continue;
    isEmpty = false;
    const t = lapTimeRows.get(carIdx);
    history.cars[carIdx] = { start, pos, cls, ...(down.some(Boolean) && { down }), ...(t && { t }) };
  }
  if (lapTimeFromLap !== null) history.lapTimeFromLap = lapTimeFromLap;
  return isEmpty ? null : history;
}
