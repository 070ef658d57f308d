import { joinRecords } from '../lib/joinRecords.ts';
import type { LeagueServices } from './contracts.ts';

/** `start`, `stop`, `sync` and `refreshSources` run wherever they are answered; any other member belongs to one. */
export function joinLeagueServices(all: readonly LeagueServices[]): LeagueServices {
  const own = all.map(({ start, stop, sync, refreshSources, ...others }) => others);
  const inEach = (run: (services: LeagueServices) => void) => {
    for (const services of all) run(services);
  };
  return {
    ...joinRecords<LeagueServices>(own),
    start: (runtime) => inEach((services) => services.start?.(runtime)),
    stop: async () => void (await Promise.all(all.map(async (services) => services.stop?.()))),
    sync: () => inEach((services) => services.sync?.()),
    refreshSources: () => inEach((services) => services.refreshSources?.()),
  };
}
