// Tells whether the machine or the simulator is at its limit: then the race stutters, and so does the show.
import { cpus } from 'node:os';
import type { SimPerf } from '../sim/types.ts';
import { MACHINE_MAXED, PERF_SAMPLE_MS, PERF_WARM_UP_MS, PERF_WINDOW_MS, SIM_MAXED } from './constants.ts';
import { type RollingWindow, rollingWindow } from './rollingWindow.ts';

/** Percentages and frames a second, averaged; null while unknown. */
export interface PerfStatus {
  cpu: number | null;
  simCpu: number | null;
  simGpu: number | null;
  simFps: number | null;
  /**
   * Also true when only the simulator's own CPU figure is at its limit while the machine as a
   * whole is not.
   */
  cpuMaxed: boolean;
  gpuMaxed: boolean;
}

/**
 * The clock and the CPU list can be replaced, which lets sampling run without real time or
 * hardware.
 */
export interface PerfSamplerOptions {
  simPerf(): SimPerf | null;
  sessionKey(): string | null;
  now?: () => number;
  cpus?: () => readonly { times: Readonly<Record<string, number>> }[];
}

interface CpuTimes {
  busy: number;
  total: number;
}

export class PerfSampler {
  readonly #options: Required<PerfSamplerOptions>;
  readonly #cpu = rollingWindow(PERF_WINDOW_MS);
  readonly #simCpu = rollingWindow(PERF_WINDOW_MS);
  readonly #simGpu = rollingWindow(PERF_WINDOW_MS);
  readonly #simFps = rollingWindow(PERF_WINDOW_MS);
  /**
   * The last verdicts, fed back into isMaxed, since the threshold depends on whether the flag was
   * already up.
   */
  #maxed = { cpu: false, simCpu: false, gpu: false };
  #timer: NodeJS.Timeout | undefined;
  #cpuTimes: CpuTimes | null = null;
  #warmUntil: number | null = null;
  #hadFigures = false;
  #sessionKey: string | null = null;

  constructor(options: PerfSamplerOptions) {
    this.#options = { now: Date.now, cpus, ...options };
  }

  start(): void {
    if (this.#timer) return;
    // The first sample comes at once and gives the CPU counters a baseline, so the next one can
    // yield a share. The timer is unref'd and doesn't keep the process alive.
    this.sample();
    this.#timer = setInterval(() => this.sample(), PERF_SAMPLE_MS).unref();
  }

  stop(): void {
    clearInterval(this.#timer);
    this.#timer = undefined;
  }

  sample(): void {
    const now = this.#options.now();
    const figures = this.#options.simPerf();
    // Values taken during the warm-up are still added to the windows, but marked as not to be
    // judged.
    const isJudged = now >= this.#warmUp(now, figures !== null);

    const times = readCpuTimes(this.#options.cpus());
    this.#cpu.add(now, busyShare(this.#cpuTimes, times), isJudged);
    this.#cpuTimes = times;

    const { cpuFg = null, gpu = null, fps = null } = figures ?? {};
    const windows = [this.#simCpu, this.#simGpu, this.#simFps];
    // Without a simulator its old figures are dropped at once instead of ageing out of the window.
    if (!figures) for (const window of windows) window.clear();
    // The order of the values has to match that of windows.
    for (const [i, value] of [cpuFg, gpu, fps].entries()) windows[i]?.add(now, value, isJudged);

    this.#maxed = {
      cpu: isMaxed(this.#cpu, this.#maxed.cpu, MACHINE_MAXED),
      simCpu: isMaxed(this.#simCpu, this.#maxed.simCpu, SIM_MAXED),
      gpu: isMaxed(this.#simGpu, this.#maxed.gpu, SIM_MAXED),
    };
  }

  status(): PerfStatus {
    const { cpu, simCpu, gpu } = this.#maxed;
    return {
      cpu: rounded(this.#cpu),
      simCpu: rounded(this.#simCpu),
      simGpu: rounded(this.#simGpu),
      simFps: rounded(this.#simFps),
      cpuMaxed: cpu || simCpu,
      gpuMaxed: gpu,
    };
  }

  /** Until when what is measured says nothing: a simulator that starts or loads a session takes all it can get. */
  #warmUp(now: number, hasFigures: boolean): number {
    // The session key is asked for only while there are figures. The last known key is kept
    // through a gap, so the first key ever seen is no new session, but a different one after the
    // gap is.
    const key = hasFigures ? this.#options.sessionKey() : null;
    const isNewSession = key !== null && this.#sessionKey !== null && key !== this.#sessionKey;
    const isNewSim = hasFigures && !this.#hadFigures;
    this.#hadFigures = hasFigures;
    this.#sessionKey = key ?? this.#sessionKey;
    // The first sample, a simulator that appears and a changed session each start the warm-up
    // afresh from now.
    if (this.#warmUntil === null || isNewSim || isNewSession) this.#warmUntil = now + PERF_WARM_UP_MS;
    return this.#warmUntil;
  }
}

function readCpuTimes(list: readonly { times: Readonly<Record<string, number>> }[]): CpuTimes {
  const sum: CpuTimes = { busy: 0, total: 0 };
  for (const { times } of list) {
    const total = Object.values(times).reduce((all, time) => all + time, 0);
    sum.total += total;
    // The counters only grow and are summed over all cores; whatever isn't idle counts as busy.
    sum.busy += total - (times.idle ?? 0);
  }
  return sum;
}

function busyShare(before: CpuTimes | null, now: CpuTimes): number | null {
  // Null for the first sample and when the total hasn't grown, which also avoids dividing by zero.
  // If busy goes from 200 to 260 and total from 1000 to 1200, the share is 100 * 60 / 200 = 30.
  if (!before || now.total <= before.total) return null;
  return (100 * (now.busy - before.busy)) / (now.total - before.total);
}

function isMaxed(window: RollingWindow, was: boolean, limits: { on: number; off: number }): boolean {
  // Two limits keep the flag from flickering: with, say, on at 90 and off at 80, a value of 85
  // keeps a raised flag up but doesn't raise one. No judged value counts as 0.
  return (window.judged() ?? 0) >= (was ? limits.off : limits.on);
}

function rounded(window: RollingWindow): number | null {
  const average = window.average();
  return average === null ? null : Math.round(average);
}
