import type { CDPSession } from 'playwright-core';

/** Seconds of processor time that the page's main thread has spent: other programs on the machine don't count. */
export async function taskSeconds(client: CDPSession): Promise<number> {
  await client.send('Performance.enable', { timeDomain: 'threadTicks' });
  const { metrics } = await client.send('Performance.getMetrics');
  return metrics.find((metric) => metric.name === 'TaskDuration')?.value ?? 0;
}
