/*
 * Checks in a real browser that the chosen car and an altered time penalty survive the unmounting
 * of the panel, and that both start afresh under another session key.
 */
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { RaceAdminPanel } from './RaceAdminPanel.tsx';

test('a chosen car and its penalty wait while their panel is closed, but not for another race', async () => {
  const client = getOverlayHubClient();
  const { session, standings } = demoTopicPayload;
  // Changes the session key alone and renders at once, so the next line can already read the
  // result.
  const race = (sessionKey: string) =>
    flushSync(() =>
      client.injectPayload('session', {
        ...session,
        raceControl: session.raceControl && { ...session.raceControl, sessionKey },
      }),
    );
  // The hub client is shared by the page, so the session is put back for whatever runs after this
  // test.
  onTestFinished(() => client.injectPayload('session', session));
  client.injectPayload('standings', standings);
  race('1:0:2');
  const { host, update } = show(<RaceAdminPanel />);
  const [car] = standings.cars;
  const choose = async () => {
    await userEvent.fill(
      host.querySelector('.ra-car input') ?? expect.fail('no cars'),
      car?.driverName ?? '',
    );
    await userEvent.keyboard('{Enter}');
  };
  await choose();
  const chosen = () => host.querySelector('.ra-car b')?.textContent;
  // The field is found by its starting value of 10, the same value that is expected again in the
  // second race.
  const seconds = [...host.querySelectorAll('input')].find(({ value }) => value === '10');
  await userEvent.fill(seconds ?? expect.fail('no time penalty'), '60');
  // Leaving the field is what commits the number.
  await userEvent.keyboard('{Tab}');
  expect(chosen()).toBe(`#${car?.carNumber}`);
  // Replaces the panel with plain text, which unmounts it and loses its ordinary component state.
  update('another page');
  update(<RaceAdminPanel />);
  expect(chosen()).toBe(`#${car?.carNumber}`);
  expect(host.textContent).toContain(`!black #${car?.carNumber} 60`);
  race('2:0:2');
  // The new key has nothing kept under it: no car, and after choosing the same car again, 10
  // instead of 60.
  expect(chosen()).toBe('');
  await choose();
  expect(host.textContent).toContain(`!black #${car?.carNumber} 10`);
});
