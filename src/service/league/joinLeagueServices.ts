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
  const inEach = (run: (services: LeagueServices) => void) => {
    for (const services of all) runApart('a part of the league', () => run(services));
  };
  return {
    ...joinRecords<LeagueServices>(own),
    start: (runtime) => inEach((services) => services.start?.(runtime)),
    stop: async () => void (await Promise.all(all.map(async (services) => services.stop?.()))),
    sync: () => inEach((services) => services.sync?.()),
    refreshSources: () => inEach((services) => services.refreshSources?.()),
  };
}
