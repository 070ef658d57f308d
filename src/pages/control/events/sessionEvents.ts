import { emptyRaceLists, type SessionEvent } from '#common/race/incidents/raceLists.ts';
import { useTopicPayload } from '../../core/live/topicHooks.ts';
import type { ReplayMoment } from '../replay/eventReplayJump.ts';

/** What happened in the event so far, the newest first. Each change makes a new list. */
export function useSessionEvents(): readonly SessionEvent[] {
  return (useTopicPayload('events') ?? emptyRaceLists.events).events;
}

export function momentOf({ srcKind, ...event }: SessionEvent): ReplayMoment {
  return { ...event, kind: srcKind };
}
