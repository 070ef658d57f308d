import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { placedBlocks } from '../../race/model/resultRows.ts';
import type { ViewerPublisher } from '../room/contracts.ts';
import type { VisibleRace } from './hiddenCars.ts';

/** Writes the results of the event's sessions for viewers whenever they changed. */
export function createResultsWriter() {
  let written = '';
  let isWriting = false;

  return {
    /** What could not be written comes again with the next call. */
    async write({ state }: VisibleRace, viewers: ViewerPublisher): Promise<void> {
      const { subSessionId, sessionNum } = state;
      const sessions = placedBlocks(state.sessionResults) ?? [];
      const results = {
        sessionIdentity: { subSessionId, sessionNum },
        sessions: sessions.map((session) => ({ ...session, rows: session.rows.map(publicRow) })),
      };
      // A name that is set right after the flag counts as well.
      const text = JSON.stringify(results);
      if (isWriting || text === written || (sessions.length === 0 && !written)) return;
      isWriting = true;
      try {
        await viewers.write('results.json', results);
        written = text;
      } finally {
        isWriting = false;
      }
    },
  };
}

/** Without what tells who somebody is beyond the race. */
function publicRow({ custId: _custId, country: _country, ...row }: SessionResult['rows'][number]) {
  return row;
}
