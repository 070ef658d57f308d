import { resolveMediaPath } from '../../../core/server/serverAddress.ts';

export type VideoFault = 'timeout' | 'load' | 'noPicture' | 'duration';
export type VideoProbe =
  | { readonly ok: true; readonly durationMs: number; readonly width: number; readonly height: number }
  | { readonly ok: false; readonly error: VideoFault };

const DURATION_TIMEOUT_MS = 5000;
/** Past the end of every video: the browser then finds out where that is. */
const FAR_SEC = 1e9;

/** Whether this browser plays the video, how long it is and how large. */
export function probeVideo(address: string, timeoutMs = 20_000): Promise<VideoProbe> {
  const video = document.createElement('video');
  return new Promise<VideoProbe>((resolve) => {
    const timer = setTimeout(() => end({ ok: false, error: 'timeout' }), timeoutMs);
    const end = (result: VideoProbe) => {
      clearTimeout(timer);
      video.onloadeddata = null;
      video.onerror = null;
      video.pause();
      // Else the browser keeps the file.
      video.removeAttribute('src');
      video.load();
      resolve(result);
    };
    video.muted = true;
    video.playsInline = true;
    video.preload = 'auto';
    video.onerror = () => end({ ok: false, error: 'load' });
    video.onloadeddata = async () => {
      video.onloadeddata = null;
      const { videoWidth: width, videoHeight: height } = video;
      if (width === 0 || height === 0) return end({ ok: false, error: 'noPicture' });
      const durationMs = await probeVideoDuration(video);
      end(durationMs > 0 ? { ok: true, durationMs, width, height } : { ok: false, error: 'duration' });
    };
    video.src = resolveMediaPath(address);
  });
}

/** 0 when it can't be known. Recordings of browsers don't say how long they are until they were read to the end. */
export function probeVideoDuration(video: HTMLVideoElement): Promise<number> {
  const length = () =>
    Number.isFinite(video.duration) && video.duration > 0 ? Math.round(video.duration * 1000) : 0;
  if (length() > 0) return Promise.resolve(length());
  return new Promise((resolve) => {
    const end = (durationMs: number) => {
      clearTimeout(timer);
      video.removeEventListener('durationchange', look);
      resolve(durationMs);
    };
    const look = () => {
      const durationMs = length();
      if (durationMs === 0) return;
      video.currentTime = 0;
      end(durationMs);
    };
    const timer = setTimeout(() => end(0), DURATION_TIMEOUT_MS);
    video.addEventListener('durationchange', look);
    video.currentTime = FAR_SEC;
  });
}
