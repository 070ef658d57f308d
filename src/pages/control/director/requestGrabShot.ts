import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';

/** The simulator takes its time to write a picture, and the service to find it. */
const REFRESH_AFTER_MS = [1200, 4000, 9000];

/** Has the simulator take a picture for the media library. Returns the end of the wait for it. */
export function requestGrabShot({ onRefresh }: { onRefresh?: () => void } = {}): () => void {
  sendDirectorCommand('grab-shot');
  const timers = onRefresh ? REFRESH_AFTER_MS.map((ms) => setTimeout(onRefresh, ms)) : [];
  return () => {
    for (const timer of timers) clearTimeout(timer);
  };
}
