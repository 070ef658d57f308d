/** The service takes 100 messages a second from a page; fast monitors tell of a pointer more often. */
const STEP_MS = 12;

/** Paces the steps of a drag. The last one always counts. */
export function dragSteps(now: () => number = () => performance.now()) {
  let steppedAt = Number.NEGATIVE_INFINITY;
  let waiting: (() => void) | null = null;
  return {
    step(run: () => void) {
      const isDue = now() - steppedAt >= STEP_MS;
      waiting = isDue ? null : run;
      if (!isDue) return;
      steppedAt = now();
      run();
    },
    end: () => waiting?.(),
  };
}
