const TIMEOUT_MS = 5000;

/** Milliseconds; null for what is no video or doesn't say, "unplayable" for a video that this browser can't show. */
export async function probeVideoDuration(
  file: File,
  timeoutMs = TIMEOUT_MS,
): Promise<number | 'unplayable' | null> {
  if (!file.type.startsWith('video/')) return null;
  const address = URL.createObjectURL(file);
  const length = await probeVideo(address, timeoutMs);
  URL.revokeObjectURL(address);
  return length;
}

/** The same for a video that is stored already. */
export function probeVideo(address: string, timeoutMs = TIMEOUT_MS): Promise<number | 'unplayable' | null> {
  return new Promise((resolve) => {
    const video = document.createElement('video');
    const settle = (outcome?: 'unplayable') => {
      clearTimeout(timer);
      video.onloadedmetadata = video.onerror = null;
      const ms = Math.round(video.duration * 1000);
      video.removeAttribute('src');
      video.load();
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
