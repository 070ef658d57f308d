const TIMEOUT_MS = 5000;

/** Milliseconds; null for what is no video or doesn't say, "unplayable" for a video that this browser can't show. */
export function probeVideoDuration(
  file: File,
  timeoutMs = TIMEOUT_MS,
): Promise<number | 'unplayable' | null> {
  if (!file.type.startsWith('video/')) return Promise.resolve(null);
  return new Promise((resolve) => {
    const address = URL.createObjectURL(file);
    const video = document.createElement('video');
    const settle = (outcome?: 'unplayable') => {
      clearTimeout(timer);
      video.onloadedmetadata = video.onerror = null;
      const ms = Math.round(video.duration * 1000);
      video.removeAttribute('src');
      video.load();
      URL.revokeObjectURL(address);
      resolve(outcome ?? (Number.isFinite(ms) && ms > 0 ? ms : null));
    };
    const timer = setTimeout(() => settle(), timeoutMs);
    video.preload = 'metadata';
    video.muted = true;
    // A picture format alone that it doesn't know gives a sound without a picture.
    video.onloadedmetadata = () => settle(video.videoWidth === 0 ? 'unplayable' : undefined);
    video.onerror = () => settle('unplayable');
    video.src = address;
  });
}
