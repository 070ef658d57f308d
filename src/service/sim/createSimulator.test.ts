/*
 * Checks which source `createSimulator` picks from environment, settings and packaging, and in
 * what order these count. The table only creates simulators and compares a few fields; the last
 * test also starts one, with no simulator behind it.
 */
import { expect, test } from 'vitest';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import { readEnvironment } from '../lib/environment.ts';
import { createSimulator, type SimulatorOptions } from './createSimulator.ts';

const nothing = () => {};
const log = { debug: nothing, info: nothing, warn: nothing, error: nothing };
/**
 * The settings of a user who has chosen nothing: `simulator` names one, but `simulatorChosen` is
 * what tells that it was meant.
 */
const unchosen: SimulatorOptions['settings'] = {
  simulator: 'iracing',
  simulatorChosen: false,
  dataLink: { receiver: null, sender: null },
};
const receiver = { host: '192.168.1.9', port: 7879, code: '', name: '' };

/**
 * `options` is spread last, so a row can replace any default, such as the settings.
 */
function create(env: NodeJS.ProcessEnv, packaged: boolean, options: Partial<SimulatorOptions> = {}) {
  return createSimulator({
    env: readEnvironment(env, packaged),
    settings: unchosen,
    linkOf: () => ({ host: '127.0.0.1', port: 9000, password: '', commandPassword: '' }),
    log,
    port: 7913,
    profileFolder: '',
    eventsFolder: tempFolder(),
    paintsDir: null,
    documents: [],
    onChatLines: nothing,
    ...options,
  });
}

// Each row holds a title, the arguments for `create` and the fields expected. The first sets
// `QOR_MOCK` as well as a receiver, to show that the receiver wins. `{}` gives the demo unpackaged
// but iRacing when packaged, while an explicit `QOR_MOCK` still works there.
test.for<[string, Parameters<typeof create>, object]>([
  [
    'another machine’s race before all',
    [{ QOR_MOCK: '1' }, false, { settings: { ...unchosen, dataLink: { receiver, sender: null } } }],
    { label: 'link' },
  ],
  [
    'the simulated race when asked for',
    [{ QOR_MOCK: '1' }, true],
    { label: 'mock', mockModes: { full: true, demo: false } },
  ],
  ['a simulator for this run', [{ QOR_SIM: 'acc' }, false], { label: 'acc', sim: 'acc' }],
  [
    'the simulated race until a simulator is chosen',
    [{}, false],
    { label: 'mock', mockModes: { full: false, demo: true } },
  ],
  [
    'never a simulated race in a release',
    [{}, true],
    { label: 'irsdk', mockModes: { full: false, demo: false } },
  ],
  [
    'the chosen one',
    [{}, false, { settings: { ...unchosen, simulator: 'ac-evo', simulatorChosen: true } }],
    { label: 'ac-evo' },
  ],
])('%s', async ([, [env, packaged, options], expected]) => {
  // `toMatchObject` compares only the fields a row names, so new fields on a simulator break
  // nothing here.
  expect(await create(env, packaged, options)).toMatchObject(expected);
});

// Even while searching there must be a snapshot, with no cars and without camera control.
test('a simulator that does not run never looks connected', async () => {
  const { telemetry } = await create({ QOR_SIM: 'assetto-corsa' }, false);
  await telemetry.start();
  expect(telemetry.status).toBe('searching');
  expect(telemetry.getSnapshot()).toMatchObject({
    sim: 'assetto-corsa',
    cars: [],
    capabilities: { adminCommands: true, cameraControl: false },
  });
  await telemetry.stop();
});
