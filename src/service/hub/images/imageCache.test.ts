/*
 * Exercises the picture cache from the outside, with a small HTTP server on this machine standing
 * in for the simulator and a mocked `fetch` for the internet and other machines. Each picture
 * carries its own text, so a test can tell from the bytes which drawing it was given. A restart is
 * played by opening a second cache on the same folder, which works only once the first has
 * settled, because pictures reach the disk in the background. Where time matters, a test hands in
 * its own clock and moves it by hand.
 */
import { readdirSync, utimesSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { createImageCache, type ImageCacheOptions } from './createImageCache.ts';
import { REMOTE_MAX_BYTES } from './fetchPicture.ts';

/**
 * The eight bytes of the PNG signature make the text pass as a picture. `latin1` writes one byte
 * per character, so `\x89` stays a single byte.
 */
const png = (text: string) => Buffer.from(`\x89PNG\r\n\x1a\n${text}`, 'latin1');
/**
 * Skips the eight signature bytes that `png` put in front.
 */
const text = (picture: { buffer: Buffer } | null) => picture?.buffer.toString('latin1', 8) ?? null;

/** Draws cars like the simulator: `draw` answers what is in the picture, null for a busy moment. */
async function openSimulator(draw: (path: string) => string | null) {
  // In the order of the requests. An answer without a body is noted with ` 304` behind its path,
  // so tests can tell a new drawing from a mere check.
  const asked: string[] = [];
  const server = createServer((request, response) => {
    const path = request.url ?? '';
    const drawn = draw(path);
    const etag = `"${drawn}"`;
    // The tag is made from the drawn text: as long as `draw` answers the same, a reader that sends
    // the tag back gets 304.
    const isKnown = request.headers['if-none-match'] === etag;
    asked.push(isKnown ? `${path} 304` : path);
    response.writeHead(drawn === null ? 503 : isKnown ? 304 : 200, {
      'Content-Type': 'image/png',
      ETag: etag,
    });
    response.end(isKnown || drawn === null ? undefined : png(drawn));
  });
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  onTestFinished(() => {
    // Connections that are kept alive would otherwise hold the server open after `close`.
    server.closeAllConnections();
    server.close();
  });
  return { asked, url: `http://127.0.0.1:${(server.address() as AddressInfo).port}` };
}

function openCache(options: Partial<ImageCacheOptions> = {}) {
  const log = { info: vi.fn(), warn: vi.fn() };
  const folder = options.folder ?? tempFolder();
  const web = vi.fn<typeof fetch>(async () => new Response(null, { status: 404 }));
  // `options` comes last, so a test can replace any of the defaults.
  const cache = createImageCache({ folder, log, fetch: web, ...options });
  onTestFinished(cache.whenSettled);
  return { cache, folder, log, web };
}

test('draws a car once for many readers, keeps it over a restart, and takes a newer picture', async () => {
  let paint = 'red';
  const simulator = await openSimulator(() => paint);
  const { cache, folder } = openCache();
  const address = `${simulator.url}/car.png?carPath=a%5Cb`;
  // All 30 calls start before the first one is answered, so they have to share one drawing.
  const pictures = await Promise.all(Array.from({ length: 30 }, () => cache.getRendered(address)));
  expect(pictures.map(text)).toEqual(pictures.map(() => 'red'));
  expect(simulator.asked).toEqual(['/car.png?carPath=a%5Cb']);
  // Without this the next cache could look into the folder before the picture is there.
  await cache.whenSettled();

  const { cache: restarted } = openCache({ folder });
  expect(await restarted.getRendered(address)).toMatchObject({ contentType: 'image/png', etag: '"red"' });
  // The answer came from the disk; the check with the simulator follows behind it.
  await vi.waitFor(() => expect(simulator.asked.at(-1)).toContain('304'));
  paint = 'blue';
  const { cache: later } = openCache({ folder });
  // The old picture is shown at once, even though a newer one exists. It is replaced only when the
  // check in the background has brought the blue one.
  expect(text(await later.getRendered(address))).toBe('red');
  await vi.waitFor(async () => expect(text(await later.getRendered(address))).toBe('blue'));
});

test('asks the simulator again when a paint was edited, and never looks outside the paints folder', async () => {
  const paintsDir = tempFolder();
  const outside = join(tempFolder(), 'car.tga');
  const inside = join(paintsDir, 'car 1.tga');
  for (const path of [inside, outside]) writeFileSync(path, 'old');
  const simulator = await openSimulator(() => 'car');
  const { cache } = openCache({ paintsDir: () => paintsDir });
  const tags = async () =>
    Promise.all(
      [inside, outside].map((path) =>
        cache.renderEtag(`${simulator.url}/car.png?carCustPaint=${path.replaceAll(' ', '%20')}`),
      ),
    );
  const before = await tags();
  // Five bytes instead of three: a stamp of time and size differs even if both writes fall into
  // the same millisecond.
  for (const path of [inside, outside]) writeFileSync(path, 'newer');
  const after = await tags();
  expect(after.map((tag, index) => tag === before[index])).toEqual([false, true]);
  await cache.clear();
  // Clearing changes even the tag of a paint that is never looked at, so readers have to fetch
  // their pictures anew.
  expect((await tags())[1]).not.toBe(before[1]);
});

// The picture's text is the path that was asked for. In the second row the word `composite` is
// dropped from it, so the prepared paint gives the same picture as an address with an empty paint.
test.each([
  ['draws them', (path: string) => path, 'ok', 2],
  ['ignores them', (path: string) => path.replace('composite', ''), 'ignored', 1],
])(
  'finds out whether the simulator %s: paints outside its folder',
  async (_name, draw, verdict, prepared) => {
    const simulator = await openSimulator(draw);
    const { cache, log } = openCache();
    const prepare = vi.fn(async (url: string) => url.replace(/=.*/, '=composite'));
    cache.setPreparePaint(prepare);
    const [first, second] = ['/a.png?carCustPaint=x', '/b.png?carCustPaint=y'];
    // One after the other: the second car is asked for when the verdict from the first is known.
    const shown = [
      await cache.getRendered(simulator.url + first),
      await cache.getRendered(simulator.url + second),
    ];
    const composites = ['/a.png?carCustPaint=composite', '/b.png?carCustPaint=composite'];
    expect(shown.map(text)).toEqual(verdict === 'ok' ? composites : [first, second]);
    expect(cache.compositeRenderVerdict()).toBe(verdict);
    // Once the simulator is known to ignore such paints, the second car is no longer prepared.
    expect(prepare).toHaveBeenCalledTimes(prepared);
    expect(log.info).toHaveBeenCalledTimes(1);
  },
);

test('a paint in the folder of a user with any letters in his name is asked for', async () => {
  const simulator = await openSimulator(() => 'car');
  const { cache } = openCache();
  const path = '/car.png?carCustPaint=C:\\Users\\Łukasz健\\car_1.tga';
  expect(text(await cache.getRendered(simulator.url + path))).toBe('car');
  // The letters travel as percent-encoded UTF-8; decoded, they must be the same as in the address.
  expect(simulator.asked.map(decodeURIComponent)).toEqual([path]);
});

test('asks only this machine for cars', async () => {
  const { cache, web } = openCache();
  const addresses = [
    'http://192.0.2.1/a.png',
    'http://127.0.0.1?.example.org/a.png',
    'file:///etc/passwd',
    'x',
  ];
  expect(await Promise.all(addresses.map((address) => cache.getRendered(address)))).toEqual([
    null,
    null,
    null,
    null,
  ]);
  // Null alone would prove little, since `web` answers 404 by default.
  expect(web).not.toHaveBeenCalled();
});

test('takes the pictures of another machine, and looks for newer ones now and then', async () => {
  const clock = { now: 0 };
  const linkRenderUrl = (paintUrl: string) => `http://192.0.2.1/render?u=${paintUrl}`;
  const { cache, web } = openCache({ linkRenderUrl, linkRevalidateMs: 1000, now: () => clock.now });
  // Makes a new response for every call, since a body can be read only once.
  const answer = (drawn: string) => async () =>
    new Response(new Uint8Array(png(drawn)), { headers: { 'Content-Type': 'image/png', ETag: drawn } });
  web.mockImplementation(answer('red'));
  expect(text(await cache.getRendered('paint'))).toBe('red');
  web.mockImplementation(answer('blue'));
  await cache.getRendered('paint');
  await vi.waitFor(async () => expect(text(await cache.getRendered('paint'))).toBe('blue'));
  // The clock stands at 0 while the picture is polled: one call drew red, one looked for a newer
  // picture, and the polling added none.
  expect(web).toHaveBeenCalledTimes(2);
  // Exactly `linkRevalidateMs` after the last look is late enough for the next.
  clock.now = 1000;
  await cache.getRendered('paint');
  expect(web).toHaveBeenCalledTimes(3);
});

test('leaves a model without a picture alone for a while, or until everything is fetched anew', async () => {
  const clock = { now: 0 };
  const { cache, web } = openCache({ now: () => clock.now });
  for (let i = 0; i < 3; i++) expect(await cache.get('cars\\gt 3', 7)).toBeNull();
  expect(web).toHaveBeenCalledTimes(1);
  // Forgets the miss too, so the model is asked for again though the clock hasn't moved.
  await cache.clear();
  await cache.get('cars\\gt 3', 7);
  expect(web).toHaveBeenCalledTimes(2);
  clock.now = 5 * 60_000;
  await cache.get('cars\\gt 3', 7);
  expect(web).toHaveBeenCalledTimes(3);
});

test.each([
  ['a picture, whatever its server calls it', 'https://a.org/1', 'picture'],
  ['one redirect', 'https://a.org/moved', 'picture'],
  ['no plain address', 'http://a.org/1', null],
  ['no redirect to a plain address', 'https://a.org/unsafe', null],
  ['no second redirect', 'https://a.org/twice', null],
  ['no page that says it is a picture', 'https://a.org/page', null],
  ['no endless picture', 'https://a.org/endless', null],
])('takes from the internet %s', async (_name, url, expected) => {
  const moved = (location: string) => new Response(null, { status: 302, headers: { location } });
  let sent = 0;
  const endless = () =>
    new ReadableStream<Uint8Array>({
      pull(stream) {
        sent += 2 ** 20;
        // 8 bytes of signature and 2^20 - 8 zeros make chunks of exactly 1 MiB, which begin like a
        // picture.
        stream.enqueue(new Uint8Array(Buffer.concat([png(''), Buffer.alloc(2 ** 20 - 8)])));
      },
    });
  // The declared types are swapped on purpose: a picture says `text/plain` and a page says
  // `image/png`, so the bytes must decide.
  const pages: Record<string, () => Response> = {
    'https://a.org/1': () =>
      new Response(new Uint8Array(png('picture')), { headers: { 'Content-Type': 'text/plain' } }),
    'https://a.org/moved': () => moved('/1'),
    'https://a.org/unsafe': () => moved('http://a.org/1'),
    'https://a.org/twice': () => moved('/moved'),
    'https://a.org/page': () => new Response('<html>', { headers: { 'Content-Type': 'image/png' } }),
    'https://a.org/endless': () => new Response(endless()),
  };
  const { cache, web } = openCache();
  web.mockImplementation(async (asked) => pages[String(asked)]?.() ?? new Response(null, { status: 404 }));
  expect(text(await cache.getRemote(url))).toBe(expected);
  // Leaves 4 MiB for chunks that were already under way when the reader gave up.
  expect(sent).toBeLessThan(REMOTE_MAX_BYTES + 4 * 2 ** 20);
});

test('makes room on disk for new pictures, those first that nobody asked for', async () => {
  // 92 characters and the signature make 100 bytes, so ten cars fill the 1000 bytes exactly and
  // nothing is deleted yet.
  const simulator = await openSimulator((path) => path.padEnd(92));
  const { cache, folder } = openCache({ maxDiskBytes: 1000 });
  for (let car = 0; car < 10; car++) await cache.getRendered(`${simulator.url}/${car}`);
  await cache.whenSettled();
  const old = new Date(Date.now() - 60_000);
  // Equal old times for all, so that the one read after the restart stands out as used later.
  for (const name of readdirSync(folder)) utimesSync(join(folder, name), old, old);

  const { cache: restarted } = openCache({ folder, maxDiskBytes: 1000 });
  await restarted.getRendered(`${simulator.url}/0`);
  await restarted.getRendered(`${simulator.url}/new`);
  await restarted.whenSettled();
  writeFileSync(join(folder, 'note.txt'), '');
  // The eleventh picture makes 1100 bytes. Room is made down to 90 percent, 900 bytes, so two
  // pictures go and nine stay.
  expect(readdirSync(folder).filter((name) => name.endsWith('.jpg'))).toHaveLength(9);
  simulator.asked.length = 0;
  const { cache: last } = openCache({ folder });
  expect(text(await last.getRendered(`${simulator.url}/0`))).toContain('/0');
  // Only a picture still on disk has a tag to send; a deleted one would have been drawn anew.
  await vi.waitFor(() => expect(simulator.asked).toEqual(['/0 304']));
  expect(await last.clear()).toBe(9);
  // Clearing takes the pictures and their tags, but leaves a file of somebody else.
  expect(readdirSync(folder)).toEqual(['note.txt']);
});

test('has the pictures of a field ready, and tells how many there are', async () => {
  const simulator = await openSimulator((path) => (path === '/3' ? null : path));
  const { cache } = openCache();
  const cars = Array.from({ length: 5 }, (_, car) => ({
    paintUrl: `${simulator.url}/${car}`,
    carPath: 'gt3',
    carId: 1,
  }));
  // Five cars less `/3`, for which the simulator is busy; the entry without an address or model
  // doesn't count either.
  expect(await cache.prewarm([...cars, { paintUrl: null, carPath: '', carId: 0 }])).toBe(4);
  simulator.asked.length = 0;
  await cache.getRendered(`${simulator.url}/1`);
  expect(simulator.asked.filter((path) => !path.endsWith('304'))).toEqual([]);
});
