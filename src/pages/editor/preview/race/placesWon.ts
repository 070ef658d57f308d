// Places won and lost, for a race in which everybody still is where he has started.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PositionHistory, PositionTrack } from '#common/domain/live/raceRecords.ts';
import { isRaceLive } from '#common/race/raceStates.ts';
import { placesGainedUngated } from '../../../logic/race/places.ts';
import { type Race, sortedCars, withCars, withSession } from './field.ts';

/** So many places are worth a word. */
const MOVE = 2;
/** Of six cars that follow each other in their class: the order in which they have started. */
const started = [3, 0, 5, 1, 2, 4] as const;
/** So that a chart has some laps to show. */
const LEAST_LAPS = 11;
const USUAL_LAP_SEC = 90;

/** Cars have changed places since the start. */
export function withMoves(race: Race): Race {
  const running = inRace(race);
  const cars = sortedCars(running);
  return haveMoved(cars) ? running : withCars(running, startedElsewhere(cars));
}

/** Somebody has won places, however they are counted. Who has only lost some is no story. */
function haveMoved(cars: readonly StandingsCar[]): boolean {
  return [true, false].every((inClass) =>
    [...placesGainedUngated(cars, inClass).values()].some((places) => places >= MOVE),
  );
}

/** The same field in a race that is on, whatever session it drives. */
export function inRace(race: Race): Race {
  const { session } = race;
  return session && isRaceLive(session.sessionKind, session.racePhase)
    ? race
    : withSession(race, { sessionKind: 'race', racePhase: 'racing' });
}

/** By car index. A race that runs on keeps its grid: else every pass would change where others have started. */
let lastGrid: ReadonlyMap<number, number> = new Map();

function startedElsewhere(cars: readonly StandingsCar[]): StandingsCar[] {
  const placed = cars.filter(({ position }) => isPlaced(position));
  const from = (grid: ReadonlyMap<number, number>) =>
    cars.map((car) => ({ ...car, startPosition: grid.get(car.carIdx) ?? car.startPosition }));
  const isSameField = placed.length === lastGrid.size && placed.every(({ carIdx }) => lastGrid.has(carIdx));
  if (!isSameField || !haveMoved(from(lastGrid))) lastGrid = gridOf(placed);
  return from(lastGrid);
}

function gridOf(placed: readonly StandingsCar[]): ReadonlyMap<number, number> {
  const grid = new Map<number, number>();
  for (const rivals of Map.groupBy(placed, ({ classId }) => classId).values()) {
    for (let first = 0; first < rivals.length; first += started.length) {
      const group = rivals.slice(first, first + started.length);
      const order = [...group.keys()].sort((a, b) => (started[a] ?? 0) - (started[b] ?? 0));
      for (const [slot, index] of order.entries()) {
        const [car, place] = [group[index], group[slot]];
        if (car && place) grid.set(car.carIdx, place.position);
      }
    }
  }
  return grid;
}

/** With the places after each lap, where the race doesn't tell them. */
export function withPlacesByLap(race: Race): Race {
  const known = Object.values(race.positionHistory?.history?.cars ?? {});
  if (known.some(({ pos }) => pos.length > LEAST_LAPS)) return race;
  const cars = sortedCars(race).map((car) => ({
    ...car,
    lapsCompleted: Math.max(car.lapsCompleted, LEAST_LAPS),
  }));
  const sessionKey = race.positionHistory?.sessionKey ?? '';
  return { ...withCars(race, cars), positionHistory: { sessionKey, history: placesByLap(cars) } };
}

/** Everybody comes from his place on the grid to the one that he has now, a bit with each lap. */
function placesByLap(cars: readonly StandingsCar[]): PositionHistory {
  const placed = cars.filter(({ position }) => isPlaced(position));
  const laps = Math.max(LEAST_LAPS, ...placed.map(({ lapsCompleted }) => lapsCompleted));
  const tracks = new Map(placed.map((car) => [car, trackOf(car, laps)]));
  for (let lap = 0; lap <= laps; lap++) {
    const at = ({ startPosition, position }: StandingsCar) => {
      const start = startPosition ?? position;
      return start + ((position - start) * lap) / laps;
    };
    const ofClass = new Map<number, number>();
    for (const [index, car] of placed.toSorted((a, b) => at(a) - at(b)).entries()) {
      const classPlace = (ofClass.get(car.classId) ?? 0) + 1;
      ofClass.set(car.classId, classPlace);
      tracks.get(car)?.pos.push(index + 1);
      tracks.get(car)?.cls.push(classPlace);
    }
  }
  const byCar = [...tracks].map(([{ carIdx }, track]) => [carIdx, track] as const);
  return { anchorLap: 0, lapTimeFromLap: 1, cars: Object.fromEntries(byCar) };
}

function trackOf({ carIdx, startPosition, ...car }: StandingsCar, laps: number): PositionTrack {
  const lapSec = car.avgLapTimeSec ?? car.bestLapTimeSec ?? USUAL_LAP_SEC;
  // Hundredths of a second, a little different with each lap.
  const t = Array.from({ length: laps }, (_, lap) =>
    Math.round(lapSec * (100 + ((lap * 7 + carIdx) % 5) / 8)),
  );
  return { start: startPosition, pos: [], cls: [], t };
}
