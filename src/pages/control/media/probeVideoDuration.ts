const TIMEOUT_MS = 5000;

/** Milliseconds; null for what is no video, can't be read or doesn't say. */
export function probeVideoDuration(file: File, timeoutMs = TIMEOUT_MS): Promise<number | null> {
  if (!file.type.startsWith('video/')) return Promise.resolve(null);
  return new Promise((resolve) => {
    const address = URL.createObjectURL(file);
    const video = document.createElement('video');
    const settle = () => {
      clearTimeout(timer);
      video.onloadedmetadata = video.onerror = null;
      const ms = Math.round(video.duration * 1000);
      video.removeAttribute('src');
      video.load();
      URL.revokeObjectURL(address);
      resolve(Number.isFinite(ms) && ms > 0 ? ms : null);
    };
    const timer = setTimeout(settle, timeoutMs);
    video.preload = 'metadata';
    video.muted = true;
    video.onloadedmetadata = settle;
    video.onerror = settle;
    video.src = address;
  });
}
