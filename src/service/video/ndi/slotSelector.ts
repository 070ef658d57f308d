import type { Slot } from './messages.ts';

/** Two pictures at most are on their way to the thread that sends. */
export class SlotSelector {
  readonly slotBusy: [boolean, boolean] = [false, false];
  /** Updates that a later one overtook before there was a free slot. */
  overwrites = 0;
  /** Whether something waits for a slot. */
  retainedFresh = false;

  /** Answers whether the update before it was overtaken. */
  noteUpdate(): boolean {
    const isOvertaken = this.retainedFresh;
    if (isOvertaken) this.overwrites += 1;
    this.retainedFresh = true;
    return isOvertaken;
  }

  /** Null when both are busy. */
  take(): Slot | null {
    const slot = this.slotBusy.indexOf(false) as Slot | -1;
    if (slot === -1) return null;
    this.slotBusy[slot] = true;
    this.retainedFresh = false;
    return slot;
  }

  release(slot: Slot): void {
    this.slotBusy[slot] = false;
  }
}
