import { MotionGlobalConfig } from 'motion/react';
import type { ComponentType } from 'react';
import { flushSync } from 'react-dom';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import type { CarFlag, ReplayState } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { PenaltyCard } from './PenaltyCard.tsx';
import { PitPopup } from './PitPopup.tsx';
import { RelativeScreen } from './RelativeScreen.tsx';
import { ReplayBadge } from './ReplayBadge.tsx';

const client = getOverlayHubClient();
let session: SessionPayload;
let sessionNum = 0;

async function set(settings: ScenePatch, patch: Partial<SessionPayload> = {}): Promise<void> {
  const sceneConfig = mergeSceneConfig(session.sceneConfig ?? defaultSceneConfig, settings);
  session = { ...session, ...patch, sceneConfig };
  flushSync(() => client.injectPayload('session', session));
  await drawn();
}

async function direct(replay: ReplayState, focusedCarIdx: number | null = null): Promise<void> {
  const { director } = demoTopicPayload;
  const payload = { ...director, focusedCarIdx, replay: { ...director.replay, state: replay } };
  flushSync(() => client.injectPayload('director', payload));
  await drawn();
}

async function flags(...shown: CarFlag[]): Promise<void> {
  const cars = shown.map((carFlag, index) => simCar(index, { carFlag, lapDistPct: 0.5 - index / 100 }));
  flushSync(() => client.injectPayload('standings', { cars }));
  await drawn();
}

async function wait(ms: number): Promise<void> {
  vi.advanceTimersByTime(ms);
  await drawn();
}

async function drawn(): Promise<void> {
  for (let frame = 0; frame < 3; frame++) {
    await rendered();
    await new Promise((done) => requestAnimationFrame(done));
  }
  await rendered();
}

function open(key: string, Overlay: ComponentType, slots: string): () => string {
  const { host } = show(
    <OverlayFrame overlayKey={key}>
      <Overlay />
    </OverlayFrame>,
  );
  return () => [...host.querySelectorAll(slots)].map(({ textContent }) => textContent).join(' ');
}

beforeEach(async () => {
  MotionGlobalConfig.skipAnimations = true;
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  });
  client.injectPayload('standings', { cars: [] });
  session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  await set({}, { subSessionId: 58, sessionNum: ++sessionNum, raceControl: null });
});
afterAll(() => {
  MotionGlobalConfig.skipAnimations = false;
});

/** The first car of the field, in the race. */
async function pit(car: Partial<StandingsCar>): Promise<void> {
  vi.advanceTimersByTime(1000);
  flushSync(() => client.injectPayload('standings', { cars: [simCar(0, car)] }));
  await drawn();
}

test('a stop counts on between two readings, hides during a replay, and comes back', async () => {
  await set({}, { sessionKind: 'race', racePhase: 'racing' });
  await direct('live');
  const times = open('pit-popup', PitPopup, '[data-slot="timing"]');
  const isStopped = true;
  await pit({});
  await pit({ onPitRoad: true, pitTimeSec: 3 });
  expect(times()).toBe('3.0');
  await wait(200);
  expect(times()).toBe('3.2');
  await wait(5000);
  expect(times()).toBe('3.6');
  await pit({ onPitRoad: true, pitTimeSec: 12, pitBoxTimeSec: 4, isStopped });
  expect(times()).toBe('12.0 4.0');
  await direct('playing');
  await wait(900);
  expect(times()).not.toBe('');
  await wait(100);
  expect(times()).toBe('');
  await direct('live');
  expect(times()).not.toBe('');
});

test('the operator calls up the last stop of the car in the picture, also with the news off', async () => {
  await set(
    { features: { 'pit-popup': true }, popups: { pit: false } },
    { sessionKind: 'race', racePhase: 'racing' },
  );
  await direct('live', 0);
  const card = open('pit-popup', PitPopup, '[data-slot="headerTitle"], [data-slot="timing"]');
  await pit({ pitStopCount: 2, lastPitLaneSec: 31.4, lastPitBoxSec: 12.2 });
  expect(card()).toBe('');
  await set({ overlayCues: { 'pit-popup': { mode: 'hold', nonce: 1 } } });
  expect(card()).toBe('Stop 2 31.4 12.2');
});

const penalties = () => open('penalty', PenaltyCard, '[data-slot="carNumber"], [data-slot="reason"]');

test('a flag shown to a car is news for its time; one that it carries already, and a blue one, are none', async () => {
  const card = penalties();
  await flags('black', 'none', 'none');
  expect(card()).toBe('');
  await flags('black', 'meatball', 'blue');
  expect(card()).toBe('2 Repairs required');
  await wait(5499);
  expect(card()).toBe('2 Repairs required');
  await wait(1);
  expect(card()).toBe('');
});

test('of many penalties the last four are shown, and none once another session begins', async () => {
  const card = penalties();
  await flags('none', 'none', 'none', 'none', 'none');
  await flags('dsq', 'dsq', 'dsq', 'dsq', 'warning');
  expect(card()).toBe('2 Disqualified 3 Disqualified 4 Disqualified 5 Warning');
  await set({}, { sessionNum: ++sessionNum });
  expect(card()).toBe('');
});

test('with the news off the operator still calls up a penalty', async () => {
  const card = penalties();
  await set({ features: { penalty: true }, popups: { penalty: false } });
  await flags('none', 'none');
  await flags('none', 'black');
  expect(card()).toBe('');
  await set({ overlayCues: { penalty: { mode: 'hold', nonce: 1 } } });
  expect(card()).toBe('2 Black flag');
});

test('the badge tells of a replay that plays, then for four seconds that the picture is live', async () => {
  await direct('live');
  const badge = open('replay-badge', ReplayBadge, '[data-slot="headerTitle"]');
  const after = async (state: ReplayState, ms: number) => {
    await direct(state);
    await wait(ms);
    return badge();
  };
  await wait(600);
  expect(await after('paused', 600)).toBe('');
  expect(await after('playing', 599)).toBe('');
  expect(await after('playing', 1)).toBe('REPLAY');
  expect(await after('paused', 600)).toBe('REPLAY');
  expect(await after('live', 600)).toBe('LIVE');
  expect(await after('live', 4000)).toBe('');
  expect(await after('playing', 300)).toBe('');
  expect(await after('live', 5000)).toBe('');
});

test('the cars around follow the camera once it stays, and make way for a caution', async () => {
  await flags('none', 'none', 'none', 'none', 'none', 'none', 'none');
  await direct('live', 3);
  const rows = open('relative', RelativeScreen, '[data-slot="carNumber"]');
  await drawn();
  expect(rows()).toBe('2 3 4 5 6');
  await direct('live', 0);
  await wait(200);
  await direct('live', 3);
  await wait(300);
  expect(rows()).toBe('2 3 4 5 6');
  await direct('live', null);
  await wait(700);
  expect(rows()).toBe('2 3 4 5 6');
  await direct('live', 6);
  await wait(250);
  expect(rows()).toBe('5 6 7');
  flushSync(() => client.injectPayload('liveData', { ...demoTopicPayload.liveData, flag: 'caution' }));
  await drawn();
  expect(rows()).toBe('');
});
