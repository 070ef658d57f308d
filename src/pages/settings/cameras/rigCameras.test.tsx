/*
 * Renders the section for drivers' cameras in a browser page and drives it with partial bridges
 * and injected live topics. The module's `scene` plays the stored settings: the mocked
 * setSceneConfig merges a patch into it and sends the session topic again, so the section hears of
 * its own changes. The mock, the two cars and the first session have to be in place before show is
 * called, which is why beforeEach does it. Afterwards mocks and bridges are put back, since client
 * and bridges are shared by the tests.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { RigCamerasSection } from './RigCamerasSection.tsx';

const { session, standings } = demoTopicPayload;
/**
 * expect.fail throws, so empty demo standings stop the run here and `car` is never undefined
 * below.
 */
const [car = expect.fail('no cars')] = standings.cars;
let scene = defaultSceneConfig;
const client = getOverlayHubClient();
/**
 * Reads `scene` at the moment of the call, so it has to run after the change it is to announce.
 */
const tell = () => client.injectPayload('session', { ...session, sceneConfig: scene });
const cars = [
  { ...car, carIdx: 1, custId: 1, carNumber: '7', driverName: 'Ann' },
  { ...car, carIdx: 2, custId: 2, carNumber: '12', driverName: 'Bob' },
];
/**
 * Replaces `qor` as a whole: a function that a test leaves out is absent, and the section has to
 * cope without it.
 */
const offer = (qor: Partial<QorBridge>) => replaceBridges({ ...buildBridges([], null), qor });

beforeEach(() => {
  scene = defaultSceneConfig;
  vi.spyOn(client, 'setSceneConfig').mockImplementation((patch) => {
    // Merge first, then tell: the other way round the section would get the scene from before the
    // patch.
    scene = mergeSceneConfig(scene, patch);
    tell();
    return true;
  });
  client.injectPayload('standings', { cars });
  tell();
});
afterEach(() => {
  vi.restoreAllMocks();
  replaceBridges(null);
});

test('cameras are given out one after the other, by their pictures', async () => {
  const shots = ['a', 'b'].map((deviceId) => ({ deviceId, label: `Cam ${deviceId}`, image: null }));
  const diagnostics = {
    service: 'running' as const,
    cameras: [],
    encoderCap: 6,
    activeEncoders: 0,
    queuedViewers: 0,
    cappedViewers: 0,
  };
  const localCamSnapshots = vi.fn(async () => ({ state: 'ok' as const, shots }));
  offer({
    localCamStatus: async () => ({ machine: 'here', diagnostics }),
    // Only camera a is listed as plugged in, though there are pictures of both. That makes Ann's
    // camera b "missing" in the last check.
    localCamDevices: async () => ({ state: 'ok', devices: shots.slice(0, 1) }),
    localCamSnapshots,
  });
  const { host } = show(<RigCamerasSection />);
  const press = (text: string) => {
    const key = [...host.querySelectorAll('button')].find(({ textContent }) => textContent?.includes(text));
    // flushSync renders the new state before the next press looks for its button.
    flushSync(() => key?.click());
  };
  press('Which camera is which?');
  // The second press comes while the first pictures are still awaited: take() returns at once as
  // long as isRunning is set.
  press('Which camera is which?');
  await expect.poll(() => host.querySelectorAll('.rigcams-tile')).toHaveLength(2);
  expect(localCamSnapshots).toHaveBeenCalledOnce();
  // The chosen driver hands over his car.
  client.injectPayload('standings', { cars: cars.slice(1) });
  await expect.poll(() => host.textContent).not.toContain('Ann');
  press('Cam b');
  // The chosen driver is off the list, so there is nobody to give camera b to and no patch may go
  // out.
  expect(scene.driverCams).toBeUndefined();
  client.injectPayload('standings', { cars });
  await expect.poll(() => host.textContent).toContain('Ann');
  // The choice outlived Ann's absence, so b goes to her. The choice then moves on to Bob, who gets
  // a.
  press('Cam b');
  press('Cam a');
  expect(scene.driverCams).toMatchObject({
    1: { local: { deviceId: 'b', machine: 'here' } },
    2: { local: { deviceId: 'a', machine: 'here' } },
  });
  const words = () => [...host.querySelectorAll('tbody tr')].map((row) => row.getAttribute('data-check'));
  // One is no longer plugged in, of the other nothing is known yet.
  await expect.poll(words).toEqual(['missing', 'unknown']);
});

test('cameras that give no pictures are not said to be missing, and nothing of it stays once they do', async () => {
  const shot = { deviceId: 'a', label: 'Cam a', image: null };
  // The rejection is used up by the first call; the second gets the picture. take() turns the
  // rejection into null, which counts as failed.
  const localCamSnapshots = vi
    .fn(async () => ({ state: 'ok' as const, shots: [shot] }))
    .mockRejectedValueOnce(new Error('busy'));
  offer({ localCamStatus: async () => null, localCamSnapshots });
  show(<RigCamerasSection />);
  await page.getByRole('button', { name: 'Which camera is which?' }).click();
  await expect.element(page.getByText(/gave no picture/)).toBeVisible();
  expect(page.getByText(/No USB camera/).query()).toBeNull();
  await page.getByRole('button', { name: 'New pictures' }).click();
  await expect.element(page.getByText('Cam a')).toBeVisible();
  expect(page.getByText(/gave no picture/).query()).toBeNull();
});

test('without USB cameras the page says so and asks for none', () => {
  offer({});
  const { host } = show(<RigCamerasSection />);
  expect(host.textContent).toContain('chosen in QOR-TV’s own window');
  // Both drivers keep their rows; only the choice of a camera is gone.
  expect(host.querySelectorAll('tbody tr')).toHaveLength(2);
  expect(host.querySelector('select')).toBeNull();
});

test('drivers without member IDs are not said to be missing', () => {
  // A custId of 0 stands for no member ID.
  client.injectPayload('standings', { cars: [{ ...car, custId: 0 }] });
  const { host } = show(<RigCamerasSection />);
  expect(host.querySelector('.ui-empty b')?.textContent).toBe('These drivers have no member IDs');
});
