// What graphics that operators have built take from the broadcast while nothing changes in them.
import { setTimeout as sleep } from 'node:timers/promises';
import type { CDPSession } from 'playwright-core';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { post, say } from '../../tests/lib/say.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';
import { taskSeconds } from '../taskSeconds.ts';

export const name = '20 graphics on air, each with 30 live values that stay the same, beside none';

/**
 * Together 600 elements, the number that the page has to show before the second measurement
 * begins.
 */
const GRAPHICS = 20;
const ELEMENTS = 30;
const SETTLE_MS = 4000;
const MEASURE_MS = 10_000;
/** Share of the main thread that they may take. */
const MOST_BUSY = 0.03;

export async function run(): Promise<void> {
  const system = await startSystem({
    env: { QOR_MOCK: '1', QOR_MOCK_CARS: '40', QOR_MOCK_START: 'green' },
  });
  const browser = await openBrowser();
  try {
    const graphics = Array.from({ length: GRAPHICS }, (_, index) => unchanging(`still-${index}`));
    // Published before the page opens but switched on only after the first measurement, so both
    // are taken on the same page.
    for (const graphic of graphics) await post(system.url, 'overlay/publish', graphic);
    const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
    const client = await page.context().newCDPSession(page);
    await page.goto(`${system.url}#/program`);
    const without = await busyShare(client);
    const features = Object.fromEntries(graphics.map(({ id }) => [`custom:${id}`, true]));
    await say(system.port, { kind: 'setSceneConfig', config: { features } });
    // Without this wait the second measurement could start while some of the elements are still to
    // come.
    await page.waitForFunction(
      (count) => document.querySelectorAll('[data-el]').length >= count,
      GRAPHICS * ELEMENTS,
    );
    // What the page needs by itself is taken off, so the limit applies to the graphics alone.
    const more = (await busyShare(client)) - without;

    console.log(
      `main thread busy ${percent(without)} % without, ${percent(more)} % more with them (at most ${percent(MOST_BUSY)})`,
    );
    // Setting the exit code instead of leaving at once lets the browser and the system be closed
    // below.
    if (more > MOST_BUSY) process.exitCode = 1;
  } finally {
    await browser.close();
    await system.stop();
  }
}

const percent = (share: number) => (share * 100).toFixed(1);

/** Of one second; other programs on the machine don't count. */
async function busyShare(client: CDPSession): Promise<number> {
  // Each measurement first lets the page calm down, the second one after the graphics have been
  // put up.
  await sleep(SETTLE_MS);
  const before = await taskSeconds(client);
  await sleep(MEASURE_MS);
  // If the counter rises by 0.4 over the ten seconds, the share is 0.04: printed as 4.0 % and
  // above the limit.
  return ((await taskSeconds(client)) - before) / (MEASURE_MS / 1000);
}

/** Conditions, colours and states that read all that the service tells several times a second. */
function unchanging(id: string) {
  const ofLeader = (field: string) => ({ scope: 'car', field, selector: { type: 'byCarIdx', carIdx: 0 } });
  const when = (field: string, op: string, value: string) => ({
    all: [{ binding: { scope: 'session', field }, op, value }],
  });
  // Ten to a row, 40 apart: element 23 lies at x 120, y 80. Thirty of them fill three rows, just
  // the box of 400 by 120. The conditions and the colour are bound to live fields, so they depend
  // on incoming data although the picture should stay the same.
  const elements = Array.from({ length: ELEMENTS }, (_, index) => ({
    id: `el-${index}`,
    type: 'panel',
    frame: { x: (index % 10) * 40, y: Math.floor(index / 10) * 40, w: 30, h: 30 },
    visible: when('flag', 'neq', 'red'),
    style: { fill: { kind: 'solid', color: { bind: ofLeader('classColor') } } },
    states: [{ when: when('trackName', 'eq', 'Nowhere'), hide: true }],
  }));
  return { id, slug: id, name: id, box: { w: 400, h: 120 }, elements };
}
