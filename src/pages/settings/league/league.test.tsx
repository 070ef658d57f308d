/*
 * Checks the league pages in a real browser, mostly through `LeaguePanel` with a fake bridge in
 * place of the service. `offer` installs the bridge and has to run before the panel is shown;
 * `press` and `button` then work the page by visible names. A few tests call the pure functions or
 * a single hook directly. Fixtures at the top are shared, so tests spread them into copies instead
 * of changing them.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { AccountSession } from '#common/domain/bridge/account.ts';
import type { LeagueRosterEntry, LeagueSummary } from '#common/domain/bridge/league.ts';
import type { LiveryCarStatus, LiverySyncStatus } from '#common/domain/bridge/liveries.ts';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import type { ProfilesSettings } from '#common/domain/settings.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { type BlockReason, broadcastBlockReasons } from './broadcastBlockReasons.ts';
import { LeaguePanel } from './LeaguePanel.tsx';
import { rosterDisplayValues, seasonEntryOverrides } from './rosterValues.ts';
import { useUnsaved } from './useUnsaved.ts';

/**
 * Owned, so it may broadcast although `broadcastGrant` is false.
 */
const own: LeagueSummary = {
  leagueId: 'l',
  name: 'Night Cup',
  owner: true,
  broadcastGrant: false,
  rosterCount: 1,
};
/**
 * Has no profile, so name and number can come from the league's `context` alone.
 */
const driver: LeagueRosterEntry = {
  custId: 7,
  profile: null,
  photoUrl: null,
  context: { stubDisplayName: 'Kim', stubCarNumber: '3' },
};
/**
 * Publishing starts out off; the tests about storing rely on that.
 */
const stored: ProfilesSettings = {
  applyToBroadcast: true,
  leagueId: 'l',
  publishStandings: false,
  standingsChampionshipId: null,
  offlineTestMode: false,
};

/**
 * Overrides are spread last and so win over the defaults, which let a test name just the methods
 * it cares about.
 */
const offer = (qor: Partial<QorBridge>) =>
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      getProfilesSettings: async () => stored,
      getLeagueStandingsStatus: async () => ({ state: 'off' }),
      // Answers every action with the same full data, whatever was asked.
      async leagueAction() {
        return { ok: true, leagues: [own], roster: [driver], members: [] };
      },
      ...qor,
    },
  });
// Each test starts with empty storage, so nothing kept there by an earlier one shows up.
beforeEach(() => localStorage.clear());
// Takes the fake bridge away and undoes the spies; otherwise the refusing clipboard of one test
// would still refuse in the next.
afterEach(() => {
  replaceBridges(null);
  vi.restoreAllMocks();
});
/**
 * Finds a button by its exact text or by the beginning of its label, which also reaches icon
 * buttons such as 'Invite: Kim'.
 */
const button = (name: string) =>
  [...document.querySelectorAll('button')].find(
    (one) => one.textContent === name || one.ariaLabel?.startsWith(name),
  );
async function press(name: string) {
  // The panel gets its data asynchronously, so the button may not be there yet.
  await expect.poll(() => button(name)).toBeTruthy();
  // Renders the updates set off by the click before the next line of the test runs.
  flushSync(() => button(name)?.click());
}

/**
 * Neither owned nor marked with `broadcastGrant`: the `grantedBy` name alone has to give the right
 * to broadcast.
 */
const granted = { ...own, owner: false, grantedBy: 'Night Cup' };
// Each row holds a title, a change to the stored settings, the leagues, the photo flag and the
// expected reasons. 'left the list' also has profiles and photos off, yet expects 'gone' alone,
// which proves the early return.
test.each<[string, Partial<ProfilesSettings>, LeagueSummary[], boolean, BlockReason[]]>([
  ['none chosen', { leagueId: null }, [own], false, ['noLeague']],
  ['left the list', { applyToBroadcast: false }, [], false, ['gone']],
  ['managed only', {}, [{ ...own, owner: false }], false, ['notBroadcaster', 'photoOff']],
  ['granted', { applyToBroadcast: false }, [granted], true, ['notArmed']],
  ['all well', {}, [own], true, []],
])('tells why profiles don’t reach viewers: %s', (_, change, leagues, photoOn, reasons) => {
  expect(broadcastBlockReasons({ leagues, settings: { ...stored, ...change }, photoOn })).toEqual(reasons);
});

test('the season’s number wins over the league’s, its team only where the league says none', () => {
  // The spaces around 42 are there on purpose: the number is expected trimmed, with the league's
  // own 3 still reported beside it.
  const entry = { custId: 7, displayName: 'Kim', carNumber: ' 42 ', team: 'Season team' };
  const lastPull = { at: 1, scoringSeq: 1, standingsVersion: 1, engineHash: null, rulesVersion: null };
  const cloudSeason = { mode: 'official', leagueId: 'l', seasonId: 's', lastPull };
  const championship = { config: { ...defaultChampionshipConfig(), entries: [entry], cloudSeason } };
  // The second argument is the league being looked at; it matches the one in `cloudSeason`.
  const season = seasonEntryOverrides(championship, 'l');
  expect(rosterDisplayValues(driver, season)).toMatchObject({
    number: { value: '42', fromSeason: true, roster: '3' },
    team: { value: 'Season team', fromSeason: true },
  });
  // With a team of its own the league wins, the opposite of how the number is settled.
  const inTeam = { ...driver, context: { ...driver.context, stubTeam: 'Own team' } };
  expect(rosterDisplayValues(inTeam, season).team).toMatchObject({ value: 'Own team', fromSeason: false });
  // A season that belongs to league 'l' must not lend its values to another league.
  expect(seasonEntryOverrides(championship, 'another')).toBeNull();
});

test('publishing that isn’t stored is shown as off', async () => {
  // Only the first call rejects; the second gets its answer further down.
  const setProfilesSettings = vi.fn().mockRejectedValueOnce(new Error('gone'));
  offer({ setProfilesSettings });
  const { host } = show(<LeaguePanel />);
  await press('Settings');
  await press('Publish the standings');
  await expect.poll(() => host.textContent).toContain('Not saved');
  expect(button('Publish the standings')?.ariaPressed).toBe('false');

  // Without a championship the service keeps it off, and the page says why.
  setProfilesSettings.mockResolvedValueOnce(stored);
  // The store succeeds this time but returns publishing as off, which sets `lacksChampionship`;
  // together with the status 'off' this leads to the text about the missing championship.
  await press('Publish the standings');
  await expect.poll(() => host.textContent).toContain('there is no championship yet');
  expect(button('Publish the standings')?.ariaPressed).toBe('false');
});

test('an invitation that can’t be copied stands there to be copied by hand', async () => {
  const inviteLink = 'https://hub.example/invite/1';
  // The clipboard call and the older `execCommand` both fail, so neither way of copying can
  // succeed.
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('refused'));
  vi.spyOn(document, 'execCommand').mockReturnValue(false);
  offer({
    leagueAction: async ({ type }) =>
      type === 'inviteCreate' ? { ok: true, inviteLink } : { ok: true, leagues: [own], roster: [driver] },
  });
  const { host } = show(<LeaguePanel />);
  await press('Invite: Kim');
  await expect.poll(() => host.querySelector('code')?.textContent).toBe(inviteLink);
  // A claim that the link was copied would be wrong here, even with the link shown.
  expect(host.textContent).not.toContain('is copied');
});

test('notes that aren’t saved yet are there again after a look at another driver', async () => {
  const roster = [driver, { ...driver, custId: 8, context: { stubDisplayName: 'Ann' } }];
  const leagueAction = vi.fn<NonNullable<QorBridge['leagueAction']>>(async (action) => {
    // Acts like a service that remembers: the saved note is in the roster returned with the same
    // answer and in later ones.
    if (action.type === 'noteSet') roster[0] = { ...driver, context: { notes: action.notes } };
    return { ok: true, leagues: [own], roster, members: [] };
  });
  offer({ leagueAction });
  const { host } = show(<LeaguePanel />);
  const open = async (custId: number) => {
    await expect.poll(() => host.textContent).toContain(String(custId));
    const cells = [...host.querySelectorAll<HTMLElement>('tbody td')];
    // The name cell ends with the `custId`, 'Kim 7' for 7, while Kim's car number 3 matches
    // neither of the two drivers.
    flushSync(() => cells.find(({ textContent }) => textContent?.endsWith(String(custId)))?.click());
  };
  const notes = () => host.querySelector('textarea');
  await open(7);
  await userEvent.fill(notes() as HTMLElement, 'Says “Kym”');
  await open(8);
  // Ann must not get the draft typed for Kim.
  expect(notes()?.value).toBe('');
  await open(7);
  expect(notes()?.value).toBe('Says “Kym”');

  await press('Save notes');
  await expect.poll(() => button('Save notes')?.disabled).toBe(true);
  expect(leagueAction).toHaveBeenCalledWith(expect.objectContaining({ notes: 'Says “Kym”' }));
  expect(notes()?.value).toBe('Says “Kym”');
});

test('notes that are typed back to what they were don’t hide what somebody else saves later', async () => {
  // The smallest host for `useUnsaved`: the `notes` prop plays the stored value, and typing goes
  // through the hook.
  function Notes({ notes }: { notes: string }) {
    const { value, type } = useUnsaved('notes.7', { notes }, async () => true);
    return <textarea value={value.notes} onChange={(event) => type({ notes: event.target.value })} />;
  }
  const { host, update } = show(<Notes notes="Kim" />);
  const field = host.querySelector('textarea') as HTMLElement;
  await userEvent.fill(field, 'Kym');
  update(<Notes notes="Says “Kym”" />);
  // While a draft differs from what is stored, a value arriving from elsewhere doesn't replace it.
  expect(field).toHaveProperty('value', 'Kym');
  update(<Notes notes="Kim" />);
  // Typing 'Kim' makes the draft equal to the stored value, so there is nothing unsaved left. If
  // the draft were still kept, the next update would stay hidden behind it.
  await userEvent.fill(field, 'Kim');
  update(<Notes notes="Says “Kym”" />);
  expect(field).toHaveProperty('value', 'Says “Kym”');
});

test('the way back to one’s own paints stays, also without a league service', async () => {
  // A leftover car: no league name, no roster and no changes. Its 2 backups alone justify showing
  // the card.
  const car: LiveryCarStatus = {
    leagueId: '',
    leagueName: '',
    carPath: 'gt3',
    carName: 'gt3',
    noPaint: 'default',
    rosterCount: 0,
    approvedCount: 0,
    missingCount: 0,
    written: 0,
    removed: 0,
    backedUp: 0,
    backupCount: 2,
    lastSyncAt: null,
    problem: null,
    warnings: [],
  };
  // The sync is off while backups exist, so the block text has to be the one for 'offWithPaints'.
  const status: LiverySyncStatus = {
    enabled: false,
    syncing: false,
    block: 'off',
    error: null,
    lastSyncAt: null,
    paintsDir: null,
    reloadSuggested: false,
    canReload: false,
    cars: [car],
  };
  const answer = async () => ({ ok: true, status });
  const unavailable: AccountSession = {
    loggedIn: false,
    firstRunPending: false,
    email: null,
    userId: null,
    unavailable: true,
  };
  offer({
    getSession: async () => unavailable,
    // The status and the three methods after it must all be present, as the card renders nothing
    // if one is missing.
    liverySyncGetStatus: async () => status,
    liverySyncNow: answer,
    liverySyncRestore: answer,
    liveryReloadPaints: answer,
  });
  const { host } = show(<LeaguePanel />);
  await expect.poll(() => host.textContent).toContain('The league’s paints stay until you put your own back');
  // The exact text shows that the heading is the bare path and that no counts, changes or problems
  // stand between it and the button.
  expect(host.querySelector('[data-testid="livery-car-gt3"]')?.textContent).toBe('gt3Put my own back (2)');
});

test('what another window has stored is not taken back', async () => {
  // What the fake storage holds. The getter reads it at the time of the call, so assigning a new
  // value imitates another window's write.
  let kept = stored;
  const setProfilesSettings = vi.fn(async (next: ProfilesSettings) => next);
  const getProfilesSettings = vi.fn(async () => kept);
  offer({ getProfilesSettings, setProfilesSettings });
  show(<LeaguePanel />);
  await press('Settings');
  kept = { ...stored, applyToBroadcast: false };
  // The message tells the open panel that something has changed elsewhere; it is sent after `kept`
  // is replaced, so a fresh read finds the new value.
  new BroadcastChannel('qor.leagueChange').postMessage('leagues');
  // Waiting for the switch to follow makes sure that the next press starts from the newer
  // settings.
  await expect.poll(() => button('Drivers’ profiles on air')?.ariaPressed).toBe('false');
  await press('Publish the standings');
  // The settings are written as a whole, so a stale copy would have turned `applyToBroadcast` on
  // again along with the publishing.
  expect(setProfilesSettings).toHaveBeenCalledWith({ ...kept, publishStandings: true });
});
