// The stings that cover a jump into the replay and back. A drive fires the sting and moves the simulator behind it; each
// new one takes the place of the one before.
import type { ReplayState } from '#common/domain/enums.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { StingFire } from '#common/domain/scene/stings/section.ts';
import { presetOfSting } from '#common/domain/stings.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { onReplayCommand, sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { waitForReplayAt } from '../../logic/director/instantReplay.ts';
import { heldSting, mediaStingFor } from '../../logic/stings/stingItems.ts';
import { stingsOpen } from '../../logic/stings/stingPlay.ts';
import { liveOutTimingPlan, missingCoverMs, stingTimingPlan } from '../../logic/stings/stingTimingPlan.ts';

/** What the replay is about, for the sting to name. */
export interface ReplayCut {
  /** The replay stands behind the sting, which still covers the picture: the time to change the camera. */
  readonly onCut: () => void;
  readonly carNumber?: string;
  /** Which one it is, where several have the number. */
  readonly carIdx?: number;
  readonly incident?: StingFire['incident'];
  /** The simulator's number of the session that the time is of; without it the one that runs. */
  readonly session?: number;
}

/** Each answers whether it takes the jump over; if not, nothing has happened and the caller jumps. */
export interface ReplayWipes {
  replayWipe(liveSessionTime: number, rewindSec: number, cut?: ReplayCut): boolean;
  /** `beforeCut` runs as soon as the sting is on its way. */
  liveWipe(beforeCut?: () => void): boolean;
}

interface Show {
  config(): SceneConfig;
  replayState(): ReplayState | undefined;
  fire(sting: StingFire): boolean;
  send(
    command: 'jump' | 'pause' | 'play' | 'live',
    params?: { readonly time: number; readonly session?: number },
  ): void;
  waitForReplayAt(time: number, timeoutMs: number): Promise<boolean>;
  /** Hears every replay command of this window. */
  onCommand(listener: (command: string) => void): void;
}

const MAX_WAIT_MS = 2500;
/** The simulator drops a command that comes together with another. */
const APART_MS = 150;
/** A replay that stands for less would get "play" together with "pause". */
const MIN_HOLD_MS = 50;

export function createReplayWipes(show: Show): ReplayWipes {
  let drive = new AbortController();
  let isSending = false;
  /** A drive has stopped the replay and has yet to let it run. */
  let isHeld = false;
  const send: Show['send'] = (...command) => {
    isSending = true;
    show.send(...command);
    isSending = false;
  };
  // What the operator does meanwhile counts, not the rest of the drive. Nobody but the drive knows that the replay stands.
  show.onCommand((command) => {
    const isJump = ['jump', 'seek', 'search'].includes(command);
    if (!isSending) {
      drive.abort();
      if (isHeld && isJump) setTimeout(() => isHeld && send('play'), APART_MS);
    }
    if (!isJump) isHeld = isSending && command === 'pause';
  });

  /** Null when the sting could not be fired. */
  function start(id: string, about: Omit<StingFire, 'id' | 'nonce'> = {}) {
    const { signal } = drive;
    const startedAt = performance.now();
    const nonce = (show.config().stings.fire?.nonce ?? 0) + 1;
    if (!show.fire({ id, nonce, ...about })) return null;
    const elapsed = () => performance.now() - startedAt;
    /** False when another drive or the operator has taken over meanwhile. */
    const until = async (ms: number) => {
      const wait = ms - elapsed();
      if (wait > 0) await new Promise((resolve) => setTimeout(resolve, wait));
      return !signal.aborted;
    };
    return { elapsed, until };
  }

  function next(): SceneConfig {
    drive.abort();
    drive = new AbortController();
    return show.config();
  }

  return {
    replayWipe(liveSessionTime, rewindSec, cut) {
      const config = next();
      const { armed, leadMs } = config.media.replaySting;
      const item = mediaStingFor(config, 'replay');
      if (!armed || !item || !stingsOpen(config, 'stings') || show.replayState() !== 'live') return false;
      const asItIs = stingTimingPlan(item, leadMs, rewindSec);
      const holdMs = presetOfSting(item.id) === null ? 0 : missingCoverMs(asItIs);
      const run = start(item.id, {
        ...(holdMs > 0 && { holdMs }),
        ...(cut?.carNumber !== undefined && { subjectCarNumber: cut.carNumber }),
        ...(cut?.carIdx !== undefined && { subjectCarIdx: cut.carIdx }),
        ...(cut?.incident && { incident: cut.incident }),
      });
      if (!run) return false;
      const plan = holdMs > 0 ? stingTimingPlan(heldSting(item, holdMs), leadMs, rewindSec) : asItIs;
      const time = Math.max(0, Math.round(liveSessionTime - rewindSec));
      const cover = async () => {
        if (!(await run.until(plan.commandAtMs))) return;
        send('jump', cut?.session === undefined ? { time } : { time, session: cut.session });
        const left = Math.max(0, plan.cutDeadlineMs - run.elapsed());
        await show.waitForReplayAt(time, Math.min(MAX_WAIT_MS, left));
        if (!(await run.until(plan.cutEarliestMs))) return;
        cut?.onCut();
        // On a busy machine the picture may be open by now: viewers would see the replay stop.
        if (plan.revealAtMs - run.elapsed() < MIN_HOLD_MS) return;
        send('pause');
        if (await run.until(plan.revealAtMs)) send('play');
      };
      void cover();
      return true;
    },
    liveWipe(beforeCut) {
      const config = next();
      const { armed, leadMs } = config.media.liveSting;
      const item = mediaStingFor(config, 'live');
      if (!armed || !item || !stingsOpen(config, 'stings') || show.replayState() === 'live') return false;
      const run = start(item.id);
      if (!run) return false;
      beforeCut?.();
      void run.until(liveOutTimingPlan(item, leadMs).revealAtMs).then((isOurs) => {
        if (isOurs) send('live');
      });
      return true;
    },
  };
}

export const replayWipes: ReplayWipes = createReplayWipes({
  config: () => getSceneStore().read(),
  replayState: () => getOverlayHubClient().lastPayload('director')?.replay.state,
  fire: (fire) => getSceneStore().change({ stings: { fire } }),
  send: (command, params) => sendDirectorCommand(command, params),
  waitForReplayAt: (time, timeoutMs) => waitForReplayAt(time, timeoutMs),
  onCommand: onReplayCommand,
});
