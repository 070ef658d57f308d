/*
 * Mounts the watcher on the real page client, feeds it payloads by hand and counts the chat-send
 * requests that reach a mocked fetch. Payloads injected between two calls of second() are judged
 * together, since each call moves the clock by a second and brings new standings. The steps build
 * on one another: every count includes the lines sent before.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test, vi } from 'vitest';
import { idleDesk } from '#common/domain/live/deskState.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { historySessionKey, sessionKey } from '#common/race/sessionKeys.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../tests/setup/rendered.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { RaceControlWatcher } from './RaceControlWatcher.tsx';

afterEach(() => {
  // Hands the real Date and fetch back to whatever test runs next.
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('orders follow from what is new in the race, not from old incidents or a flag that is tried out', async () => {
  // Only Date is faked; timers stay real, so waiting for the page to render still works.
  vi.useFakeTimers({ toFake: ['Date'], now: 1_700_000_000_000 });
  const asked = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ ok: true }));
  const client = getOverlayHubClient();
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, {
    autoRaceControl: {
      enabled: true,
      armed: true,
      mode: 'auto',
      config: { penalties: { enabled: true, warnPoints: 8 }, pits: { enabled: true, openAfterSec: 60 } },
    },
  });
  const session = {
    ...demoTopicPayload.session,
    sessionKind: 'race',
    racePhase: 'racing',
    sceneConfig,
  } as const;
  // Rows carry the key of this session, so that they count as its own.
  const key = sessionKey(session) ?? historySessionKey(session);
  const spins = (...cars: readonly number[]) => {
    const row = { kind: 'spin', source: 'predicted', delta: 4, sessionKey: key, wallTime: 0 };
    // The position in the list is the id. A longer list that begins with the same cars therefore
    // repeats the old rows and adds new ones behind them.
    const rows = cars.map((carIdx, id) => ({ ...row, id, carIdx }) as unknown as IncidentRow);
    client.injectPayload('incidents', { rows, accuracy: [], mode: 'predicted' });
  };
  const second = async () => {
    vi.setSystemTime(Date.now() + 1000);
    // With null counts in the standings, points can come only from the incident rows.
    flushSync(() =>
      client.injectPayload('standings', { cars: [1, 2].map((car) => simCar(car, { incidentCount: null })) }),
    );
    await rendered();
  };
  client.injectPayload('session', session);
  client.injectPayload('liveData', { ...demoTopicPayload.liveData, flag: 'green' });
  client.injectPayload('director', { ...demoTopicPayload.director, replay: { state: 'live' } } as never);
  client.injectPayload('desk', idleDesk);
  await second();
  show(<RaceControlWatcher />);
  await second();
  const sent = () => asked.mock.calls.map(([url]) => String(url)).filter((url) => url.includes('chat-send'));
  const lines = () => sent().length;
  // Three rows of 4 make 12, above the 8 of warnPoints, yet the first list to arrive counts as old
  // and brings no line.
  spins(1, 1, 1);
  await second();
  await second();
  expect(lines()).toBe(0);
  // Ids 0 to 2 are known already; 3 to 5 are new and take car 2 to 12, so exactly one line goes
  // out.
  spins(1, 1, 1, 2, 2, 2);
  await second();
  expect(lines()).toBe(1);
  expect(sent()[0], 'a steward may just have given the same').toContain('from=auto');

  // A flag that is tried out on air brings no orders, nor does its end, which the session tells first.
  const flag = (shown: 'green' | 'caution') =>
    client.injectPayload('liveData', { ...demoTopicPayload.liveData, flag: shown });
  client.injectPayload('session', { ...session, flagOverride: 'caution' });
  flag('caution');
  await second();
  // For one second the override is gone while the live data still says caution. That gap must not
  // pass for a real caution.
  client.injectPayload('session', session);
  await second();
  flag('green');
  await second();
  expect(lines()).toBe(1);
  // The same flag without an override is real and does bring a line.
  flag('caution');
  await second();
  expect(lines()).toBe(2);
});
