import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';

export interface SubmissionRow {
  custId: number;
  driverName: string;
  carNumber: string;
  teamName: string;
  carClass: string;
  finishPos: number;
  classPos: number;
  startPos: number;
  laps: number;
  lapsLed: null;
  incidents: null;
  status: 'dsq' | 'running';
  bestLapMs: number | null;
  /** In ten-thousandths of a second. */
  bestLapTime: number | null;
  /** Seconds behind the winner. */
  finishGap?: number;
  qualifyingMs?: number;
}

const MAX_ROWS = 250;
const CAR_NUMBER = /^[A-Za-z0-9]{1,4}$/;

/** The classified field as a league takes it. */
export function submissionRows(cars: readonly SimCar[]): SubmissionRow[] {
  return cars
    .filter(({ custId, position }) => custId > 0 && isPlaced(position))
    .sort((a, b) => a.position - b.position)
    .slice(0, MAX_ROWS)
    .map((car) => {
      const { position, classPosition, startPosition, lapsCompleted, lap, finish } = car;
      // A lap from qualifying is none of the race's.
      const bestSec = !car.bestLapFromQual && car.bestLapTimeSec ? car.bestLapTimeSec : null;
      const gap = finish?.gapToWinnerSec ?? null;
      return {
        custId: car.custId,
        driverName: car.driverName.slice(0, 80),
        carNumber: CAR_NUMBER.test(car.carNumber) ? car.carNumber : '',
        teamName: (car.team ?? '').slice(0, 80),
        carClass: car.className.slice(0, 40),
        finishPos: position,
        classPos: isPlaced(classPosition) ? classPosition : position,
        startPos: isPlaced(startPosition) ? startPosition : 0,
        laps: lapsCompleted > 0 ? lapsCompleted : Math.max(0, lap - 1),
        ...{ lapsLed: null, incidents: null, status: car.carFlag === 'dsq' ? 'dsq' : 'running' },
        bestLapMs: bestSec && Math.round(bestSec * 1000),
        bestLapTime: bestSec && Math.round(bestSec * 10_000),
        ...(gap !== null && { finishGap: gap }),
        ...(car.bestQualLapTimeSec && { qualifyingMs: Math.round(car.bestQualLapTimeSec * 1000) }),
      };
    });
}
