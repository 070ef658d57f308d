// Cameras, replay, chat and screenshots of iRacing.
import { SIM_UI_HIDDEN } from '#common/domain/live/simState.ts';
import type { Log } from '../../lib/log.ts';
import { SHOT_SETTLE_MS, SHOT_TAKEN_MS } from '../constants.ts';
import type { SimDirector } from '../types.ts';
import { ALL_TEXTURES, broadcasts, REPLAY_FROM_BEGINNING, replaySearches, SCREENSHOT } from './broadcasts.ts';

export interface DirectorOptions {
  broadcast(message: number, ...args: number[]): void;
  camToCarNumber(carNumber: string, group: number, camera: number): void;
  sendChatLine(line: string): void;
  log: Pick<Log, 'warn'>;
}

export function createIracingDirector(options: DirectorOptions): SimDirector {
  const { broadcast, log } = options;
  // True from the hiding of the display until it is put back. Shots that leave the display alone
  // don't set it.
  let isShooting = false;

  const setSpeed = (speed: number, slow = false) =>
    broadcast(broadcasts.replaySetPlaySpeed, speed, slow ? 1 : 0);
  const setCamState = (state: number) => broadcast(broadcasts.camSetState, state);
  const shoot = () => broadcast(broadcasts.videoCapture, SCREENSHOT);

  // The camera state is sent as a whole, so the old one must be known to put it back. With state 2
  // the messages are 0xa, then the shot after SHOT_SETTLE_MS, then 2 after a further
  // SHOT_TAKEN_MS. Both timers count from now, hence the sum in the second.
  function shootWithoutUi(camState: number): void {
    isShooting = true;
    setCamState(camState | SIM_UI_HIDDEN);
    setTimeout(shoot, SHOT_SETTLE_MS);
    setTimeout(() => {
      setCamState(camState);
      isShooting = false;
    }, SHOT_SETTLE_MS + SHOT_TAKEN_MS);
  }

  return {
    camToPosition: (position, group = 0, camera = 0) =>
      broadcast(broadcasts.camSwitchPos, position, group, camera),
    camToCarNumber: (carNumber, group = 0, camera = 0) => options.camToCarNumber(carNumber, group, camera),
    // There is no message of its own for pausing: it is speed 0, and playing is speed 1.
    replaySetState: (state) => setSpeed(state === 'play' ? 1 : 0),
    replaySetSpeed: setSpeed,
    replaySearch: (target) => broadcast(broadcasts.replaySearch, replaySearches[target]),
    replaySeekToFrame: (frame) => broadcast(broadcasts.replaySetPlayPosition, REPLAY_FROM_BEGINNING, frame),
    // The message takes whole milliseconds: 61.5 seconds become 61500. Rounding also mends
    // products such as 1.005 * 1000, which falls just below 1005.
    replayJumpToSessionTime: (sessionNum, seconds) =>
      broadcast(broadcasts.replaySearchSessionTime, sessionNum, Math.round(seconds * 1000)),
    replayGoLive() {
      // Going to the end keeps the speed as it was, so normal speed is set after it; a paused or
      // rewinding replay would not follow the race.
      broadcast(broadcasts.replaySearch, replaySearches.toEnd);
      setSpeed(1);
    },
    sendChatLine: options.sendChatLine,
    captureShot({ hideUi, camState }) {
      if (isShooting) log.warn('[sim] a screenshot is being taken; another one was dropped');
      else if (hideUi && camState !== null && (camState & SIM_UI_HIDDEN) === 0) shootWithoutUi(camState);
      else shoot();
    },
    reloadTextures: () => broadcast(broadcasts.reloadTextures, ALL_TEXTURES),
    setSimUiHidden(hidden, camState) {
      // Only the display's bit changes: 0x2 becomes 0xa when hidden, and 0xa becomes 0x2 when
      // shown. With an unknown state nothing is sent, since the other bits would be lost.
      if (camState !== null) setCamState(hidden ? camState | SIM_UI_HIDDEN : camState & ~SIM_UI_HIDDEN);
    },
  };
}
