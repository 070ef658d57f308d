/*
 * Reads from the standings whether somebody has finished and which lap the race is on. Both
 * results have the names that `statusProgress` takes them by.
 */
import equal from 'fast-deep-equal';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { leaderLap } from '#common/race/laps.ts';
import { finishSeen } from '#common/race/raceStates.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import type { StatusProgressInput } from './statusReadout.ts';

/** What the cars tell of how far the race has come. */
export function useFieldStatus(
  session: SessionPayload | null,
): Required<Pick<StatusProgressInput, 'finishSeen' | 'leaderLap'>> {
  // The selector builds a new object each time, so it is compared by content.
  const field = useTopic(
    'standings',
    ({ cars }) => ({
      firstCarLap: cars.find(({ position }) => position === 1)?.lap,
      finishSeen: finishSeen(cars),
    }),
    equal,
  );
  // Before any standings nobody counts as finished, and `leaderLap` gets no lap of the first car.
  return {
    finishSeen: field?.finishSeen ?? false,
    leaderLap: leaderLap(session, field?.firstCarLap),
  };
}
