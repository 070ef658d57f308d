// What a full timing tower takes from the machine that a browser source of OBS runs on: the one that comes with the
// product, and one that an operator has built.
import { readFileSync } from 'node:fs';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser, Page } from 'playwright-core';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey, graphicRoute } from '#common/domain/overlays/lookup.ts';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { post, say } from '../../tests/lib/say.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';
import { taskSeconds } from '../taskSeconds.ts';

export const name = 'Tower: 60 cars with moves, pop-outs and flashes, on a processor a quarter as fast';

const SLOWER = 4;
const MEASURE_MS = 20_000;
const SETTLE_MS = 5000;
const MOVES_MS = 45_000;
/** A row that is sent on before it has set off takes the slow way once. */
const MOST_SLOW_MOVES = 0.03;
const MOST_BUSY = 0.15;
/** Times the work of the tower that comes with the product. */
const MOST_OF_OWN = 1.5;
/** As many as that one shows. */
const ROWS = 17;

export async function run(): Promise<void> {
  const own = ownTower();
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
    const { busy, slowMoves } = await measure(browser, `${system.url}#/overlay/leaderboard`, '.lb-row');
    await post(system.url, 'overlay/publish', own);
    const features = { [graphicKey(own.id)]: true };
    await say(system.port, { kind: 'setSceneConfig', config: { features } });
    const ownCost = await measure(browser, `${system.url}#${graphicRoute(own.id)}`, '[data-row-index]');

    const percent = (share: number) => (share * 100).toFixed(1);
    console.log(`main thread busy ${percent(busy)} % (at most ${percent(MOST_BUSY)})`);
    console.log(
      `with an operator's own tower ${percent(ownCost.busy)} %, ${(ownCost.busy / busy).toFixed(2)} times as much (at most ${MOST_OF_OWN})`,
    );
    console.log(
      `${percent(slowMoves)} and ${percent(ownCost.slowMoves)} % of the animations wait for the main thread (at most ${percent(MOST_SLOW_MOVES)})`,
    );
    const isSlow = busy > MOST_BUSY || ownCost.busy > MOST_OF_OWN * busy;
    if (isSlow || Math.max(slowMoves, ownCost.slowMoves) > MOST_SLOW_MOVES) process.exitCode = 1;
  } finally {
    await browser.close();
    await system.stop();
  }
}

/** Share of the main thread, and of the animations that wait for it. */
async function measure(browser: Browser, address: string, row: string) {
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
  const client = await page.context().newCDPSession(page);
  await page.goto(address);
  await page.waitForSelector(row);
  await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  await sleep(SETTLE_MS);
  const before = await taskSeconds(client);
  await sleep(MEASURE_MS);
  const busy = ((await taskSeconds(client)) - before) / (MEASURE_MS / 1000);
  const slowMoves = await shareOfSlowMoves(browser, page);
  await page.close();
  return { busy, slowMoves };
}

/** The sample tower with as many rows as the other one, and what pops out there. */
function ownTower(): GraphicDoc {
  const tower: GraphicDoc = JSON.parse(readFileSync('tests/graphics/tower.json', 'utf8'));
  const elements = tower.elements.map((el) =>
    el.type === 'repeater'
      ? {
          ...el,
          rowCount: ROWS,
          popout: { style: 'column' as const, stats: ['last' as const, 'gap' as const] },
        }
      : el,
  );
  return { ...tower, elements };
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
