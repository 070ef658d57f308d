/*
 * Holds the in-memory library to the rules of the real one. The first test takes each sample that
 * an unfiltered search returns and runs it through both bundle validators. The second walks
 * through sharing in order, where each refused attempt names the step still to be done.
 */
import { expect, test } from 'vitest';
import { communityTermsVersion } from '#common/domain/community.ts';
import { validateContentBundle } from '../bundles/validateContentBundle.ts';
import { readQuery } from './checkInput.ts';
import { createMockCommunityClient } from './createMockCommunityClient.ts';
import type { PreparedSubmission } from './prepareSubmission.ts';
import { validateCommunityBundle } from './validateCommunityBundle.ts';

test('every sample can be taken and installed', async () => {
  const client = createMockCommunityClient();
  // An empty query has no search or tags, so nothing is filtered out.
  const found = await client.browse(readQuery({}));
  if (!found.ok) throw new Error(found.code);
  for (const { id } of found.packages) {
    const taken = await client.use(id);
    if (!taken.ok) throw new Error(taken.code);
    // The size comes from the download entry, so the listed number is checked along with the
    // bundle.
    expect(validateCommunityBundle(taken.bundle, taken.download.bytes)).toMatchObject({ ok: true });
    expect(await validateContentBundle(taken.bundle)).toMatchObject({ ok: true });
  }
});

test('sharing asks for a name, then for the terms, then for patience', async () => {
  const client = createMockCommunityClient();
  // Only meta is filled in, since the in-memory client doesn't read the file.
  const submit = (packageId?: string) =>
    client.submit({ meta: { name: 'Mine', ...(packageId && { packageId }) } } as PreparedSubmission);
  expect(await submit()).toEqual({ ok: false, code: 'NO_PROFILE' });
  await client.saveCreator({ displayName: 'Jo', bio: null, supportUrl: null });
  expect(await submit()).toEqual({ ok: false, code: 'TERMS_REQUIRED' });
  expect(await client.acceptTerms('2020-01-01')).toEqual({ ok: false, code: 'TERMS_CHANGED' });
  await client.acceptTerms(communityTermsVersion);
  const shared = await submit();
  expect(shared).toMatchObject({ ok: true, status: 'pending' });
  // The first version is still waiting, so a second one under the same id is refused.
  expect(await submit(shared.ok ? shared.packageId : '')).toEqual({ ok: false, code: 'VERSION_PENDING' });
});
