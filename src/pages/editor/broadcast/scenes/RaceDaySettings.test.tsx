/*
 * Runs the race-day form in a real browser page and checks that two settings made one after the
 * other wait in the staged changes of the look.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '../../../../../tests/setup/show.tsx';
import { createLookEditor } from '../../look/createLookEditor.ts';
import { LookContext } from '../../look/lookEditor.ts';
import { RaceDaySettings } from './RaceDaySettings.tsx';

test('the area of a graphic waits with its look, and can be set further', async () => {
  // Every request gets a failed answer, so the test needs no server.
  vi.stubGlobal('fetch', async () => Response.json({ ok: false, error: 'away' }));
  const editor = createLookEditor();
  show(
    <LookContext value={editor}>
      <RaceDaySettings overlayKey="relative" />
    </LookContext>,
  );
  await userEvent.click(page.getByRole('button', { name: /^Race-day settings/ }));
  const area = page.getByRole('combobox', { name: 'Area' });
  await area.selectOptions('Lower third');
  await userEvent.click(page.getByRole('button', { name: 'Cuts in' }));
  // One entry is expected, not two: the area and the cut-in belong to the same graphic and are
  // merged into one value.
  const waiting = Object.values(editor.get().history.now.staged.raceDay ?? {});
  expect(waiting).toMatchObject([{ value: { region: 'lowerThird', canCutIn: true } }]);
  vi.unstubAllGlobals();
});
