// The race control that pages see: one's own log or, on a receiver, that of the sender.
import type { SimFlag } from '#common/domain/enums.ts';
import type { PenaltyRecord, RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { TrackCorner } from '#common/domain/tracks.ts';
import type { IssuedPenalty, RaceModelOptions } from '../contracts.ts';
import {
  annotatePenalty,
  createRaceControl,
  type PenaltyChange,
  type RaceControlState,
  raceControlBlock,
  recordIssuedPenalty,
  settleOffers,
  stepBehindReplay,
  stepRaceControl,
  takeBackPenalty,
} from '../control/raceControl.ts';

export class RaceControlDesk {
  readonly #own: RaceControlState;
  readonly #now: () => number;
  readonly #builtInCorners: NonNullable<RaceModelOptions['builtInCorners']>;
  /** Called with every new block of one's own, never with a mirrored one. */
  readonly #onBlock: (block: RaceControlBlock) => void;
  #mirrored: { block: RaceControlBlock | null } | null = null;
  /** Of the last track that was asked for: finding them reads a large table. */
  #corners: { trackId: number; corners: readonly TrackCorner[] } = { trackId: 0, corners: [] };

  constructor(
    now: () => number,
    builtInCorners: RaceModelOptions['builtInCorners'] = () => null,
    onBlock: (block: RaceControlBlock) => void,
  ) {
    this.#onBlock = onBlock;
    this.#own = createRaceControl(now());
    this.#now = now;
    this.#builtInCorners = builtInCorners;
  }

  /** Null before the first race snapshot. */
  block(): RaceControlBlock | null {
    if (this.#mirrored) return this.#mirrored.block;
    return this.#own.sessionKey === null ? null : raceControlBlock(this.#own);
  }

  /** The log itself, without the field that it was last read from; null while another one is shown. */
  remember(): RaceControlState | null {
    return this.#mirrored ? null : { ...this.#own, cars: [] };
  }

  /** Goes on with the log of before the restart: pages know its number. */
  resume(log: RaceControlState | null): void {
    if (log) Object.assign(this.#own, log, { seq: Math.max(log.seq, this.#own.seq) });
  }

  setMirror(on: boolean): void {
    this.#mirrored = on ? (this.#mirrored ?? { block: null }) : null;
  }

  mirror(block: RaceControlBlock | null): void {
    if (this.#mirrored) this.#mirrored = { block };
  }

  step(state: SimState, flag: SimFlag, ownCorners: readonly TrackCorner[] | undefined): void {
    if (this.#mirrored) return;
    const corners = ownCorners ?? this.#cornersOf(state.trackId);
    if (stepRaceControl(this.#own, { state, flag, corners, now: this.#now() })) this.#announce();
  }

  stepBehindReplay(state: SimState, flag: SimFlag): void {
    if (!this.#mirrored && stepBehindReplay(this.#own, { state, flag, now: this.#now() })) this.#announce();
  }

  record(penalty: IssuedPenalty): PenaltyRecord | null {
    if (this.#mirrored) return null;
    const before = raceControlBlock(this.#own);
    const recorded = recordIssuedPenalty(this.#own, { ...penalty, now: this.#now() });
    if (raceControlBlock(this.#own) !== before) this.#announce();
    return recorded;
  }

  annotate(change: PenaltyChange): boolean {
    if (this.#mirrored || !annotatePenalty(this.#own, change)) return false;
    this.#announce();
    return true;
  }

  takeBack(seq: number): void {
    if (!this.#mirrored && takeBackPenalty(this.#own, seq)) this.#announce();
  }

  settleOffers(offers: readonly string[]): boolean {
    if (this.#mirrored || !settleOffers(this.#own, offers)) return false;
    this.#announce();
    return true;
  }

  #announce(): void {
    this.#onBlock(raceControlBlock(this.#own));
  }

  #cornersOf(trackId: number): readonly TrackCorner[] {
    if (this.#corners.trackId !== trackId)
      this.#corners = { trackId, corners: this.#builtInCorners(trackId) ?? [] };
    return this.#corners.corners;
  }
}
