// What the service stores for the operator (rosters, leagues, set-ups) changes in one window and shows in all.
import { listeners } from '#common/lib/listeners.ts';

export type LeagueChange = 'roster' | 'leagues' | 'setup';

const changes = listeners<LeagueChange>();
let channel: BroadcastChannel | null = null;

function otherWindows(): BroadcastChannel {
  if (!channel) {
    channel = new BroadcastChannel('qor.leagueChange');
    channel.onmessage = ({ data }) => changes.emit(data);
  }
  return channel;
}

/** Called by whoever has stored something new. */
export function announceChange(change: LeagueChange): void {
  otherWindows().postMessage(change);
  changes.emit(change);
}

/** Hears the changes of this window and of all others. Returns the end of it. */
export function onLeagueChange(listener: (change: LeagueChange) => void): () => void {
  otherWindows();
  return changes.subscribe(listener);
}
