// What a full timing tower takes from the machine that a browser source of OBS runs on.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser, CDPSession, Page } from 'playwright-core';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';

export const name = 'Tower: 60 cars with moves, pop-outs and flashes, on a processor a quarter as fast';

const SLOWER = 4;
const MEASURE_MS = 20_000;
const SETTLE_MS = 5000;
const MOVES_MS = 15_000;
/** A row that is sent on before it has set off takes the slow way once. */
const MOST_SLOW_MOVES = 0.03;
const MOST_BUSY = 0.25;

export async function run(): Promise<void> {
  const system = await startSystem({
    env: { QOR_MOCK: '1', QOR_MOCK_CARS: '60', QOR_MOCK_START: 'green' },
    settings: {
      sceneConfig: {
        features: { leaderboard: true },
        leaderboard: {
          focusedClassOnly: false,
          popout: { timed: { enabled: true, intervalSec: 10, holdSec: 5, stats: ['last', 'gap'] } },
        },
      },
    },
  });
  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
    const client = await page.context().newCDPSession(page);
    await page.goto(`${system.url}#/overlay/leaderboard`);
    await page.waitForSelector('.lb-row');

    await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
    await sleep(SETTLE_MS);
    const before = await taskSeconds(client);
    await sleep(MEASURE_MS);
    const busy = ((await taskSeconds(client)) - before) / (MEASURE_MS / 1000);
    const slowMoves = await shareOfSlowMoves(browser, page);

    console.log(`main thread busy ${(busy * 100).toFixed(1)} % (at most ${MOST_BUSY * 100})`);
    console.log(
      `${(slowMoves * 100).toFixed(1)} % of the animations wait for the main thread (at most ${MOST_SLOW_MOVES * 100})`,
    );
    if (busy > MOST_BUSY || slowMoves > MOST_SLOW_MOVES) process.exitCode = 1;
  } finally {
    await browser.close();
    await system.stop();
  }
}

/** Seconds of processor time that the page's main thread has spent: other programs on the machine don't count. */
async function taskSeconds(client: CDPSession): Promise<number> {
  await client.send('Performance.enable', { timeDomain: 'threadTicks' });
  const { metrics } = await client.send('Performance.getMetrics');
  return metrics.find((metric) => metric.name === 'TaskDuration')?.value ?? 0;
}

/** The compositor plays the others at 60 frames a second, whatever the page does. */
async function shareOfSlowMoves(browser: Browser, page: Page): Promise<number> {
  await browser.startTracing(page, { categories: ['blink.animations'] });
  await sleep(MOVES_MS);
  const trace: {
    traceEvents: { name: string; ph: string; args: { data?: { compositeFailed?: number } } }[];
  } = JSON.parse((await browser.stopTracing()).toString());
  const events = trace.traceEvents.filter((event) => event.name === 'Animation');
  const started = events.filter((event) => event.ph === 'b').length;
  if (started === 0) throw new Error('Nothing has moved');
  return events.filter(({ args }) => args.data?.compositeFailed).length / started;
}
