// One undo for whatever is open.

export interface History<T> {
  readonly now: T;
  /** The latest last. */
  readonly past: readonly T[];
  /** The next one first. */
  readonly future: readonly T[];
  /** Of the latest step. */
  readonly mark?: string;
  /** When it was made, in milliseconds. */
  readonly at: number;
}

const maxSteps = 100;
/** Typing and dragging in one go is one step. */
const sameStepMs = 1000;

export function startHistory<T>(now: T): History<T> {
  return { now, past: [], future: [], at: 0 };
}

/** Steps with the same mark within a second are one. The very same value is no step. */
export function addStep<T>(history: History<T>, next: T, mark?: string, at = performance.now()): History<T> {
  if (Object.is(next, history.now)) return history;
  const goesOn = mark !== undefined && mark === history.mark && at - history.at <= sameStepMs;
  const past = goesOn ? history.past : [...history.past, history.now].slice(-maxSteps);
  return { now: next, past, future: [], mark, at };
}

/** What comes next is a step of its own, whatever its mark. */
export function endStep<T>({ mark: _, ...history }: History<T>): History<T> {
  return history;
}

/** Without the latest step, if it has that mark: the next one takes its place, however long ago it was made. */
export function withoutStep<T>(history: History<T>, mark: string): History<T> {
  return history.mark === mark ? { ...undoStep(history), future: [] } : history;
}

export function undoStep<T>(history: History<T>): History<T> {
  const { now, past, future } = history;
  if (past.length === 0) return history;
  return { now: past.at(-1) as T, past: past.slice(0, -1), future: [now, ...future], at: 0 };
}

export function redoStep<T>(history: History<T>): History<T> {
  const { now, past, future } = history;
  if (future.length === 0) return history;
  return { now: future[0] as T, past: [...past, now], future: future.slice(1), at: 0 };
}
