/*
 * Runs the real editorApi against a replaced fetch and checks what it sends and what it makes of
 * the answers. The tests follow the revision that each write names as its base, the handling of
 * failed or refused questions, and the key header. Revisions, reachability and the count of
 * refused writes are state of their modules, so they outlast a single call.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { editorApi } from './editorApi.ts';
import { baseRevision, forgetRevision, noteListed } from './revisions.ts';
import { refusedWrites, serverReachable, studioAccess } from './studioAccess.ts';

const doc = { id: 'api-test', slug: 'x', name: 'X', box: { w: 1, h: 1 }, elements: [] } as GraphicDoc;

/** The service's next answers, in order; "away" is none. Gives what was asked. */
function answerWith(...answers: readonly (object | string)[]) {
  const left = [...answers];
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (address: string, request?: RequestInit) => {
    asked.push(`${address.replace(/^.*\/api\/editor/, '')} ${request?.body ?? ''}`.trim());
    const answer = left.shift();
    // Questions beyond the prepared answers fail like 'away', with the TypeError that fetch itself
    // throws when there is no connection.
    if (answer === undefined || answer === 'away') throw new TypeError('Failed to fetch');
    // A string goes out as plain text with status 200, which is how '<html>' becomes an answer
    // that isn't JSON.
    return typeof answer === 'string' ? new Response(answer) : Response.json(answer);
  });
  return asked;
}

// All tests use the same graphic id, so a revision left behind would become the base of the next
// test.
afterEach(() => {
  forgetRevision(doc.id);
  serverReachable.set(true);
});

test('a save names the stored version that it was made from, also after a write that only the disk refused', async () => {
  const asked = answerWith(
    { ok: true, overlays: [{ ...doc, updatedAt: 't1' }] },
    { ok: true, updatedAt: 't2' },
    { ok: false, error: 'write_failed', revisions: { [doc.id]: 't3' } },
    { ok: false, error: 'revision_conflict' },
    { ok: true, revisions: { [doc.id]: 't4' } },
  );
  await editorApi.listOverlayDrafts();
  await editorApi.saveOverlayDraft(doc);
  await editorApi.saveOverlayDraft(doc);
  // This save still names t3, taken from the failed write before it. The refusal brings no
  // revision, so t3 remains the base for the bulk save as well.
  expect(await editorApi.saveOverlayDraft(doc)).toEqual({ ok: false, error: 'revision_conflict' });
  await editorApi.saveOverlayDrafts([doc], { checkBase: true });
  // Leaves out the list question and cuts the graphics from the bulk body, so that just its bases
  // are compared.
  expect(asked.slice(1).map((question) => question.replace(/"overlays":\[.*?\}\]/, ''))).toEqual([
    expect.stringMatching(/^\/overlay\?base=t1 /),
    expect.stringMatching(/^\/overlay\?base=t2 /),
    expect.stringMatching(/^\/overlay\?base=t3 /),
    `/overlays/bulk {,"bases":{"${doc.id}":"t3"}}`,
  ]);
  expect(baseRevision(doc.id)).toBe('t4');
});

test('a list moves the base of a graphic only when it has no unsaved changes', () => {
  noteListed([{ id: doc.id }]);
  expect(baseRevision(doc.id)).toBe('');
  noteListed([{ id: doc.id, updatedAt: 't2' }]);
  expect(baseRevision(doc.id)).toBe('');
  // With the callback answering false, t2 becomes the base. The older t1 in the next list doesn't
  // replace it.
  noteListed([{ id: doc.id, updatedAt: 't2' }], () => false);
  noteListed([{ id: doc.id, updatedAt: 't1' }], () => false);
  expect(baseRevision(doc.id)).toBe('t2');
});

test('no question throws, and whoever may only look is counted, and told where nobody else says it', async () => {
  // One answer for each of the four questions below, in their order.
  answerWith('away', 'away', '<html>', { ok: false, error: 'studio_read_only' });
  expect(await editorApi.deleteOverlay(doc.id)).toEqual({ ok: false, error: 'network' });
  expect(await editorApi.listBundles()).toEqual([]);
  expect(serverReachable.get()).toBe(false);
  expect(await editorApi.getMediaLibrary()).toEqual({ ok: false, error: 'network' });
  // The page of HTML is an error for the caller, yet it proves that something answered, so the
  // service counts as reachable again.
  expect(serverReachable.get()).toBe(true);
  vi.stubGlobal('location', { host: 'qor.test' });
  // The counter belongs to the module, so the test compares with its value before the write.
  const before = refusedWrites.get();
  expect(await editorApi.saveDraft({ id: 'look', name: 'Look' })).toMatchObject({
    error: 'studio_read_only',
  });
  expect(refusedWrites.get()).toBe(before + 1);
  // Nobody tells this page when it may write again.
  expect(studioAccess.get()).toMatchObject({ canEdit: true, reason: null });
});

test('whoever works on another machine shows the key with each question', async () => {
  vi.stubGlobal('location', { host: 'qor.test', search: '?key=let-me-in' });
  const keys: unknown[] = [];
  vi.stubGlobal('fetch', async (_: string, request?: RequestInit) => {
    keys.push(new Headers(request?.headers).get('x-qor-key'));
    return Response.json({ ok: true });
  });
  await editorApi.getDataFeeds();
  await editorApi.saveDraft({ id: 'look', name: 'Look' });
  // One question reads and the other writes, so both ways of asking carry the key from the page's
  // address.
  expect(keys).toEqual(['let-me-in', 'let-me-in']);
});
