// What happened in the event so far, for the lists of events and clips. The control window records it, the others hear
// from it; a page without one records for itself.
import { useWindowShare, windowShare } from '../../core/windows/windowShare.ts';
import type { IncidentRecord } from '../../logic/incidents/incidentRecords.ts';
import type { ReplayMoment } from '../replay/eventReplayJump.ts';
import type { EventDescription } from './describeEvent.ts';

export interface SessionEvent
  extends EventDescription,
    Pick<IncidentRecord, 'sessionTime' | 'wallTime' | 'carIdx' | 'carNumber' | 'driverName' | 'lap'> {
  readonly id: string;
  /** As the detector calls it; "fastestLap" for those. */
  readonly srcKind: IncidentRecord['kind'] | 'fastestLap';
  readonly source: IncidentRecord['source'];
  readonly leftWorldAt?: number;
  /** `sessionKey` of the session in which it happened, and the simulator's own number of it. */
  readonly sessionKey: string;
  readonly simSessionNum: number;
}

export type RecorderRequest = 'clear';

export const sessionEvents = windowShare<readonly SessionEvent[], RecorderRequest>(
  'qor.events',
  [],
  (show) => {
    const recording = import('./recordEvents.ts').then((m) => m.recordEvents(show, { keeps: false }));
    return () => void recording.then(({ end }) => end());
  },
);

/** The newest first. Each change makes a new list. */
export function useSessionEvents(): readonly SessionEvent[] {
  return useWindowShare(sessionEvents);
}

/** In all windows. */
export const clearSessionEvents = () => sessionEvents.ask('clear');

export function momentOf({ srcKind, ...event }: SessionEvent): ReplayMoment {
  return { ...event, kind: srcKind };
}
