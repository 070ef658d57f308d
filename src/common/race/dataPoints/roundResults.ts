// Which session's results a list shows, and what its rows say.
import type { ResultsPick } from '../../domain/data/listSource.ts';
import { isPlaced } from '../../domain/enums.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import type { ResultRow, SessionResult } from '../../domain/live/raceRecords.ts';
import { finiteOrNull } from '../../lib/finiteOrNull.ts';
import { carByCustId, carByIdx } from '../carTables.ts';
import type { ListItemRow } from './context.ts';

/**
 * Translates the picks of a list into the kinds that results carry; only 'qualify' is spelled
 * differently.
 */
const kinds = { qualify: 'qualifying', practice: 'practice', race: 'race' } as const;

/** The latest session that fits; "previous" is one that is over. Sessions without rows don't count. */
export function pickRoundResults(
  results: readonly SessionResult[],
  pick: ResultsPick,
  currentSessionNum: number | null | undefined,
): SessionResult | null {
  const fits = ({ sessionNum, current, kind }: SessionResult) => {
    if (typeof pick === 'object') return sessionNum === pick.sessionNum;
    // Without a known current session the limit is infinite, so each session not marked as current
    // fits. With current session 2, only numbers below 2 do.
    if (pick === 'previous') return !current && sessionNum < (currentSessionNum ?? Number.POSITIVE_INFINITY);
    return kind === kinds[pick];
  };
  // The filter makes a new array, so sorting doesn't reorder the caller's results. The highest
  // session number wins.
  return (
    results
      .filter((result) => result.rows.length > 0 && fits(result))
      .sort((a, b) => b.sessionNum - a.sessionNum)[0] ?? null
  );
}

/**
 * Joins a result with the car now in the standings, by id or, where the id is 0, by index. The
 * shown values come from the result itself, so a row stays complete when its car is null. A
 * disqualified entrant gets no place.
 */
export function resultsRowItem(row: ResultRow, cars: readonly StandingsCar[]): ListItemRow {
  const car = row.custId ? carByCustId(cars, row.custId) : carByIdx(cars, row.carIdx);
  return {
    custId: row.custId || car?.custId || null,
    car,
    item: {
      position: row.dsq ? null : placeOrNull(row.position),
      classPosition: row.dsq ? null : placeOrNull(row.classPosition),
      driverName: row.driverName,
      carNumber: row.carNumber,
      className: row.className,
      classColor: row.classColor,
      lapsComplete: row.lapsComplete,
      bestLapTimeSec: row.bestLapTimeSec,
      gapToWinnerSec: finiteOrNull(row.gapToWinnerSec),
      lapsDown: finiteOrNull(row.lapsDown),
      dsq: row.dsq,
      country: row.country || null,
    },
  };
}

/** An entrant without a place would read "P0". */
function placeOrNull(position: number): number | null {
  return isPlaced(position) ? position : null;
}
