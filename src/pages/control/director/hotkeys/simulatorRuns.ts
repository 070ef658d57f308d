// Cameras and replay: the commands that depend on what the picture shows now. The others name their call themselves.
import { replaySpeedArgs } from '#common/domain/control/directorActions.ts';
import { REPLAY_FRAMES_PER_SEC } from '../../../logic/director/instantReplay.ts';
import { goLive } from '../goLive.ts';
import { playInstantReplay } from '../playInstantReplay.ts';
import { shuttleSpeed, steppedSpeed } from '../replaySpeed.ts';
import type { CommandRun, CommandRuns } from './commandContext.ts';

/**
 * First in the order of runCommand, so an entry here hides one with the same id in showRuns.
 * Rewind turns the sign before and after shuttleSpeed, which lets one rule serve both directions:
 * at speed -2 it is asked about 2, and its answer is sent as a negative.
 */
export const simulatorRuns: CommandRuns = {
  'director.camFastestLap': ({ shot: { fastestCar }, send }) => {
    // 0 keeps the camera that runs, as for the leader.
    if (fastestCar) send('cam-number', { n: fastestCar.carNumber, ci: fastestCar.carIdx, group: 0 });
  },
  'director.playPause': ({ shot, send }) => send(shot.replayState === 'paused' ? 'play' : 'pause'),
  'director.speedUp': ({ shot, send }) => send('speed', replaySpeedArgs(steppedSpeed(shot.speed, 1))),
  'director.speedDown': ({ shot, send }) => send('speed', replaySpeedArgs(steppedSpeed(shot.speed, -1))),
  'director.rewind': ({ shot, send }) => send('speed', { v: -shuttleSpeed(-shot.speed) }),
  'director.fastForward': ({ shot, send }) => send('speed', { v: shuttleSpeed(shot.speed) }),
  'director.instantReplay': (context) =>
    playInstantReplay(context.shot, context.config.media.replaySting.rewindSec, context, context.send),
  'director.seekBack5': seek(-5),
  'director.seekFwd5': seek(5),
  'director.seekBack30': seek(-30),
  'director.seekFwd30': seek(30),
  'director.goLive': (context) => goLive(context.config.media.liveSting.armed, context, context.send),
  'autoDirector.back': ({ previousShot, send }) => {
    // Until two shots have been seen there is nowhere to go back to, and nothing is sent.
    if (!previousShot) return;
    const { carNumber: n, carIdx: ci, group } = previousShot;
    send('cam-number', { n, ci, group });
  },
  'autoDirector.toggleArm': ({ config, setters }) =>
    setters.setAutoDirector(config.autoDirector.armed ? { armed: false } : { enabled: true, armed: true }),
};

function seek(seconds: number): CommandRun {
  // The frame is taken at the press, so the jump counts from the picture of that moment.
  return ({ shot: { frame }, send }) => {
    // Compared with null because 0 is a real frame, from which seeking must work.
    if (frame === null) return;
    // Going back stops at frame 0: from there, five seconds back would be negative and becomes 0.
    // Forward there is no limit here.
    send('seek', { frame: Math.max(0, Math.round(frame + seconds * REPLAY_FRAMES_PER_SEC)) });
  };
}
