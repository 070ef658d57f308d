import equal from 'fast-deep-equal';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { drivenBestLap, SAME_LAP_SEC } from '#common/race/bestLapDriver.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import type { FastestLapCard } from './fastestLapCard.ts';

/** The lap on which it was driven; null once the car has a better one, and while that isn't known. */
export function useLapOf(card: FastestLapCard | null): number | null {
  const bests = useTopic('session', ({ driverBests }: SessionPayload) => driverBests, equal) ?? [];
  const lap = useTopic('standings', ({ cars }) => {
    const car = cars.find(({ carIdx }) => carIdx === card?.carIdx);
    return card && car ? lapOf(card, car, bests) : null;
  });
  return lap ?? null;
}

function lapOf(
  { timeSec }: FastestLapCard,
  car: StandingsCar,
  driverBests: SessionPayload['driverBests'],
): number | null {
  const best = drivenBestLap(car, driverBests);
  return best && Math.abs(best.sec - timeSec) <= SAME_LAP_SEC ? best.lap : null;
}
