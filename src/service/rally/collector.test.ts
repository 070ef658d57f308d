/*
 * Drives RallyCollector directly and then rallyRoom through a small bridge. For the collector, the
 * reader's status and frames are sent by hand, and the functions that choose and read a file can
 * be replaced by each test. For the room, the bridge keeps the registered handlers and collects
 * the published states, so a test can call a handler as a window would and see what was sent out.
 * Demo frames and demo results serve as input, and only the last test reads a file from disk.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { QorRally, RallyReaderStatus, RallyWorkspaceState } from '#common/domain/bridge/rally.ts';
import { listeners } from '#common/lib/listeners.ts';
import { rallyDemoResults } from '#common/race/rally/demoResults.ts';
import type { BridgeCaller, BridgeServer, Handlers } from '../shell/bridge/server.ts';
import { RallyCollector, type RallyCollectorOptions } from './collector.ts';
import { rallyDemoFrame } from './demo.ts';
import { decodeRallyFrame } from './frame.ts';
import { rallyRoom } from './rallyRoom.ts';
import type { RallyFrameEvent } from './telemetryReader.ts';

const good = Buffer.from(JSON.stringify(rallyDemoResults()));
const fileOf = (name: string) => async () => ({ path: `/${name}`, name });

function open(options: Partial<RallyCollectorOptions> = {}) {
  const status = listeners<RallyReaderStatus>();
  const frame = listeners<RallyFrameEvent>();
  let current = { state: 'stopped' } as RallyReaderStatus;
  // The status is stored before it is sent, so a listener that calls getStatus sees the one it was
  // just given. Stopping the reader sends a status as well.
  const tell = (state: RallyReaderStatus['state']) => {
    current = { state } as RallyReaderStatus;
    status.emit(current);
  };
  const reader = {
    onStatus: status.subscribe,
    onFrame: frame.subscribe,
    getStatus: () => current,
    start: vi.fn(() => true),
    stop: vi.fn(() => tell('stopped')),
  };
  const readFile = async () => good;
  const rally = new RallyCollector({
    enabled: true,
    chooseFile: fileOf('results.json'),
    readFile,
    collector: reader,
    ...options,
  });
  const snapshot = decodeRallyFrame(rallyDemoFrame());
  return { rally, reader, tell, drive: () => frame.emit({ snapshot } as RallyFrameEvent) };
}

test('live data shows while the simulator is connected, and the warning goes once it is', () => {
  const { rally, tell, drive } = open();
  rally.start();
  tell('unavailable');
  expect(rally.get().error).toEqual({ code: 'native-unavailable' });
  tell('connected');
  drive();
  expect(rally.get()).toMatchObject({ error: null, telemetry: { snapshot: { speedKmh: 127.5 } } });
  // A stale connection keeps its source but drops the snapshot, so old values don't pass for live
  // ones.
  tell('stale');
  expect(rally.get()).toMatchObject({ error: null, telemetry: { source: 'native', snapshot: null } });
});

test('results take the place of live data; a broken file changes nothing but the warning', async () => {
  const files: Uint8Array[] = [good];
  // Each read uses up one entry: the good file serves the first import, and the later ones get
  // what was pushed just before them.
  const { rally, reader, drive } = open({ readFile: async () => files.pop() ?? new Uint8Array() });
  rally.start();
  const imported = await rally.importResults();
  expect(reader.stop).toHaveBeenCalled();
  expect(imported).toMatchObject({ busy: false, telemetry: { source: null }, results: { source: 'import' } });
  // A frame that still arrives after the import must change nothing, not even the revision.
  drive();
  expect(rally.get()).toEqual(imported);

  // The only stage has order 2 with none at 1, and the error names the place.
  const gap = JSON.stringify({ ...rallyDemoResults(), stages: [{ stageId: 'a', routeId: 'a', order: 2 }] });
  const cases: [Uint8Array, object][] = [
    [Buffer.from(gap), { code: 'invalid-results', detail: '$.stages' }],
    [Buffer.from([0x22, 0xff, 0x22]), { code: 'invalid-results' }],
  ];
  for (const [bytes, error] of cases) {
    files.push(bytes);
    // Apart from the revision and the error, the state of the good import has to survive each
    // broken file.
    expect(await rally.importResults()).toEqual({ ...imported, revision: expect.any(Number), error });
  }
  files.push(Buffer.from('no save'));
  const refused = await rally.inspectSave();
  expect(refused).toMatchObject({
    results: {},
    error: { code: 'invalid-save', detail: 'invalid-container' },
  });
});

test('while a file is chosen all else waits, and the page that left takes it along', async () => {
  // Holds the file choice open until the test settles it, so other calls can come in between.
  const choice = Promise.withResolvers<{ path: string; name: string } | null>();
  const { rally } = open({ chooseFile: () => choice.promise });
  const loading = rally.importResults();
  expect(rally.demo()).toMatchObject({ busy: true, results: null, error: { code: 'busy' } });
  // Suspending ends the busy state at once, while the choice is still open. The file chosen
  // afterwards is dropped: the import resolves to the very state that suspending left.
  rally.suspend();
  const left = rally.get();
  expect(left.busy).toBe(false);
  choice.resolve({ path: '/results.json', name: 'results.json' });
  expect(await loading).toEqual(left);
});

test('a cancelled choice leaves no warning, a file that can not be read does', async () => {
  const choice = Promise.withResolvers<null>();
  const { rally } = open({ chooseFile: () => choice.promise });
  const loading = rally.importResults();
  // Comes while the choice is open; whatever it does to the state, the cancelled choice must end
  // without an error.
  rally.start();
  choice.resolve(null);
  expect(await loading).toMatchObject({ busy: false, error: null });
  // The failed read turns into an error code in the state; the promise itself does not reject.
  const failing = open({ readFile: () => Promise.reject(new Error('locked')) });
  expect(await failing.rally.importResults()).toMatchObject({ busy: false, error: { code: 'file-read' } });
});

/** The room as a window meets it. */
function enterRoom(rally = true) {
  const left = listeners<string>();
  const navigated = listeners<{ url: string }>();
  const states: RallyWorkspaceState[] = [];
  let calls: Handlers<QorRally> = {};
  const room = rallyRoom({ env: { rally } } as Parameters<typeof rallyRoom>[0]);
  room.register?.(
    {
      register: (handlers: Handlers<QorRally>) => {
        calls = handlers;
      },
      // push returns the new length, so this records the state and answers true in one go.
      publish: (_event: string, state: RallyWorkspaceState) => states.push(state) > 0,
      onLeft: left.subscribe,
    } as unknown as BridgeServer,
    null as never,
  );
  const window = {
    url: () => 'http://127.0.0.1:7878/#/rally',
    openFile: vi.fn(),
    onNavigated: navigated.subscribe,
  };
  const caller = { key: 'control', window: async () => window } as unknown as BridgeCaller;
  const ask = (name: keyof typeof calls, from = caller) =>
    (calls[name] as (caller: BridgeCaller) => Promise<RallyWorkspaceState>)(from);
  return { room, window, caller, ask, left, navigated, states };
}

test('only the control window may use it, and only while it shows the page', async () => {
  const { ask, caller, window, navigated, left, states } = enterRoom();
  // The window still shows the rally page here, so it is the key alone that gets this caller
  // refused.
  await expect(ask('demo', { ...caller, key: 'panel:clips' })).rejects.toThrow(/unavailable in this window/);
  expect(await ask('demo')).toMatchObject({ telemetry: { source: 'demo' } });
  navigated.emit({ url: 'http://127.0.0.1:7878/#/control' });
  expect(states.at(-1)?.telemetry.source).toBeNull();
  // The navigation above reached only the listeners; window.url() still gives the rally page, so
  // the demo is let in again. The test needs it to show that another window's leaving changes
  // nothing, while the control window's clears the data.
  await ask('demo');
  left.emit('panel:clips');
  expect(states.at(-1)?.telemetry.source).toBe('demo');
  left.emit('control');
  expect(states.at(-1)?.telemetry.source).toBeNull();
  window.url = () => 'http://127.0.0.1:7878/#/control';
  await expect(ask('get')).rejects.toThrow(/unavailable in this window/);
});

test('a file that the operator picks is read; switched off, the room does nothing', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'qor-rally-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const path = join(folder, 'results.json');
  writeFileSync(path, good);
  const { ask, window } = enterRoom();
  window.openFile.mockResolvedValue({ path, name: 'results.json' });
  expect(await ask('importResults')).toMatchObject({ error: null, results: { source: 'import' } });
  // Switched off, the room still answers with a state that says so, where a wrong window gets a
  // rejection.
  const off = await enterRoom(false).ask('demo');
  expect(off).toMatchObject({ enabled: false, results: null, error: { code: 'disabled' } });
});
