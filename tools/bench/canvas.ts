// How quickly a graphic follows the hand that edits it, however much it draws.
import { setTimeout as sleep } from 'node:timers/promises';
import type { CDPSession, Page } from 'playwright-core';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { post } from '../../tests/lib/say.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';
import { taskSeconds } from '../taskSeconds.ts';

export const name = 'Canvas: from a key or a dragged pixel to the picture';

/** To draw so many anew keeps a calm machine busy for a 60th of a second. */
const PICTURE_TEXTS = 2000;
/** Lists of 40 rows with 12 elements each, and the most pictures that one step may take. */
const graphics = [
  { lists: 1, most: 1 },
  { lists: 4, most: 2 },
] as const;
const ROWS = 40;
const CELLS = 12;
const STEPS = 40;
/** Slower than the page draws, so that each step is drawn by itself. */
const STEP_MS = 60;
const SETTLE_MS = 4000;

export async function run(): Promise<void> {
  const system = await startSystem({
    env: { QOR_MOCK: '1', QOR_MOCK_CARS: '60', QOR_MOCK_START: 'green' },
  });
  const browser = await openBrowser();
  try {
    const yardstick = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
    for (const { lists, most } of graphics) {
      const graphic = graphicWith(lists);
      await post(system.url, 'overlay', graphic);
      const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
      await page.addInitScript(() => localStorage.setItem('qor.welcome.v1', '1'));
      await page.goto(`${system.url}#/panel/theme-editor`);
      const { key, pixel } = await measure(page, yardstick, graphic);
      await page.close();
      console.log(
        `${lists * ROWS * CELLS} elements: a key takes ${key.toFixed(2)} pictures, a dragged pixel ${pixel.toFixed(2)} (at most ${most})`,
      );
      if (Math.max(key, pixel) > most) process.exitCode = 1;
    }
  } finally {
    await browser.close();
    await system.stop();
  }
}

/** How many pictures' worth of work one step takes, beside what the race takes anyway. */
async function measure(
  page: Page,
  yardstick: Page,
  graphic: GraphicDoc,
): Promise<{ key: number; pixel: number }> {
  await page.getByRole('button', { name: graphic.name }).first().click();
  await page.waitForSelector(`.cv-picture [data-row-index="${ROWS - 1}"]`, { state: 'attached' });
  const area = page.getByRole('button', { name: 'Moved', exact: true });
  await area.click();
  await sleep(SETTLE_MS);
  const client = await page.context().newCDPSession(page);
  const yardClient = await yardstick.context().newCDPSession(yardstick);
  // Of a busy machine each second is another: the yardstick is laid beside every single step.
  const timed = async (step: (at: number) => Promise<void>) => {
    const [steps, pictures]: [number[], number[]] = [[], []];
    for (let at = 0; at < STEPS; at++) {
      steps.push(await secondsOf(client, () => step(at)));
      pictures.push(await secondsOf(yardClient, () => drawPicture(yardstick, at)));
    }
    return { step: usual(steps), picture: usual(pictures) };
  };
  const idle = await timed(async () => {});
  const key = await timed(() => page.keyboard.press('ArrowLeft'));
  const box = await area.boundingBox();
  if (!box) throw new Error('The element is out of sight');
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await page.mouse.move(x, y);
  await page.mouse.down();
  const pixel = await timed((at) => page.mouse.move(x + at * 3, y + at));
  await page.mouse.up();
  const inPictures = ({ step, picture }: typeof idle) => step / picture - idle.step / idle.picture;
  return { key: inPictures(key), pixel: inPictures(pixel) };
}

async function secondsOf(client: CDPSession, step: () => Promise<void>): Promise<number> {
  const before = await taskSeconds(client);
  await step();
  await sleep(STEP_MS);
  return (await taskSeconds(client)) - before;
}

/** The race changes now and then, and all lists with it: that isn't what the hand has done. */
const usual = (times: readonly number[]) => times.toSorted((a, b) => a - b)[STEPS / 4] ?? 0;

/** The yardstick: a plain page of texts, made and drawn anew. */
async function drawPicture(page: Page, at: number): Promise<void> {
  await page.evaluate(
    ([count = 0, from = 0]) => {
      const texts = Array.from({ length: count }, (_, index) => {
        const text = document.createElement('span');
        text.textContent = `${from + index} `;
        return text;
      });
      document.body.replaceChildren(...texts);
    },
    [PICTURE_TEXTS, at],
  );
}

/** A text to be moved, over full lists. */
function graphicWith(lists: number): GraphicDoc {
  const fields = ['position', 'carNumber', 'driverName', 'gapToLeaderSec'];
  const text: GraphicElement = {
    id: 'moved',
    type: 'text',
    text: 'Moved',
    frame: { x: 860, y: 500, w: 200, h: 60 },
    style: { fontSize: 40 },
  };
  const elements = Array.from(
    { length: lists },
    (_, list): GraphicElement => ({
      id: `list-${list}`,
      type: 'repeater',
      frame: { x: 20 + 470 * list, y: 30, w: 440, h: 1020 },
      list: { type: 'standingsAll' },
      rowCount: ROWS,
      rowHeight: 24,
      rowGap: 1,
      row: Array.from({ length: CELLS }, (_, cell) => ({
        id: `cell-${list}-${cell}`,
        type: 'dataText',
        frame: { x: cell * 36, y: 0, w: 34, h: 24 },
        binding: { scope: 'car', selector: { type: 'row' }, field: fields[cell % fields.length] ?? '' },
        fallback: '–',
        style: { fontSize: 14 },
      })),
    }),
  );
  const id = `bench-${lists}`;
  return { id, slug: id, name: `Bench ${lists}`, box: { w: 1920, h: 1080 }, elements: [...elements, text] };
}
