/*
 * Checks the time format on its own and the rally window as a whole, with a bridge made here in
 * place of the service. Each window test sets the bridges, shows RallyLab and then polls the
 * document, since the state arrives through promises. The words looked for are the English texts.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { RallyWorkspaceState } from '#common/domain/bridge/rally.ts';
import { rallyDemoResults } from '#common/race/rally/demoResults.ts';
import { rendered } from '../../../tests/setup/rendered.ts';
import { show } from '../../../tests/setup/show.tsx';
import { replaceBridges } from '../core/bridge/getBridge.ts';
import { formatRallyTime } from './formatRallyTime.ts';
import { RallyLab } from './RallyLab.tsx';

// Bridges set by one test must not reach the next.
afterEach(() => replaceBridges(null));

const stopped = {
  state: 'stopped',
  reason: undefined,
} as unknown as RallyWorkspaceState['telemetry']['status'];
const fresh: RallyWorkspaceState = {
  revision: 1,
  enabled: true,
  busy: false,
  results: null,
  save: null,
  error: null,
  telemetry: { source: null, status: stopped, snapshot: null },
};

function open(state = fresh) {
  // The page hands over its listener when its effect runs, which may be after open has returned;
  // the publish given back therefore looks the variable up at the time of the call.
  let publish = (_state: RallyWorkspaceState) => {};
  const start = vi.fn(async () => fresh);
  const qorRally = {
    get: async () => state,
    start,
    onChanged: (listener: typeof publish) => {
      publish = listener;
      return () => {};
    },
  };
  replaceBridges({ qorRally });
  show(<RallyLab />);
  return { start, publish: (next: RallyWorkspaceState) => publish(next) };
}

test.each([
  [154_567, '2:34.567'],
  [3_723_456, '62:03.456'],
  [999.9, '0:00.999'],
  [-5, '0:00.000'],
  [null, '—'],
])('%s ms are "%s"', (ms, text) => {
  expect(formatRallyTime(ms)).toBe(text);
});

const text = () => document.body.textContent;
const key = (name: string) =>
  [...document.querySelectorAll('button')].find((button) => button.textContent === name);

test('what the service publishes shows, also when the answer to a press comes after it', async () => {
  const { start, publish } = open();
  // Held back by hand so that the published state can arrive before the answer.
  const answer = Promise.withResolvers<RallyWorkspaceState>();
  start.mockReturnValue(answer.promise);
  // The key appears once the promise of get has settled.
  await expect.poll(() => key('Connect to the simulator')).toBeTruthy();
  key('Connect to the simulator')?.click();
  const searching = { source: 'native', status: { ...stopped, state: 'searching' }, snapshot: null } as const;
  publish({ ...fresh, revision: 3, telemetry: searching });
  // Revision 2 comes when revision 3 is already held, so the hook has to keep the newer one.
  answer.resolve({ ...fresh, revision: 2 });
  await rendered();
  expect(text()).toContain('Searching');
  expect(key('Disconnect')).toBeTruthy();
});

test('an event shows with its places, as a whole and by stage', async () => {
  open({ ...fresh, results: { source: 'import', file: rallyDemoResults() } });
  const rows = () => [...document.querySelectorAll('[role=row], tr')].map((row) => row.textContent);
  // A row's text runs its cells together without spaces: place 2, the name, further on the total,
  // then the gap.
  await expect.poll(rows).toContainEqual(expect.stringMatching(/^2Demo Driver B.*3:13\.000.*\+0:02\.000/));
  key('Stage')?.click();
  await expect.poll(rows).toContainEqual(expect.stringMatching(/^1Demo Driver B.*1:41\.000/));
});

test.each<[string, Partial<RallyWorkspaceState>, string]>([
  [
    'a broken results file, and where',
    { error: { code: 'invalid-results', detail: '$.stages[1].order' } },
    '$.stages[1].order',
  ],
  [
    'a save file of a kind that nobody knows',
    { error: { code: 'invalid-save', detail: 'unsupported-container-layout' } },
    'Import a results file instead.',
  ],
  ['the switch that is off', { enabled: false }, 'QOR_DEV_RALLY set to 1'],
])('the page tells in words what is wrong: %s', async (_, change, words) => {
  // The spread replaces just the fields in question; the rest stays as in fresh.
  open({ ...fresh, ...change });
  await expect.poll(text).toContain(words);
});

test('in a browser of its own it says where it works', async () => {
  // Without a get to call, the hook reports a failure and Body shows its first message.
  replaceBridges({});
  show(<RallyLab />);
  await expect.poll(text).toContain('own window');
});
