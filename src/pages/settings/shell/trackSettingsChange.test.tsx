/*
 * Puts controls of several kinds under the tracking handler, types into the inputs, clicks the
 * buttons and compares what reaches the bridge. Search, e-mail, disabled, ignored and plain
 * controls must stay silent.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { trackSettingsChange } from './trackSettingsChange.ts';

afterEach(() => replaceBridges(null));

test('only changes of settings are told, once a group', async () => {
  const track = vi.fn(async () => {});
  replaceBridges({ ...buildBridges([], null), qor: { track } });
  // Binds the section, so that React passes the event as the second argument.
  const heard = trackSettingsChange.bind(null, 'appearance');
  const nothing = () => {};
  const { host } = show(
    <div onInputCapture={heard} onClickCapture={heard}>
      <SearchField value="" onChange={nothing} />
      <TextField label="E-mail" type="email" value="" onChange={nothing} />
      <Toggle label="Away" on={false} disabled onChange={nothing} />
      <button type="button">Copy</button>
      <div data-settings-ignore="">
        <Toggle label="Closer look" on={false} onChange={nothing} />
      </div>
      <div data-settings-group="language">
        <Toggle label="Translate" on={false} onChange={nothing} />
      </div>
      <TextField label="Name" value="" onChange={nothing} />
    </div>,
  );
  for (const field of host.querySelectorAll('input')) {
    // Two letters give two input events, yet one report is expected. The handler itself doesn't
    // count, so this also covers trackSettings behind it.
    field.focus();
    await userEvent.keyboard('ab');
  }
  for (const key of host.querySelectorAll('button')) key.click();
  // The order follows the steps above: Name is typed into before Translate is clicked.
  expect(track.mock.calls).toEqual([
    ['settings_changed', { group: 'appearance' }],
    ['settings_changed', { group: 'language' }],
  ]);
});
