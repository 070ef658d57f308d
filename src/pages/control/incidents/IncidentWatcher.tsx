/*
 * Runs one speaking watch from mount to unmount: what it publishes goes to the keeper, and the
 * keeper's requests call the watch's methods by name.
 */
import { useEffect } from 'react';
import { incidentLog } from './incidentTimeline.ts';
import { watchIncidents } from './watchIncidents.ts';

/** Watches the race for all windows. Shows nothing. */
export function IncidentWatcher() {
  useEffect(() => {
    const keeper = incidentLog.keep((request) => watching[request]());
    const watching = watchIncidents(keeper.publish, { speaks: true });
    return () => {
      watching.end();
      keeper.close();
    };
  }, []);
  return null;
}
