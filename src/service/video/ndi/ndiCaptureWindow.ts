import type { NdiSettings } from '#common/domain/settings.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Log } from '../../lib/log.ts';
import type { DesktopHost, HiddenPage } from '../../shell/host/desktopHost.ts';
import { changedRect, wordsOf } from './changedRect.ts';
import { BYTES_PER_PIXEL, type FrameRect } from './frameRect.ts';
import type { PaintFrame } from './ndiSink.ts';

export interface NdiCaptureWindowOptions {
  host: Pick<DesktopHost, 'openHidden'>;
  /** Of the program page. */
  url: string;
  settings: Pick<NdiSettings, 'width' | 'height'>;
  log: Log;
}

interface Picture {
  /** Red, green, blue, opacity. */
  readonly pixels: Buffer;
  readonly width: number;
  readonly height: number;
}

declare function requestAnimationFrame(next: () => void): void;

/** The hidden program page, filmed. */
export class NdiCaptureWindow {
  /** A picture since the last load didn't have the output's size. */
  sizeMismatch = false;
  readonly #options: NdiCaptureWindowOptions;
  #page: HiddenPage | null = null;
  #isDestroyed = false;
  #paint: ((paint: PaintFrame) => void) | null = null;
  #gone: ((reason: string) => void) | null = null;
  #emptyFrame: (() => void) | null = null;
  /** What was painted last; null while the next paint has to be a whole one. */
  #shown: Picture | null = null;
  #reading: Promise<void> = Promise.resolve();
  #fps = 1;
  /** When the browser was last allowed to paint. */
  #paintMs = 0;
  readonly #waiting = new Set<() => void>();

  constructor(options: NdiCaptureWindowOptions) {
    this.#options = options;
  }

  onPaint(listener: (paint: PaintFrame) => void): void {
    this.#paint = listener;
  }

  onGone(listener: (reason: string) => void): void {
    this.#gone = listener;
  }

  onEmptyFrame(listener: () => void): void {
    this.#emptyFrame = listener;
  }

  setFrameRate(fps: number): void {
    const rate = clamp(Math.round(fps), 1, 240);
    if (rate === this.#fps) return;
    this.#fps = rate;
    this.#paintNow();
  }

  /** A page that stands still isn't painted. Answers with a paint once the page shows that it would be. */
  invalidate(): void {
    const nextFrame = () => new Promise<void>((resolve) => requestAnimationFrame(resolve));
    this.#page?.evaluate(nextFrame, null).then(
      () => this.#shown && this.#tell(this.#shown, { x: 0, y: 0, w: 0, h: 0 }),
      () => {},
    );
  }

  async load(): Promise<void> {
    this.sizeMismatch = false;
    this.#shown = null;
    if (this.#page) return this.#page.reload();
    const { host, url, settings } = this.#options;
    const { width, height } = settings;
    const page = await host.openHidden({ url, width, height, transparent: true, camera: false, init: null });
    if (this.#isDestroyed) return close(page);
    this.#page = page;
    page.onCrashed(() => this.#gone?.('render-process-gone:crashed'));
    page.onClosed(() => this.#gone?.('render-process-gone:closed'));
    await page.cast((png) => this.#take(png));
  }

  destroy(): void {
    this.#isDestroyed = true;
    this.#paint = null;
    this.#gone = null;
    this.#emptyFrame = null;
    this.#shown = null;
    this.#paintNow();
    if (this.#page) close(this.#page);
    this.#page = null;
  }

  /** The browser paints the next picture when this is done: meanwhile the one before it may still be unpacked. */
  async #take(png: Uint8Array) {
    const earlier = this.#reading;
    this.#reading = this.#read(png, earlier);
    await earlier;
    await this.#untilDue();
  }

  async #read(png: Uint8Array, earlier: Promise<void>) {
    const picture = await unpack(png).catch(() => null);
    await earlier;
    if (!this.#paint) return;
    const { width, height } = this.#options.settings;
    if (!picture) {
      this.#shown = null;
      this.#emptyFrame?.();
    } else if (picture.width !== width || picture.height !== height) this.#refuse(picture);
    else this.#show(picture);
  }

  #refuse(picture: Picture) {
    if (this.sizeMismatch) return;
    this.sizeMismatch = true;
    const { settings, log } = this.#options;
    log.error(
      `[ndi] captured ${picture.width}x${picture.height}, expected ${settings.width}x${settings.height}`,
    );
    this.#gone?.('size-mismatch');
  }

  #show(picture: Picture) {
    const { pixels, width, height } = picture;
    const before = this.#shown;
    this.#shown = picture;
    const dirty = before && changedRect(before.pixels, pixels, width, height);
    if (!before || dirty) this.#tell(picture, dirty);
  }

  #tell(picture: Picture, dirty: FrameRect | null) {
    const { width, height } = picture;
    this.#paint?.({ width, height, dirty, read: (rect) => readBgra(picture, rect) });
  }

  #untilDue(): Promise<void> {
    const now = performance.now();
    this.#paintMs = Math.max(now, this.#paintMs + 1000 / this.#fps);
    return new Promise((resolve) => {
      const go = () => {
        clearTimeout(timer);
        this.#waiting.delete(go);
        resolve();
      };
      const timer = setTimeout(go, this.#paintMs - now).unref();
      this.#waiting.add(go);
    });
  }

  #paintNow() {
    this.#paintMs = 0;
    for (const go of [...this.#waiting]) go();
  }
}

/** Outside this thread. */
async function unpack(png: Uint8Array): Promise<Picture | null> {
  if (png.length === 0) return null;
  const { default: sharp } = await import('sharp');
  const { data, info } = await sharp(png).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  return { pixels: data, width: info.width, height: info.height };
}

function readBgra({ pixels, width }: Picture, { x, y, w, h }: FrameRect): Uint8Array {
  const source = wordsOf(pixels);
  const bytes = new Uint8Array(w * h * BYTES_PER_PIXEL);
  const target = wordsOf(bytes);
  let write = 0;
  for (let row = y; row < y + h; row += 1) {
    const start = row * width + x;
    for (let read = start; read < start + w; read += 1, write += 1) {
      const pixel = source[read] as number;
      target[write] = (pixel & 0xff00ff00) | ((pixel & 255) << 16) | ((pixel >>> 16) & 255);
    }
  }
  return bytes;
}

function close(page: HiddenPage) {
  // It may have gone by itself.
  page.close().catch(() => {});
}
