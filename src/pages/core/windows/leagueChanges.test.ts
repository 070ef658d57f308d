/*
 * Checks that one announcement reaches a listener in this window directly and other windows
 * through the broadcast channel, played here by a second channel object of the same name.
 */
import { expect, test, vi } from 'vitest';
import { announceChange, onLeagueChange } from './leagueChanges.ts';

test('a change is heard in this window and in all others', async () => {
  const otherWindow = new BroadcastChannel('qor.leagueChange');
  const there: unknown[] = [];
  otherWindow.onmessage = ({ data }) => there.push(data);
  const here: string[] = [];
  const stop = onLeagueChange((change) => here.push(change));
  announceChange('roster');
  otherWindow.postMessage('setup');
  await vi.waitFor(() => expect([there, here]).toEqual([['roster'], ['roster', 'setup']]));
  stop();
  announceChange('leagues');
  // Still the two from before: 'leagues' came after stop().
  expect(here).toHaveLength(2);
  otherWindow.close();
});
