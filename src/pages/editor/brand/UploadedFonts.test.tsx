/*
 * Checks when an uploaded font may be deleted, by rendering UploadedFonts against a stubbed fetch
 * and pressing its buttons. The first test looks at the requests made and at whether the list was
 * refreshed, the second just at which rows have a button.
 */
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import './brandTexts.ts';
import { UploadedFonts } from './UploadedFonts.tsx';

// The second value is the end of the address that fails. No address asked for here ends in none,
// so in that case every request succeeds.
test.each([
  ['stays while nobody can say what is set in it', '/overlays/published', false],
  ['goes when nothing is', 'none', true],
])('an uploaded font %s', async (_, unread, goes) => {
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(address.replace(/^.*\/api\/editor/, ''));
    // Throws as fetch does when the network fails, which is different from a response with an
    // error status.
    if (address.endsWith(unread)) throw new TypeError('Failed to fetch');
    return Response.json({ ok: true, themes: [], drafts: [], overlays: [] });
  });
  const refresh = vi.fn(async () => {});
  const { host } = show(<UploadedFonts fonts={[{ id: 'own', family: 'Own' } as never]} refresh={refresh} />);
  host.querySelector<HTMLElement>('.bd-font button')?.click();
  // Waits for either outcome, a refresh or a message, since the click starts work that ends later.
  // Checking at once would find neither.
  await expect.poll(() => refresh.mock.calls.length + host.querySelectorAll('.ui-message').length).toBe(1);
  // Checks both sides together: the font is deleted and the list refreshed once, or no delete was
  // sent and nothing refreshed.
  expect([asked.includes('/font/delete'), refresh.mock.calls.length]).toEqual([goes, goes ? 1 : 0]);
});

test('a font that a file has brought goes with that: no key here could delete it', () => {
  const fonts = [{ id: 'own' }, { id: 'brought', isBrought: true }] as never;
  const { host } = show(<UploadedFonts fonts={fonts} refresh={async () => {}} />);
  expect([...host.querySelectorAll('.bd-font')].map((row) => row.querySelectorAll('button').length)).toEqual([
    1, 0,
  ]);
});
