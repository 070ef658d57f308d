// For simulators that take no commands.
import type { KeyPoster, SimDirector } from './types.ts';

const nothing = () => {};

/**
 * Every command does nothing, so callers need not ask whether the simulator takes any.
 */
export const idleDirector: SimDirector = {
  camToPosition: nothing,
  camToCarNumber: nothing,
  replaySetState: nothing,
  replaySetSpeed: nothing,
  replaySearch: nothing,
  replaySeekToFrame: nothing,
  replayJumpToSessionTime: nothing,
  replayGoLive: nothing,
  sendChatLine: nothing,
  captureShot: nothing,
  reloadTextures: nothing,
};

/**
 * Reports keys as not blocked, but with no window handle found.
 */
export const idleKeys: KeyPoster = {
  status: () => ({ blocked: false, handleResolved: false }),
  post: nothing,
};
