import type { NdiSettings } from '#common/domain/settings.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Log } from '../../lib/log.ts';
import type { DesktopHost, HiddenPage } from '../../shell/host/desktopHost.ts';
import { BYTES_PER_PIXEL, copyRows, type FrameRect, packed, rowsOf } from './frameRect.ts';
import type { PaintFrame } from './ndiSink.ts';
import { type PictureThread, startPictureThread, type UnpackedPicture } from './pictureThread.ts';

export interface NdiCaptureWindowOptions {
  host: Pick<DesktopHost, 'openHidden'>;
  /** Of the program page. */
  url: string;
  settings: Pick<NdiSettings, 'width' | 'height'>;
  log: Log;
}

declare function requestAnimationFrame(next: () => void): void;
declare const document: {
  getAnimations(): { playState: string }[];
  querySelectorAll(kind: 'video'): Iterable<{ getVideoPlaybackQuality(): { totalVideoFrames: number } }>;
};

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
  /** The next paint has to be a whole one. */
  #needsFull = true;
  #shown: UnpackedPicture | null = null;
  /** Their memory takes the next pictures. */
  readonly #spares: ArrayBuffer[] = [];
  /** What was read last. */
  #region = new Uint8Array();
  #thread: PictureThread | null = null;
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

  /** Looks for a second how many new pictures the page would have, as far as it moves by itself. */
  async movingFps(): Promise<number> {
    return (await this.#page?.evaluate(countMoves, null).catch(() => 0)) ?? 0;
  }

  async load(): Promise<void> {
    this.sizeMismatch = false;
    this.#needsFull = true;
    if (this.#page) return this.#page.reload();
    const { host, url, settings } = this.#options;
    const { width, height } = settings;
    const page = await host.openHidden({ url, width, height, transparent: true, camera: false, init: null });
    if (this.#isDestroyed) return close(page);
    this.#page = page;
    page.onCrashed(() => this.#gone?.('render-process-gone:crashed'));
    page.onClosed(() => this.#gone?.('render-process-gone:closed'));
    this.#thread = startPictureThread(() => this.#gone?.('unpacking-ended'));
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
    this.#thread?.end();
  }

  /** The browser paints the next picture when this is done: meanwhile the one before it may still be unpacked. */
  async #take(png: Uint8Array) {
    const earlier = this.#reading;
    this.#reading = this.#read(png);
    await earlier;
    await this.#untilDue();
  }

  async #read(png: Uint8Array) {
    const picture = await this.#thread?.unpack({ png, spare: this.#spares.pop() ?? null });
    if (!this.#paint) return;
    const { width, height } = this.#options.settings;
    if (!picture) {
      this.#needsFull = true;
      this.#emptyFrame?.();
    } else if (picture.width !== width || picture.height !== height) this.#refuse(picture);
    else this.#show(picture);
  }

  #refuse({ width, height }: UnpackedPicture) {
    if (this.sizeMismatch) return;
    this.sizeMismatch = true;
    const { settings, log } = this.#options;
    log.error(`[ndi] captured ${width}x${height}, expected ${settings.width}x${settings.height}`);
    this.#gone?.('size-mismatch');
  }

  #show(picture: UnpackedPicture) {
    if (this.#shown) this.#spares.push(this.#shown.pixels);
    this.#shown = picture;
    // A page that was just loaded is empty until it has its data: viewers go on seeing what stood before.
    const isWanted = this.#needsFull ? hasContent(picture) : picture.dirty !== null;
    if (isWanted) this.#tell(picture, picture.dirty);
  }

  #tell({ pixels, width, height }: UnpackedPicture, changed: FrameRect | null) {
    const dirty = this.#needsFull ? null : changed;
    this.#needsFull = false;
    this.#paint?.({
      width,
      height,
      dirty,
      read: (rect) => this.#regionOf(new Uint8Array(pixels), width, rect),
    });
  }

  #regionOf(pixels: Uint8Array, width: number, rect: FrameRect): Uint8Array {
    const length = rect.w * rect.h * BYTES_PER_PIXEL;
    if (rect.w === width) return pixels.subarray(rowsOf(pixels, width, rect).offset).subarray(0, length);
    if (this.#region.length < length) this.#region = new Uint8Array(pixels.length);
    copyRows(rowsOf(pixels, width, rect), packed(this.#region, rect), rect);
    return this.#region.subarray(0, length);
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

/** Runs in the page. An animation has a new picture whenever one is asked for, a video as many as were filmed. */
async function countMoves(): Promise<number> {
  const isAnimated = () => document.getAnimations().some(({ playState }) => playState === 'running');
  const wasAnimated = isAnimated();
  const videos = [...document.querySelectorAll('video')];
  const frames = () => videos.map((video) => video.getVideoPlaybackQuality().totalVideoFrames);
  const before = frames();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  if (wasAnimated && isAnimated()) return 1000;
  return Math.max(0, ...frames().map((count, at) => count - (before[at] ?? 0)));
}

function hasContent({ pixels }: UnpackedPicture): boolean {
  return new Uint32Array(pixels).some((pixel) => pixel !== 0);
}

function close(page: HiddenPage) {
  // It may have gone by itself.
  page.close().catch(() => {});
}
