// Plays the tape while the race runs on underneath.
import type { ReplayRecord } from '#common/domain/live/simState.ts';
import { readReplayState } from '../derive/replayState.ts';
import { FRAMES_PER_SEC, type ReplayTape } from './replayTape.ts';

/**
 * Holds only the position and speed of playback; the tape is handed in with each call.
 */
export class ReplayDeck {
  /** Null at the live edge. */
  #frame: number | null = null;
  #speed = 1;
  #isSlow = false;

  get isLive(): boolean {
    return this.#frame === null;
  }

  /** The frame that is shown. */
  frame(tape: ReplayTape): number {
    // An empty tape has −1 as its last frame, which becomes 0 here.
    return Math.floor(this.#frame ?? Math.max(0, tape.lastFrame));
  }

  step(tape: ReplayTape, sec: number): void {
    if (this.#frame === null) return;
    // In slow motion the speed is a divisor: 4 means a quarter, or 15 frames a second. A pause is
    // left at 0, as dividing would give Infinity.
    const speed = this.#isSlow && this.#speed !== 0 ? 1 / this.#speed : this.#speed;
    // The oldest kept frame moves on with the race, so even a paused replay is pushed along once
    // its frame is dropped.
    this.#frame = Math.max(tape.firstFrame, this.#frame + speed * sec * FRAMES_PER_SEC);
    if (this.#frame >= tape.lastFrame && speed > 0) this.goLive();
  }

  record(tape: ReplayTape): ReplayRecord {
    const frame = this.frame(tape);
    return readReplayState({
      IsReplayPlaying: !this.isLive,
      ReplayPlaySpeed: this.#speed,
      ReplayPlaySlowMotion: this.#isSlow,
      ReplayFrameNum: frame,
      ReplayFrameNumEnd: Math.max(0, tape.lastFrame - frame),
    });
  }

  setSpeed(tape: ReplayTape, speed: number, isSlow = false): void {
    if (this.#frame === null) {
      if (speed === 1 && !isSlow) return;
      // Leaving the live edge starts at the newest record.
      this.#frame = Math.max(0, tape.lastFrame);
    }
    this.#speed = speed;
    this.#isSlow = isSlow;
  }

  /** Goes on from there at the present speed. */
  seek(tape: ReplayTape, frame: number): void {
    // Without a record the limits below would give frame −1.
    if (tape.lastFrame < 0) return;
    this.#frame = Math.min(tape.lastFrame, Math.max(tape.firstFrame, frame));
  }

  goLive(): void {
    this.#frame = null;
    this.#speed = 1;
    this.#isSlow = false;
  }
}
