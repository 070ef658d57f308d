// Makes one clip: puts the replay on the moment, hides the simulator's display, lets it play and has it saved, then goes
// back to the live race.
import type { DirectorAnswer } from '../../core/server/askDirector.ts';
import type { CommandParams } from '../../core/server/sendDirectorCommand.ts';
import type { JumpRequest, ReplayMoment } from '../replay/eventReplayJump.ts';
import { isSimUiShown } from '../replay/simUi.ts';
import type { ClipRoll } from './clipRolls.ts';

export interface CaptureRequest {
  readonly target: ReplayMoment;
  readonly roll: ClipRoll;
  /** The simulator's camera group that is on air; null while it isn't known. */
  readonly camGroup: number | null;
  readonly tvGroup: number | null;
  /** What the operator reads while it runs. */
  readonly label: string;
}

/** What is asked for; the cameras are those of the time when it is made. */
export type ClipRequest = Omit<CaptureRequest, 'camGroup' | 'tvGroup'>;

export interface CaptureContext {
  pauseAutoDirector(ms: number): void;
  resumeAutoDirector(): void;
  /** Tells all windows what is made for so long, or until the returned function is called: the replay is none of the show. */
  noteReplay(label: string, forMs: number): () => void;
  jump(request: JumpRequest): Promise<void>;
  /** Changes as soon as somebody else moves the replay. */
  generation(): number;
  /** As the simulator tells it; null while it isn't known. */
  camState(): number | null;
  isInReplay(): boolean;
  hideSimUi(): Promise<void>;
  showSimUi(): Promise<void>;
  fire(command: 'speed' | 'save-clip' | 'live', params?: CommandParams): Promise<DirectorAnswer>;
  sleep(ms: number): Promise<void>;
  /** Ends early when somebody else moves the replay. */
  sleepInTurn(ms: number): Promise<void>;
  goLive(): void;
  /** `run` is called when the window closes before the returned function is. */
  ifClosed(run: () => void): () => void;
}

/** "aborted": somebody else has moved the replay. */
export type CaptureResult = 'saved' | 'aborted';

/** So much earlier it plays: the simulator lands near the time that it was asked for, not on it. */
const MARGIN_SEC = 2;
/** For the jump, the display and the saving. */
const EXTRA_PAUSE_MS = 10_000;
const UI_SETTLE_MS = 300;
/** The recorder writes what it has seen last. */
const SAVE_MS = 1000;
/** The simulator drops a command that comes together with another, and the next clip begins with one. */
const APART_MS = 150;

/** Fails when no clip could be saved; the race is live again and the display is back then, too. */
export async function captureClip(request: CaptureRequest, context: CaptureContext): Promise<CaptureResult> {
  const { target, roll, camGroup, tvGroup, label } = request;
  const playMs = (MARGIN_SEC + roll.pre + roll.post) * 1000;
  const makeRoom = () => context.pauseAutoDirector(playMs + EXTRA_PAUSE_MS);
  makeRoom();
  const endNote = context.noteReplay(label, playMs + EXTRA_PAUSE_MS);
  const rewindSec = roll.pre + MARGIN_SEC;
  const jump = context.jump({ ev: target, rewindSec, camGroup, tvGroup, source: 'clips' });
  const ours = context.generation();
  const isOurs = () => context.generation() === ours;
  const isDone = context.ifClosed(() => {
    if (isOurs()) void context.fire('live');
  });
  try {
    await jump;
    if (!isOurs()) return 'aborted';
    makeRoom();
    await withoutSimUi(context, () => playAndSave(playMs, context, isOurs));
    return isOurs() ? 'saved' : 'aborted';
  } finally {
    isDone();
    endNote();
    // Otherwise the replay stays where the other one has put it.
    if (isOurs()) {
      context.goLive();
      context.resumeAutoDirector();
      await context.sleep(APART_MS);
    }
  }
}

async function playAndSave(
  playMs: number,
  { fire, sleep, sleepInTurn, isInReplay }: CaptureContext,
  isOurs: () => boolean,
): Promise<void> {
  await fire('speed', { v: 1, slow: 0 });
  await sleepInTurn(playMs);
  if (!isOurs()) return;
  if (!isInReplay()) throw new Error('no replay');
  const answer = await fire('save-clip');
  if (!answer.ok) throw new Error(answer.error);
  await sleep(SAVE_MS);
}

async function withoutSimUi(context: CaptureContext, run: () => Promise<void>): Promise<void> {
  if (!isSimUiShown(context.camState())) return run();
  try {
    await context.hideSimUi();
    await context.sleep(UI_SETTLE_MS);
    await run();
  } finally {
    await context.showSimUi();
    await context.sleep(UI_SETTLE_MS);
  }
}
