/*
 * Runs the drawing of banners from the picture's address to the finished pixels, with the real job
 * on this thread instead of a worker. `openBanners` writes a small banner file and wraps
 * `runWindscreenJob` in a spy, so a test can count the drawings that the caches didn't spare.
 * Colours tell the parts apart: grey is the car's picture, green the half of the banner that
 * should show, red the half that shouldn't. The last test calls the homography solver directly.
 */
import { randomUUID } from 'node:crypto';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { decodePng, encodePng } from '../images/png.ts';
import { type Quad, solveHomography } from '../images/quadWarp.ts';
import { carOfRender, createWindscreenBanners, type WindscreenOptions } from './createWindscreenBanners.ts';
import { type BannerPlacement, runWindscreenJob } from './windscreenJob.ts';

type Colour = readonly [number, number, number, number];
const grey: Colour = [100, 100, 100, 255];
const red: Colour = [255, 0, 0, 255];
const green: Colour = [0, 255, 0, 255];

/**
 * Pixels lie row by row with four bytes each, so (x, y) starts at byte (y * width + x) * 4.
 */
function picture(width: number, height: number, colourOf: (x: number, y: number) => Colour): Buffer {
  const pixels = new Uint8Array(width * height * 4);
  for (let at = 0; at < width * height; at++)
    pixels.set(colourOf(at % width, Math.floor(at / width)), at * 4);
  return encodePng({ width, height, pixels });
}

/** The banner's right half stands on a windscreen that leans and leaves the picture. */
const placement: BannerPlacement = {
  rev: 3,
  render: { width: 60, height: 40 },
  // biome-ignore format: two quads
  src: [[0.5, 0], [1, 0], [1, 1], [0.5, 1]],
  // biome-ignore format: two quads
  dst: [[30, 10], [70, 10], [60, 30], [20, 30]],
};

function openBanners(options: Partial<WindscreenOptions> = {}) {
  const file = join(tempFolder(), 'banner.png');
  // Red, then green, with a clear lower half.
  const banner = picture(80, 20, (x, y) => (y >= 10 ? [0, 0, 0, 0] : x < 40 ? red : green));
  writeFileSync(file, banner);
  // Fresh for each call, because `runWindscreenJob` keeps its strips for the whole module. With a
  // shared hash the broken banner below could be served from an earlier test's strip.
  const bannerHash = randomUUID();
  const run = vi.fn(runWindscreenJob);
  const log = { info: vi.fn() };
  const banners = createWindscreenBanners({
    carOf: carOfRender,
    bannerFor: async ({ custId }) =>
      custId === 9 ? 'not-on-roster' : { file, hash: bannerHash, format: 'png' },
    placementFor: () => placement,
    run,
    log,
    ...options,
  });
  return { banners, run, log, file, bannerHash };
}

const url = (name: string) =>
  `http://127.0.0.1/pk_car.png?carCustPaint=C:\\My%20paints\\gt%20three\\${name}.tga`;
const render = { buffer: picture(60, 40, () => grey), contentType: 'image/png' };

test('the banner’s strip stands on the windscreen, and nowhere else', async () => {
  const { banners, run, bannerHash } = openBanners();
  const drawn = await banners.apply(url('car_num_12'), render);
  const { pixels } = decodePng(drawn.buffer);
  const at = (x: number, y: number) => [...pixels.subarray((y * 60 + x) * 4, (y * 60 + x) * 4 + 4)];
  // At row 15 the slanted quad spans x from 27.5 to 67.5, so (40, 15) lies in it, a quarter of the
  // way down, where the banner is opaque. Red would mean that `src` was ignored.
  expect([at(40, 15), at(59, 12)]).toEqual([green, green]);
  // Clear, beside it, and behind the edge of the row above.
  expect([at(40, 25), at(22, 12), at(40, 5), at(0, 16)]).toEqual([grey, grey, grey, grey]);
  // The same bytes again: the picture comes from `drawn`, and the job isn't run twice.
  expect(await banners.apply(url('car_num_12'), render)).toEqual(drawn);
  expect(run).toHaveBeenCalledTimes(1);
  // An address without "num_" names the same driver.
  expect(await banners.tag(url('car_12'))).toBe(`${bannerHash.slice(0, 16)}.3`);
  expect(banners.outcomes()).toMatchObject([{ carPath: 'gt three', custId: 12, banner: 'drawn' }]);
});

// The rows fail at different steps, from the lookup to the warp. In the last one all four corners
// coincide, so the warp throws; its message is no known reason, hence "draw-failed".
test.each<[string, Partial<WindscreenOptions>, string, Buffer?]>([
  ['9', {}, 'not-on-roster'],
  ['1', { placementFor: () => undefined }, 'no-placement'],
  ['1', { bannerFor: () => Promise.reject(new Error('gone')) }, 'lookup-failed'],
  ['1', {}, 'render-size', picture(61, 40, () => grey)],
  ['1', {}, 'render-unreadable', Buffer.from('no picture')],
  ['1', { placementFor: () => ({ ...placement, dst: Array(4).fill([5, 5]) as never }) }, 'draw-failed'],
])('a car (%s, %o) stays as it was: %s', async (custId, options, outcome, buffer = render.buffer) => {
  const { banners, log } = openBanners(options);
  const before = { ...render, buffer };
  for (let times = 0; times < 2; times++)
    expect(await banners.apply(url(`car_${custId}`), before)).toBe(before);
  expect(banners.outcomes()).toMatchObject([{ banner: outcome }]);
  // Two attempts but one line, as the second outcome equals the first.
  expect(log.info).toHaveBeenCalledTimes(1);
});

test('a broken banner is left alone for a while; a team’s paint has none', async () => {
  let time = 0;
  const { banners, run, file } = openBanners({ now: () => time });
  // Replaces the good banner before anything has read it.
  writeFileSync(file, 'broken');
  for (let times = 0; times < 3; times++) await banners.apply(url('car_12'), render);
  expect(run).toHaveBeenCalledTimes(1);
  // The failure at 0 holds the banner off until 60,000, so this is well past it.
  time = 120_000;
  await banners.apply(url('car_12'), render);
  expect(run).toHaveBeenCalledTimes(2);
  expect(await banners.apply(url('car_team_12'), render)).toBe(render);
  expect(banners.outcomes()).toHaveLength(1);
});

test('three corners on a line are no windscreen', () => {
  const square = [
    [0, 0],
    [1, 0],
    [1, 1],
    [0, 1],
  ] as const satisfies Quad;
  expect(() =>
    solveHomography(
      [
        [0, 0],
        [1, 1],
        [2, 2],
        [0, 1],
      ],
      square,
    ),
  ).toThrow('degenerate quad');
});
