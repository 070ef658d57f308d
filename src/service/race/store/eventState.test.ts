/*
 * Checks that three stores of a race, each in a fresh temporary folder, give back after a restart
 * what they were given before it. A restart is played by opening a second store on the same
 * folder, so what it knows can come only from disk. Each test ends by cutting a file short: the
 * store must then answer as if it had nothing, and keep the damaged file under a name ending in
 * .bad.
 */
import { readdirSync, truncateSync, utimesSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import type { WorkerStateSnapshot } from '../../sim/snapshot/savedState.ts';
import { createLapHistory } from '../model/lapHistory.ts';
import { createRaceSteps } from '../model/raceSteps.ts';
import { EVENT_SAVE_DELAY_MS, FINISHES_EXPIRE_MS } from './constants.ts';
import { type PendingFinish, PendingFinishStore } from './pendingFinishStore.ts';
import { openRaceMemory } from './raceMemoryStore.ts';
import { WorkerStateStore } from './workerStateStore.ts';

const log = { warn: () => {} };

function snapshot(subSessionId: number, sessionTimeSec: number): WorkerStateSnapshot {
  return {
    subSessionId,
    liveSessionNum: 2,
    eventEpoch: 0,
    sessionTimeSec,
    gridSessionNum: 2,
    gridLocked: true,
    gridSnapshot: [[3, 1]],
    qualSnapshot: [],
    checkeredSeen: false,
    finishLock: [[3, { t: null, laps: 4, slot: 0 }]],
    pit: [],
    stintPace: [],
    driverSectors: [[3, [['7', [30, null]]]]],
    endurance: { cars: [], stintHistory: [[3, []]], driverChanges: [], driverBests: [] },
    cachedRoundResults: null,
  };
}

test('the last state of an event is there after a restart', async () => {
  const folder = tempFolder();
  const afterRestart = async () => (await WorkerStateStore.open(folder, log)).load();
  const store = await WorkerStateStore.open(folder, log);
  expect(store.load()).toBeNull();
  // Only these two timers are faked, so the file work of afterRestart can still finish while the
  // save delay stands still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    store.save(snapshot(7, 1));
    vi.advanceTimersByTime(EVENT_SAVE_DELAY_MS - 1);
    // One millisecond of the delay is left. This state takes the place of the first, and the one
    // of subsession 0 must not push it out.
    store.save(snapshot(7, 2));
    store.save(snapshot(0, 3));
    expect(await afterRestart()).toBeNull();
    vi.advanceTimersByTime(1);
  } finally {
    vi.useRealTimers();
  }
  await store.flush();
  expect(await afterRestart()).toEqual(snapshot(7, 2));
  store.save(snapshot(8, 4));
  await store.dispose();
  // Dates the file of event 7 back to one second after the start of 1970, so that event 8 is
  // clearly the newest.
  utimesSync(join(folder, 'event-7.json'), 1, 1);
  expect(await afterRestart()).toEqual(snapshot(8, 4));

  // Event 7 is still whole, but an older event must not stand in for the damaged newest one.
  truncateSync(join(folder, 'event-8.json'), 100);
  expect(await afterRestart()).toBeNull();
  expect(readdirSync(folder).sort()).toEqual(['event-7.json', 'event-8.json.bad']);
});

test('what was counted along a race is known again, unless its file was cut off: then that is kept aside', async () => {
  const folder = tempFolder();
  const steps = { ...createRaceSteps('7:0:2'), outOfWorld: new Map([[3, 90.5]]) };
  const laps = new Map([[3, [{ lap: 1, timeSec: 90.5, sectors: [30, null] }]]]);
  const race = {
    sessionKey: '7:0:2',
    sessionTime: 100,
    steps,
    lapHistory: { ...createLapHistory(), laps },
    raceControl: null,
  };
  const store = await openRaceMemory(folder, log);
  store.keep({ ...race, sessionTime: 99 });
  store.keep(race);
  await store.dispose();
  const again = await openRaceMemory(folder, log);
  // A race is handed out once: the second time its key gives null. The equality also needs the
  // Maps in steps and laps to come back as Maps.
  expect(['0:0:0', '7:0:2', '7:0:2'].map(again.recall)).toEqual([null, race, null]);

  truncateSync(join(folder, 'race-7-0-2.bin'), 200);
  expect((await openRaceMemory(folder, log)).recall('7:0:2')).toBeNull();
  expect(readdirSync(folder)).toEqual(['race-7-0-2.bin.bad']);
});

test('finishes wait a week for their confirmation', async () => {
  const folder = tempFolder();
  let now = 1000;
  const store = new PendingFinishStore(folder, log, () => now);
  const round = {
    roundId: 'r3',
    label: 'Ring',
    seasonRound: 3,
    playoffStage: null,
    recordedAt: '',
    rows: [{ custId: 5, finishPos: 1 }],
  } as unknown as PendingFinish['round'];
  const finish = { subSessionId: 7, sessionNum: 2, label: 'Ring', round, storeRoundIds: ['r1', 'r2'] };
  expect(await store.load()).toEqual([]);
  await store.save([{ ...finish, subSessionId: 0 }, finish]);
  // Exactly at the limit the finish is still there, one millisecond later it is gone. The one of
  // subsession 0 does not come back at all.
  now += FINISHES_EXPIRE_MS;
  expect(await new PendingFinishStore(folder, log, () => now).load()).toEqual([finish]);
  now += 1;
  expect(await store.load()).toEqual([]);

  truncateSync(join(folder, 'pending-finishes.json'), 50);
  expect(await store.load()).toEqual([]);
  expect(readdirSync(folder)).toEqual(['pending-finishes.json.bad']);
});
