import { joinRecords } from '../lib/joinRecords.ts';
import type { Log } from '../lib/log.ts';
import { createRunApart } from '../lib/runApart.ts';
import type { LeagueServices } from './contracts.ts';

/**
 * `start`, `stop`, `sync` and `refreshSources` run wherever they are answered, and one that fails holds up no other.
 * Any other member belongs to one.
 */
export function joinLeagueServices(all: readonly LeagueServices[], log: Pick<Log, 'error'>): LeagueServices {
  const runApart = createRunApart(log.error);
  const own = all.map(({ start, stop, sync, refreshSources, ...others }) => others);
  /** Goes only to those who answer: at each state of the race, that is one or two. */
  const inEach = <A extends unknown[]>(answers: readonly (((...args: A) => void) | undefined)[]) => {
    const given = answers.filter((answer) => answer !== undefined);
    return (...args: A) => {
      for (const answer of given) runApart('a part of the league', () => answer(...args));
    };
  };
  return {
    ...joinRecords<LeagueServices>(own),
    start: inEach(all.map(({ start }) => start)),
    stop: async () => void (await Promise.all(all.map(async (services) => services.stop?.()))),
    sync: inEach(all.map(({ sync }) => sync)),
    refreshSources: inEach(all.map(({ refreshSources }) => refreshSources)),
  };
}
