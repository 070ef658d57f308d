import { oncePer } from '../../lib/oncePer.ts';
import type { StandingsTable } from './types.ts';

type Standings = StandingsTable & { external?: true };

/**
 * Nobody is champion, or out of the playoff, while the race that decides it still counts in the points. Once the title is
 * decided nobody goes any further, and there is no cut.
 */
export const standingsOnAir = oncePer((standings: Standings): Standings => {
  if (!standings.projected && standings.phase === 'complete') {
    const drivers = standings.drivers.map((row) => ({ ...row, advancing: null }));
    return { ...standings, cutLine: null, drivers };
  }
  if (!standings.projected || standings.phase === 'regular') return standings;
  const drivers = standings.drivers.map((row) => ({
    ...row,
    advancing: row.beforeRace?.advancing ?? row.advancing,
    eliminated: row.beforeRace?.eliminated ?? row.eliminated,
  }));
  return { ...standings, phase: 'playoff', drivers };
});
