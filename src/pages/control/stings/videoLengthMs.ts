/*
 * Measures a video by loading its metadata into an element that is never put on the page.
 */
import { resolveMediaPath } from '../../core/server/serverAddress.ts';

/** Null when the file can't be had or doesn't say. */
export function videoLengthMs(address: string): Promise<number | null> {
  return new Promise((resolve) => {
    const video = document.createElement('video');
    // Serves both events: after an error the duration is NaN, which ends as null. 1.2344 seconds
    // give 1234.
    const settle = () => {
      const ms = Math.round(video.duration * 1000);
      video.removeAttribute('src');
      resolve(Number.isFinite(ms) && ms > 0 ? ms : null);
    };
    video.preload = 'metadata';
    video.muted = true;
    video.onloadedmetadata = settle;
    video.onerror = settle;
    video.src = resolveMediaPath(address);
  });
}
