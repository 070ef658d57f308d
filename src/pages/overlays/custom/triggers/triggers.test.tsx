/*
 * Drives graphics with a fake clock and injected live payloads, and reads which triggers fire and
 * when they end. Each test mounts a graphic with a probe inside, changes the race through the
 * page's hub client, moves the clock, and compares the fires that the probe saw last. Client,
 * clock and the probe's variable are shared by the tests, so a green flag with empty pits is sent
 * before each one. What is sent before mounting is a graphic's starting state; what comes
 * afterwards can fire.
 */
import { use } from 'react';
import { flushSync } from 'react-dom';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc, GraphicTrigger } from '#common/document/format/document.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { AlwaysShowContext, TriggerStateContext } from '../contexts.ts';
import { Graphic } from '../core/Graphic.tsx';
import { elementLoaders } from '../elements/registry.ts';
import { ManualFiresContext } from '../ManualFiresContext.ts';
import { surroundings } from '../surroundings.ts';
import type { FiredTriggers } from '../triggerStates.ts';

const client = getOverlayHubClient();
const { session, standings, liveData, director } = demoTopicPayload;
const [first, second] = standings.cars;

beforeAll(async () => {
  for (const { load } of surroundings) await preparePage(load);
  await preparePage(elementLoaders.panel);
});

/**
 * Sends the three topics inside one flush, so flag and pits change together. Cars are matched by
 * identity, so `pitting` must hold objects out of `standings.cars`; whoever isn't in it is off pit
 * road. The demo session is sent again too, which takes back a changed session number.
 */
async function tell(flag: string, pitting: readonly unknown[] = []) {
  const cars = standings.cars.map((car) => ({ ...car, onPitRoad: pitting.includes(car) }));
  flushSync(() => {
    client.injectPayload('session', session);
    client.injectPayload('standings', { ...standings, cars });
    client.injectPayload('liveData', { ...liveData, flag } as typeof liveData);
  });
  await rendered();
}

beforeEach(async () => {
  vi.useFakeTimers();
  vi.setSystemTime(1_000_000);
  await tell('green');
});

async function wait(ms: number) {
  flushSync(() => vi.advanceTimersByTime(ms));
  await rendered();
}

const caution: GraphicTrigger = {
  id: 'caution',
  source: { scope: 'session', field: 'flag' },
  fireOn: ['caution'],
  holdMs: 3000,
};
const pit: GraphicTrigger = {
  id: 'pit',
  scope: 'car',
  source: { scope: 'car', field: 'onPitRoad' },
  fireOn: [true],
  snapshot: [{ key: 'number', binding: { scope: 'car', field: 'carNumber' } }],
  armedWhile: { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'green' }] },
};

/**
 * Written by whichever probe drew last. With two graphics on the page it can't tell them apart, so
 * the first test counts bars for that.
 */
let seen: FiredTriggers | null = null;
function Probe() {
  seen = use(TriggerStateContext);
  return null;
}
const fires = (id: string) => seen?.[id]?.instances ?? [];

const graphic = (more: Partial<GraphicDoc>) =>
  ({
    id: 'g',
    slug: 'g',
    name: 'g',
    box: { w: 100, h: 100 },
    elements: [{ id: 'bar', type: 'panel', frame: { x: 0, y: 0, w: 1, h: 1 } }],
    ...more,
  }) as GraphicDoc;

async function air(more: Partial<GraphicDoc>) {
  const draw = () => <Graphic def={graphic(more)} previewObserver={<Probe />} />;
  const shown = show(draw());
  await rendered();
  return { ...shown, bars: () => shown.host.querySelectorAll('[data-el="bar"]').length };
}

test('a caution plays the sequence once; a graphic that comes up in the middle of one waits for the next', async () => {
  // The step ends after 1000 ms, the fire itself after 3000: 1002 ms take the bar away, and the
  // next 5000 the fire.
  const steps = [{ id: 's', targets: ['bar'], holdMs: 1000 }];
  const more = { triggers: [caution], sequence: { steps, startOn: { trigger: 'caution' } } };
  const { bars } = await air(more);
  expect(bars()).toBe(0);
  await tell('caution');
  expect(bars()).toBe(1);
  await tell('caution', [first]);
  await wait(1002);
  expect(bars()).toBe(0);
  await wait(5000);
  expect([bars(), fires('caution')]).toEqual([0, []]);
  // Mounted under a caution that already stands, so only the change to green and back can start
  // it.
  const late = await air(more);
  await wait(5000);
  expect(late.bars()).toBe(0);
  await tell('green');
  await tell('caution');
  expect([bars(), late.bars()]).toEqual([1, 1]);
});

test('a trigger of single cars fires for each of them, with what was true then, while it is armed', async () => {
  await air({ triggers: [pit] });
  await tell('green', [first]);
  await tell('green', [first, second]);
  const pitted = [first, second].map((car) => ({
    carIdx: car?.carIdx,
    value: true,
    snap: { number: car?.carNumber },
  }));
  expect(fires('pit')).toMatchObject(pitted);
  // Lets both fires run out, so that the empty list at the end can only mean that nothing fired
  // under caution, where `armedWhile` doesn't hold.
  await wait(6000);
  await tell('caution');
  await tell('caution', [first]);
  expect(fires('pit')).toEqual([]);
});

test('whoever talks is shown each time, but not when the page comes up in the middle of it', async () => {
  const talk = async (radioTransmitCarIdx: number | null) => {
    flushSync(() => client.injectPayload('liveData', { ...liveData, radioTransmitCarIdx }));
    await rendered();
    return fires('radio').length;
  };
  // Car 4 already talks when the graphic is mounted, so talking on gives 0. After silence the same
  // index counts as new and gives 1; 1500 ms later the hold of 1000 is over, and the next talk
  // gives 1 again.
  await talk(4);
  await air({
    triggers: [{ id: 'radio', source: { scope: 'session', field: 'radioTransmitCarIdx' }, holdMs: 1000 }],
  });
  const seenTalks = [await talk(4), await talk(null), await talk(4)];
  await wait(1500);
  expect([...seenTalks, await talk(null), await talk(4)]).toEqual([0, 0, 1, 0, 1]);
});

test('who is in the pits in a replay is no news; who has come in meanwhile is', async () => {
  const replay = (state: 'playing' | 'live') =>
    flushSync(() => client.injectPayload('director', { ...director, replay: { ...director.replay, state } }));
  replay('live');
  await air({ triggers: [pit] });
  await tell('green');
  replay('playing');
  await tell('green', [first]);
  replay('live');
  // The first car goes in during the replay, the second after it. 1000 ms after going live nothing
  // has fired yet; 1600 ms after it, only the second car has.
  await wait(1000);
  await tell('green', [second]);
  expect(fires('pit')).toEqual([]);
  await wait(600);
  expect(fires('pit')).toMatchObject([{ carIdx: second?.carIdx }]);
});

test('cars that begin a session in the pits have not come in', async () => {
  await air({ triggers: [pit] });
  await tell('green');
  // The session number moves on first and the standings follow by themselves: `tell` would send
  // the old session again.
  flushSync(() => client.injectPayload('session', { ...session, sessionNum: session.sessionNum + 1 }));
  await rendered();
  const cars = standings.cars.map((car) => ({ ...car, onPitRoad: true }));
  flushSync(() => client.injectPayload('standings', { ...standings, cars }));
  await rendered();
  expect(fires('pit')).toEqual([]);
});

test('a fire by hand is one fire, and shows nothing that was not armed when it began', async () => {
  const until = Date.now() + 2000;
  const draw = (manual: Record<string, number>) => (
    <ManualFiresContext value={manual}>
      <Graphic def={def} previewObserver={<Probe />} />
    </ManualFiresContext>
  );
  const def = graphic({ triggers: [caution, pit] });
  const { update } = show(draw({}));
  await rendered();
  update(draw({ caution: until }));
  const begun = fires('caution');
  expect(begun).toMatchObject([{ carIdx: null, value: 'caution', expiresAt: until }]);
  await wait(500);
  await tell('white');
  // `toBe` asks for the same object: neither 500 ms nor a white flag may make a new fire of it.
  expect(fires('caution')).toBe(begun);
  // Asked for under a white flag, so `pit` isn't armed when it begins, and the green that follows
  // doesn't bring it back.
  update(draw({ caution: until, pit: until }));
  await tell('green');
  expect(fires('pit')).toEqual([]);
  await wait(2000);
  expect(fires('caution')).toEqual([]);
});

test('what is always shown holds every trigger of the session, and none of single cars', async () => {
  show(
    <AlwaysShowContext value>
      <Graphic def={graphic({ triggers: [caution, pit] })} previewObserver={<Probe />} />
    </AlwaysShowContext>,
  );
  await rendered();
  await wait(60_000);
  expect(fires('caution')).toEqual([{ carIdx: null, value: 'caution', firedAt: 1_000_000, expiresAt: null }]);
  expect(fires('pit')).toEqual([]);
});
