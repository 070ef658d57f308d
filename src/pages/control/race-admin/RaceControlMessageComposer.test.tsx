/*
 * Runs the composer in a browser against a stubbed bridge for the templates and a spied hub client
 * and `fetch`, so nothing leaves the page. The tests cover how long a message is kept, which cars
 * it names to whom, what the delivery pill says, and which of several mounted composers answers a
 * request. Templates load asynchronously, so each sending test first polls until they are on the
 * page.
 */
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { replaceBridges } from '../../core/bridge/getBridge.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { Panel } from '../../core/ui/Panel.tsx';
import { requestRaceControlMessage } from '../race-control/messageRequest.ts';
import { RaceControlMessageComposer } from './RaceControlMessageComposer.tsx';
import './raceAdminTexts.ts';

test('a message waits until it is sent, and belongs to the cars that it names, not to those of another', async () => {
  // Neither id is the composer's default template, so it falls back to the first of them, the one
  // with a slot for cars.
  const templates = [
    { id: 'a', label: 'Noted', text: 'Incident of {cars}' },
    { id: 'b', label: 'Limits', text: 'Track limits in turn 4' },
  ];
  replaceBridges({ qor: { rcTemplatesGet: async () => ({ source: 'league', templates }) } });
  onTestFinished(() => replaceBridges(null));
  const sent: unknown[] = [];
  // Records the text and the car numbers of each announcement; returning true lets the composer go
  // on as if it had been delivered.
  vi.spyOn(getOverlayHubClient(), 'setAnnouncement').mockImplementation((text, _, __, cars) => {
    sent.push([text, cars]);
    return true;
  });
  // The league's number, and the simulator's own.
  const roster = [{ carIdx: 0, carNumber: '7', simCarNumber: '107', driverName: 'Ada' }];
  const { host, update } = show(<RaceControlMessageComposer roster={roster} />);
  await expect.poll(() => host.textContent).toContain('Limits');
  flushSync(() => requestRaceControlMessage({ carNumbers: ['7'] }));
  // The first key sends on air only.
  const send = () => host.querySelector<HTMLButtonElement>('.ra-keys.big button')?.click();
  await expect.poll(() => host.textContent).toContain('of Car #7');
  // Unmounts and mounts the composer, as a change of page does. The templates are loaded again, so
  // it waits for the second one before anything is compared.
  const lookElsewhere = async () => {
    update('another page');
    update(<RaceControlMessageComposer roster={roster} />);
    await expect.poll(() => host.textContent).toContain('Limits');
  };
  await lookElsewhere();
  expect(host.textContent, 'it waits to be sent').toContain('of Car #7');
  // Sending resets what is kept but not what is on the screen, hence the two different
  // expectations before and after looking elsewhere.
  flushSync(send);
  expect(host.textContent, 'it may go to the drivers, too').toContain('of Car #7');
  await lookElsewhere();
  expect(host.textContent).not.toContain('of Car #7');
  const select = host.querySelector('select') ?? expect.fail('no templates');
  // React listens for the bubbling event; setting the value alone would change nothing in its
  // state.
  select.value = 'b';
  flushSync(() => select.dispatchEvent(new Event('change', { bubbles: true })));
  flushSync(send);
  // The first goes out with 107, the simulator's number of the car written as 7. The second
  // template has no slot for cars, so no numbers go along, although the earlier message had one.
  expect(sent).toEqual([
    ['Incident of Car #7', ['107']],
    ['Track limits in turn 4', undefined],
  ]);
});

test('what became of one message is not said of the next, and a lost one is called lost', async () => {
  const templates = ['First', 'Second'].map((text) => ({ id: text, label: text, text }));
  replaceBridges({ qor: { rcTemplatesGet: async () => ({ source: 'league', templates }) } });
  onTestFinished(() => replaceBridges(null));
  // Stands for the request that hands a line to the chat, and accepts it.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ ok: true }));
  const air = vi.spyOn(getOverlayHubClient(), 'setAnnouncement').mockReturnValue(true);
  const { host } = show(<RaceControlMessageComposer roster={[]} />);
  await expect.poll(() => host.textContent).toContain('Second');
  // The keys by position: 0 is on air only, 2 is on air and chat.
  const press = (at: number) =>
    flushSync(() => host.querySelectorAll<HTMLButtonElement>('.ra-keys.big button')[at]?.click());
  const fate = () => host.querySelector('[role=status]')?.textContent;
  press(2);
  // Reports the fate of exactly the line that the composer has just sent, in the shape in which it
  // comes with the session topic.
  getOverlayHubClient().injectPayload('session', {
    chatLines: [{ id: 9, line: '/all First', status: 'sent' }],
  } as unknown as SessionPayload);
  await expect.poll(fate).toBe('Sent');

  const select = host.querySelector('select') ?? expect.fail('no templates');
  select.value = 'Second';
  flushSync(() => select.dispatchEvent(new Event('change', { bubbles: true })));
  // The second template makes another line, so the pill is gone from the page and not merely
  // empty.
  expect(fate()).toBeUndefined();
  // From here the hub client declines, and the press must show the loss at once, without any
  // answer from the chat.
  air.mockReturnValue(false);
  press(0);
  expect(fate()).toBe('Lost');
});

test('viewers read the number that a car carries on air, drivers that of the simulator', async () => {
  const templates = [{ id: 'a', label: 'Noted', text: 'Incident of {cars}' }];
  replaceBridges({ qor: { rcTemplatesGet: async () => ({ source: 'league', templates }) } });
  onTestFinished(() => replaceBridges(null));
  const fetched = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ ok: true }));
  const air = vi.spyOn(getOverlayHubClient(), 'setAnnouncement').mockReturnValue(true);
  // The simulator's 107 is shown as 7 on air. The roster below has 107 as the car's number, so
  // only this table leads to the 7.
  getOverlayHubClient().injectPayload('session', {
    displayNumbersBySim: { 107: '7' },
    chatLines: [],
  } as unknown as SessionPayload);
  const roster = [{ carIdx: 0, carNumber: '107', driverName: 'Ada' }];
  const { host } = show(<RaceControlMessageComposer roster={roster} />);
  await expect.poll(() => host.textContent).toContain('Noted');
  flushSync(() => requestRaceControlMessage({ carNumbers: ['107'] }));
  await expect.poll(() => host.textContent).toContain('Incident of Car #7');
  flushSync(() => host.querySelectorAll<HTMLButtonElement>('.ra-keys.big button')[2]?.click());
  expect(air.mock.calls.at(-1)?.[0]).toBe('Incident of Car #7');
  // The on-air text has 7, while the request to the chat has to carry 107. It is polled because
  // the sending is asynchronous.
  await expect.poll(() => JSON.stringify(fetched.mock.calls)).toContain('107');
});

test('a message that was asked for elsewhere is in view on the page that is opened for it, not in a hidden tab', async () => {
  const composer = <RaceControlMessageComposer roster={[{ carIdx: 0, carNumber: '7', driverName: 'Ada' }]} />;
  // Inside `hidden` the composer has no height, so it must leave the request alone.
  const tab = <div hidden>{composer}</div>;
  const { host, update } = show(tab);
  flushSync(() => requestRaceControlMessage({ carNumbers: ['7'] }));
  // Keeps the hidden composer and adds a second one below a 900 pixel spacer in a panel 300 pixels
  // high: it can only come into view by scrolling.
  update(
    <>
      {tab}
      <div style={{ height: 300, display: 'grid' }}>
        <Panel id="test.race-admin" style={{ minHeight: 0 }}>
          <div style={{ height: 900 }} />
          {composer}
        </Panel>
      </div>
    </>,
  );
  const list = host.querySelector('.ui-pane-body') ?? expect.fail('no panel');
  // Looked for inside the panel, so the hidden composer can't satisfy the expectation.
  await expect.poll(() => list.querySelector('.ui-block.wait')?.textContent).toContain('Car #7');
  await expect.poll(() => list.scrollTop).toBeGreaterThan(0);
});
