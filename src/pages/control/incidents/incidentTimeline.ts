import { emptyRaceLists, type IncidentLog } from '#common/race/incidents/raceLists.ts';
import { useTopicPayload } from '../../core/live/topicHooks.ts';

/** The incidents of the event, as the service lists them for all windows. */
export function useIncidentLog(): IncidentLog {
  return useTopicPayload('incidents') ?? emptyRaceLists.incidents;
}
