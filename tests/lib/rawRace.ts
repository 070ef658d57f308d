/*
 * Computes race frames purely from the time asked for: a formula gives the distance of each car,
 * and order, gaps, lap counts and phase follow from it. Nothing is kept between calls of `frame`,
 * so times may be asked for in any order. What a test patches is laid over the computed values
 * last.
 */
import type { SimState } from '#common/domain/live/simState.ts';
import type { RawCar, RawFrame, RawIdentity, RawResultBlock } from '../../src/service/sim/types.ts';

export interface RawRaceOptions {
  cars?: number;
  laps?: number;
  teamRacing?: boolean;
  /** The lap counts and lap times follow this long after the line. */
  countLagSec?: number;
}

/**
 * Seconds, for car 0. Each further car takes 0.05 s more, so car 4 needs 30.2 s.
 */
const lapSec = 30;
const greenAt = 20;

/**
 * A short race as a simulator reports it: a grid behind the line, the green at 20 s, laps of 30 s and a little
 * more for each car, the finish when the first has done its laps.
 */
export function rawRace({ cars = 5, laps = 4, teamRacing = false, countLagSec = 0 }: RawRaceOptions = {}) {
  const drivers = Array.from({ length: cars }, (_, carIdx) => identity(carIdx, teamRacing));
  const qualifying = drivers.map(({ carIdx }) => ({ carIdx, place: carIdx + 1, classPlace: 0, bestSec: 29 }));
  const blocks: RawResultBlock[] = [
    { sessionNum: 2, name: 'RACE', subType: '', kind: 'race', warmup: false, rows: [] },
  ];
  // Car 0 starts foremost and is the quickest, so its time decides: for 4 laps 20 + (4 + 1/300) ×
  // 30 = 140.1 s.
  const finishAt = greenAt + distanceTime(0, laps);

  // `patch` sees the computed car and overwrites single fields of it. Giving one car another
  // `place` or `pct` therefore leaves the order and gaps of the others as they were.
  function frame(
    time: number,
    patch: (car: RawCar) => Partial<RawCar> = () => ({}),
    state: Partial<SimState> = {},
  ): RawFrame {
    const driven = drivers.map(({ carIdx }) => distance(carIdx, time));
    const order = driven.map((_, carIdx) => carIdx).sort((a, b) => (driven[b] ?? 0) - (driven[a] ?? 0));
    let racePhase: SimState['racePhase'] = time < greenAt ? 'pre' : 'racing';
    if (time >= finishAt) racePhase = 'checkered';
    return {
      state: {
        sessionTime: time,
        sessionNum: 2,
        subSessionId: 7,
        sessionKind: 'race',
        racePhase,
        trackLengthM: 2400,
        sectorStartPct: [0, 0.34, 0.67],
        sessionLapsTotal: laps,
        teamRacing,
        ...state,
      },
      sessionName: 'RACE',
      sessionSubType: '',
      blocks,
      qualifying,
      simStats: null,
      cars: drivers.map((who) => {
        // The fractional distance of this car; it hides the race length of the same name outside.
        const laps = driven[who.carIdx] ?? 0;
        const leader = driven[order[0] ?? 0] ?? 0;
        // On the grid the distance is just below 0 and would round down to -1, hence the lower
        // bound. With a lag of 2 s, car 0 crosses the line at 50.1 s but has its first lap counted
        // at 52.1 s, while `pct` starts over at once.
        const counted = Math.max(0, Math.floor(distance(who.carIdx, time - countLagSec)));
        // The gap is the difference in laps times 30 s, whatever the car's own pace: on the grid
        // car 4 is 4/300 of a lap, or 0.4 s, behind car 0.
        const car = rawCar(who, laps, counted, order.indexOf(who.carIdx) + 1, (leader - laps) * lapSec);
        return { ...car, ...patch(car) };
      }),
    };
  }
  return { frame, drivers, greenAt, finishAt };
}

/** Laps from the line; below 0 on the grid. */
function distance(carIdx: number, time: number): number {
  // Car 0 stands 1/300 of a lap before the line, which is 8 m of the 2400 m, and each further car
  // another 8 m back.
  return Math.max(0, time - greenAt) / (lapSec + carIdx / 20) - (carIdx + 1) / 300;
}

/**
 * Seconds from the green until the car has done these laps: `distance` solved for the time, so the
 * two must change together.
 */
function distanceTime(carIdx: number, laps: number): number {
  return (laps + (carIdx + 1) / 300) * (lapSec + carIdx / 20);
}

function identity(carIdx: number, teamRacing: boolean): RawIdentity {
  return {
    carIdx,
    carNumber: String(carIdx + 1),
    driverName: `Driver ${carIdx + 1}`,
    custId: 100 + carIdx,
    teamName: teamRacing ? `Team ${carIdx + 1}` : null,
    carId: 1,
    carPath: '',
    paintUrl: null,
    classId: 1,
    className: '',
    classColor: '#ffffff',
    classLapSec: lapSec,
    iRating: null,
    licString: null,
    country: null,
    incidentCount: 0,
  };
}

function rawCar(who: RawIdentity, driven: number, laps: number, place: number, gapSec: number): RawCar {
  // Rounding down also suits the grid: a distance of -1/300 becomes 299/300, a place shortly
  // before the line.
  const pct = driven - Math.floor(driven);
  // `laps` is the delayed count here, so the lap time appears together with it. As a car's pace
  // never changes, its last lap is also its best.
  const lastSec = laps > 0 ? lapSec + who.carIdx / 20 : null;
  return {
    who,
    pct,
    laps,
    loc: 'on-track',
    onPitRoad: false,
    place,
    classPlace: place,
    gapSec,
    intoLapSec: pct * lapSec,
    lastSec,
    bestSec: lastSec,
    bestLapNum: laps > 0 ? 1 : null,
    speedKph: null,
    flag: 'none',
    paceFlags: null,
    paceLine: null,
    paceRow: null,
    surface: 1,
    steerRad: 0,
    gear: 5,
    rpm: 7000,
    tyre: null,
    qualTyre: null,
    fastRepairs: 0,
  };
}
