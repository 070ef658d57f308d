// Changes of a made-up field. Each answers a new race and copies only what it changes.
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type {
  DirectorPayload,
  LiveCar,
  LiveDataPayload,
  SessionPayload,
  StandingsCar,
  TopicPayloads,
} from '#common/domain/live/payloads.ts';
import { samplePeople } from './sampleNames.ts';

/** What previews draw from: the payloads of the topics. */
export type Race = Readonly<Partial<TopicPayloads>>;
type Cars = readonly StandingsCar[];

/** By position, those without a place last. */
export function sortedCars({ standings }: Race): StandingsCar[] {
  return (standings?.cars ?? []).toSorted((a, b) => a.position - b.position || a.carIdx - b.carIdx);
}

/** Gives the places away again in the order of the list; who has none or is disqualified gets none. */
export function renumberField(cars: Cars): StandingsCar[] {
  let position = 0;
  const ofClass = new Map<number, number>();
  return cars.map((car) => {
    if (!isPlaced(car.position) || car.carFlag === 'dsq')
      return { ...car, position: UNCLASSIFIED, classPosition: UNCLASSIFIED };
    const classPosition = (ofClass.get(car.classId) ?? 0) + 1;
    ofClass.set(car.classId, classPosition);
    position += 1;
    return { ...car, position, classPosition };
  });
}

/** Uneven gaps that look like those of a race, in seconds. */
export function spreadGaps(cars: Cars, base = 1.6, step = 0.9): StandingsCar[] {
  let gap = 0;
  const gapOfClass = new Map<number, number>();
  return cars.map((car, index) => {
    const intervalSec = index === 0 ? null : hundredths(base + ((index * 7) % 5) * step);
    gap = hundredths(gap + (intervalSec ?? 0));
    const ahead = gapOfClass.get(car.classId);
    gapOfClass.set(car.classId, gap);
    return {
      ...car,
      intervalSec,
      gapToLeaderSec: index === 0 ? null : gap,
      classIntervalSec: ahead === undefined ? null : hundredths(gap - ahead),
    };
  });
}

/** With made-up cars until there are `count`. They carry the numbers from 200 on. */
export function padField(cars: Cars, count: number): StandingsCar[] {
  const firstIdx = Math.max(-1, ...cars.map(({ carIdx }) => carIdx)) + 1;
  const added = cars.length === 0 ? 0 : Math.max(0, count - cars.length);
  return [
    ...cars,
    ...Array.from({ length: added }, (_, index) => {
      const model = cars[index % cars.length] as StandingsCar;
      const place = cars.length + index + 1;
      return {
        ...model,
        carIdx: firstIdx + index,
        custId: 900_000 + index,
        carNumber: String(200 + index),
        driverName: samplePeople[index % samplePeople.length] ?? '',
        position: place,
        startPosition: place,
        classPosition: 0,
        iRating: Math.max(900, (model.iRating ?? 4000) - (index + 1) * 55),
      };
    }),
  ];
}

const USUAL_LAP_SEC = 90;
/** So that nobody is still on the first lap. */
const MIN_LEADER_LAPS = 12;

/** Places the cars on the track as far behind the leader as their gaps say. */
export function spreadAlongLaps(cars: Cars): StandingsCar[] {
  const leader = cars.find(({ position }) => position === 1);
  if (!leader) return [...cars];
  const lapSec = leader.bestLapTimeSec && leader.bestLapTimeSec > 0 ? leader.bestLapTimeSec : USUAL_LAP_SEC;
  const ahead = Math.max(leader.lap + leader.lapDistPct, MIN_LEADER_LAPS);
  return cars.map((car) => {
    const gap = car === leader ? 0 : car.gapToLeaderSec;
    if (gap === null || !isPlaced(car.position)) return car;
    const distance = ahead - gap / lapSec;
    const lap = Math.floor(distance);
    return { ...car, lap, lapDistPct: thousandths(distance - lap) };
  });
}

export function withCars(race: Race, cars: StandingsCar[]): Race {
  return {
    ...race,
    standings: { ...race.standings, cars },
    ...(race.liveData && { liveData: { ...race.liveData, cars: cars.map(liveCar) } }),
  };
}

export function withSession(race: Race, patch: Partial<SessionPayload>): Race {
  return race.session ? { ...race, session: { ...race.session, ...patch } } : race;
}

export function withLiveData(race: Race, patch: Partial<LiveDataPayload>): Race {
  return race.liveData ? { ...race, liveData: { ...race.liveData, ...patch } } : race;
}

export function withDirector(race: Race, patch: Partial<DirectorPayload>): Race {
  return race.director ? { ...race, director: { ...race.director, ...patch } } : race;
}

export function hundredths(value: number): number {
  return Math.round(value * 100) / 100;
}

export function thousandths(value: number): number {
  return Math.round(value * 1000) / 1000;
}

function liveCar(car: StandingsCar): LiveCar {
  const { carIdx, position, classPosition, gapToLeaderSec, intervalSec } = car;
  const { lastLapTimeSec, bestLapTimeSec, sectorTimes } = car;
  return {
    carIdx,
    position,
    classPosition,
    gapToLeaderSec,
    intervalSec,
    lastLapTimeSec,
    bestLapTimeSec,
    sectorTimes,
  };
}
