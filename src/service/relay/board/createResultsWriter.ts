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
      const signature = sessions.map(resultsKey).join('\n');
      if (isWriting || signature === written) return;
      isWriting = true;
      try {
        await viewers.write('results.json', {
          sessionIdentity: { subSessionId, sessionNum },
          sessions: sessions.map((session) => ({ ...session, rows: session.rows.map(publicRow) })),
        });
        written = signature;
      } finally {
        isWriting = false;
      }
    },
  };
}

function resultsKey({ sessionNum, kind, current, rows }: SessionResult): string {
  const cars = rows.map((row) =>
    [row.carIdx, row.position, row.lapsComplete, row.bestLapTimeSec, row.dsq, row.disconnected].join(),
  );
  return [sessionNum, kind, current, ...cars].join(';');
}

/** Without what tells who somebody is beyond the race. */
function publicRow({ custId: _custId, country: _country, ...row }: SessionResult['rows'][number]) {
  return row;
}
