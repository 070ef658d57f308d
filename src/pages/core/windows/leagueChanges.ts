// What the service stores for the operator (rosters, leagues, set-ups) changes in one window and shows in all.
import { listeners } from '#common/lib/listeners.ts';
import { windowNews } from './windowNews.ts';

export type LeagueChange = 'roster' | 'leagues' | 'setup';

const own = listeners<LeagueChange>();
const others = windowNews<LeagueChange>('qor.leagueChange');

/** Called by whoever has stored something new. */
export function announceChange(change: LeagueChange): void {
  others.tell(change);
  own.emit(change);
}

/** Hears the changes of this window and of all others. Returns the end of it. */
export function onLeagueChange(listener: (change: LeagueChange) => void): () => void {
  const ends = [own.subscribe(listener), others.hear(listener)];
  return () => {
    for (const end of ends) end();
  };
}
