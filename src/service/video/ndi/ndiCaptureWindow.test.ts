/*
 * Runs the capture window against a made-up hidden page that hands its picture callback to the
 * test, so a picture arrives exactly when the test paints one. The pictures are real PNGs and go
 * through the window's own unpacking, which ends some time later; the checks therefore wait for
 * events. Paints, empty pictures and failures all land in one list, which also shows their order.
 */
import sharp from 'sharp';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { HiddenPage } from '../../shell/host/desktopHost.ts';
import { NdiCaptureWindow } from './ndiCaptureWindow.ts';

const quiet = { debug() {}, info() {}, warn() {}, error() {} };

/** A page of 4 × 2 pixels that is painted when the test says so. */
async function open() {
  let film: (png: Uint8Array) => Promise<void> = async () => {};
  const page: Partial<HiddenPage> = {
    cast: async (onPicture) => {
      // Set only once the window loads; until then film does nothing.
      film = onPicture;
      return { stop: async () => {} };
    },
    onCrashed: () => () => {},
    onClosed: () => () => {},
    close: vi.fn(async () => {}),
    reload: async () => {},
    evaluate: async () => undefined as never,
  };
  const window = new NdiCaptureWindow({
    host: { openHidden: async () => page as HiddenPage },
    url: '',
    settings: { width: 4, height: 2 },
    log: quiet,
  });
  const events: unknown[] = [];
  const whole = { x: 0, y: 0, w: 4, h: 2 };
  // A null region stands for the whole picture. Only the first pixel read is kept: zeros for a
  // whole picture, as only its last pixel has a colour, and that colour for the corner.
  window.onPaint(({ dirty, read }) => events.push([dirty, [...read(dirty ?? whole).slice(0, 4)]]));
  window.onEmptyFrame(() => events.push('empty'));
  window.onGone((reason) => events.push(reason));
  // The highest rate, so that each picture is held back for only about 4 ms.
  window.setFrameRate(240);
  await window.load();
  onTestFinished(() => window.destroy());
  /** The picture is one colour but for its last pixel. */
  const paint = async (last: number[], width = 4) => {
    const pixels = Buffer.alloc(width * 2 * 4);
    pixels.set(last, pixels.length - 4);
    return film(
      await sharp(pixels, { raw: { width, height: 2, channels: 4 } })
        .png()
        .toBuffer(),
    );
  };
  return { window, page, events, paint, film: (png: Uint8Array) => film(png) };
}

test('tells what changed, and the whole picture after a load and after an empty one', async () => {
  const { window, events, paint, film } = await open();
  const corner = { x: 3, y: 1, w: 1, h: 1 };
  await paint([1, 2, 3, 4]);
  // The same picture again gives no event, which is why five pictures lead to four.
  await paint([1, 2, 3, 4]);
  await paint([5, 6, 7, 8]);
  await film(new Uint8Array());
  await paint([5, 6, 7, 9]);
  await vi.waitFor(() => expect(events.length).toBe(4));
  expect(events).toEqual([
    [null, [0, 0, 0, 0]],
    // Red and blue have changed places.
    [corner, [7, 6, 5, 8]],
    'empty',
    [null, [0, 0, 0, 0]],
  ]);
  // Nothing has changed, so the paint has an empty region and no bytes, but it still tells that
  // the page is alive.
  window.invalidate();
  await vi.waitFor(() => expect(events.at(-1)).toEqual([{ x: 0, y: 0, w: 0, h: 0 }, []]));
});

test('a page that was just loaded is shown with its first graphic, or when it stays empty', async () => {
  const { window, events, paint } = await open();
  // Directly after a load an empty picture is held back, so the first event is the one with a
  // graphic.
  await paint([0, 0, 0, 0]);
  await paint([5, 6, 7, 9]);
  await vi.waitFor(() => expect(events).toEqual([[null, [0, 0, 0, 0]]]));
  await window.load();
  await paint([0, 0, 0, 0]);
  // A paint waits until the picture before it has been unpacked, so after this one the first empty
  // picture has surely been looked at.
  await paint([0, 0, 0, 0]);
  expect(events.length).toBe(1);
  // The whole picture is still owed after the load, so this tells it even though it is empty.
  window.invalidate();
  await vi.waitFor(() => expect(events).toEqual(Array(2).fill([null, [0, 0, 0, 0]])));
});

test('a picture of another size is told once, until the next load', async () => {
  const { window, page, events, paint } = await open();
  await paint([1, 1, 1, 1], 8);
  // The window has already noted the wrong size, so this one is dropped without another event.
  await paint([2, 2, 2, 2], 8);
  await vi.waitFor(() => expect(events).toEqual(['size-mismatch']));
  expect(window.sizeMismatch).toBe(true);
  window.destroy();
  expect(page.close).toHaveBeenCalled();
});
