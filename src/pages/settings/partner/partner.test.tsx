/*
 * Exercises the choice of organisation and series, first through `fieldsFrom` alone and then
 * through the rendered section. The rendered tests put fake bridge methods in place before `show`,
 * since the section asks the bridge as soon as it mounts. They then work the page as a user would
 * and check both what is shown and which bridge calls were made.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test, vi } from 'vitest';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import type { DiagnoseReport, YazrekDiscovery, YazrekState } from '#common/domain/bridge/scoring.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { fieldsFrom } from './useYazrekLink.ts';
import { YazrekLinkSection } from './YazrekLinkSection.tsx';

// The replaced bridges and the faked timers outlive a test, so both are put back here even when an
// assertion has failed.
afterEach(() => {
  replaceBridges(null);
  vi.useRealTimers();
});

/**
 * The first string of a tuple is the organisation, the rest are its series: `found(['o', 's',
 * 'r'])` is organisation o with series s and r. Names equal ids.
 */
const found = (...ids: (readonly [string, ...string[]])[]): YazrekDiscovery => ({
  ok: true,
  error: null,
  errorCode: null,
  organizations: ids.map(([organizationId, ...series]) => ({
    organizationId,
    name: organizationId,
    seriesError: null,
    series: series.map((seriesId) => ({ seriesId, name: seriesId })),
  })),
});

// In the third row o is known but q belongs to p, and o has two series, so the series becomes
// blank. In the last row x matches neither organisation, so the typed pair comes back untouched.
test.each([
  ['one of each', found(['o', 's']), ['', ''], ['o', 's']],
  ['the stored series stays', found(['o', 's', 'r']), ['o', 'r'], ['o', 'r']],
  ['a series of another organisation goes', found(['o', 's', 'r'], ['p', 'q']), ['o', 'q'], ['o', '']],
  ['unknown among several', found(['o', 's'], ['p', 'q']), ['x', 'y'], ['x', 'y']],
])('chooses what there is no choice about: %s', (_, discovery, [organization, series], chosen) => {
  const typed = { organizationId: organization ?? '', seriesId: series ?? '' };
  // Comparing bare values relies on `organizationId` standing before `seriesId` in both objects
  // that `fieldsFrom` can return.
  expect(Object.values(fieldsFrom(discovery, typed))).toEqual(chosen);
});

const state: YazrekState = {
  encryptionAvailable: true,
  configured: true,
  enabled: false,
  maskedKey: '••••1234',
  organizationId: 'o',
  seriesId: 's',
  address: 'https://scores.example',
  status: {
    state: 'off',
    seriesName: null,
    seasonName: null,
    classCount: 0,
    driverCount: 0,
    lastOkAt: 0,
    error: null,
    errorCode: null,
    skippedCount: 0,
  },
};

test('a stored key serves for another series and never comes into the page', async () => {
  // Echoes the change over a configured state, so the save counts as accepted.
  const setYazrekCredentials = vi.fn<QorBridge['setYazrekCredentials']>(async (change) => ({
    ...state,
    ...change,
  }));
  const setYazrekEnabled = vi.fn(async (enabled: boolean) => ({ ...state, enabled }));
  const discoverYazrek = vi.fn(async () => found(['o', 's', 'r']));
  replaceBridges({
    ...buildBridges([], null),
    qor: { getYazrekState: async () => state, setYazrekEnabled, setYazrekCredentials, discoverYazrek },
  });
  const { host } = show(<YazrekLinkSection />);
  const series = () => host.querySelector<HTMLSelectElement>('select[aria-label="Series"]');
  await expect.poll(() => series()?.value).toBe('s');
  const field = series();
  if (!field) return;
  field.value = 'r';
  // React listens at the root, so the event has to bubble. `flushSync` renders the new choice
  // before the toggle is clicked.
  flushSync(() => field.dispatchEvent(new Event('change', { bubbles: true })));
  const toggle = () => host.querySelector<HTMLElement>('.ui-toggle');
  toggle()?.click();
  await expect.poll(() => toggle()?.getAttribute('aria-pressed')).toBe('true');
  expect(series()?.value, 'what is chosen and not saved').toBe('r');
  const save = [...host.querySelectorAll('button')].find(({ textContent }) => textContent === 'Save');
  flushSync(() => save?.click());
  // No key was typed, so it goes out blank; the masked key in the state is what lets the save
  // through.
  expect(setYazrekCredentials).toHaveBeenCalledWith({ apiKey: '', organizationId: 'o', seriesId: 'r' });
  await expect.poll(() => host.textContent).toContain('Saved.');
  expect(discoverYazrek).toHaveBeenCalledOnce();
});

test('a test of the series stays in view when its link has been saved', async () => {
  // `setTimeout` stays real because the test waits with it below; the five second question is
  // fired by hand.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // Unconfigured at first, so mounting starts no discovery.
  let stored = { ...state, configured: false };
  const getYazrekState = vi.fn(async () => stored);
  const discoverYazrek = vi.fn(async () => found(['o', 's']));
  const probe = { ok: true, error: null, errorCode: null };
  const diagnoseYazrek = async (): Promise<DiagnoseReport> => ({
    verdict: 'pass',
    standings: probe,
    rosters: probe,
    season: probe,
    seriesName: 'Night Cup',
    seasonHasStandings: null,
    isMultiClass: null,
    isTeam: null,
    hasDivisions: null,
    scoredRaces: null,
    scheduledRaces: null,
    driverCount: 0,
    classCount: 0,
    rosterCount: 0,
    unmatchedCount: 0,
    duplicateCount: 0,
    duplicateNames: [],
    matched: 0,
    uncheckedCount: 0,
    mismatches: [],
  });
  replaceBridges({ ...buildBridges([], null), qor: { getYazrekState, discoverYazrek, diagnoseYazrek } });
  const { host } = show(<YazrekLinkSection />);
  const button = () =>
    [...host.querySelectorAll('button')].find(({ textContent }) => textContent === 'Test the series');
  await expect.poll(() => button()?.disabled).toBe(false);
  flushSync(() => button()?.click());
  await expect.poll(() => host.textContent).toContain('Night Cup');
  stored = state;
  vi.advanceTimersToNextTimer();
  await expect.poll(() => getYazrekState.mock.calls.length).toBe(2);
  // Gives the second answer a turn to be handled. Without it the check below could pass before an
  // unwanted discovery had begun.
  await new Promise((resolve) => setTimeout(resolve));
  expect(discoverYazrek).not.toHaveBeenCalled();
});
