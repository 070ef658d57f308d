// What the automatic race control wants to do, is about to do and has done.

export interface AutoRaceControlLogEntry {
  readonly key: string;
  /** "yellow", "driveThrough" … */
  readonly kind: string;
  /** As it goes to the simulator's chat. */
  readonly line: string;
  /** For the operator to read. */
  readonly reason: string;
  /** The page's clock, ms, as are the other times. */
  readonly wall: number;
  readonly lap: number | null;
  readonly carNumber?: string;
  /** "pending" waits for the operator, "armed" for `fireAt`. */
  readonly status: 'suggested' | 'pending' | 'armed' | 'fired' | 'refused';
  readonly fireAt?: number;
  readonly firedAt?: number;
  /** Why it didn't reach the simulator. */
  readonly refusal?: string;
}

/** Race control doesn't act by itself yet. */
const entries: readonly AutoRaceControlLogEntry[] = [];

/** The newest first. */
export function useActionLog(): readonly AutoRaceControlLogEntry[] {
  return entries;
}

/** Sends what is suggested or pending. Like the others, it does nothing for a key that isn't on the list any more. */
export function confirmAction(_key: string): void {}

/** Drops what is pending. */
export function dismissAction(_key: string): void {}

/** Stops what is armed. */
export function vetoAction(_key: string): void {}
