/*
 * Tries the paint preparer on real files and, but for the last test, with the real composite
 * worker. openPaints lays out a temporary car folder with a paint and its decal, and wraps the
 * thread in a spy. Counting the calls of that spy tells a reused or refused composite from one
 * that was made again, which the returned address alone would not show. The last test leaves the
 * preparer out and feeds the thread with workers that misbehave.
 */
import { mkdirSync, readdirSync, readFileSync, truncateSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { expect, test, vi } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { paintFileOf } from '../../hub/images/simRenderer.ts';
import { decodeTga, encodeTga } from '../images/tga.ts';
import { createCompositeThread } from './createCompositeThread.ts';
import { createPaintPreparer, type PaintPreparerOptions } from './createPaintPreparer.ts';

const SIDE = 256;
type Colour = [number, number, number, number];
const blue: Colour = [0, 0, 255, 255];
const red: Colour = [255, 0, 0, 255];

/** The upper half in one colour, the lower in another. */
function picture(upper: Colour, lower: Colour, alphaBits = 8): Buffer {
  // Four bytes make a pixel, so 256 by 256 pixels take 262144 bytes. Those before 131072 are the
  // upper half, and `at % 4` picks the channel.
  const pixels = new Uint8Array(SIDE * SIDE * 4).map(
    (_, at) => (at < SIDE * SIDE * 2 ? upper : lower)[at % 4] ?? 0,
  );
  return encodeTga({ width: SIDE, height: SIDE, bits: 32, alphaBits, pixels });
}

function openPaints(options: Partial<PaintPreparerOptions> = {}) {
  const root = tempFolder();
  const paintsDir = join(root, 'my paints');
  const car = join(paintsDir, 'gt3');
  mkdirSync(car, { recursive: true });
  const paint = join(car, 'car_12.tga');
  const decal = join(car, 'car_decal_12.tga');
  writeFileSync(paint, picture(blue, blue));
  // Opaque above and fully transparent below, so a right composite shows the decal in one half and
  // the paint in the other.
  writeFileSync(decal, picture(red, [0, 0, 0, 0]));
  const folder = join(root, 'composites');
  const log = { warn: vi.fn() };
  const run = vi.fn(createCompositeThread());
  const preparer = createPaintPreparer({
    folder,
    log,
    run,
    paintsDir: () => paintsDir,
    isOn: () => true,
    ...options,
  });
  const address = (path: string) =>
    `http://127.0.0.1/car.png?view=1&carCustPaint=${path.replaceAll(' ', '%20')}`;
  const url = address(paint);
  return { root, paint, decal, folder, log, run, preparer, address, url };
}

test('a decal beside a paint is drawn on it, once, and anew when one of them changes', async () => {
  const { root, paint, folder, run, preparer, url } = openPaints();
  const wait = { wait: true };
  // Not waiting gives the plain address back, yet the job has begun. The two calls below join it
  // or find its file, hence one run for three calls.
  expect(await preparer.prepare(url, { wait: false })).toBe(url);
  const [first, second] = await Promise.all([preparer.prepare(url, wait), preparer.prepare(url, wait)]);
  expect(second).toBe(first);
  expect(run).toHaveBeenCalledTimes(1);
  // `root` stands in for the paints folder here, because the composites lie beside that folder and
  // not in it.
  const { pixels } = decodeTga(readFileSync(paintFileOf(first, root) ?? ''));
  expect([...pixels.subarray(0, 4), ...pixels.subarray(-4)]).toEqual([...red, ...blue]);

  writeFileSync(paint, picture(red, blue, 1));
  expect(await preparer.prepare(url, wait)).not.toBe(first);
  // The rewritten paint has another stamp and so another file name; the former composite is
  // deleted when the new one is adopted.
  expect(readdirSync(folder)).toHaveLength(1);
  expect(await preparer.clear()).toBe(1);
});

test.each<[string, (files: { paint: string; decal: string }) => void]>([
  ['a paint that is cut short', ({ paint }) => truncateSync(paint, 500)],
  ['a decal that is none', ({ decal }) => writeFileSync(decal, 'x')],
  ['a decal without opacity', ({ decal }) => writeFileSync(decal, picture(red, red, 0))],
  // Takes no room on the disk, and would take all of the memory.
  ['a decal of many gigabytes', ({ decal }) => truncateSync(decal, 2 ** 36)],
])('%s leaves the car as it was, and is not tried again', async (_name, spoil) => {
  const { preparer, run, log, url, ...files } = openPaints();
  spoil(files);
  // The first round ends in a lasting error, which holds the key off for good. The files stay the
  // same, so the second round stops at that key without a run or a warning.
  for (let times = 0; times < 2; times++) expect(await preparer.prepare(url, { wait: true })).toBe(url);
  expect(run).toHaveBeenCalledTimes(1);
  expect(log.warn).toHaveBeenCalledTimes(1);
});

test('files outside the paints folder are never read', async () => {
  const { preparer, run, address, root, paint, decal } = openPaints();
  writeFileSync(join(root, 'car_12.tga'), readFileSync(paint));
  writeFileSync(join(root, 'car_decal_12.tga'), readFileSync(decal));
  // Both name the same paint, which has a decal beside it, so only its place can keep it from
  // being drawn. The second path begins inside the paints folder and climbs out, which a mere
  // comparison of beginnings would miss.
  for (const path of [join(root, 'car_12.tga'), `${root}/my paints/../car_12.tga`]) {
    expect(await preparer.prepare(address(path), { wait: true })).toBe(address(path));
  }
  expect(run).not.toHaveBeenCalled();
});

test('a thread that hangs or dies is replaced for the next paint', async () => {
  const scripts = ['require("worker_threads").parentPort.on("message", () => {})', 'process.exit(1)'];
  const answering =
    'const { parentPort: p } = require("worker_threads"); p.on("message", () => p.postMessage({ ok: true }))';
  // Each new worker takes the next script: the first never answers, the second exits at once, and
  // any later one answers properly.
  const spawn = () => new Worker(scripts.shift() ?? answering, { eval: true });
  const run = createCompositeThread({ spawn, timeoutMs: 2000 });
  // Empty paths will do, since none of these workers looks at its job.
  const job = { paintPath: '', decalPath: '', outPath: '' };
  // All three are asked for at once, so the jobs still waiting must outlive the worker that fails
  // before them.
  expect(await Promise.all([run(job), run(job), run(job)])).toEqual([
    { ok: false, error: 'TIMEOUT' },
    { ok: false, error: 'WORKER_EXIT' },
    { ok: true },
  ]);
});
