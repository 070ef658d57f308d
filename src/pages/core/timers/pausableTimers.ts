/**
 * Wraps `setTimeout` so that a set of timers can be stopped and resumed together. `start` arms a
 * timer with its `remaining` time; pausing cancels the handle and takes off what has passed.
 * Timers set during a pause are only stored, and start when it ends.
 */
export type TimerId = number;

export interface PausableTimers {
  setTimeout: (run: () => void, ms: number) => TimerId;
  clearTimeout: (id: TimerId | null | undefined) => void;
  setPaused: (paused: boolean) => void;
}

interface Timer {
  run: () => void;
  remaining: number;
  startedAt: number;
  handle: ReturnType<typeof setTimeout> | undefined;
}

/** Timers that stop together and go on with the time that each had left. */
export function createPausableTimers(): PausableTimers {
  const timers = new Map<TimerId, Timer>();
  let lastId = 0;
  let isPaused = false;

  const start = (id: TimerId, timer: Timer) => {
    timer.startedAt = Date.now();
    timer.handle = setTimeout(() => {
      timers.delete(id);
      timer.run();
    }, timer.remaining);
  };

  return {
    setTimeout(run, ms) {
      const timer: Timer = { run, remaining: Math.max(0, ms), startedAt: 0, handle: undefined };
      const id = ++lastId;
      timers.set(id, timer);
      if (!isPaused) start(id, timer);
      return id;
    },
    clearTimeout(id) {
      if (id == null) return;
      clearTimeout(timers.get(id)?.handle);
      timers.delete(id);
    },
    setPaused(paused) {
      // A second pause in a row would take the same time off again, and a second resume would arm
      // each timer twice.
      if (paused === isPaused) return;
      isPaused = paused;
      for (const [id, timer] of timers) {
        if (!paused) {
          start(id, timer);
          continue;
        }
        clearTimeout(timer.handle);
        // A timer of 5000 ms paused after 2000 keeps 3000.
        timer.remaining = Math.max(0, timer.remaining - (Date.now() - timer.startedAt));
      }
    },
  };
}
