/*
 * Drives the shared pictures through a page while a replaced fetch plays the service. That service
 * keeps its revision, items and received actions in module variables, and refuses an action that
 * expects another revision. The single test depends on its order: a change before the library is
 * read, a refused save, a refresh, the save again, and at last the update of the graphic.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { LibraryItem, MediaLibraryAction } from '#common/domain/mediaLibrary.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { BuilderContext } from '../../graphic/builder.ts';
import { createBuilder } from '../../graphic/createBuilder.ts';
import { changeMediaLibrary } from './mediaLibrary.ts';
import { SharedPictures } from './SharedPictures.tsx';

/**
 * Gives a data URL that differs by colour, which is how the test tells versions apart.
 */
function picture(fill: string): string {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  if (context) context.fillStyle = fill;
  context?.fillRect(0, 0, 90, 90);
  return canvas.toDataURL();
}
const [first, second, third] = ['red', 'green', 'blue'].map(picture) as [string, string, string];
/**
 * Numbers the versions from 1 in the order given, so the last one is the newest, as SharedPicture
 * expects.
 */
const item = (id: string, ...versions: string[]): LibraryItem => ({
  id,
  name: id,
  tags: ['Sponsor'],
  revisions: versions.map((dataUrl, at) => ({
    revision: at + 1,
    dataUrl,
    checksum: '',
    createdAt: '2027-01-01',
  })),
});

/** The service: another window has changed the library since it was read. */
let revision = 1;
/**
 * Badge has two versions while the graphic below holds the first, so the row has something newer
 * to offer.
 */
let items = [item('Badge', first, second)];
/**
 * Actions are noted before their revision is compared, so refused ones are in here too.
 */
const sent: MediaLibraryAction[] = [];
async function answer(url: string, request?: { body: string }): Promise<Response> {
  if (url.includes('/media/imported')) return Response.json({ ok: true, media: [item('Pack', third)] });
  if (!url.includes('/media-library')) return Response.json({ ok: false, error: 'away' });
  // A function, so that the answer to a change carries the revision and items as they are after
  // it.
  const state = () => ({ schemaVersion: 1, revision, items });
  if (!request?.body) return Response.json({ ok: true, state: state() });
  const action: MediaLibraryAction = JSON.parse(request.body);
  sent.push(action);
  // Leaves before the revision moves on, so a refused action changes nothing.
  if (action.expectedRevision !== revision) return Response.json({ ok: false, error: 'revision_conflict' });
  revision++;
  if (action.type === 'save') items = [...items, item(action.name, action.dataUrl)];
  return Response.json({ ok: true, state: state() });
}
beforeEach(() => void vi.stubGlobal('fetch', answer));

const frame = { x: 0, y: 0, w: 90, h: 90 };
/**
 * Holds just the fields the test needs, hence the cast. The element points to the asset "old" by
 * its id, and the asset has the first version of Badge.
 */
const doc = {
  id: 'g',
  slug: 'g',
  name: 'Tower',
  box: { w: 1920, h: 1080 },
  elements: [{ id: 'a', type: 'image', source: 'asset:old', frame }],
  assets: [{ id: 'old', dataUrl: first }],
} as unknown as GraphicDoc;
const button = (name: string) => page.getByRole('button', { name, exact: true });

test('what was typed stays when another window was faster; the graphic takes the newest version', async () => {
  // No library has been read yet, so the change fails without a request. This has to stand before
  // the pictures are shown.
  expect(await changeMediaLibrary({ type: 'delete', id: 'Badge' })).toBe(false);
  expect(sent).toEqual([]);
  const builder = createBuilder(doc);
  show(
    <BuilderContext value={builder}>
      <SharedPictures first={{ dataUrl: third, name: 'Badge' }} />
    </BuilderContext>,
  );
  await expect.element(page.getByText('1× in this graphic')).toBeVisible();
  // Plays the other window: the page still knows revision 1, so its first save is refused.
  revision = 7;
  await page.getByRole('textbox', { name: 'Name' }).fill('League logo');
  // The empty tag and the spaces around the others are dropped, which leaves "League" and "2027".
  await page.getByRole('textbox', { name: 'Tags' }).fill('League, , 2027 ');
  await button('Share').click();
  await expect.element(page.getByText('Another window has changed', { exact: false })).toBeVisible();
  await expect.element(page.getByRole('textbox', { name: 'Name' })).toHaveValue('League logo');
  await button('Refresh').click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await button('Share').click();
  await expect.element(page.getByRole('listitem').getByText('League logo')).toBeVisible();
  // The last action is the second attempt, with the revision 7 that the refresh brought.
  expect(sent.at(-1)).toEqual({
    type: 'save',
    expectedRevision: 7,
    name: 'League logo',
    tags: ['League', '2027'],
    dataUrl: third,
  });

  // The tag is "Sponsor", so the search has to find it in small letters, also in the picture from
  // the bundle.
  await page.getByRole('textbox', { name: 'Search shared pictures' }).fill('sponsor');
  await expect.element(page.getByText('From a bundle', { exact: false })).toBeVisible();
  await button('There is a newer version').click();
  await button('Show the newest version').click();
  // The asset keeps its id and only its picture changes, so the element's source still leads to
  // it.
  expect(builder.draft.assets).toEqual([{ id: 'old', dataUrl: second }]);
  await expect.element(button('There is a newer version')).not.toBeInTheDocument();
});
