/*
 * Calls back as long as a track goes on delivering frames, so that the caller can tell a running
 * camera from a frozen one. Where `readFrames` gives a reader, a loop takes a frame, reports it
 * and pauses; otherwise a timer watches the track's frame counters. Both ways hand back a function
 * that stops them.
 */
import { FRAME_POLL_MS } from './constants.ts';
import { readFrames } from './trackFrames.ts';

export type MonitorFrames = (track: MediaStreamTrack, onFrame: () => void) => () => void;

/** Tells, up to ten times a second, that the camera goes on giving pictures. The answer ends it. */
export const monitorFrames: MonitorFrames = (track, onFrame) => {
  const frames = readFrames(track);
  if (!frames) return pollCounter(track, onFrame);
  let isOver = false;
  const watch = async () => {
    while (!isOver) {
      const frame = await frames.next();
      if (!frame) return;
      // An open frame holds a buffer of the camera, and too many of them would stop the flow of
      // pictures.
      frame.close();
      // The stop may have come while the loop waited for this frame; no call may follow it.
      if (isOver) return;
      onFrame();
      await new Promise((resolve) => setTimeout(resolve, FRAME_POLL_MS));
    }
  };
  // It ends with the track.
  watch().catch(() => {});
  return () => {
    isOver = true;
    frames.stop();
  };
};

interface CountingTrack extends MediaStreamTrack {
  readonly stats?: { readonly totalFrames?: number; readonly deliveredFrames?: number };
}

function pollCounter(track: CountingTrack, onFrame: () => void): () => void {
  let last = 0;
  const timer = setInterval(() => {
    const count = track.stats?.totalFrames ?? track.stats?.deliveredFrames ?? 0;
    // Any change counts as a frame: readings of 0, 3, 3, 5 give two calls. Without counters the
    // reading stays 0 and nothing is reported.
    if (count !== last) onFrame();
    last = count;
  }, FRAME_POLL_MS);
  return () => clearInterval(timer);
}
