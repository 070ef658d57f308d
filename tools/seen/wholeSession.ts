// What says all through a session that it is ready, and never comes.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { isCooldown } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import type { MockOverrides } from '../../src/service/sim/mock/overrides.ts';
import { direct, post, say } from '../../tests/lib/say.ts';
import type { ReadRace } from '../onAir/followRace.ts';
import type { Doubt } from './doubts.ts';
import { isReady, type SaidOfGraphic, saidOfGraphics } from './saidOfGraphics.ts';

interface Watched {
  readonly url: string;
  readonly race: ReadRace;
  readonly desk: Page;
}

const LOOK_MS = 400;
/** Between two calls, so that each graphic can be seen. */
const CALL_MS = 3000;
/** Some come with the flag. */
const AFTER_MS = 5000;
/** Of the session: what was ready for a moment only may have had none. */
const MOSTLY = 0.6;

export async function neverCome({ url, race, desk }: Watched): Promise<readonly Doubt[]> {
  const calls = callsOf(url);
  const looks: (readonly SaidOfGraphic[])[] = [];
  const come = new Set<string>();
  const look = async () => {
    const said = await desk.evaluate(saidOfGraphics);
    for (const { key, lamp } of said) if (lamp === 'air') come.add(key);
    looks.push(said);
  };
  const begun = sessionKey(race().session);
  const isOn = () => sessionKey(race().session) === begun && !isCooldown(race().session.racePhase);
  let made = 0;
  for (let called = Date.now(); isOn(); await sleep(LOOK_MS)) {
    await look();
    if (Date.now() - called < CALL_MS || race().session.racePhase === 'pre') continue;
    // Again and again: another graphic may have been in the way.
    await calls[made++ % calls.length]?.();
    called = Date.now();
  }
  for (const until = Date.now() + AFTER_MS; Date.now() < until; await sleep(LOOK_MS)) await look();
  // Some may have waited for them.
  if (made < calls.length) return [];
  const ready = Map.groupBy(looks.flat().filter(isReady), ({ key }) => key);
  console.error(
    `  ${[...ready].map(([key, { length }]) => `${key}${come.has(key) ? '' : '!'} ${length}`).join(', ')} of ${looks.length}`,
  );
  return [...ready].flatMap(([key, [first, ...others]]): Doubt[] =>
    come.has(key) || !first || others.length < MOSTLY * looks.length
      ? []
      : [{ kind: `${key} is ready and never comes`, what: `"${first.words}", "${first.tip}"` }],
  );
}

/** What else graphics wait for: the race does the rest. */
function callsOf(url: string): readonly (() => Promise<void>)[] {
  const tell = (message: HubMessage) => () => say(Number(new URL(url).port), message);
  const race = (state: MockOverrides) => () => post(url, 'mock-state/set', state);
  return [
    race({ radioCarIdx: 4, penalty: { carIdx: 3, flag: 'black' } }),
    race({ radioCarIdx: null, penalty: null }),
    tell({ kind: 'setAnnouncement', text: 'Car 7: no further action' }),
    () => direct(url, 'search?target=prevLap'),
    () => direct(url, 'live'),
    tell({ kind: 'strategyCommand', cmd: 'fireStayedOut' }),
    tell({ kind: 'triggerBumper', id: 'ad' }),
  ];
}
