// The lap chart's frame: laps, stints and incidents of one session, cut to what a page can show.
import type { HistoryIncident } from '../../../common/domain/live/payloads.ts';

export interface IncidentRecord extends Omit<HistoryIncident, 'causedCaution'> {
  sessionNum?: number;
  source: 'live' | 'event' | 'replay';
  causedCaution?: boolean;
}
