// What the service takes from its machine, as it tells itself once a second.

const meter = `if (process.argv[1]?.endsWith('main.js')) setInterval(() => {
  const { user, system } = process.cpuUsage();
  console.log('usage', process.memoryUsage.rss(), user + system, performance.now());
}, 1000).unref()`;

/** For the environment that the system starts with. */
export const usageMeter = { NODE_OPTIONS: `--import=data:text/javascript,${encodeURIComponent(meter)}` };

export interface Usage {
  readonly megabytes: number;
  /** Of processor time, since it started. */
  readonly cpuMs: number;
  readonly atMs: number;
}

/** All that the service has told by now. */
export function usageIn(output: string): Usage[] {
  return [...output.matchAll(/^usage (\S+) (\S+) (\S+)$/gm)].map(([, bytes, cpuUs, atMs]) => ({
    megabytes: Number(bytes) / 2 ** 20,
    cpuMs: Number(cpuUs) / 1000,
    atMs: Number(atMs),
  }));
}

export function percentOfCore(from: Usage | undefined, to: Usage | undefined): number {
  return from && to ? (100 * (to.cpuMs - from.cpuMs)) / (to.atMs - from.atMs) : Number.NaN;
}
