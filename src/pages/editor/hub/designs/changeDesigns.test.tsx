/*
 * Runs renameDesign against a stubbed fetch that holds one stored look and answers 409 to a save
 * whose base is not that look's updatedAt. The card still has the older copy, so the rename passes
 * only if the lists are read again before saving.
 */
import { expect, test, vi } from 'vitest';
import type { CustomTheme } from '../../state/look.ts';
import { renameDesign } from './changeDesigns.ts';
import type { HubDesign } from './designList.ts';

test('who renames a look from its card leaves what another machine has done about it since', async () => {
  const old = { id: 'night', name: 'Night', base: 'road', colors: {}, updatedAt: '2027-01-01' };
  let stored = { ...old, colors: { accent: '#ff0000' }, updatedAt: '2027-01-02' };
  vi.stubGlobal('fetch', async (address: string, request?: RequestInit) => {
    const { searchParams } = new URL(address, location.href);
    if (request?.body) {
      // The card is dated 2027-01-01 and the stored look 2027-01-02, so a save based on the card
      // would end here.
      if (searchParams.get('base') !== stored.updatedAt)
        return Response.json({ ok: false, error: 'revision_conflict' }, { status: 409 });
      stored = JSON.parse(String(request.body));
    }
    return Response.json({ ok: true, drafts: [stored], themes: [], overlays: [] });
  });
  const card = { ...old, kind: 'broadcast', key: 'broadcast:night', state: 'draft' } as const;
  const theme = old as unknown as CustomTheme;
  expect(await renameDesign({ ...card, theme } as HubDesign, 'Evening')).toMatchObject({ ok: true });
  // The accent is only in the stored look: it proves that the new name was laid over that one and
  // not over the card's copy.
  expect(stored).toMatchObject({ name: 'Evening', colors: { accent: '#ff0000' } });
});
