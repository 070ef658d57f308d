import { RESOURCE_BUFFER_SIZE, SWEEP_MS } from './constants.ts';

/** Browsers note every request and mark for as long as the page lives, which in OBS is days. Returns the end of it. */
export function sweepPerformanceEntries(): () => void {
  performance.setResourceTimingBufferSize(RESOURCE_BUFFER_SIZE);
  const timer = setInterval(() => {
    performance.clearMarks();
    performance.clearMeasures();
    performance.clearResourceTimings();
  }, SWEEP_MS);
  return () => clearInterval(timer);
}
