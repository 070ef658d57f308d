import equal from 'fast-deep-equal';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { ferroDistance, ferroLapOf } from '../../../../logic/ferro/ferroLapOf.ts';
import { lapCountsOf } from '../../../../logic/race/lapDisplay.ts';

interface RaceLap {
  readonly lap: number | null;
  readonly of: number | null;
  /** See `ferroDistance`. */
  readonly distance: number | null;
}

/** The leader's lap and the length of the race; null where not known, and outside of races. */
export function useRaceLap(): RaceLap {
  const counts = useTopic(
    'session',
    (session) => (session.sessionKind === 'race' ? lapCountsOf(session) : null),
    equal,
  );
  const cars = useTopic('standings', (standings) => standings.cars) ?? [];
  if (!counts) return { lap: null, of: null, distance: null };
  return { ...ferroLapOf(counts, cars), distance: ferroDistance(counts, cars) };
}
