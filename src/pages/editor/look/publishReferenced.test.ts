/*
 * Checks which graphics named by a look are published, depending on what the service says viewers
 * already have. The same draft, "bug", is there in each case; only the answer about published
 * graphics differs.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { publishReferencedDrafts } from './publishReferenced.ts';

afterEach(() => vi.unstubAllGlobals());

// Each row: title, answer for the published graphics, paths expected to be posted to, ids expected
// to fail.
test.each<[string, object, string[], string[]]>([
  ['is published when viewers lack it', { ok: true, overlays: [] }, ['/overlays/publish-bulk'], []],
  ['stays as it is on air', { ok: true, overlays: [{ id: 'bug' }] }, [], []],
  ['stays as a pack has brought it', { ok: true, overlays: [], delivered: [{ id: 'bug' }] }, [], []],
  ['stays while nobody can say whether it is on air', { ok: false, error: 'busy' }, [], ['bug']],
])('a graphic that a look names %s', async (_, published, sent, failed) => {
  const written: string[] = [];
  vi.stubGlobal('fetch', async (url: string, request?: RequestInit) => {
    const path = url.split('/api/editor')[1] ?? '';
    if (request?.method === 'POST') written.push(path);
    // Posts get this answer too, and its `ok` makes the bulk request succeed.
    const drafts = { ok: true, overlays: [{ id: 'bug', name: 'Bug' }] };
    return Response.json(path === '/overlays/published' ? published : drafts);
  });
  const failures = await publishReferencedDrafts({ sceneOverrides: { leaderboard: 'bug' } });
  expect(written).toEqual(sent);
  expect(failures.map(({ docId }) => docId)).toEqual(failed);
});
