/*
 * Connects captureClip to the running page: the replay turn, the director's pause, the simulator's
 * display and the latest hub payloads. It keeps no state of its own, which lets tests hand
 * captureClip a fake in its place.
 */
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { pauseAutoDirector, resumeAutoDirector } from '../automation/directorPause.ts';
import { goLive } from '../director/goLive.ts';
import { replayWipes } from '../director/replayWipes.ts';
import { eventReplayJump } from '../replay/eventReplayJump.ts';
import { askInTurn, replayTurn, sendInTurn, waitInTurn } from '../replay/replayTurn.ts';
import { noteReplayUse } from '../replay/replayUse.ts';
import { hideSimUi, showSimUi } from '../replay/simUi.ts';
import type { CaptureContext } from './captureClip.ts';

export const captureContext: CaptureContext = {
  pauseAutoDirector,
  resumeAutoDirector,
  noteReplay: (what, forMs) => noteReplayUse({ for: 'clip', what, forMs }),
  // A sting would be part of the clip.
  jump: (request) => eventReplayJump(request, null),
  generation: replayTurn,
  // Null until a director payload with a camera state has come; the capture then leaves the
  // simulator's display alone.
  camState: () => getOverlayHubClient().lastPayload('director')?.camCameraState ?? null,
  isInReplay: () => getOverlayHubClient().lastPayload('director')?.replay.state !== 'live',
  hideSimUi,
  showSimUi,
  fire: askInTurn,
  sleep: (ms) => new Promise((resolve) => setTimeout(resolve, ms)),
  sleepInTurn: waitInTurn,
  // The next clip has begun before this arrives, and would be taken for ended.
  goLive: () => goLive(true, replayWipes, sendInTurn),
  // The same `run` has to be given to both calls, or the listener would outlive its clip.
  ifClosed(run) {
    addEventListener('pagehide', run);
    return () => removeEventListener('pagehide', run);
  },
};
