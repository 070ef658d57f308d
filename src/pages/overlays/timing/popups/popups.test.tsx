/*
 * Tests the fastest lap and fastest sector overlays from payload to picture. The tests mount an
 * overlay in its frame, inject standings or session payloads into the shared client, wait for the
 * drawing and compare the text on the page. First times only set the records, so most tests send
 * slower times before the ones that are to be announced. The clock is fake, so a card's six
 * seconds pass at once. Client and session counter outlive a test, which is why each one begins
 * with empty standings and a new session.
 */
import { MotionGlobalConfig } from 'motion/react';
import type { ComponentType } from 'react';
import { flushSync } from 'react-dom';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { FastestLap } from './FastestLap.tsx';
import { FastestSector } from './FastestSector.tsx';
import { fastestLapLooks } from './fastestLapLooks.ts';

const client = getOverlayHubClient();
let session: SessionPayload;
/**
 * Never set back, so no two tests share a session and no records carry over from one to the next.
 */
let sessionNum = 0;

/** One car a class, so that each better time is news of its own. */
async function drive(
  times: readonly number[],
  timeOf: (sec: number) => Partial<StandingsCar>,
): Promise<void> {
  const cars = times.map((sec, index) =>
    simCar(index, { classId: index + 1, driverName: `Ann Name${index + 1}`, ...timeOf(sec) }),
  );
  flushSync(() => client.injectPayload('standings', { cars }));
  await drawn();
}
const laps = (...times: number[]) => drive(times, (sec) => ({ bestLapTimeSec: sec }));
/**
 * The time stands in the second place, so the card reads "S2".
 */
const sectors = (...times: number[]) => drive(times, (sec) => ({ sectorTimes: [null, sec] }));

async function set(settings: ScenePatch, patch: Partial<SessionPayload> = {}): Promise<void> {
  // Builds on the settings in force, so several calls within one test add up.
  const sceneConfig = mergeSceneConfig(session.sceneConfig ?? defaultSceneConfig, settings);
  session = { ...session, ...patch, sceneConfig };
  flushSync(() => client.injectPayload('session', session));
  await drawn();
}

/**
 * Moves the fake clock, then lets React draw what the timers have changed.
 */
async function wait(ms: number): Promise<void> {
  vi.advanceTimersByTime(ms);
  await drawn();
}

async function drawn(): Promise<void> {
  // One change can lead to another through effects and exits, so a single frame isn't enough.
  // `requestAnimationFrame` isn't among the faked timers and goes on by itself.
  for (let frame = 0; frame < 3; frame++) {
    await rendered();
    await new Promise((done) => requestAnimationFrame(done));
  }
  await rendered();
}

/** Number and time on the card. */
function open(key: string, Overlay: ComponentType): () => string {
  const { host } = show(
    <OverlayFrame overlayKey={key}>
      <Overlay />
    </OverlayFrame>,
  );
  // Looks at the page anew on each call; with no card the text is empty.
  return () =>
    [...host.querySelectorAll('[data-slot="carNumber"], [data-slot="sectorCell"], [data-slot="lapTime"]')]
      .map(({ textContent }) => textContent)
      .join(' ');
}

afterAll(() => {
  MotionGlobalConfig.skipAnimations = false;
});

beforeEach(async () => {
  // Without this, cards that leave would linger in the page and be read along with the next.
  MotionGlobalConfig.skipAnimations = true;
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  });
  client.injectPayload('standings', { cars: [] });
  session = { ...demoTopicPayload.session, sceneConfig: defaultSceneConfig };
  await set(
    { popups: { fastestLap: true, fastestSector: true } },
    { subSessionId: 39, sessionNum: ++sessionNum },
  );
});

// Six classes improve at once; cars 1 and 2 fall out of the queue, and 3 to 6 follow in order. A
// card still stands at 5999 ms and is gone one millisecond later.
test('announces new fastest laps one after the other; of many at once only the last four', async () => {
  const card = open('fastest-lap', FastestLap);
  await laps(90, 91, 92, 93, 94, 95);
  expect(card()).toBe('');
  await laps(80, 81, 82, 83, 84, 85);
  for (const said of ['3 1:22.000', '4 1:23.000', '5 1:24.000', '6 1:25.000']) {
    expect(card()).toBe(said);
    await wait(5999);
    expect(card()).toBe(said);
    await wait(1);
  }
  expect(card()).toBe('');
});

// Car 2's 84 replaces its waiting 85. Car 1's 79 takes over the card on air after 5 seconds and
// starts a full 6 seconds of its own, so car 2 comes only after that.
test('a fastest lap that is beaten is no news any more, while it waits and on air', async () => {
  const card = open('fastest-lap', FastestLap);
  await laps(90, 91);
  await laps(80, 85);
  await laps(80, 84);
  await wait(5000);
  expect(card()).toBe('1 1:20.000');
  await laps(79, 84);
  expect(card()).toBe('1 1:19.000');
  await wait(6000);
  expect(card()).toBe('2 1:24.000');
  await wait(6000);
  expect(card()).toBe('');
});

test('the Norvane set tells on which lap, and by how much the last one was beaten', async () => {
  await set({ overlayThemes: { 'fastest-lap': 'norvane' } });
  const { host } = show(
    <OverlayFrame overlayKey="fastest-lap">
      <FastestLap />
    </OverlayFrame>,
  );
  // The drawing of a league comes by itself, but a card doesn't wait for it.
  await fastestLapLooks.norvane?.();
  const lap = (bestLapTimeSec: number) => ({ bestLapTimeSec, bestLapNum: 12 });
  // As viewers reckon who have read both times.
  await drive([89.9994], lap);
  await drive([89.7496], lap);
  await vi.waitFor(() => expect(host.textContent).toBe('FASTEST LAPAnn Name11:29.750LAP 12 · −0.249'));
});

// No time passes here: the card goes because of the new session, not because its hold is over.
test('laps of the last session are no news in the next one', async () => {
  const card = open('fastest-lap', FastestLap);
  await laps(90, 91);
  await laps(80, 91);
  expect(card()).toBe('1 1:20.000');
  await set({}, { sessionNum: ++sessionNum });
  expect(card()).toBe('');
});

// The second graphic mounts when the 85 is already in the log, so it stays empty. With popups off
// the 80 isn't shown either, until the cue calls it up.
test('a graphic that comes later tells no old laps; its cue tells the newest', async () => {
  open('fastest-lap', FastestLap);
  await laps(90, 91);
  await laps(90, 85);
  const card = open('fastest-lap', FastestLap);
  await wait(0);
  expect(card()).toBe('');
  await set({ features: { 'fastest-lap': true }, popups: { fastestLap: false } });
  await laps(80, 85);
  expect(card()).toBe('');
  await set({ overlayCues: { 'fastest-lap': { mode: 'hold', nonce: 1 } } });
  expect(card()).toBe('1 1:20.000');
});

// A time of 0 counts as no lap, so the cue finds nothing at first. Later the focus on index 1
// picks car 2's class, though car 1 is faster.
test('a cue before any news shows the fastest lap of the class in the picture, or nothing', async () => {
  const card = open('fastest-lap', FastestLap);
  await laps(0, 0);
  await set({
    features: { 'fastest-lap': true },
    overlayCues: { 'fastest-lap': { mode: 'hold', nonce: 2 } },
  });
  expect(card()).toBe('');
  await laps(90, 91);
  flushSync(() => client.injectPayload('director', { ...demoTopicPayload.director, focusedCarIdx: 1 }));
  await drawn();
  expect(card()).toBe('2 1:31.000');
});

// Two rows for three cars: car 1 with 92 falls off the end.
test('the list of fastest laps stands alone, and is absent without lap times', async () => {
  const list = open('fastest-lap', FastestLap);
  await set({ fastestLaps: { mode: 'board', rows: 2 } });
  await laps(0, 0, 0);
  expect(list()).toBe('');
  await laps(92, 90, 91);
  expect(list()).toBe('2 1:30.000 3 1:31.000');
  await set({ fastestLaps: { mode: 'popup' } });
  expect(list()).toBe('');
});

// The 28 and 29 beat all earlier times, but they are the first of the new session and so no news.
test('a fastest sector is told once it is news, and leaves at once when another session begins', async () => {
  const card = open('fastest-sector', FastestSector);
  await sectors(30, 31);
  expect(card()).toBe('');
  await sectors(29, 30);
  expect(card()).toBe('S2 1 29.000');
  await set({}, { sessionNum: ++sessionNum });
  expect(card()).toBe('');
  await wait(6000);
  await sectors(28, 29);
  expect(card()).toBe('');
});
