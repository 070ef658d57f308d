import type { SessionResult } from '#common/domain/live/raceRecords.ts';

/** Names the results of the race: another one as soon as a place, or whether they count, changes. Null: no race yet. */
export function raceResultsKey(results: readonly SessionResult[], isOfficial: boolean): string | null {
  const race = results.findLast(({ kind, rows }) => kind === 'race' && rows.length > 0);
  if (!race) return null;
  const places = race.rows
    .toSorted((a, b) => a.position - b.position)
    .map(({ carNumber, position, dsq }) => `${carNumber}:${position}${dsq ? 'd' : ''}`);
  return [isOfficial ? 'official' : 'provisional', race.sessionNum, places.join(',')].join('|');
}
