/*
 * Reads one session value from the first source that applies: the derived values, a reader of its
 * own, or the plain member of the live data or session. Missing values end as null.
 */
import type { BoundValue } from '../../domain/data/binding.ts';
import type { DataPoint } from '../../domain/data/types.ts';
import type { SessionPayload } from '../../domain/live/payloads.ts';
import { finiteOrNull } from '../../lib/finiteOrNull.ts';
import { isCautionTallyPartial } from '../raceStates.ts';
import { type BindingContext, memberValue, type Reader } from './context.ts';
import { sessionRaceReaders } from './sessionRace.ts';

const readers = new Map<string, Reader<SessionPayload>>(
  Object.entries({
    ...sessionRaceReaders,
    pitLane: ({ pitLane }) => pitLane?.state,
    trackLengthKm: ({ trackLengthM }) => {
      const metres = finiteOrNull(trackLengthM);
      // Rounds to 10 m: 5891 gives 589.1, then 589, then 5.89 km.
      return metres === null ? null : Math.round(metres / 10) / 100;
    },
    trackCornerCount: ({ cornerOverrides }) => cornerOverrides?.length || null,
    splitNumber: ({ split }) => finiteOrNull(split?.split),
    splitTotal: ({ split }) => finiteOrNull(split?.total),
  } satisfies Record<string, Reader<SessionPayload>>),
);

export function sessionValue(point: DataPoint, context: BindingContext): BoundValue {
  const { key: field, topic } = point;
  const { session, liveData } = context;
  if (point.derived && !point.computed) return context.derived?.[field] ?? null;
  const read = readers.get(field);
  // A field with a reader ends here, even without a session.
  if (read) return (session && read(session, context)) ?? null;
  // A count that missed earlier cautions would be too low, so none is shown.
  if (field === 'cautionCount' && session && isCautionTallyPartial(session)) return null;
  return memberValue(topic === 'liveData' ? liveData : session, field);
}
