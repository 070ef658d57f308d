/**
 * Four figures that may be null, and two flags that never are.
 */
export interface PerfStatus {
  cpu: number | null;
  simCpu: number | null;
  simGpu: number | null;
  simFps: number | null;
  cpuMaxed: boolean;
  gpuMaxed: boolean;
}
