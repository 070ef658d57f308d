// The incidents of the event, as the service lists them for all windows.
import { emptyRaceLists, type IncidentLog, type IncidentRow } from '#common/race/incidents/raceLists.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopicPayload } from '../../core/live/topicHooks.ts';

/** The newest first. Each change makes a new list. Somebody must read it live: `useIncidentLog`, or the topic itself. */
export function readIncidentTimeline(): readonly IncidentRow[] {
  return (getOverlayHubClient().lastPayload('incidents') ?? emptyRaceLists.incidents).rows;
}

export function useIncidentLog(): IncidentLog {
  return useTopicPayload('incidents') ?? emptyRaceLists.incidents;
}
