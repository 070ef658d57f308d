import equal from 'fast-deep-equal';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { ferroLapOf } from '../../../../logic/ferro/ferroLapOf.ts';
import { lapCountsOf } from '../../../../logic/race/lapDisplay.ts';

/** The leader's lap and the length of the race; null where not known, and outside of races. */
export function useRaceLap(): { readonly lap: number | null; readonly of: number | null } {
  const counts = useTopic(
    'session',
    (session) => (session.sessionKind === 'race' ? lapCountsOf(session) : null),
    equal,
  );
  const cars = useTopic('standings', (standings) => standings.cars) ?? [];
  return counts ? ferroLapOf(counts, cars) : { lap: null, of: null };
}
