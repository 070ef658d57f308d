/*
 * Tests the season settings, partly through rendered components and partly through plain
 * functions. The component tests put stubs in place of the bridge where they need one, render with
 * show, press buttons by their text and poll until the page says what is expected. For
 * CloudSeasonCard, card records the calls in a list, so that the order of storing the link and
 * reading the season can be checked.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import type { SeasonLink } from '../seasonLink.ts';
import { CloudSeasonCard } from './CloudSeasonCard.tsx';
import { CloudSeasonStatus } from './CloudSeasonStatus.tsx';
import { CloudSubmitAutoConfirm, reviewAddress } from './CloudSubmitAutoConfirm.tsx';
import { usableReviewUrl } from './importWords.ts';
import { isNoticeDue, type NoticeFacts } from './retireNotice.ts';
import { submitWarnings, unmatchedCarsText } from './seasonWords.ts';

// The bridges are shared between the tests, so a stub left in place would answer in the next one.
afterEach(() => replaceBridges(null));
/**
 * Fixed to English, because the tests look for English phrases.
 */
const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);

/** What was done, in its order. */
function card(storedRounds: number, link?: CloudSeasonLink, isStored = true) {
  // Handed to the test while still empty and filled by the stubs later, which is why the tests
  // poll it.
  const steps: unknown[] = [];
  // The stubs name 'l' as the league throughout; a link with another leagueId is thus a foreign
  // one.
  const profiles = { applyToBroadcast: true, leagueId: 'l', publishStandings: false };
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      getProfilesSettings: async () => ({
        ...profiles,
        standingsChampionshipId: null,
        offlineTestMode: false,
      }),
      listLeagueSeasons: async () => ({
        ok: true,
        leagueId: 'l',
        series: [{ id: 'x', name: 'Cup', seasons: [{ id: 's', name: 'Spring' }] }],
      }),
      // Notes that the season was read. Behind 'official' in the list, it shows that the link came
      // first.
      async syncCloudChampionship() {
        steps.push('sync');
        return { ok: true, changed: true, standingsVersion: 4 };
      },
    },
  });
  const onLink = async (next: SeasonLink | null) => {
    // Gives way once before the step is noted. A card that read the season without waiting for
    // onLink would put 'sync' ahead of 'official' and fail the test.
    await Promise.resolve();
    // A null link is noted as 'plain', while an empty mode stays as it is.
    steps.push(next?.mode ?? 'plain');
    return isStored;
  };
  show(
    <CloudSeasonCard championshipId="c" link={link} onLink={onLink} storedRounds={storedRounds} oneStep />,
  );
  return steps;
}
async function press(name: string) {
  // Searches anew at each poll, since the button may appear only after a stub has answered. The
  // text must match in full.
  const button = () => [...document.querySelectorAll('button')].find((one) => one.textContent === name);
  await expect.poll(button).toBeTruthy();
  // flushSync makes React render the updates of the click before press goes on, so a test can look
  // at the page right after it.
  flushSync(() => button()?.click());
}
async function pickSeason() {
  await press('Choose a season');
  const select = () => document.querySelector<HTMLSelectElement>('select[aria-label="Season"]');
  await expect.poll(select).toBeTruthy();
  const field = select();
  if (!field) return;
  field.value = 's';
  // React hears the event at the root of its tree, so it must bubble to reach the handler of the
  // select.
  flushSync(() => field.dispatchEvent(new Event('change', { bubbles: true })));
}

test('says that a season belongs to another league', async () => {
  card(0, { mode: 'official', leagueId: 'other', seasonId: 's' });
  await expect
    .poll(() => document.querySelector('[role=alert]')?.textContent)
    .toContain('belongs to another league');
});

test('a chosen season is official at once, and read once the link is stored', async () => {
  const steps = card(0);
  await pickSeason();
  await expect.poll(() => steps).toEqual(['official', 'sync']);
});

// With isStored false, onLink still notes its step but answers false; the list must then end at
// 'official'.
test('a link that can’t be stored is told, and no season is read', async () => {
  const steps = card(0, undefined, false);
  await pickSeason();
  await expect.poll(() => document.querySelector('[role=status]')?.textContent).toContain('didn’t work');
  expect(steps).toEqual(['official']);
});

test('rounds that were counted here are set aside only after a question', async () => {
  // Three stored rounds and a link that isn't official yet: the case in which the switch would set
  // something aside.
  const steps = card(3, { mode: '', leagueId: 'l', seasonId: 's' });
  const box = () => document.querySelector<HTMLInputElement>('input[type=checkbox]');
  await expect.poll(box).toBeTruthy();
  flushSync(() => box()?.click());
  expect(document.querySelector('[role=alertdialog]')?.textContent).toContain('the 3 rounds');
  // The tick alone only opens the question. Nothing may be stored or read until it is answered.
  expect(steps).toEqual([]);
  await press('Use the season’s');
  await expect.poll(() => steps).toEqual(['official', 'sync']);
});

test('a finish that didn’t reach the league can be sent from where that is told', async () => {
  const pushed: string[] = [];
  // Answers with an error on purpose, so the test sees both that the id is passed on and that the
  // reason is shown in words.
  const pushChampionshipSheetNow = async (id: string) => {
    pushed.push(id);
    return { ok: false, error: 'simulated-race' } as const;
  };
  replaceBridges({ ...buildBridges([], null), qor: { pushChampionshipSheetNow } });
  const lastSubmit = { result: 'failed', error: 'INTERNAL' };
  const { host } = show(
    <CloudSeasonStatus
      championshipId="c"
      link={{ mode: 'official', leagueId: 'l', seasonId: 's' }}
      leagueName=""
      source={{ state: 'ready', standingsVersion: 1, lastSubmit }}
      busy={false}
      onSync={() => {}}
    />,
  );
  await press('Send the last finish');
  await expect.poll(() => host.textContent).toContain(t('control.champ.panel.sheetError.simulated'));
  expect(pushed).toEqual(['c']);
});

test('names drivers without an entry, and counts those that aren’t named', () => {
  // Five drivers are counted but two are listed, so '3 more' is added. The second has neither
  // number nor name and appears as '?' with his id.
  const cars = [
    { custId: 1, carNumber: '7', driverName: 'Kim' },
    { custId: 2, carNumber: '', driverName: '' },
  ];
  expect(unmatchedCarsText(t, { count: 5, cars })).toContain('5 drivers');
  expect(unmatchedCarsText(t, { count: 5, cars })).toContain('#7 Kim (1), ? (2), 3 more');
  // Three codes give two texts: the repeated one is told once, and 'x' falls back to the general
  // warning.
  expect(submitWarnings(t, ['unscheduled-event', 'x', 'unscheduled-event'])).toHaveLength(2);
});

// For a confirmed finish the Discord fields choose the sentence, and without them it says that
// nothing was posted. A blocked one shows the blocker's message if there is one, else a general
// sentence.
test.each([
  [{ state: 'confirmed', postedToDiscord: true }, 'It is posted on Discord.'],
  [{ state: 'confirmed', discordNight: 'queued' }, 'when the last race is counted'],
  [{ state: 'confirmed', discordNight: 'waiting' }, 'waits for the other races'],
  [{ state: 'confirmed' }, 'It wasn’t posted on Discord.'],
  [
    { state: 'blocked', blocker: { code: 'X', message: 'Two drivers are missing.' } },
    'Two drivers are missing.',
  ],
  [{ state: 'blocked' }, 'somebody has to look at it'],
  [{ state: 'pending' }, ''],
])('tells what the league did with the finish: %j', (autoConfirm, text) => {
  const { host } = show(<CloudSubmitAutoConfirm submit={{ result: 'sent', autoConfirm }} leagueId="l" />);
  // toContain would accept any content if no text is expected, so that case compares the whole
  // content instead.
  if (text) expect(host.textContent).toContain(text);
  else expect(host.textContent).toBe('');
});

// Unescaped, the '&' would begin another parameter and the '#' would cut off the rest of the
// query.
test('ids from the league can’t change the address that a review leads to', () => {
  expect(reviewAddress('https://hub.example/', 'a&b', 'c#d')).toBe(
    'https://hub.example/?league=a%26b&result=c%23d',
  );
});

test('the question about the spreadsheet never disturbs a show, and keeps its distance', () => {
  const now = Date.UTC(2027, 0, 31);
  const day = 86_400_000;
  const due: NoticeFacts = { isSheetLinked: true, isQuiet: true, stored: null, now };
  // Each case changes at most one fact of a notice that is due. The pause ends at exactly 14 days,
  // a time 400 days ahead counts as a wrong clock, and text that is no number counts as never
  // asked.
  const cases: [Partial<NoticeFacts>, boolean][] = [
    [{}, true],
    [{ isQuiet: false }, false],
    [{ isSheetLinked: false }, false],
    [{ stored: 'never' }, false],
    [{ stored: String(now - 13 * day) }, false],
    [{ stored: String(now - 14 * day) }, true],
    [{ stored: String(now + 400 * day) }, true],
    [{ stored: 'broken' }, true],
  ];
  // The changed fact goes along as the message, so a failure tells which case it was.
  for (const [change, is] of cases)
    expect(isNoticeDue({ ...due, ...change }), JSON.stringify(change)).toBe(is);
});

test.each([
  ['https://hub.example/import/1', 'https://hub.example/import/1'],
  ['https://other.example/import/1', null],
  ['http://hub.example/import/1', null],
  ['', null],
])('opens only the league’s own page for a review: %s', (address, opened) => {
  // Only the host of the hub is compared; its path '/start' plays no part.
  expect(usableReviewUrl(address, 'https://hub.example/start')).toBe(opened);
  expect(usableReviewUrl(address, '')).toBeNull();
});
