/*
 * Runs the whole commentator page in a browser, with live payloads injected into one hub client
 * and a fake `qor` bridge where notes matter. The tests act as the operator and the simulator
 * would: they cut the camera, type, press Enter and change the standings. What follows is read
 * from the DOM, mostly by polling, because payloads, bridge answers and saves arrive later than
 * the call that caused them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { announceChange } from '../../../core/windows/leagueChanges.ts';
import { CommentatorApp } from './CommentatorApp.tsx';

const { session, standings, director, liveData } = demoTopicPayload;
/**
 * The default is evaluated only if the demo has no car, so the test file fails there with a clear
 * reason.
 */
const [car = expect.fail('no cars')] = standings.cars;
const client = getOverlayHubClient();
/**
 * 17 contains a 7, so a search for 7 matches both cars. Notes belong to `custId`, the camera and
 * the list go by `carIdx`.
 */
const cars = [
  { ...car, carIdx: 1, custId: 11, carNumber: '7', driverName: 'Ann Lee' },
  { ...car, carIdx: 2, custId: 22, carNumber: '17', driverName: 'Bob Ray' },
];
const cutTo = (focusedCarIdx: number) => client.injectPayload('director', { ...director, focusedCarIdx });

// Without this the fake bridge of one test would answer the page of the next.
afterEach(() => replaceBridges(null));

test('the page stays with the driver whose note is being written', async () => {
  // The bridge below reads this variable at each call, so a later assignment is what the next load
  // sees.
  let leagueId = '';
  const setLeagueNote = vi.fn(async () => ({ ok: true }) as const);
  const qor = {
    getProfilesSettings: async () => ({ leagueId }),
    getLeagueNotes: async () => ({ canEdit: true, notes: {} }),
    setLeagueNote,
  };
  replaceBridges({ ...buildBridges([], null), qor: qor as never });
  client.injectPayload('session', session);
  client.injectPayload('standings', { cars });
  cutTo(1);
  const { host } = show(<CommentatorApp />);
  const name = () => host.querySelector('h1')?.textContent;
  const field = () => host.querySelector('textarea') ?? expect.fail('no field');
  // Inserts at the caret of the focused field and fires the input event that React listens to;
  // setting `value` directly would not reach `onChange`.
  const write = (text: string) => document.execCommand('insertText', false, text);
  await expect.poll(name).toBe('Ann Lee');
  expect(host.querySelector('textarea')).toBeNull();
  // The operator chooses a league meanwhile.
  leagueId = 'league';
  // Any change but that of the roster makes the notes load again, now with a league.
  announceChange('leagues');
  await expect.poll(() => host.querySelector('textarea')).not.toBeNull();
  await expect.poll(() => field().readOnly).toBe(false);

  field().focus();
  write('Won here ');
  cutTo(2);
  // The cut must have arrived before the name is checked; otherwise the page would pass simply
  // because it had not heard of it yet.
  await expect.poll(() => host.querySelector('.on-air')?.textContent).toContain('Bob Ray');
  write('last year.');
  expect(name()).toBe('Ann Lee');
  // Another driver takes over the car.
  client.injectPayload('standings', {
    cars: [{ ...cars[0], custId: 33, driverName: 'Cy Poe' }, cars[1]] as never,
  });
  // The page stays with car 1, so the heading takes the name of its new driver.
  await expect.poll(name).toBe('Cy Poe');
  write(' Twice.');

  // Leaving the field ends the hold, and the page moves on to the car that the camera has shown
  // since the cut.
  field().blur();
  await expect.poll(name).toBe('Bob Ray');
  expect(field().value).toBe('');
  // The three pieces go out as one save under customer 11, although 33 already had the car when
  // the last was typed.
  await expect.poll(() => setLeagueNote.mock.calls).toEqual([['league', 11, 'Won here last year. Twice.']]);
});

test('notes that could not be read at first come later, with the right to write', async () => {
  // Only intervals are faked: the save delay and other timeouts keep running in real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // Handed out in this order, one for each load.
  const answers = [
    { canEdit: false, notes: {} },
    { canEdit: true, notes: { 11: 'Won here' } },
  ];
  const qor = {
    getProfilesSettings: async () => ({ leagueId: 'league' }),
    getLeagueNotes: async () => answers.shift(),
  };
  replaceBridges({ ...buildBridges([], null), qor: qor as never });
  client.injectPayload('standings', { cars: cars as never });
  cutTo(1);
  const { host } = show(<CommentatorApp />);
  const field = () => host.querySelector('textarea');
  await expect.poll(() => field()?.readOnly).toBe(true);
  // As long as the renewal interval of the notes, so exactly one more load is due and takes the
  // second answer.
  vi.advanceTimersByTime(120_000);
  vi.useRealTimers();
  await expect.poll(() => [field()?.readOnly, field()?.value]).toEqual([false, 'Won here']);
});

test('Enter shows the driver that was searched, by his own number first', async () => {
  // Car 17 comes first and matches a 7 as well, so taking the first hit would show Bob Ray.
  client.injectPayload('standings', { cars: [cars[1], cars[0]] as never });
  const { host } = show(<CommentatorApp />);
  const name = () => host.querySelector('h1')?.textContent;
  // The search for bob in between changes the page, so the last line can't pass on what the first
  // one left.
  for (const [typed, found] of [
    ['7', 'Ann Lee'],
    ['bob', 'Bob Ray'],
    ['#7', 'Ann Lee'],
  ] as const) {
    await userEvent.fill(host.querySelector('input') ?? expect.fail('no search'), typed);
    await userEvent.keyboard('{Enter}');
    await expect.poll(name).toBe(found);
  }
});

test('the commentator hears that no race comes any more', async () => {
  const health = { status: 'stale', lastTickAgeMs: 9000, restarts: 0 } as const;
  client.injectPayload('session', { ...session, health });
  const { host } = show(<CommentatorApp />);
  const strip = () => host.querySelector('.ui-corner')?.textContent;
  await expect.poll(strip).toMatch(/^No data.*The simulator sends no data/);
  client.injectPayload('session', session);
  await expect.poll(strip).toMatch(/^Off air/);
});

test('cautions are counted only where none can be missing', async () => {
  const { host } = show(<CommentatorApp />);
  const facts = () => host.querySelector('.cp-facts')?.textContent;
  // Counting from lap 1 covers the whole race. From lap 5 on, cautions in laps 1 to 4 would be
  // missing from the number, so none is shown.
  const countFrom = (countedFromLap: number) =>
    client.injectPayload('session', {
      ...session,
      sessionKind: 'race',
      resultsOfficial: false,
      raceStats: { ...session.raceStats, countedFromLap } as never,
    });
  client.injectPayload('liveData', liveData);
  countFrom(1);
  await expect.poll(facts).toMatch(/caution/);
  countFrom(5);
  await expect.poll(facts).not.toMatch(/caution/);
});

test('in a list of several classes the heading says that the interval is that of the class', async () => {
  const [first, second = expect.fail('no car')] = cars;
  // The entries are compared whole, so Int Cl does not pass for Int when the field is back to one
  // class.
  const heads = () => [...document.querySelectorAll('th')].map(({ textContent }) => textContent);
  client.injectPayload('session', session);
  client.injectPayload('standings', { cars: [first, { ...second, classId: car.classId + 1 }] as never });
  show(<CommentatorApp />);
  await expect.poll(heads).toContain('Int Cl');
  client.injectPayload('standings', { cars });
  await expect.poll(heads).toContain('Int');
});
