/*
 * Tests the three watchers behind the health report: the restart of a hung source, the warning of
 * a busy machine and the events for a simulator that comes and goes. Each reads the time through a
 * `now` callback, so the tests move a plain variable and nobody waits. The inputs are callbacks or
 * mutable objects too, and must be set before the watcher is called.
 */
import { expect, test } from 'vitest';
import type { SessionKind } from '#common/domain/enums.ts';
import type { SimPerf, SourceStatus } from '../sim/types.ts';
import { PerfSampler } from './perfSampler.ts';
import { SimAttachTracker } from './simAttachTracker.ts';
import { TelemetryWatchdog } from './telemetryWatchdog.ts';

test('restarts a source only after it hung for the whole time, and not twice in a row', () => {
  let now = 0;
  const restartedAt: number[] = [];
  const source = { status: 'stale' as SourceStatus, restart: () => void restartedAt.push(now) };
  const watchdog = new TelemetryWatchdog(source, {
    hangRestartMs: 10_000,
    restartCooldownMs: 25_000,
    forceRestart: true,
    // Reads the variable at each call; the loop below moves the same one.
    now: () => now,
  });
  for (; now <= 60_000; now += 1000) {
    // A short recovery begins the wait anew.
    source.status = now === 5000 ? 'connected' : 'stale';
    watchdog.check();
  }
  // The recovery at 5000 means the hang counts from 6000, and 6000 + 10_000 gives 16_000. The next
  // hang would be long enough well before 41_000, but the cooldown holds it back until 16_000 +
  // 25_000. A third would be due at 66_000, after the loop has ended.
  expect(restartedAt).toEqual([16_000, 41_000]);
  // The two calls of `restart` don't show in `restarts`.
  expect(watchdog.health()).toEqual({ status: 'stale', lastTickAgeMs: null, restarts: 0 });
});

test('warns of a machine at its limit, but not while a session loads', () => {
  let now = 0;
  const ticks = { idle: 0, user: 0 };
  let figures: SimPerf | null = { cpuFg: 99, gpu: 50, fps: 60 };
  let sessionKey = '1:0';
  const sampler = new PerfSampler({
    simPerf: () => figures,
    sessionKey: () => sessionKey,
    now: () => now,
    // A fresh copy for each sample: `ticks` goes on counting, and a shared object would change the
    // figures of earlier samples as well.
    cpus: () => [{ times: { ...ticks } }],
  });
  /** For as long as the window and the warm-up are, with the processors so busy. */
  function run(busy: number, seconds = 62) {
    // Each step adds 100 ticks in all, so `busy` is the load in percent. The default of 62 seconds
    // makes 31 samples. `now` isn't set back, so each run goes on where the last one ended.
    for (const end = now + seconds * 1000; now < end; now += 2000) {
      ticks.user += busy;
      ticks.idle += 100 - busy;
      sampler.sample();
    }
    const { cpu, simCpu, cpuMaxed, gpuMaxed } = sampler.status();
    return { cpu, simCpu, cpuMaxed, gpuMaxed };
  }
  const calm = { simCpu: 99, gpuMaxed: false };
  // After 28 seconds there is no warning yet, though the simulator's own figure is 99. The next
  // run makes it 90 seconds and the warning comes, while the machine as a whole is only at 50.
  expect(run(50, 28)).toEqual({ cpu: 50, ...calm, cpuMaxed: false });
  expect(run(50)).toEqual({ cpu: 50, ...calm, cpuMaxed: true });
  // A new session key begins the warm-up anew, so 30 seconds at the same load aren't enough to
  // warn.
  sessionKey = '1:1';
  expect(run(50, 30)).toMatchObject({ cpuMaxed: false });
  // Without figures from the simulator, the load of the processors decides alone.
  figures = null;
  expect(run(95)).toEqual({ cpu: 95, simCpu: null, cpuMaxed: true, gpuMaxed: false });
  // The warning starts and ends at different loads: 88 keeps one that is on, 70 ends it, and the
  // same 88 afterwards doesn't bring it back.
  expect(run(88)).toMatchObject({ cpuMaxed: true });
  expect(run(70)).toMatchObject({ cpuMaxed: false });
  expect(run(88)).toMatchObject({ cpuMaxed: false });
});

// Times are in seconds. In the first row the return at 10 and the loss at 15 are silent. At 70 it
// is only 55 seconds since that last loss, but 65 since the one reported at 5, which is past the
// window of 60, so a new connection is told.
test.each<
  [
    what: string,
    steps: [at: number, status: SourceStatus | 'tick', kind: SessionKind | null][],
    events: string[],
  ]
>([
  [
    'a simulator that comes and goes counts once',
    [
      [0, 'connected', 'race'],
      [5, 'searching', 'race'],
      [10, 'connected', 'race'],
      [15, 'searching', 'race'],
      [70, 'reconnecting', 'practice'],
    ],
    ['0 connected race', '5 disconnected race', '70 connected practice'],
  ],
  [
    'a session of unknown kind is waited for',
    [
      [0, 'connected', null],
      [1, 'tick', 'unknown'],
      [2, 'tick', 'qualifying'],
      [3, 'tick', 'race'],
      [4, 'stale', 'race'],
    ],
    ['2 connected qualifying'],
  ],
  [
    'one that never tells its kind is told of when it goes',
    [
      [0, 'connected', null],
      [1, 'searching', null],
    ],
    ['1 connected unknown', '1 disconnected unknown'],
  ],
])('%s', (_what, steps, events) => {
  let now = 0;
  let kind: SessionKind | null = null;
  const tracker = new SimAttachTracker({
    sessionKind: () => kind,
    broadcastLive: () => true,
    now: () => now,
    windowMs: 60_000,
  });
  const seen: string[] = [];
  // Time and kind are set before the tracker is called, since it reads both through its callbacks
  // during the call.
  for (const [at, status, sessionKind] of steps) {
    now = at * 1000;
    kind = sessionKind;
    for (const { name, props } of status === 'tick' ? tracker.onTick() : tracker.onStatus(status))
      seen.push(`${at} ${name.slice('sim_'.length)} ${props.session_type}`);
  }
  // Compares the whole list, so an event too many fails the test just as a missing one does.
  expect(seen).toEqual(events);
});
