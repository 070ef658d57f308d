/*
 * Builds a past for the race from its cars: recent laps with sectors, two stints for each of the
 * first ten cars, and a few incidents. All times follow from the car's index, so repeated calls
 * give the same history. An empty car list gives empty lists under a session key that is still
 * valid.
 */
import type {
  HistoryIncident,
  HistoryLap,
  HistoryPayload,
  SessionPayload,
  StandingsCar,
} from '#common/domain/live/payloads.ts';
import type { StintRecord } from '#common/domain/live/simState.ts';
import { rounded } from '../../../../core/live/demoField.ts';
import { sampleCoDriver, samplePitTimes } from './sampleCars.ts';

const LAPS = 10;
const CARS_WITH_STINTS = 10;
const STINT_LAP_SEC = 93.4;

export function sampleHistory(
  session: Pick<SessionPayload, 'subSessionId' | 'sessionNum'> | undefined,
  cars: readonly StandingsCar[],
): HistoryPayload {
  return {
    sessionKey: `${session?.subSessionId ?? 0}:${session?.sessionNum ?? 0}`,
    laps: cars.map((car, index) => ({ carIdx: car.carIdx, custId: car.custId, laps: lapsOf(car, index) })),
    stints: cars
      .slice(0, CARS_WITH_STINTS)
      .flatMap((car, i) => [1, 2].map((stint) => stintOf(car, i, stint))),
    incidents: incidentsOf(cars),
  };
}

/** The best lap is the last but two. */
function lapsOf({ bestLapTimeSec, lap }: StandingsCar, index: number): HistoryLap[] {
  // A best lap of 0 or less counts as none, so the third car gets 92 + 2 * 0.35 = 92.7.
  const best = bestLapTimeSec && bestLapTimeSec > 0 ? bestLapTimeSec : 92 + index * 0.35;
  // On lap 20 the last finished lap is 19 and the list covers laps 10 to 19.
  const last = Math.max(LAPS, lap || 12) - 1;
  return Array.from({ length: LAPS }, (_, at) => {
    // Each other lap is at least 0.12 seconds slower, which keeps the best one unique. For index
    // 0, the second lap is 0.12 + 7 * 0.07 = 0.61 slower.
    const timeSec = at === LAPS - 3 ? best : best + 0.12 + ((7 * at + 3 * index) % 9) * 0.07;
    // The third sector is what remains, so the three add up to the lap: 92 gives 28.52, 34.96 and
    // 28.52.
    const first = rounded(timeSec * 0.31, 3);
    const second = rounded(timeSec * 0.38, 3);
    return {
      lap: last - LAPS + 1 + at,
      timeSec,
      sectors: [first, second, rounded(timeSec - first - second, 3)],
    };
  });
}

function stintOf({ carIdx, carNumber, driverName }: StandingsCar, index: number, stint: number): StintRecord {
  const laps = 14 + ((index + stint) % 3);
  const { lane, box } = samplePitTimes(index);
  return {
    carIdx,
    carNumber,
    driver: stint === 1 ? driverName : sampleCoDriver(index),
    stintCount: stint,
    laps,
    timeSec: laps * STINT_LAP_SEC,
    endedAtLap: stint * 15,
    pitLaneSec: lane,
    pitBoxSec: box,
  };
}

/** The newest first. */
function incidentsOf(cars: readonly StandingsCar[]): HistoryIncident[] {
  if (cars.length === 0) return [];
  // Wraps around in short fields: with two cars, place 3 is the second car.
  const carAt = (place: number) => {
    const { carNumber = '', driverName = '' } = cars[place % cars.length] ?? {};
    return { carNumber, driverName };
  };
  return [
    {
      id: 4,
      kind: 'contact',
      lap: 18,
      sessionTime: 1710,
      ...carAt(3),
      otherCarNumber: carAt(4).carNumber,
      causedCaution: true,
    },
    { id: 3, kind: 'off', lap: 14, sessionTime: 1320, ...carAt(6) },
    { id: 2, kind: 'penalty', lap: 9, sessionTime: 860, ...carAt(2) },
    { id: 1, kind: 'pit', lap: 6, sessionTime: 590, ...carAt(1) },
  ];
}
