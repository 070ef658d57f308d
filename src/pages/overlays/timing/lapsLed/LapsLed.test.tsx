/*
 * Renders the card in its overlay frame and checks the text that reaches the page. Payloads go
 * through the shared hub client, then a few frames are waited out before the text is read.
 * Animations are skipped and the timers faked, so a test moves the hold time by hand.
 */
import { MotionGlobalConfig } from 'motion/react';
import { flushSync } from 'react-dom';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { LapsLed } from './LapsLed.tsx';

const client = getOverlayHubClient();

/**
 * Car 7 has led 12 laps and car 9 nextLed of them, so the defaults make car 7 the sole leader.
 * Settings are merged over the defaults anew, so a call without them drops those of the call
 * before.
 */
async function race(
  flag: SimFlag,
  {
    settings = {},
    name = 'Kim van der Molen',
    countedFromLap = 1,
    nextLed = 3,
  }: { settings?: ScenePatch; name?: string; countedFromLap?: number; nextLed?: number } = {},
): Promise<void> {
  const leaders = [
    { custId: 1, carNumber: '7', name, lapsLed: 12 },
    { custId: 2, carNumber: '9', name: 'Bo Lo', lapsLed: nextLed },
  ];
  const session: SessionPayload = {
    ...demoTopicPayload.session,
    sceneConfig: mergeSceneConfig(defaultSceneConfig, settings),
    raceStats: { lapsUnderCaution: 0, leadChanges: 1, leaders, countedFromLap },
  };
  flushSync(() => {
    client.injectPayload('session', session);
    client.injectPayload('liveData', { ...demoTopicPayload.liveData, flag });
  });
  await drawn();
}

/**
 * A change may need several renders, and AnimatePresence keeps a leaving card until its exit is
 * done; text read too early could still be the old one.
 */
async function drawn(): Promise<void> {
  for (let frame = 0; frame < 3; frame++) {
    await rendered();
    await new Promise((done) => requestAnimationFrame(done));
  }
  await rendered();
}

/**
 * Gives a reader instead of the text, because the card may leave and come back between two checks.
 * Undefined means there is no card.
 */
function open(): () => string | undefined {
  const { host } = show(
    <OverlayFrame overlayKey="laps-led">
      <LapsLed />
    </OverlayFrame>,
  );
  return () => host.querySelector('.laps-led')?.textContent ?? undefined;
}

afterAll(() => {
  MotionGlobalConfig.skipAnimations = false;
});

beforeEach(() => {
  MotionGlobalConfig.skipAnimations = true;
  // requestAnimationFrame is left real: drawn waits for it and would hang on a faked one.
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  });
});

test('tells who has led most, unless counting began during the race', async () => {
  const words = open();
  await race('green');
  expect(words()).toBe('7Most laps ledKimvan der Molen12lapsled');
  await race('green', { name: ' Molen ' });
  expect(words()).toBe('7Most laps ledMolen12lapsled');
  await race('green', { name: 'Kim Molen Jr.' });
  expect(words()).toBe('7Most laps ledKimMolen Jr.12lapsled');
  await race('green', { name: 'Bo Molen', nextLed: 12 });
  expect(words(), 'another one has led as many').toBe('7Joint most laps ledBoMolen12lapsled');
  // Counting from lap 5 misses laps 1 to 4, so the card goes.
  await race('green', { countedFromLap: 5 });
  expect(words()).toBeUndefined();
});

test('comes for a while with a caution, where the operator wants it so', async () => {
  const words = open();
  const settings: ScenePatch = { ovalPylon: { lapsLedAuto: { onCaution: true, holdSec: 10 } } };
  await race('green', { settings });
  expect(words()).toBeUndefined();
  await race('caution', { settings });
  expect(words()).toContain('Molen');
  // The flag is still caution here; the 10 seconds of holdSec alone end the showing.
  vi.advanceTimersByTime(10_000);
  await drawn();
  expect(words()).toBeUndefined();
  const called = {
    ...settings,
    features: { 'laps-led': true },
    overlayCues: { 'laps-led': { mode: 'hold', nonce: 1 } },
  };
  await race('green', { settings: called as ScenePatch });
  expect(words()).toContain('Molen');
});
