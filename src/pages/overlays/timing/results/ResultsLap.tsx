import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { LastLap } from '../../kit/LastLap.tsx';
import type { ResultsLookProps } from './contracts.ts';

/** The lap that gave a car its place; of a race, where none did, the last one. */
export function ResultsLap({ car, view }: { car: StandingsCar; view: ResultsLookProps['view'] }) {
  const { byBest, timeDecimals } = view;
  if (byBest) return formatLapTime(car.bestLapTimeSec, timeDecimals);
  return <LastLap car={car}>{formatLapTime(car.lastLapTimeSec, timeDecimals)}</LastLap>;
}
