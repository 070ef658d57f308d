// Holds what "Check" says of ready graphics against what their own pages show.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Frame, Page } from 'playwright-core';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicRoute } from '#common/domain/overlays/lookup.ts';
import type { SaidOf } from '../../src/pages/editor/checks/CheckPage.tsx';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { post, say } from '../../tests/lib/say.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';
import {
  type Fault,
  faultOf,
  leastContrast,
  type Place,
  type SeenText,
  SURELY,
  seenTexts,
} from './seenTexts.ts';

/** A text that viewers can't read, or of which "Check" says so. */
export interface Finding {
  readonly graphic: string;
  readonly theme: string;
  readonly id: string;
  readonly text: string;
  /** Null: it can be read. */
  readonly drawn: Fault | null;
  /** Why the page's own measurement says so. */
  readonly detail: string;
  readonly said: readonly string[];
  /** Both name it. */
  readonly isAgreed: boolean;
}

interface Options {
  /** Of the made-up race. */
  readonly event: string;
  /** The driver on camera has a name as long as names get on air. */
  readonly longNames: boolean;
}

/** On a busy machine pages take long. One that never comes must not pass for one without faults. */
const LOAD_MS = 120_000;
/** From there on a page shows what it will show. */
const SETTLE_MS = 2500;
const THEME_MS = 900;
/** Between two looks: what is on its way in both is no fault. */
const AGAIN_MS = 1200;
const WIDTH = 1920;
/** Whom the made-up race gives the long name. */
const LONG_NAMED_CAR = 1;

export async function openComparison({ event, longNames }: Options) {
  const system = await startSystem({
    env: {
      QOR_PAGES_MODE: 'development',
      QOR_MOCK: '1',
      QOR_MOCK_EVENT: event,
      QOR_MOCK_START: 'green',
      QOR_MOCK_CARS: '40',
    },
  });
  const browser = await openBrowser();
  const page = await browser.newPage({ viewport: { width: WIDTH, height: 1080 } });
  if (longNames)
    await post(system.url, 'mock-state/set', { stress: { longName: true }, focusedCarIdx: LONG_NAMED_CAR });
  await page.goto(`${system.url}#/checks`);
  await page.waitForFunction(() => globalThis.checkGraphic !== undefined);
  await page.addStyleTag({
    content: `:root, body, #graphics, iframe { background: transparent !important; color-scheme: normal !important }
      #graphics { position: absolute; inset: 0 auto auto 0 } iframe { position: absolute; border: 0 }`,
  });

  /** `graphics`: as many as lie side by side on one page. */
  async function compare(
    graphics: readonly GraphicDoc[],
    themes: readonly string[],
    onTheme: (theme: string, found: readonly Finding[]) => void,
  ): Promise<void> {
    await post(system.url, 'mock-state/set', { still: false });
    await Promise.all(graphics.map((graphic) => post(system.url, 'overlay', graphic)));
    const places = shelve(graphics);
    const height = Math.max(...places.map(({ y, h }) => y + h));
    await page.setViewportSize({ width: WIDTH, height });
    await page.evaluate(
      ({ boxes, height }) => {
        const host = document.getElementById('graphics');
        if (!host) return;
        host.style.height = `${height}px`;
        host.replaceChildren(
          ...boxes.map(({ src, x, y, w, h }) => {
            const frame = document.createElement('iframe');
            frame.src = src;
            frame.style.cssText = `left:${x}px;top:${y}px;width:${w}px;height:${h}px`;
            return frame;
          }),
        );
      },
      {
        height,
        boxes: places.map((place, index) => ({
          ...place,
          src: `${system.url}?${index}#${graphicRoute(graphics[index]?.id ?? '')}?draft=1`,
        })),
      },
    );
    const frames = await framesOf(page, graphics.length);
    await Promise.all(
      frames.map((frame) =>
        frame.waitForSelector('.custom-overlay', { state: 'attached', timeout: LOAD_MS }),
      ),
    );
    await sleep(SETTLE_MS);
    // Beside pages that follow a race no machine gets to anything else.
    await post(system.url, 'mock-state/set', { still: true });
    for (const theme of themes) {
      await say(system.port, { kind: 'setTheme', theme: { themeId: theme } });
      const [said] = await Promise.all([
        Promise.all(graphics.map((graphic) => askChecks(page, graphic, theme))),
        sleep(THEME_MS),
      ]);
      const look = async () => findings(await seenTexts(page, frames, places), said, graphics, theme);
      const found = await look();
      const differences = found.filter(({ isAgreed }) => !isAgreed);
      if (differences.length > 0) await sleep(AGAIN_MS);
      const keyOf = ({ graphic, id, drawn }: Finding) => `${graphic} ${id} ${drawn}`;
      const stay = new Set(differences.length > 0 ? (await look()).map(keyOf) : []);
      const sure = found.filter((one) => one.isAgreed || stay.has(keyOf(one)));
      onTheme(theme, [...new Map(sure.map((one) => [keyOf(one), one])).values()]);
    }
  }

  return {
    compare,
    async close() {
      await browser.close();
      await system.stop();
    },
  };
}

/** Side by side, in rows. */
function shelve(graphics: readonly Pick<GraphicDoc, 'box'>[]): readonly Place[] {
  let [x, y, high] = [0, 0, 0];
  return graphics.map(({ box: { w, h } }) => {
    if (x > 0 && x + w > WIDTH) [x, y, high] = [0, y + high, 0];
    const place = { x, y, w, h };
    x += w;
    high = Math.max(high, h);
    return place;
  });
}

async function framesOf(page: Page, count: number): Promise<readonly Frame[]> {
  const handles = await page.locator('#graphics iframe').elementHandles();
  const frames = await Promise.all(handles.map((handle) => handle.contentFrame()));
  const known = frames.filter((frame) => frame !== null);
  if (known.length < count) throw new Error('Not all graphics have a page');
  return known;
}

async function askChecks(page: Page, graphic: GraphicDoc, theme: string): Promise<readonly SaidOf[]> {
  const deadline = Date.now() + 10_000;
  for (;;) {
    const said = await page.evaluate(([doc, themeId]) => globalThis.checkGraphic?.(doc, themeId) ?? null, [
      graphic,
      theme,
    ] as const);
    if (said) return said;
    if (Date.now() > deadline) throw new Error(`The look "${theme}" has not come`);
    await sleep(100);
  }
}

/** Rules about letters that can't be told apart from their ground. */
const aboutContrast: ReadonlySet<string> = new Set(['text-contrast']);
/** Rules about words without room. The race decides whether somebody has such a long name. */
const aboutRoom: ReadonlySet<string> = new Set(['cut']);

function findings(
  seen: readonly (readonly SeenText[])[],
  said: readonly (readonly SaidOf[])[],
  graphics: readonly GraphicDoc[],
  theme: string,
): readonly Finding[] {
  return graphics.flatMap(({ id: graphic }, index) => {
    const about = Map.groupBy(said[index] ?? [], ({ id }) => id);
    const texts = Map.groupBy(seen[index] ?? [], ({ id }) => id);
    return [...texts].flatMap(([id, all]): Finding[] => {
      const rules = (about.get(id) ?? []).map(({ what }) => what);
      const broken = all.flatMap((text) => {
        const found = faultOf(text);
        return found ? [{ text, ...found }] : [];
      });
      const common = { graphic, theme, id, said: rules };
      const [worstOne] = broken;
      if (worstOne) {
        const { text, fault, detail } = worstOne;
        return [{ ...common, text: text.text, drawn: fault, detail, isAgreed: rules.length > 0 }];
      }
      const isRead = all.every((text) => text.contrast >= SURELY.fine * leastContrast(text));
      const isWhole = all.every((text) => !text.isCut && !text.isShortened);
      const isFalse =
        (rules.some((rule) => aboutContrast.has(rule)) && isRead) ||
        (rules.some((rule) => aboutRoom.has(rule)) && isWhole);
      const worst = Math.min(...all.map(({ contrast }) => contrast)).toFixed(2);
      return isFalse
        ? [{ ...common, text: all[0]?.text ?? '', drawn: null, detail: `${worst} : 1`, isAgreed: false }]
        : [];
    });
  });
}
