/*
 * Drives the championship panel through its buttons, fields and file inputs, and checks both what
 * it shows and what ends up stored. Behind it stands a small bridge in memory that keeps
 * championships by id, one active id and one waiting race; the tests change these directly to play
 * the end of a race, another window or another league. Rendering some other page and then the
 * panel again makes it start afresh, which shows what outlives it. Live data goes through the
 * shared overlay client, so tests that depend on its earlier payload put that back. Answers come
 * asynchronously, hence the polling.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { EditedChampionship, PendingCapture } from '#common/domain/bridge/championships.ts';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { StoredChampionship } from '#common/domain/settings.ts';
import type { ChampionshipConfig, StandingsTable } from '#common/league/points/types.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { askToCount } from '../../control/report/raceToCount.ts';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { keepDraft } from '../../core/storage/useStoredDraft.ts';
import { ChampionshipPanel } from './ChampionshipPanel.tsx';
import { readResults } from './championshipCsv.ts';

// In each test the first championship gets the id c0, so a staged round left under that key would
// turn up in the next test.
beforeEach(() => {
  localStorage.clear();
  keepDraft('championship.staged.c0', undefined);
});
afterEach(() => replaceBridges(null));

/**
 * The id follows from the label: "Race 1" gives "race-Race 1", which is what askToCount is called
 * with below. Two results with the same label are thus the same race.
 */
const finished = (label: string, rows: PendingCapture['rows']) => ({ roundId: `race-${label}`, label, rows });

/** The service's own championships. */
function service(capture: PendingCapture | null, config: Partial<ChampionshipConfig> = {}) {
  // Tests hold this very object and look into it, so it is changed in place and never replaced.
  const all: Record<string, StoredChampionship> = {};
  let active = '';
  let waiting = capture;
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      getActiveChampionshipId: async () => active,
      // Hands out copies, as a real service would: what the panel does to its own copy can't reach
      // the stored one without a save.
      getAllChampionships: async () => structuredClone(all),
      async getChampionship() {
        const championship = all[active];
        return championship ? { id: active, ...structuredClone(championship) } : null;
      },
      async createChampionship(name, how) {
        // Counts what is there, so ids run c0, c1 and so on. After changeLeague has emptied the
        // record, the count begins at c0 again.
        const id = `c${Object.keys(all).length}`;
        // One that waits is stored but leaves the active id alone; any other goes live at once.
        if (!how?.waits) active = id;
        all[id] = {
          revision: 0,
          config: { ...defaultChampionshipConfig(), name, ...config },
          rounds: [],
        };
        return id;
      },
      async selectChampionship(id) {
        active = id;
      },
      async saveChampionship({ id, revision, config, rounds }: EditedChampionship) {
        // A save must build on the stored revision. At revision 0, the first save with 0 makes it
        // 1, and a second one with 0 is a conflict. An id that isn't stored has no revision, so it
        // is a conflict as well.
        if (all[id]?.revision !== revision) return { ok: false, error: 'conflict' };
        all[id] = structuredClone({ revision: revision + 1, config, rounds });
        return { ok: true, revision: revision + 1 };
      },
      // Reading a sheet fails here every time, so tests with a sheet never depend on what one
      // contains.
      syncChampionshipSheet: async () => ({ ok: false, error: 'sync already running' }),
      getPendingCapture: async () => waiting,
      async clearPendingCapture(roundId) {
        // Clears just the race that is named: if another has ended since, that one goes on
        // waiting.
        if (waiting?.roundId === roundId) waiting = null;
      },
    },
  });
  return {
    all,
    // These two are functions because the variables behind them are reassigned; a plain value
    // would stay at what it was when the service was made.
    active: () => active,
    isWaiting: () => waiting !== null,
    endRace(race: PendingCapture) {
      waiting = race;
    },
    /** Another league goes live, which has none. Answers the way back. */
    changeLeague() {
      // The copy must come before the deleting, as the record is emptied in place. Its entries are
      // the same objects, so the way back restores them with the revisions they had.
      const [league, shown] = [{ ...all }, active];
      for (const id of Object.keys(all)) delete all[id];
      active = '';
      return () => {
        Object.assign(all, league);
        active = shown;
      };
    },
  };
}

/**
 * The words must match in full, and a button marked as busy counts as not there, so that press
 * waits until it can be used again.
 */
const button = (words: string) =>
  [...document.querySelectorAll('button')].find(
    ({ textContent, ariaBusy }) => textContent === words && !ariaBusy,
  );
/**
 * Looks the button up a second time for the click, since it may have been drawn anew after the
 * poll. With flushSync, React has applied the click's own updates on return; what follows from the
 * bridge still has to be polled for.
 */
async function press(words: string) {
  await expect.poll(() => button(words)).toBeTruthy();
  flushSync(() => button(words)?.click());
}

/**
 * An input takes only a FileList, which can't be constructed directly, so a DataTransfer supplies
 * one. Setting it from code fires no event, hence the change event by hand, which must bubble to
 * reach React's listener at the root.
 */
function choose(input: HTMLInputElement | null, file: File) {
  const files = new DataTransfer();
  files.items.add(file);
  if (input) input.files = files.files;
  input?.dispatchEvent(new Event('change', { bubbles: true }));
}

test('a finished race waits until it is counted, also when its round was given up once', async () => {
  const rows = readResults('pos,car,driver,id\n1,7,Kim,4711\n2,8,Lee,4712');
  const { all, isWaiting } = service(finished('Race 1', rows));
  const { host, update } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('Check and count');
  await press('Cancel');
  expect(isWaiting()).toBe(true);
  await press('Check and count');
  await expect.poll(() => button('Count it')).toBeTruthy();
  // Takes the panel off the page while the round is open, so that the next button can only come
  // from what was kept.
  update(<p>Another page</p>);
  update(<ChampionshipPanel />);
  await press('Count it');
  // The text of neighbouring cells runs together: "Kim" and his 25 points for the win read
  // "Kim25".
  await expect.poll(() => host.querySelector('.chp-standings tbody')?.textContent).toContain('Kim25');
  await expect.poll(isWaiting).toBe(false);
  expect(all.c0?.rounds.map(({ label }) => label)).toEqual(['Race 1']);
});

test('the table has the names and numbers that viewers read, and none of another championship', async () => {
  const client = getOverlayHubClient();
  const { championship, session } = demoTopicPayload;
  // The client is shared by all tests here, so the demo payloads go back in once this one is over,
  // whether it passes or not.
  onTestFinished(() => client.injectPayload('championship', championship));
  // Car 7 is to be read as 88 by viewers. The payload below still says 7, so "88Kimberly" shows
  // that this number wins over that one.
  client.injectPayload('session', { ...session, displayNumbers: { 4711: '88' } });
  onTestFinished(() => client.injectPayload('session', session));
  service(finished('Race 1', readResults('pos,car,driver,id\n1,7,Kim,4711')));
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('Check and count');
  await press('Count it');
  const table = () => host.querySelector('.chp-standings tbody')?.textContent;
  const drivers = [{ custId: 4711, displayName: 'Kimberly', team: 'Red', carNumber: '7' }];
  const showOnAir = (championshipId: string) => {
    const standings = { drivers } as unknown as StandingsTable;
    client.injectPayload('championship', { ...championship, championshipId, standings });
  };
  // c0 is the championship in the panel, so the names on air apply to it. With c1 on air they must
  // not: "Kim25" can't occur while the table says "Kimberly", so finding it proves the fall back
  // to the stored name.
  showOnAir('c0');
  await expect.poll(table).toContain('88Kimberly');
  showOnAir('c1');
  await expect.poll(table).toContain('Kim25');
});

test('a race that is counted is ticked in the calendar, too, and the next heat of its round isn’t', async () => {
  const client = getOverlayHubClient();
  const { session } = demoTopicPayload;
  // Stands in for the real call, so the change can be read from its arguments and no scene is
  // altered.
  const setScene = vi.spyOn(client, 'setSceneConfig').mockReturnValue(true);
  onTestFinished(() => {
    setScene.mockRestore();
    client.injectPayload('session', session);
  });
  // Two heats of the same round 1, neither done: the round number alone can't tell them apart, and
  // just the first may be ticked.
  const rounds = [1, 1].map((round) => ({ round, date: '', completed: false }));
  const leagueSchedule = { ...defaultSceneConfig.leagueSchedule, rounds };
  const sceneConfig = { ...defaultSceneConfig, leagueSchedule };
  client.injectPayload('session', { ...session, sceneConfig });
  service(finished('Race 1', readResults('pos,car,driver,id\n1,7,Kim,4711')));
  show(<ChampionshipPanel />);
  await press('New championship');
  await press('Check and count');
  await press('Count it');
  await expect.poll(() => setScene.mock.calls.length).toBe(1);
  expect(setScene.mock.calls[0]?.[0]).toEqual({
    leagueSchedule: { rounds: [{ ...rounds[0], completed: true }, rounds[1]] },
  });
});

test('a race that is run again takes the place of its first result', async () => {
  const race = (csv: string) => finished('Race 1', readResults(csv));
  const { all, endRace } = service(race('pos,car,driver,id\n1,7,Kim,4711\n2,8,Lee,4712'));
  const { host, update } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('Check and count');
  await press('Count it');
  await expect.poll(() => all.c0?.rounds.length).toBe(1);
  // Same label, so the same round id as the race already counted, but with Lee ahead of Kim.
  endRace(race('pos,car,driver,id\n1,8,Lee,4712\n2,7,Kim,4711'));
  update(<p>Another page</p>);
  update(<ChampionshipPanel />);
  await press('Check and count');
  await expect.poll(() => button('Count it')).toBeTruthy();
  // The round is replaced, yet nobody else has touched it, so the warning about foreign changes
  // must stay away.
  expect(host.textContent).not.toContain('changed since you began');
  await press('Count it');
  const winners = () =>
    all.c0?.rounds.map(({ seasonRound, rows }) => [
      seasonRound,
      rows.find((row) => row.finishPos === 1)?.custId,
    ]);
  // One entry means that the first result was replaced and not joined by a second; 4712 is Lee,
  // who won the second run.
  await expect.poll(winners).toEqual([[1, 4712]]);
});

test('who corrects a round is told when somebody else has changed it meanwhile', async () => {
  const rows = readResults('pos,car,driver,id\n1,7,Kim,4711\n2,8,Lee,4712');
  const { all } = service(finished('Race 1', rows));
  const { host, update } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('Check and count');
  await press('Count it');
  await expect.poll(() => all.c0?.rounds.length).toBe(1);
  const correct = () => host.querySelector<HTMLElement>('[aria-label="Correct Race 1"]');
  await expect.poll(correct).toBeTruthy();
  flushSync(() => correct()?.click());
  await expect.poll(() => button('Count it')).toBeTruthy();
  // First a return with nothing changed: the correction is still open and there is no warning. So
  // the warning further down comes from the changed round and not from the coming back.
  update(<p>Another page</p>);
  update(<ChampionshipPanel />);
  await expect.poll(() => button('Count it')).toBeTruthy();
  expect(host.textContent).not.toContain('changed since you began');
  const { c0 } = all;
  // Written straight into the store, past saveChampionship, as if from another window: a higher
  // revision and a round that now counts double.
  if (c0) all.c0 = { ...c0, revision: 9, rounds: c0.rounds.map((round) => ({ ...round, multiplier: 2 })) };
  update(<p>Another page</p>);
  update(<ChampionshipPanel />);
  await expect.poll(() => host.textContent).toContain('changed since you began');
});

test('an example goes on air only once somebody chooses it', async () => {
  const { all, active } = service(null);
  const { host } = show(<ChampionshipPanel />);
  await press('Add an example');
  await expect.poll(() => host.textContent).toContain('No championship chosen');
  // Two championships are added, but the active id is still empty, so neither is live before the
  // choice below.
  expect([Object.keys(all), active()]).toEqual([['c0', 'c1'], '']);
  const choice = host.querySelector('select');
  if (choice) choice.value = 'c0';
  // Setting the value from code fires nothing; the event tells React of the choice.
  choice?.dispatchEvent(new Event('change', { bubbles: true }));
  await expect.poll(() => host.querySelector('.chp-standings tbody')?.textContent).toContain('Hernández');
  expect(active()).toBe('c0');
});

test('points that can’t be read are named, and those before stay', async () => {
  const { all } = service(null);
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('Name and points');
  const label = '[aria-label="Points by place"]';
  await expect.poll(() => host.querySelector(label)).toBeTruthy();
  const before = all.c0?.config.points.positionPoints;
  const field = host.querySelector<HTMLInputElement>(label);
  // Inserts the text as typing would, over the selected old one, so the browser fires its input
  // events. Leaving the field then ends the entry, and flushSync has the outcome drawn before the
  // next check.
  const type = (text: string) => {
    field?.focus();
    field?.select();
    document.execCommand('insertText', false, text);
    flushSync(() => field?.blur());
  };
  // The second number begins with a small L, not a one.
  type('25 l8 15');
  await expect.poll(() => host.textContent).toContain('“l8” is no number');
  // The field keeps the faulty text so that it can be corrected, while the stored points are still
  // those from before.
  expect([field?.value, all.c0?.config.points.positionPoints]).toEqual(['25 l8 15', before]);
  type('25 18 15');
  await expect.poll(() => all.c0?.config.points.positionPoints).toEqual([25, 18, 15]);
});

test('a round may count half, and waits while nobody can tell how much', async () => {
  const rows = readResults('pos,car,driver,id\n1,7,Kim,4711\n2,8,Lee,4712');
  const { all } = service(finished('Race 1', rows));
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('Check and count');
  await expect.poll(() => host.querySelector('[aria-label="Points count"]')).toBeTruthy();
  const field = host.querySelector<HTMLInputElement>('[aria-label="Points count"]');
  // "half" is no number, so the press leaves the round open and the field can be filled again.
  // "0,5" with a decimal comma is then read as 0.5.
  for (const typed of ['half', '0,5']) {
    field?.focus();
    field?.select();
    document.execCommand('insertText', false, typed);
    flushSync(() => field?.blur());
    await press('Count it');
  }
  await expect.poll(() => all.c0?.rounds[0]?.multiplier).toBe(0.5);
});

test('a result whose league is no longer live says so, and is counted once it is live again', async () => {
  const rows = readResults('pos,car,driver,id\n1,7,Kim,4711');
  const { all, isWaiting, changeLeague } = service(finished('Race 1', rows));
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('Check and count');
  await expect.poll(() => button('Count it')).toBeTruthy();
  // The league goes while the round is already open, so the panel learns of it from the attempt to
  // count.
  const goBack = changeLeague();
  await press('Count it');
  await expect
    .poll(() => host.textContent)
    .toMatch(/New championship isn’t a championship of tonight’s league/);
  // Nothing got lost and nothing was stored in the wrong league: the race still waits and the
  // record is empty.
  expect([isWaiting(), all]).toEqual([true, {}]);
  goBack();
  await press('Count it');
  await expect.poll(isWaiting).toBe(false);
  expect(all.c0?.rounds.map(({ label }) => label)).toEqual(['Race 1']);
});

test('a round that was begun waits for its league while another one’s page is open', async () => {
  const { changeLeague } = service(null);
  const { host, update } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('New round');
  // Gives the round one row, by which it is recognised at the end.
  await press('Add a driver');
  update(<p>Another page</p>);
  // The league changes while the panel is off the page, so on its return it finds no championship
  // at all. The begun round belongs to c0 and has to survive that visit.
  const goBack = changeLeague();
  update(<ChampionshipPanel />);
  await expect.poll(() => button('New championship')).toBeTruthy();
  update(<p>Another page</p>);
  goBack();
  update(<ChampionshipPanel />);
  await expect.poll(() => host.querySelectorAll('.chp-stage tbody tr').length).toBe(1);
});

test('a result that the operator wants to count opens at once', async () => {
  const rows = readResults('pos,car,driver,id\n1,7,Kim,4711');
  service(finished('Race 1', rows));
  show(<ChampionshipPanel />);
  await press('New championship');
  // Takes the round id, not the label. "Check and count" isn't pressed here: the last press finds
  // its button only if the round has opened by itself.
  askToCount('race-Race 1');
  await press('Count it');
});

test('a result that was looked at and left gives way to that of the next race', async () => {
  const rows = readResults('pos,car,driver,id\n1,8,Lee,4712\n2,7,Kim,4711');
  const { endRace } = service(finished('Race 1', rows));
  const { host } = show(<ChampionshipPanel />);
  const places = () => host.querySelectorAll('.chp-stage tbody tr').length;
  await press('New championship');
  askToCount('race-Race 1');
  await expect.poll(places).toBe(2);
  // One row instead of two, so the number of rows tells which race is open.
  endRace(finished('Race 2', rows.slice(1)));
  askToCount('race-Race 2');
  await expect.poll(places).toBe(1);
});

test('a new round after a race begins with its result, and two drivers in one place are marked', async () => {
  const rows = readResults('pos,car,driver,id\n1,8,Lee,4712\n2,7,Kim,4711\n2,9,Sam,4713');
  const { isWaiting, endRace } = service(null);
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  // Lets the panel draw itself while no race waits. The race ends only after that, so its result
  // has to be fetched when the round is begun.
  await expect.poll(() => button('New round')).toBeTruthy();
  endRace(finished('Race 1', rows));
  await press('New round');
  // Kim and Sam are both second, so two of the three rows are marked. It is a warning and no bar:
  // the round can still be counted below.
  await expect.poll(() => host.querySelectorAll('tr.chp-shared').length).toBe(2);
  expect(host.querySelector('[role=alert]')?.textContent).toMatch(/share a place, such as 2/);
  await press('Count it');
  await expect.poll(isWaiting).toBe(false);
});

test('a round that was begun before the end of the race takes its result, unless somebody has typed', async () => {
  const rows = readResults('pos,car,driver,id\n1,8,Lee,4712\n2,7,Kim,4711');
  const { isWaiting, endRace } = service(null);
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('New round');
  // An added driver counts as typed, so the result doesn't replace the rows by itself but is
  // offered by a button.
  await press('Add a driver');
  endRace(finished('Race 1', rows));
  await press('Take the result');
  // Two rows, not three: the result takes the place of the driver added by hand.
  await expect.poll(() => host.querySelectorAll('.chp-stage tbody tr').length).toBe(2);
  await press('Count it');
  await expect.poll(isWaiting).toBe(false);

  // This time nothing is typed, and the one row of the second race must come in without a button.
  await press('New round');
  endRace(finished('Race 2', rows.slice(1)));
  await expect.poll(() => host.querySelectorAll('.chp-stage tbody tr').length).toBe(1);
});

test('a race that is counted beside a league’s sheet ends the reading, and the panel says so', async () => {
  const rows = readResults('pos,car,driver,id\n1,7,Kim,4711');
  service(finished('Race 1', rows), { sheet: { url: 'https://example.com/exec' } });
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await press('Check and count');
  // Opening the round doesn't yet end the reading; counting it does, and the message then names
  // the race.
  expect(host.textContent).not.toMatch(/no longer read/);
  await press('Count it');
  await expect.poll(() => host.textContent).toMatch(/no longer read by itself\. Counted here: Race 1\./);
});

test('a sheet that no longer answers is told beside it', async () => {
  service(null, { sheet: { url: 'https://example.com/exec' } });
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await expect.poll(() => host.querySelector('select')).toBeTruthy();
  const tell = (state: 'ready' | 'stale') =>
    flushSync(() =>
      getOverlayHubClient().injectPayload('championship', {
        ...{ ...demoTopicPayload.championship, championshipId: 'c0', sheetSource: { state } },
      }),
    );
  // First the good state, so that the message can be put down to the change to "stale".
  tell('ready');
  expect(host.textContent).not.toMatch(/can’t be read/);
  tell('stale');
  expect(host.textContent).toMatch(/can’t be read/);
});

test('examples and files get championships of their own', async () => {
  const { all } = service(null);
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await expect.poll(() => host.querySelector('select')).toBeTruthy();
  // A file is made from the stored championship, without rounds and under another name. Its text
  // has a revision but no id.
  const cup = { ...structuredClone(all.c0), rounds: [] };
  const text = JSON.stringify({ ...cup, config: { ...cup.config, name: 'Cup' } });
  choose(host.querySelector('input[type=file]'), new File([text], 'cup.json'));
  await expect.poll(() => Object.values(all).map(({ config }) => config.name)).toEqual(['', 'Cup']);
  // The imported one is chosen at once. Waiting for that keeps the two imports apart, since the
  // second must find the name "Cup" already taken.
  await expect.poll(() => host.querySelector('select')?.value).toBe('c1');
  choose(host.querySelector('input[type=file]'), new File([text], 'cup.json'));
  const names = () => [...(host.querySelector('select')?.options ?? [])].map((option) => option.text);
  // The first was created with an empty name, for which the list shows words instead. The same
  // file again gets a number and leaves the earlier "Cup" as it was.
  await expect.poll(names).toEqual(['Without a name', 'Cup', 'Cup (2)']);
});

// Each case breaks one limit alone: 2001 short lines are one more than allowed, while a million
// spaces fill just one further line, which a count of lines would let through.
test.each([
  ['many lines', Array.from({ length: 2001 }, (_, place) => `Kim,${place}\n`).join('')],
  ['many letters', `Kim,5\n${' '.repeat(1_000_000)}`],
])('a file with too %s is refused before it holds up the window', async (_, lines) => {
  const { all } = service(null);
  const { host } = show(<ChampionshipPanel />);
  await press('New championship');
  await expect.poll(() => host.querySelector('input[accept*=csv]')).toBeTruthy();
  // The panel may have more than one input for such files, and each of them has to refuse.
  for (const input of host.querySelectorAll<HTMLInputElement>('input[accept*=csv]')) {
    choose(input, new File([`driver,points\n${lines}`], 'all.csv'));
    await expect.poll(() => host.textContent).toMatch(/too large: at most 2000 lines/);
  }
  // Nothing of the refused files was stored, not even the lines that could be read.
  expect(all.c0?.rounds).toEqual([]);
});
