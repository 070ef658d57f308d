/*
 * Drives the announcement section in a real browser with session payloads injected into the page's
 * hub client. The helper give publishes a number of penalties, and the section is checked for what
 * it offers, what it sends and what it tells the operator. The tests share the client, the last
 * count and the list of settled offers, so the second one empties that list and uses another
 * session key.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { AutoStewardSection } from './AutoStewardSection.tsx';
import './raceAdminTexts.ts';

const client = getOverlayHubClient();
const cars = ['7', '8'];

/**
 * The last count published, so that settling an offer can publish the same penalties again.
 */
let given = 0;
/** As the service keeps it. */
const settledOffers: string[] = [];

/** That many penalties have been given since the page looks. */
function give(count: number, sessionKey = 's', { epoch = 1, cleared = false, announcement = '' } = {}) {
  given = count;
  // Sequence numbers start at 2, so with one penalty its seq and lastSeq below are both 2, and
  // with none lastSeq is 1.
  const penalties = cars.slice(0, count).map((carNumber, index) => ({
    ...{
      seq: index + 2,
      carIdx: index,
      custId: index,
      carNumber,
      driverName: 'D',
      type: 'driveThrough' as const,
    },
    seconds: null,
    laps: null,
    reason: null,
    source: 'sim' as const,
    sessionTime: 0,
    lap: 1,
    at: index + 1,
    cleared,
    revision: 0,
  }));
  const raceControl = {
    epoch,
    localYellows: [],
    raceTime: null,
    sessionKey,
    lastSeq: count + 1,
    penalties,
    cues: [],
    settledOffers: [...settledOffers],
  };
  // flushSync makes React render before give returns, so that the next line can look at the page
  // at once.
  flushSync(() =>
    client.injectPayload('session', {
      ...demoTopicPayload.session,
      raceControl,
      announcement: announcement || null,
      chatLines: [],
    }),
  );
}

test('words that the operator changes stay while the next announcement comes, and a press is not meant for that', async () => {
  const sent: (string | null)[] = [];
  // Stands in for the service: it notes the offers as settled, publishes that, and returns true,
  // on which the section lets go of the edited words.
  const settle = (offers: string[] = []) => {
    settledOffers.push(...offers);
    give(given);
    return true;
  };
  vi.spyOn(client, 'setAnnouncement').mockImplementation((text, offers) => {
    sent.push(text);
    return settle(offers);
  });
  vi.spyOn(client, 'settleOffers').mockImplementation(settle);
  give(0);
  const { host, update } = show(<AutoStewardSection />);
  give(0);
  give(1);
  // Looked up anew each time, because the textarea is replaced when the section is mounted again.
  const field = () => host.querySelector('textarea') ?? expect.fail('nothing is offered');
  const send = () => host.querySelector<HTMLButtonElement>('.ra-send > :last-child')?.click();
  await expect.poll(() => field().value).toContain('7');
  await userEvent.fill(field(), 'Car 7 must slow down');
  give(2);
  // Showing something else unmounts the section; the words must come back from the kept state.
  update('another page');
  update(<AutoStewardSection />);
  expect(field().value).toBe('Car 7 must slow down');
  // The section has just been mounted anew and its guard with it, so an immediate press would be
  // ignored.
  await new Promise((resolve) => setTimeout(resolve, 600));
  flushSync(send);
  expect(sent).toEqual(['Car 7 must slow down']);
  await expect.poll(() => field().value).toContain('8');
  flushSync(send);
  expect(sent, 'it has only just taken the place').toHaveLength(1);
  await userEvent.fill(field(), 'Car 8 too');
  // Edited words are kept per session, so those for car 8 must not follow into the next one.
  give(0, 'next session');
  expect(host.querySelector('textarea')).toBeNull();
});

test('who words an announcement anew hears that another desk has answered it, or that the penalty is gone', async () => {
  settledOffers.length = 0;
  const see = (count: number, now = {}) => give(count, 'another race', { epoch: 2, ...now });
  see(0);
  const { host } = show(<AutoStewardSection />);
  see(0);
  see(1);
  const field = await vi.waitUntil(() => host.querySelector('textarea'));
  await userEvent.fill(field, 'Car 7 must slow down');
  const told = () => host.querySelector('[role="status"]')?.textContent ?? null;
  expect(told()).toBeNull();
  // In this feed the epoch and the seq of the first penalty are both 2. Nothing was pressed here,
  // so the section must take it as another desk's answer.
  settledOffers.push('pen:2:2');
  see(1, { announcement: 'Car 7: drive-through' });
  expect(told()).toBe('Already on air: “Car 7: drive-through”');
  // The offer is still among the settled ones, but a penalty taken back is now what the operator
  // is told.
  see(1, { cleared: true });
  expect(told()).toBe('This penalty has been taken back');
  expect(field.value).toBe('Car 7 must slow down');
});
