/*
 * Checks the sharing of designs from typed input to stored file. The first tests call the
 * validators and input checks directly. The later ones register the room's handlers against a
 * local backend and a small file server, so a call runs through room, client and transfer as it
 * would for a window. Each such test starts its own servers and stops them when it ends. The file
 * server's bytes can be swapped while it runs, which is how a mismatch with the listed hash is
 * brought about.
 */
import { hash } from 'node:crypto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import type { CommunityBridge } from '#common/domain/bridge/community.ts';
import { startHostedStandIn } from '../../../../tests/lib/hostedStandIn.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { createHostedBackend } from '../../league/hosted/createHostedBackend.ts';
import { hashOfContents } from '../bundles/validateContentBundle.ts';
import { checkMeta, checkProfile, checkReport, readQuery } from './checkInput.ts';
import { communityRoom } from './communityRoom.ts';
import { downloadCommunityBundle } from './downloadCommunityBundle.ts';
import { sanitizeText } from './sanitizeText.ts';
import { validateCommunityBundle } from './validateCommunityBundle.ts';

/**
 * The colour x is no hex value, and the preview expected further down leaves it out while the
 * design still passes.
 */
const theme = {
  id: 'night',
  name: 'Night',
  base: 'qor',
  fontId: 'saira',
  colors: { accent: '#fb0', x: 'red' },
};

/**
 * The hash is taken over the merged contents, so a changed design still carries a matching one.
 * Manifest overrides are spread last and can therefore replace any field, contentsHash included.
 */
function bundleOf(contents: object = {}, manifest: object = {}) {
  const all = { themes: [theme], overlays: [], ...contents };
  return {
    manifest: {
      schemaVersion: 1,
      bundleId: 'b',
      bundleName: 'B',
      publisher: 'qor',
      version: '1',
      createdAt: '2026-01-01T00:00:00Z',
      lock: { mode: 'none' },
      contentsHash: hashOfContents(all),
      ...manifest,
    },
    contents: all,
  };
}
const look = (more: object) => bundleOf({ themes: [{ ...theme, ...more }] });

// Each row but the first departs from a valid bundle in one respect, so the code can only come
// from that. Padding and capitals in some values show that the comparison ignores both. The
// __proto__ row goes through JSON.parse because an object literal would set the prototype instead
// of creating a key of that name.
test.each<[string, unknown]>([
  ['BUNDLE_SHAPE', null],
  ['BUNDLE_SHAPE', { ...bundleOf(), run: 1 }],
  ['BUNDLE_SHAPE', bundleOf({}, { publisher: 'other' })],
  ['BUNDLE_LOCKED', bundleOf({}, { signature: 'x' })],
  ['BUNDLE_LOCKED', bundleOf({}, { lock: { mode: 'league' } })],
  ['CODE_NOT_ALLOWED', bundleOf({ scripts: [] })],
  ['BUNDLE_ONE_LOOK', bundleOf({ themes: [theme, theme] })],
  ['EXCLUSIVE_THEME', look({ base: ' Tamsar ' })],
  ['EXCLUSIVE_THEME', look({ note: 'theme:tamsar' })],
  ['CODE_NOT_ALLOWED', look({ note: '<img src=x onerror=alert(1)>' })],
  ['CODE_NOT_ALLOWED', look({ note: ' DATA:text/html;base64,AAAA' })],
  ['CODE_NOT_ALLOWED', look(JSON.parse('{"__proto__":{"x":1}}'))],
  ['CODE_NOT_ALLOWED', bundleOf({}, { changelog: '<script>' })],
])('%s keeps a design out of the library', (code, bundle) => {
  // The second argument is the file's size in bytes; 100 is small enough that size plays no part
  // here.
  expect(validateCommunityBundle(bundle, 100)).toEqual({ ok: false, code });
});

test('a shared design tells what it looks like', () => {
  const preview = { base: 'qor', colors: { accent: '#fb0' }, graphics: 0, fontId: 'saira' };
  expect(validateCommunityBundle(bundleOf(), 100)).toMatchObject({ ok: true, value: { preview } });
  // The limit is 8 MiB, or 8,388,608 bytes; this claims one byte more. The size is an argument, so
  // no file that large has to be built.
  expect(validateCommunityBundle(bundleOf(), 8 * 1024 * 1024 + 1)).toMatchObject({
    code: 'BUNDLE_TOO_LARGE',
  });
});

test('what people type goes out clean, or comes back with the field at fault', () => {
  // With true, line breaks survive, but a longer run shrinks to one blank line. The control
  // character goes, and the tab becomes a space.
  expect(sanitizeText(' a\u0000\tb \r\n\r\n\n\n c ', true)).toBe('a b\n\nc');
  // Without the second argument the text is a single line, so the break turns into a space.
  expect(sanitizeText(' a\n b ')).toBe('a b');
  expect(checkProfile({ displayName: ' Jo ', supportUrl: ' ' })).toEqual({
    ok: true,
    value: { displayName: 'Jo', bio: null, supportUrl: null },
  });
  // The repeated tag must come out once, and the empty language list must become English.
  const meta = { name: 'Night', tags: ['gt', 'gt'], languages: [] };
  expect(checkMeta(meta)).toMatchObject({ ok: true, value: { tags: ['gt'], languages: ['en'] } });
  // A well-formed id, so that the two report cases below fail on their reason or details and not
  // on the id.
  const id = '7e000000-0000-4000-8000-000000000001';
  const faults: [{ ok: boolean }, string][] = [
    [checkProfile({ displayName: 'J' }), 'DISPLAY_NAME'],
    [checkProfile({ displayName: 'Jo', supportUrl: 'http://x.example' }), 'SUPPORT_URL'],
    [checkMeta({ ...meta, name: 'a' }), 'NAME'],
    [checkMeta({ ...meta, tags: ['other'] }), 'TAGS'],
    [checkMeta({ ...meta, packageId: '../x' }), 'NAME'],
    [checkReport({ packageId: id, reason: 'x' }), 'REASON'],
    [checkReport({ packageId: id, reason: 'other', details: 'no' }), 'DETAILS'],
  ];
  for (const [result, code] of faults) expect(result).toEqual({ ok: false, code });
  // A query has no way to fail: the number 7 becomes an empty search, the unknown sort the default
  // one, and 1.5 the offset 0.
  expect(readQuery({ q: 7, sort: 'x', tags: ['gt', 'gt', 'x'], offset: 1.5 })).toEqual({
    q: '',
    sort: 'most_used',
    tags: ['gt'],
    offset: 0,
  });
});

/** The calls of a window, against a library on this machine. */
async function openLibrary(
  answers: Parameters<typeof startHostedStandIn>[0],
  token: string | null = 'secret',
) {
  const backend = await startHostedStandIn(answers);
  // Registered right after the start, so the backend is stopped even when a later step or
  // expectation throws.
  onTestFinished(backend.stop);
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  // A null token stands for a user who is signed out.
  const hosted = createHostedBackend({
    account: { getAccessToken: async () => token },
    backend: () => ({ baseUrl: backend.url, publishableKey: 'key', configured: true }),
    appVersion: '1',
    mock: false,
  });
  // A fresh folder for each call keeps the remembered designs of one test out of the next.
  const communityUsed = join(tempFolder(), 'used.json');
  const usage = { trackEvent() {} };
  const calls = {} as Record<string, (caller: null, ...args: unknown[]) => Promise<unknown>>;
  // Instead of wiring handlers to windows, this collects them in a plain object where ask can look
  // them up by name.
  const register = (handlers: object) => void Object.assign(calls, handlers);
  // Only the dependencies these calls touch are passed; the casts silence the compiler about the
  // rest.
  communityRoom({ hosted, folders: { communityUsed }, usage, log } as never).register?.(
    { register } as never,
    null as never,
  );
  // Handlers take the caller first, so null fills that place before the real arguments.
  const ask = (name: keyof CommunityBridge, ...args: unknown[]) => calls[name]?.(null, ...args);
  return { ask, backend };
}

/** Where the library keeps its files. */
async function openStorage() {
  // The bytes sit inside an object so that a test and the request handler share them, and either
  // can replace them.
  const file = { bytes: Buffer.from(JSON.stringify(bundleOf())) };
  const server = createServer(async (request, response) => {
    // An upload replaces the stored file, so a later download gets what was last put there.
    if (request.method === 'PUT') file.bytes = Buffer.concat(await request.toArray());
    response.end(request.method === 'PUT' ? '' : file.bytes);
  }).listen(0, '127.0.0.1');
  // Port 0 lets the system choose a free port, which can be read only once the server is
  // listening.
  await new Promise((done) => server.once('listening', done));
  onTestFinished(() => void server.close());
  return { file, url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/b` };
}

test('a design is shared, found, taken as it was listed, and remembered', async () => {
  const { file, url } = await openStorage();
  // The hash belongs to the file as it is now. It isn't renewed after the upload below, and the
  // last expectation depends on that.
  const download = { packageId: 'p', version: 2, sha256: hash('sha256', file.bytes), url };
  const { ask, backend } = await openLibrary({
    'community-package': ({ action }) =>
      action === 'use' ? { body: { name: 'Night', download } } : { body: { versions: { p: 3 } } },
    'community-submit': ({ action }) =>
      action === 'start' ? { body: { key: 'k', uploadUrl: url } } : { body: { packageId: 'p' } },
  });
  expect(await ask('communityUse', 'p')).toMatchObject({ ok: true, name: 'Night', bundle: bundleOf() });
  // Version 0 is below the lowest one accepted, so nothing is recorded and the list stays empty.
  await ask('communityRecordUse', { packageId: 'p', version: 0, name: 'Night' });
  expect(await ask('communityUsed')).toEqual({ ok: true, used: [] });
  await ask('communityRecordUse', { packageId: 'p', version: 2, name: 'Night' });
  // Version 2 was taken and the library answers 3, so latest tells of the newer one.
  expect(await ask('communityUsed')).toEqual({
    ok: true,
    used: [{ packageId: 'p', version: 2, name: 'Night', latest: 3 }],
  });

  const shared = bundleOf({}, { bundleName: 'Mine' });
  // The finalize answer carries no version, so the client falls back to 1.
  expect(await ask('communitySubmit', { name: 'Mine' }, shared)).toEqual({
    ok: true,
    packageId: 'p',
    version: 1,
    status: 'pending',
  });
  expect(JSON.parse(file.bytes.toString())).toEqual(shared);
  // The last request must be finalize with the key that start handed out, which shows that the
  // upload came in between.
  expect(backend.asked.at(-1)).toMatchObject({ token: 'secret', body: { action: 'finalize', key: 'k' } });
  // The library has another file now than it lists.
  expect(await ask('communityUse', 'p')).toEqual({ ok: false, code: 'HASH_MISMATCH' });
});

test('signed out, designs can be looked at but not taken', async () => {
  const { ask } = await openLibrary(
    { 'community-browse': () => ({ body: { packages: [{}], total: 1 } }) },
    null,
  );
  // The empty entry can't be read as a package and is dropped, while the total is passed on as the
  // library gave it.
  expect(await ask('communityBrowse', {})).toEqual({ ok: true, packages: [], total: 1 });
  expect(await ask('communityUse', 'p')).toEqual({ ok: false, code: 'NOT_SIGNED_IN' });
  // This answer differs from the one above because looking at a design needs no account: the
  // request gets as far as the backend, which has no such package.
  expect(await ask('communityDetail', 'p')).toEqual({ ok: false, code: 'NOT_FOUND' });
});

test('a download that isn’t what it says is dropped', async () => {
  const { file, url } = await openStorage();
  // The hash is worked out anew on each call from the current bytes, so the hash check passes and
  // the later checks are reached.
  const fetchIt = (address = url) =>
    downloadCommunityBundle({ url: address, sha256: hash('sha256', file.bytes) });
  expect(await fetchIt()).toMatchObject({ ok: true });
  expect(await fetchIt('http://example.org/b')).toEqual({ ok: false, code: 'BAD_URL' });
  // Loopback addresses may use plain http, so this one gets past the address check and fails only
  // on connecting.
  expect(await fetchIt('http://127.0.0.1:1/b')).toEqual({ ok: false, code: 'OFFLINE' });
  // The file matches its listed hash, but the manifest claims another hash for its contents.
  file.bytes = Buffer.from(JSON.stringify(bundleOf({}, { contentsHash: 'a'.repeat(64) })));
  expect(await fetchIt()).toEqual({ ok: false, code: 'BUNDLE_HASH' });
  // One byte over the limit. It is caught while reading, before the zero bytes could fail as JSON.
  file.bytes = Buffer.alloc(8 * 1024 * 1024 + 1);
  expect(await fetchIt()).toEqual({ ok: false, code: 'BUNDLE_TOO_LARGE' });
});
