import { Worker } from 'node:worker_threads';
import type { FrameRect } from './frameRect.ts';

export interface PackedPicture {
  readonly png: Uint8Array;
  /** A picture that is no longer needed: its memory takes the next. */
  readonly spare: ArrayBuffer | null;
}

export interface UnpackedPicture {
  /** Blue, green, red, opacity. */
  readonly pixels: ArrayBuffer;
  readonly width: number;
  readonly height: number;
  /** What differs from the picture before; null when nothing does. */
  readonly dirty: FrameRect | null;
}

export interface PictureThread {
  /** In the order of the calls. Null for what is no picture, and for all that was left when the thread ended. */
  unpack(picture: PackedPicture): Promise<UnpackedPicture | null>;
  end(): void;
}

/** `onLost`: it ended by itself. */
export function startPictureThread(onLost: () => void): PictureThread {
  const worker = new Worker(new URL('./pictureWorker.ts', import.meta.url));
  worker.unref();
  const waiting: ((picture: UnpackedPicture | null) => void)[] = [];
  let isEnding = false;
  worker.on('message', (picture: UnpackedPicture | null) => waiting.shift()?.(picture));
  // The exit follows.
  worker.on('error', () => {});
  worker.on('exit', () => {
    for (const resolve of waiting.splice(0)) resolve(null);
    if (!isEnding) onLost();
  });
  return {
    unpack: (picture) =>
      new Promise((resolve) => {
        waiting.push(resolve);
        worker.postMessage(picture, picture.spare ? [picture.spare] : []);
      }),
    end() {
      isEnding = true;
      void worker.terminate();
    },
  };
}
