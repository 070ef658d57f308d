/*
 * Runs the whole settings page in a browser and checks how it finds its place: by search, by a
 * request from another page, by what was kept from last time, and with a data link. The tests read
 * the section's head, the flashing row, the alert and the selected tab. Sections load lazily and
 * rows are revealed later, so most expectations poll.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../core/bridge/getBridge.ts';
import { SettingsApp } from './SettingsApp.tsx';

// The page keeps its last place between openings; a kept one would decide where the next test
// starts.
beforeEach(() => localStorage.clear());

const headOf = (host: Element) => host.querySelector('.set-head')?.textContent;
/**
 * The title of a flashing group or the label of a flashing row, and undefined while nothing
 * flashes.
 */
const lit = () =>
  document.querySelector('.set-hit-flash .ovg-title, .set-hit-flash .set-field-label')?.textContent;

test('the search leads to a group of the scenes, and to the next one when it stands there', async () => {
  const { host } = show(<SettingsApp />);
  const search = host.querySelector('.set-nav input') as HTMLInputElement;
  search.focus();
  for (const [words, group] of [
    ['lower third', 'Driver card'],
    ['podium', 'Podium'],
  ]) {
    await userEvent.fill(search, words ?? '');
    await userEvent.keyboard('{Enter}');
    await expect.poll(lit).toBe(group);
    expect(headOf(host)).toBe('Scenes');
  }
  // Words without a hit empty the navigation, and Enter then leaves the open section alone.
  await userEvent.fill(search, 'xyzzy');
  await userEvent.keyboard('{Enter}');
  expect(headOf(host)).toBe('Scenes');
  expect(host.querySelectorAll('.set-nav-item')).toHaveLength(0);
});

test('a row that another page asks for is shown once, also when the settings are left and opened again', async () => {
  const focus = { section: 'appearance', row: 'Performance warning' };
  const { update } = show(<SettingsApp sectionFocus={focus} />);
  await expect.poll(lit).toBe('Performance warning');
  update(null);
  // The very same focus object as before: requests are remembered by identity, not by their
  // content.
  update(<SettingsApp sectionFocus={focus} />);
  // A fixed wait, since a poll for "nothing flashes" would pass at once, before a late flash could
  // show.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(lit()).toBeUndefined();
  // A copy with equal content is a new request, so the row flashes again.
  update(<SettingsApp sectionFocus={{ ...focus }} />);
  await expect.poll(lit).toBe('Performance warning');
});

test('a row that comes only with other settings is said to be missing, until another one is looked for', async () => {
  const { host, update } = show(
    <SettingsApp sectionFocus={{ section: 'appearance', row: 'Ends of the plate' }} />,
  );
  const said = () => host.querySelector('[role=alert]')?.textContent;
  await expect.poll(said, { timeout: 8000 }).toContain('“Ends of the plate” isn’t here now');
  // The message has to outlast the renders that follow the failed search for the row.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(said()).toContain('Ends of the plate');
  update(<SettingsApp sectionFocus={{ section: 'appearance', row: 'Performance warning' }} />);
  await expect.poll(lit).toBe('Performance warning');
  expect(said()).toBeUndefined();
});

test('the settings open where they were left, also after a look at the account', async () => {
  const { host, update } = show(<SettingsApp sectionFocus={{ section: 'league-championship' }} />);
  const tab = () => host.querySelector('[role=tab][aria-selected=true]')?.textContent;
  await expect.poll(tab).toBe('Championship');
  update(null);
  // The account is shown but not kept as the last place, so the opening without a focus goes back
  // to the championship.
  update(<SettingsApp sectionFocus={{ section: 'account' }} />);
  expect(headOf(host)).toBe('Account');
  update(null);
  update(<SettingsApp />);
  await expect.poll(tab).toBe('Championship');
});

test('a machine that shows another one’s race doesn’t pass its own championship off as the one on air', async () => {
  const link = { state: 'connected', host: '10.0.0.2', port: 7874, senderName: 'Sim room' };
  const qor = {
    // A link that isn't null is what makes the league section treat this machine as a receiver.
    dataLinkReceiverStatus: async () => link as never,
    getAllChampionships: async () => ({}),
  };
  replaceBridges({ ...buildBridges([], null), qor });
  onTestFinished(() => replaceBridges(null));
  const { host } = show(<SettingsApp sectionFocus={{ section: 'league-championship' }} />);
  await expect.poll(() => host.textContent).toContain('Set on the other machine');
  // The championship isn't among the shared tabs, so its pane isn't rendered and the fieldset has
  // no text.
  await expect.poll(() => host.querySelector('fieldset')?.textContent).toBe('');
});
