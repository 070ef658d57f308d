// What graphics wait for, one after the other: whatever says that it is ready comes in one of these moments.
import { setTimeout as sleep } from 'node:timers/promises';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import type { MockOverrides } from '../../src/service/sim/mock/overrides.ts';
import { direct, post, say } from '../../tests/lib/say.ts';

/**
 * Spread below each race moment's own state, so that nothing set by the moment before lingers: the
 * yellow flag, say, takes back the penalty and the focused car.
 */
const usual: MockOverrides = {
  ...{ flag: null, oneToGreen: null, pacing: null, startLight: null, focusedCarIdx: null },
  ...{ penalty: null, pitCarIdx: null, radioCarIdx: null, fastestCarIdx: null },
};
/** For the slowest to come up. */
const MOMENT_MS = 2500;

export async function passMoments(url: string, look: () => Promise<void>): Promise<void> {
  // Like tell and configure, this only builds a function. Nothing is sent until the loop calls it.
  const race = (state: MockOverrides) => () => post(url, 'mock-state/set', { ...usual, ...state });
  const tell = (message: HubMessage) => () => say(Number(new URL(url).port), message);
  const configure = (config: Extract<HubMessage, { kind: 'setSceneConfig' }>['config']) =>
    tell({ kind: 'setSceneConfig', config });
  // Order matters where one moment undoes another: live ends the replay, and the last entry
  // switches raceInfo off again.
  const moments: readonly (() => Promise<void>)[] = [
    race({ radioCarIdx: 4, fastestCarIdx: 6 }),
    race({ pitCarIdx: 5, focusedCarIdx: 5 }),
    race({ penalty: { carIdx: 3, flag: 'black' }, focusedCarIdx: 3 }),
    race({ flag: 'yellow' }),
    race({ flag: 'caution', pacing: true }),
    race({ flag: 'caution', pacing: true, oneToGreen: true }),
    race({ flag: 'green', startLight: 'go' }),
    tell({ kind: 'setAnnouncement', text: 'Car 7: no further action' }),
    tell({ kind: 'strategyCommand', cmd: 'fireStayedOut' }),
    () => direct(url, 'search?target=prevLap'),
    () => direct(url, 'live'),
    tell({ kind: 'triggerBumper', id: 'ad' }),
    configure({ raceInfo: { active: true } }),
    configure({ raceInfo: { active: false } }),
  ];
  for (const happen of moments) {
    await happen();
    // Looks at once and then about every 300 ms, so at most nine times in 2500 ms, fewer when a
    // look itself is slow.
    for (let since = Date.now(); Date.now() - since < MOMENT_MS; await sleep(300)) await look();
  }
  // The announcement isn't part of the race state, so it is cleared by its own message; the empty
  // race state after it resets the rest to null.
  await tell({ kind: 'setAnnouncement', text: null })();
  await race({})();
}
