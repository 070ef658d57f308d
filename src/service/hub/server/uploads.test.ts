/*
 * Sends films, pictures, stings, number art and incident captures to a real server and checks both
 * the answer and what then lies on the disk. `open` builds the three groups of routes over one
 * temporary root, with options that change the rules for bumper media; its `files` lists a folder,
 * so that tests can tell a stored file from a refused one and find temporary files left behind.
 * Uploads that must be cut short or never finished go through `request` directly, the others
 * through `ask`. Later tests read media back, in whole or in part, and fill folders up to their
 * limits.
 */
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readdirSync, readFileSync, utimesSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, onTestFinished, test, vi } from 'vitest';
import { uploadLimits } from '#common/domain/uploadLimits.ts';
import { askServer } from '../../../../tests/lib/askServer.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { deleteBrokenWrites } from '../../lib/deleteBrokenWrites.ts';
import { type BumperOptions, bumperRoutes } from './bumperMedia.ts';
import { incidentCaptureRoutes } from './incidentCaptures.ts';
import { numberArtRoutes } from './numberArt.ts';
import { createOverlayServer } from './server.ts';

/**
 * The folders for media, art and captures are not made here. Tests that need a file beforehand
 * make the folder themselves; otherwise it appears with an upload.
 */
async function open(options: Partial<BumperOptions> = {}) {
  const root = tempFolder();
  const folder = join(root, 'media');
  const server = createOverlayServer({
    rendererDir: join(root, 'pages'),
    // "used.png" is the one picture that a set names. The test of number art relies on it when the
    // folder is full.
    routes: () => [
      bumperRoutes({ folder, ...options }),
      numberArtRoutes(join(root, 'art'), { users: () => ({ numberArt: '/assets/carnum/used.png' }) }),
      incidentCaptureRoutes(join(root, 'captures')),
    ],
    status: () => ({}),
    log: { debug() {}, info() {}, warn() {}, error() {} },
  });
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  onTestFinished(() => void server.close().closeAllConnections());
  return {
    root,
    folder,
    server,
    ask: askServer(server),
    // A folder that doesn't exist yet counts as empty. Sorted, because the order of `readdirSync`
    // is not something to rely on.
    files: (of = folder) => (existsSync(of) ? readdirSync(of).sort() : []),
  };
}

/**
 * The width tells pictures apart: another width is another content, and so another name where
 * names come from content.
 */
const picture = (width: number, format: 'png' | 'webp' | 'jpeg' = 'png') =>
  sharp({ create: { width, height: 64, channels: 4, background: '#f00' } })
    .toFormat(format)
    .toBuffer();

// Folders before the name are dropped, with either slash, and a run of odd characters becomes one
// underscore: " (" in the first row. "con" is a device name on Windows and gets an underscore in
// front. The last name is cut to 156 characters, 160 with its ending.
test.each([
  ['My Clip (final).mp4', 'My_Clip_final_.mp4'],
  ['../../evil.mp4', 'evil.mp4'],
  ['C:\\adverts\\a\u0000b\n.webm', 'a_b_.webm'],
  ['con.mp4', '_con.mp4'],
  [`${'long '.repeat(100)}.mp4`, `${'long_'.repeat(40).slice(0, 156)}.mp4`],
])('keeps %j under a safe name in its folder', async (name, safe) => {
  const { root, ask, files } = await open();
  const sent = await ask(`/api/bumper/upload/${encodeURIComponent(name)}`, { body: 'film' });
  expect(sent.json).toMatchObject({ ok: true, url: `/assets/bumper/${safe}` });
  expect(files()).toEqual([safe]);
  // Nothing may land beside the media folder either, which a kept "../" could cause.
  expect(files(root)).toEqual(['media']);
});

/**
 * Rules that a few words can break: more than 100 bytes are too large, a head that doesn't begin
 * with "good" has the wrong format, and a content with "long" in it lasts too long. "good" ×26 is
 * 104 bytes, so it passes the format and fails by size alone.
 */
const sting = {
  maxBytes: 100,
  errors: { tooLarge: 'sting_size', format: 'sting_format' },
  isFormat: (head: Buffer) => head.toString('latin1', 0, 4) === 'good',
  probe: async (path: string) =>
    readFileSync(path, 'utf8').includes('long')
      ? ({ ok: false, error: 'sting_duration', found: { durationMs: 99_000 } } as const)
      : ({ ok: true, ext: 'webm', info: { durationMs: 900 } } as const),
};
/**
 * One byte over the limit, and only announced: no test sends that many.
 */
const tooLarge = { 'content-length': String(uploadLimits.mediaBytes + 1) };
/** Some hundred bytes. */
const bomb = await picture(uploadLimits.pictureSide + 1);
/**
 * 512 MiB left already counts as full, even for the few bytes sent here.
 */
const full = { freeBytes: async () => 512 * 1024 * 1024 };
const unwritable = 'the folder is a file';

// biome-ignore format: one refusal a line
test.each([
  ['a drawing', 'clip.svg', 'x', 415, 'svg_not_allowed', {}],
  ['another kind', 'clip.exe', 'x', 400, 'unsupported media type', {}],
  ['no name', '', 'x', 400, 'unsupported media type', {}],
  ['only steps', '..%2f..', 'x', 400, 'unsupported media type', {}],
  ['too much, as announced', 'clip.mp4', null, 413, 'file too large', { headers: tooLarge }],
  ['a full disk', 'clip.mp4', 'x', 507, 'disk full', full],
  ['a folder that can’t be', 'clip.mp4', 'x', 500, 'write error', { unwritable }],
  ['text called a picture', 'a.png?hash=1', 'no picture at all', 400, 'not a supported image (PNG, JPEG, WebP or GIF)', {}],
  ['a few bytes called a picture', 'a.png?hash=1', 'x', 400, 'not a supported image (PNG, JPEG, WebP or GIF)', {}],
  ['more pixels than a page can draw', 'a.png', bomb, 413, 'picture_too_large', {}],
  ['a logo with as many', 'a.png?hash=1', bomb, 413, 'picture_too_large', {}],
  ['text called a sting', 'a.webm?role=sting', 'a text of this length', 400, 'sting_format', {}],
  ['a sting that is too long', 'a.webm?role=sting', 'good but too long', 400, 'sting_duration', {}],
  ['a sting that is too large', 'a.webm?role=sting', 'good'.repeat(26), 413, 'sting_size', {}],
  ['a sting for a full disk', 'a.webm?role=sting', 'good', 507, 'disk_full', full],
] as const)('refuses %s, and leaves nothing behind', async (_, address, body, status, error, odd) => {
  const { folder, server, ask, files } = await open({ probes: { sting }, ...odd });
  // Where a file has the folder's name, the folder can't be made. That brings about a write error
  // without touching permissions.
  if ('unwritable' in odd) writeFileSync(folder, '');
  else {
    mkdirSync(folder);
    // Many of the refused uploads carry this same name. The film must survive them with its
    // content, not just its name.
    writeFileSync(join(folder, 'clip.mp4'), 'on air');
  }
  const path = `/api/bumper/upload/${address}`;
  if (body === null) {
    // Answered before a single byte of it has come.
    const { port } = server.address() as AddressInfo;
    const sent = request({ port, host: '127.0.0.1', path, method: 'POST', headers: tooLarge });
    // A request without this listener would throw when its connection breaks, as it may after
    // `destroy`.
    sent.on('error', () => {});
    // Node holds headers back until the first piece of a body; here none ever follows.
    sent.flushHeaders();
    const [response] = await once(sent, 'response');
    expect(response.statusCode).toBe(status);
    sent.destroy();
  } else {
    expect(await ask(path, { body })).toMatchObject({ status, json: { ok: false, error } });
  }
  // The path is a file in this case, and `readdirSync` would throw on it.
  if ('unwritable' in odd) return;
  expect(files()).toEqual(['clip.mp4']);
  expect(readFileSync(join(folder, 'clip.mp4'), 'utf8')).toBe('on air');
});

test('counts what comes when no length was announced, and still gets its answer through', async () => {
  const { server, files } = await open({ probes: { sting } });
  const { port } = server.address() as AddressInfo;
  // Without a "content-length" Node sends the body in chunks, so the server can't know the size
  // beforehand. 4000 bytes come where 100 are allowed, and the request is ended only after the 413
  // has arrived.
  const sent = request({ port, host: '127.0.0.1', path: '/api/bumper/upload/a?role=sting', method: 'POST' });
  sent.on('error', () => {}).write('good'.repeat(1000));
  const [response] = await once(sent, 'response');
  expect(response.statusCode).toBe(413);
  sent.end('more');
  expect(files()).toEqual([]);
});

test('an upload that breaks off leaves no file', async () => {
  const { server, files } = await open();
  const { port } = server.address() as AddressInfo;
  // 1000 bytes are announced and 14 sent, so the server can't take the upload for complete.
  const headers = { 'content-length': '1000' };
  const sent = request({
    port,
    host: '127.0.0.1',
    path: '/api/bumper/upload/clip.mp4',
    method: 'POST',
    headers,
  });
  sent.on('error', () => {});
  sent.write('the first half');
  // The temporary file has to be there before the break, or the empty folder at the end would
  // prove nothing. No answer tells when it is gone, so that is polled too.
  await vi.waitFor(() => expect(files()).toHaveLength(1));
  sent.destroy();
  await vi.waitFor(() => expect(files()).toEqual([]));
});

test('what an upload left when the service was killed goes at the next start', async () => {
  const folder = tempFolder();
  const film = join(folder, 'clip.mp4');
  // Two kinds of leftovers: the temporary file of a streamed upload, and one named after its
  // target with an id behind it. The film itself has to stay.
  for (const path of [film, join(folder, `.upload-${randomUUID()}.tmp`), `${film}.${randomUUID()}.tmp`]) {
    writeFileSync(path, 'film');
  }
  await deleteBrokenWrites(folder);
  expect(readdirSync(folder)).toEqual(['clip.mp4']);
});

test('a name belongs to one film: others get a number, the same one again takes no room', async () => {
  const { folder, ask, files } = await open();
  const send = async (body: string) => (await ask('/api/bumper/upload/clip.mp4', { body })).json;
  // Either upload may win the plain name, so the checks below don't say which film got it.
  const both = await Promise.all([send('red film'), send('blue film')]);
  expect(both).toContainEqual(expect.objectContaining({ url: '/assets/bumper/clip.mp4' }));
  expect(both).toContainEqual(
    expect.objectContaining({ url: '/assets/bumper/clip-2.mp4', inUse: 'clip.mp4', savedAs: 'clip-2.mp4' }),
  );
  // This film is stored already, under one name or the other, so the number of files stays at two.
  await send('blue film');
  expect(files()).toEqual(['clip-2.mp4', 'clip.mp4']);
  const films = files().map((name) => readFileSync(join(folder, name), 'utf8'));
  expect(films.sort()).toEqual(['blue film', 'red film']);

  // Takes the numbers 3 to 99. With "clip.mp4" and "clip-2.mp4" that makes 99 files, and no number
  // is left for another film.
  for (let number = 3; number <= 99; number++) writeFileSync(join(folder, `clip-${number}.mp4`), '');
  expect(await send('green film')).toEqual({
    ok: false,
    error: 'that file is in use (playing on air); upload it under a new name',
  });
  expect(files()).toHaveLength(99);
});

test('pictures and stings are named after their content', async () => {
  const { ask, files } = await open({ probes: { sting }, freeBytes: async () => 1e12 });
  const jpeg = await picture(64, 'jpeg');
  // The same JPEG twice at once, under the name of a GIF. Both must get one address, with the
  // ending that the content calls for.
  const answers = await Promise.all([1, 2].map(() => ask('/api/bumper/upload/a.gif?hash=1', { body: jpeg })));
  expect(answers[0]?.json).toMatchObject({
    ok: true,
    kind: 'still',
    url: expect.stringMatching(/\/[\da-f]{16}\.jpg$/),
  });
  expect(answers[1]?.json).toEqual(answers[0]?.json);
  const stored = await ask('/api/bumper/upload/a?role=sting', { body: 'good film' });
  expect(stored.json).toMatchObject({ ok: true, kind: 'sting', info: { durationMs: 900 } });
  expect(files()).toHaveLength(2);
});

test('media are served whole or in part', async () => {
  const { root, folder, ask } = await open();
  mkdirSync(folder);
  writeFileSync(join(folder, 'clip.mp4'), '0123456789');
  writeFileSync(join(folder, 'empty.mp4'), '');
  writeFileSync(join(root, 'secret.txt'), 'secret');
  const part = async (range: string) => {
    const { status, headers, bytes } = await ask('/assets/bumper/clip.mp4', { headers: { range } });
    return [status, headers['content-range'], bytes.toString()];
  };
  // Both ends of a range count, so "0-0" is one byte. An end past the file is cut to its last
  // byte, 9, and "-99" asks for the last 99 bytes, which here means all ten.
  expect(await part('bytes=0-0')).toEqual([206, 'bytes 0-0/10', '0']);
  expect(await part('bytes=7-99')).toEqual([206, 'bytes 7-9/10', '789']);
  expect(await part('bytes=-99')).toEqual([206, 'bytes 0-9/10', '0123456789']);
  // In turn: a start behind the last byte, an end before the start, no number at all, the last
  // zero bytes, two ranges, and a unit other than bytes. The 416 still tells the size.
  for (const bad of ['bytes=10-', 'bytes=5-4', 'bytes=-', 'bytes=-0', 'bytes=0-1,3-4', 'lines=1-2']) {
    expect(await part(bad)).toEqual([416, 'bytes */10', '']);
  }
  const whole = await ask('/assets/bumper/clip.mp4');
  expect(whole).toMatchObject({
    status: 200,
    headers: { 'content-type': 'video/mp4', 'content-length': '10' },
  });
  expect(await ask('/assets/bumper/empty.mp4')).toMatchObject({ status: 200 });
  expect(await ask('/assets/bumper/..%2fsecret.txt')).toMatchObject({ status: 403 });
  expect(await ask('/assets/bumper/none.mp4')).toMatchObject({ status: 404 });
});

test('of two films with one name the one of the machine whose show it is goes on air', async () => {
  const { folder, ask } = await open({
    // Asked before the folder here is. True means that it has answered; after false the response
    // is untouched and the local file is sent.
    async elsewhere(_request, response, { name }) {
      const isThere = name === 'sponsor.mp4';
      if (isThere) response.end('this season');
      return isThere;
    },
  });
  mkdirSync(folder);
  for (const name of ['sponsor.mp4', 'only-here.mp4']) writeFileSync(join(folder, name), 'last season');
  const film = async (address: string) => (await ask(address)).bytes.toString();
  expect(await film('/assets/bumper/sponsor.mp4')).toBe('this season');
  expect(await film('/assets/bumper/only-here.mp4')).toBe('last season');
  // The local "sponsor.mp4" has another content, so the new film gets a name of its own. Under the
  // old one `elsewhere` would answer with its film.
  const { json } = await ask('/api/bumper/upload/sponsor.mp4', { body: 'new here' });
  expect(await film((json as { url: string }).url)).toBe('new here');
});

test('number art is a picture of a fair size, stored once and whole', async () => {
  const { root, ask, files } = await open();
  const send = async (body: string | Buffer) => {
    const { status, json } = await ask('/api/carnum/upload', { body });
    return { status, ...(json as { ok: boolean; error?: string; url?: string }) };
  };
  for (const format of ['png', 'webp'] as const) {
    const art = await picture(100, format);
    const { url = '', ...first } = await send(art);
    expect(first).toMatchObject({ status: 200, ok: true });
    expect(await send(art)).toMatchObject({ url });
    const served = await ask(url);
    expect(served.headers).toMatchObject({
      'content-type': `image/${format}`,
      'cache-control': expect.stringContaining('immutable'),
    });
    // The bytes come back as they were sent: the picture is checked, but not encoded anew.
    expect(served.bytes.equals(art)).toBe(true);
  }
  expect(await send('<svg/>')).toMatchObject({
    status: 400,
    error: 'not a PNG or WebP image (SVG is unsupported)',
  });
  expect(await send(await picture(20))).toMatchObject({
    status: 400,
    error: 'image is 20x64px - needs 32x32 to 2048x2048',
  });
  expect(await send(Buffer.alloc(2 * 1024 * 1024 + 1))).toMatchObject({
    status: 413,
    error: 'file too large (max 2MB)',
  });
  const art = join(root, 'art');
  // One PNG and one WebP: the repeats took no second place, and the refused pictures left nothing.
  expect(files(art)).toHaveLength(2);
  // Fills the whole allowance of the folder by itself, so not even a small picture fits beside it.
  writeFileSync(join(art, 'old.png'), Buffer.alloc(uploadLimits.numberArt.folderBytes));
  expect(await send(await picture(101))).toMatchObject({ status: 507 });
  // What no set names makes room; what was sent just now may still get its place.
  const yesterday = new Date(Date.now() - 24 * 60 * 60 * 1000);
  utimesSync(join(art, 'old.png'), yesterday, yesterday);
  expect(await send(await picture(101))).toMatchObject({ status: 200 });
  // As large and as old as "old.png" was, but a set names it. It must not make room, so the next
  // picture is refused.
  writeFileSync(join(art, 'used.png'), Buffer.alloc(uploadLimits.numberArt.folderBytes));
  utimesSync(join(art, 'used.png'), yesterday, yesterday);
  expect(await send(await picture(102))).toMatchObject({ status: 507 });
  // The steps lead out of the folder and back into it. They are refused all the same, with 403 and
  // not with the 404 of a file that isn't there.
  expect(await ask('/assets/carnum/..%2fart%2fold.txt')).toMatchObject({ status: 403 });
});

test('incident captures are JSON files', async () => {
  const { root, ask, files } = await open();
  const send = async (name: string, body: string) =>
    (await ask(`/api/incident-capture/${name}`, { body })).json;
  // The name is decoded first, to "../../spin 7"; then its steps go, the space becomes an
  // underscore and the ending is added.
  expect(await send('..%2f..%2fspin%207', '{"cars": []}')).toEqual({ ok: true, file: 'spin_7.json' });
  expect(await send('half', '{"cars": [')).toEqual({ ok: false, error: 'invalid json' });
  expect(files(join(root, 'captures'))).toEqual(['spin_7.json']);
  // The space after the colon shows that the text is stored as it came. Parsed and written again,
  // it would be gone.
  expect(readFileSync(join(root, 'captures', 'spin_7.json'), 'utf8')).toBe('{"cars": []}');
});
