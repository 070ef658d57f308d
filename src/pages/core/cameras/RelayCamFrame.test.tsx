/*
 * Takes one frame through three entries in the same place: the test camera, a link that says there
 * is no camera, and no link at all.
 */
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { RelayCamFrame } from './RelayCamFrame.tsx';

test('the test picture is live as soon as it is there; without a camera stands what the caller wants', async () => {
  const online = vi.fn();
  const { host, update } = show(
    <RelayCamFrame entry={{ streamId: 'mock' }} held onOnlineChange={online} aspect="4:3" />,
  );
  const frame = () => host.querySelector<HTMLElement>('.dcam')?.dataset;
  // The first report comes at mount, before the frame's page has loaded, so false is seen before
  // true.
  expect(online).toHaveBeenLastCalledWith(false);
  await vi.waitFor(() => expect(online).toHaveBeenLastCalledWith(true));
  expect(frame()).toMatchObject({ state: 'live', held: 'true', aspect: '4:3' });
  update(<RelayCamFrame entry={{ streamId: 'none' }} fallback="photo" />);
  expect(host.textContent).toBe('photo');
  expect(host.querySelector('iframe')).toBeNull();
  update(<RelayCamFrame entry={null} collapse />);
  expect(host.textContent).toBe('');
});
