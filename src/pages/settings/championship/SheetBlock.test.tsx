/*
 * Checks what the sheet block reports when removing the stored password fails and then succeeds.
 * The bridge is replaced by one whose token call throws until the test lets it pass, and the same
 * button is pressed once in each state.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import type { ChampionshipEditor } from './championshipEditor.ts';
import { SheetBlock } from './SheetBlock.tsx';

test('a sheet counts as unlinked only once its password is gone', async () => {
  // Registered before the bridge is replaced, so the fake is removed even when an expectation
  // fails.
  onTestFinished(() => replaceBridges(null));
  let isAway = true;
  const setChampionshipSheetToken = vi.fn(async () => {
    if (isAway) throw new Error('the disk is away');
  });
  replaceBridges({
    ...buildBridges([], null),
    qor: { hasChampionshipSheetToken: async () => true, setChampionshipSheetToken },
  });
  const sheet = { url: 'https://sheets.example/exec', sheet: '', pollSec: 15, mode: 'read' };
  const championship = { config: { ...defaultChampionshipConfig(), sheet }, rounds: [] };
  // The change is only recorded, so the sheet stays in the props and the unlink button is still
  // there for the second press.
  const editor = { change: vi.fn() } as Partial<ChampionshipEditor> as ChampionshipEditor;
  const { host } = show(
    <SheetBlock id="c0" championship={championship as unknown as ChampionshipStore} editor={editor} />,
  );
  const status = () => host.querySelector('.chp-hint[role=status]')?.textContent;
  const unlink = () =>
    [...host.querySelectorAll('button')].find((key) => key.textContent === 'Unlink the sheet')?.click();
  unlink();
  await expect.poll(status).toContain('✗');
  isAway = false;
  unlink();
  await expect.poll(status).toBe('The sheet is no longer linked');
});
