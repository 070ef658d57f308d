// `node tools/run.mjs tools/motion.ts`: how the overlays come and go on air. Measures every frame of it, and lays some of
// them side by side.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import type { OverlayEntry } from '#common/domain/overlays/registry.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { type Rect, union } from '#common/lib/rects.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { contactSheet, openCamera } from './motion/contactSheet.ts';
import { motionFaults } from './motion/motionFaults.ts';
import { playMeetings } from './motion/playMeetings.ts';
import { type Recording, recordMotion, type Seen } from './motion/recordMotion.ts';
import { scene } from './motion/scene.ts';
import { stillClock } from './motion/stillClock.ts';
import { switchesOf } from './motion/switches.ts';

const { values } = parseArgs({
  options: {
    themes: { type: 'string' },
    /** Else all of the first theme, and of the others those that they draw themselves. */
    overlays: { type: 'string' },
    /** In place of overlays: templates of graphics, put on air as if somebody had made one of each. */
    templates: { type: 'string' },
    /** In place of overlays: stings before a replay, full-screen styles and templates. */
    stings: { type: 'string' },
    /** In place of its entrance and its way out: what it does when that happens: "places", "focus" … */
    change: { type: 'string' },
    /** In place of all that: so many meetings of several overlays, drawn by lot. */
    meetings: { type: 'string' },
    /** The first of them; each has its own. */
    seed: { type: 'string', default: '1' },
    /** Pictures of each meeting, also of those without a fault. */
    film: { type: 'boolean', default: false },
    /** Shows that play meetings at the same time, each on a port of its own. */
    shows: { type: 'string', default: '1' },
    speed: { type: 'string', default: '1' },
    event: { type: 'string', default: 'oval' },
    at: { type: 'string', default: 'restart' },
    language: { type: 'string', default: 'en' },
    port: { type: 'string' },
    out: { type: 'string', default: 'build/motion' },
  },
});
/** The page loads what it may be asked for. */
const PREPARED_MS = 8000;
const THEME_MS = 1500;
const FRAME_MS = 16;
/** What is said comes to the page. */
const HEARD_MS = 150;
const READY_MS = 300;
/** As long as nothing new is seen it stands; on a busy machine that takes a while. */
const CALM_MS = 2000;
const LATEST_CALM_MS = 20_000;
const CHANGED_MS = 700;
/** A board looks at another class only after a while, and pages turn later still. */
const LATEST_CHANGE_MS = 16_000;
/** An overlay that shows nothing until then waits for something else. */
const LATEST_MS = 1200;
/** How many frames it is looked at, from its first one on, once it stands, and from when it is taken off. */
const COMING = 44;
const STANDING = 12;
const GOING = 60;
/** Of the sheet. */
const SHOWN_COMING = [1, 4, 7, 10, 14, 20, 30];
const SHOWN_GOING = [2, 5, 9, 14, 24, 34];
/** What goes by itself is looked at until then. */
const LONGEST_MS = 9000;
const SHOWN_BY_ITSELF = Array.from({ length: 48 }, (_, index) => 1 + 12 * index);
const SHOWN_OF_STING = Array.from({ length: 40 }, (_, index) => 1 + 4 * index);
/** Nothing happens while it stands. */
const STANDING_FRAME_MS = 80;

const startShow = (index = 0) =>
  startSystem({
    ...(values.port && { port: Number(values.port) + index }),
    env: {
      QOR_MOCK: '1',
      QOR_MOCK_EVENT: values.event,
      QOR_MOCK_START: values.at,
      QOR_MOCK_SPEED: values.speed,
      QOR_MOCK_YAZREK: 'running',
    },
    settings: {
      championships: { summer: { revision: 1, ...madeUpChampionship(values.event) } },
      activeChampionshipId: 'summer',
      sceneConfig: { ...scene, language: values.language, defaultTransition: { mode: 'fade', ms: 200 } },
    },
  });
const browser = await openBrowser();
mkdirSync(values.out, { recursive: true });
let found = 0;
if (values.meetings) {
  found = await playMeetings(browser, startShow, {
    ...{ first: Number(values.seed), count: Number(values.meetings), shows: Number(values.shows) },
    ...{ themes: values.themes?.split(','), graphics: values.overlays?.split(',') },
    ...{ out: values.out, isFilmed: values.film },
  }).finally(() => browser.close());
  console.log(`${found} faults; pictures lie in ${values.out}`);
  process.exit(found > 0 ? 1 : 0);
}
const system = await startShow();
try {
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
  const clock = await stillClock(page);
  page.on('pageerror', (error) => console.error(error.stack));
  const switches = await switchesOf(system);
  const graphics = values.templates && (await Promise.all(values.templates.split(',').map(switches.publish)));
  await page.goto(`${system.url}#/program`);
  const photograph = await openCamera(page);
  await sleep(PREPARED_MS);
  await switches.race({ still: true });
  for (const { id: theme } of themeList) {
    if (values.themes && !values.themes.split(',').includes(theme)) continue;
    await switches.theme(theme);
    await sleep(THEME_MS);
    for (const sting of values.stings?.split(',') ?? []) {
      await switches.chooseSting(sting);
      await sleep(THEME_MS);
      await play('stings', theme, sting);
    }
    if (values.stings) continue;
    const overlays = overlaysOfTheme(theme).filter((entry) => isWanted(entry, theme));
    for (const key of graphics ?? overlays.map(({ key }) => key)) await play(key, theme);
  }

  async function calm(selector: string): Promise<void> {
    const latest = Date.now() + LATEST_CALM_MS;
    let seen: string | undefined;
    for (let since = Date.now(); Date.now() < Math.min(since + CALM_MS, latest); await sleep(100)) {
      const now = await page.evaluate((at) => document.querySelector(at)?.textContent, selector);
      if (now && now === seen) continue;
      seen = now;
      since = Date.now();
    }
  }

  async function play(key: string, theme: string, name = key): Promise<void> {
    await switches.ready(key);
    const change = values.change && switches.changes[values.change as keyof typeof switches.changes];
    if (change) await switches.on(key);
    await (change ? calm(`[data-overlay="${key}"]`) : sleep(READY_MS));
    await clock.stop();
    await page.evaluate(recordMotion, `[data-overlay="${key}"]`);
    const pictures: Buffer[] = [];
    let now = 0;
    const run = async (
      frames: number,
      photographed: readonly number[],
      { step = FRAME_MS, isEnough = (_seen: Seen): boolean => false } = {},
    ) => {
      for (let frame = 1; frame <= frames; frame++) {
        await clock.runFor(step);
        now += step;
        const seen = await page.evaluate((at) => globalThis.look?.(at), now);
        if (photographed.includes(frame)) {
          const picture = await photograph();
          if (!pictures.at(-1)?.equals(picture)) pictures.push(picture);
        }
        if (seen && isEnough(seen)) return;
      }
    };
    let seenAt = 0;
    if (change) {
      await run(1, [1]);
      await change();
      await sleep(CHANGED_MS);
      await run(LATEST_CHANGE_MS / FRAME_MS, [], { isEnough: ({ hasMoved }) => hasMoved });
      seenAt = now;
      await page.evaluate(() => globalThis.forget?.());
    } else {
      await switches.on(key);
      await run(LATEST_MS / FRAME_MS, [], { isEnough: ({ count }) => count > 0 });
      seenAt = now;
    }
    // A sting is over before anything else would stand.
    if (!values.stings) {
      await run(COMING, SHOWN_COMING);
      await run(STANDING, [STANDING], { step: STANDING_FRAME_MS });
    }
    for (const next of change ? [] : switches.next(key)) {
      await next();
      await sleep(HEARD_MS);
      await run(COMING, SHOWN_COMING);
    }
    const offAt = change ? Number.POSITIVE_INFINITY : now;
    const off = switches.off(key);
    if (!change && off) {
      await off();
      await sleep(HEARD_MS);
      await run(GOING, SHOWN_GOING, { isEnough: ({ count }) => count === 0 });
    } else if (!change) {
      // What slides in from outside is seen for no more than a moment at first.
      const isOver = ({ count }: Seen) => count === 0 && now - seenAt > COMING * FRAME_MS;
      await run(LONGEST_MS / FRAME_MS, values.stings ? SHOWN_OF_STING : SHOWN_BY_ITSELF, {
        isEnough: isOver,
      });
    }
    const recording = await page.evaluate(() => globalThis.recording);
    await switches.clear(key);
    if (values.change === 'theme') await switches.theme(theme);
    if (values.change === 'language') await switches.language(values.language);
    await clock.goOn();
    const area = recording && areaOf(recording);
    if (!area) {
      console.log([name, theme, 'shows nothing'].join('\t'));
      return;
    }
    const file = join(
      values.out,
      `${[theme, name, ...(values.change ? [values.change] : [])].join('-')}.png`,
    );
    await contactSheet(pictures, area, file);
    const faults = motionFaults(recording, offAt);
    found += faults.length;
    console.log([name, theme, `seen after ${seenAt} ms`].join('\t'));
    for (const { what, part, at, detail } of faults) {
      console.log(['', part, what, detail, `at ${at - seenAt} ms`].join('\t'));
    }
  }
} finally {
  await browser.close();
  await system.stop();
}
console.log(`${found} faults; pictures lie in ${values.out}`);
process.exitCode = found > 0 ? 1 : 0;

function isWanted({ key, looks, onlyLook }: OverlayEntry, theme: string): boolean {
  if (values.overlays) return values.overlays.split(',').includes(key);
  return theme === themeList[0]?.id || onlyLook === theme || looks?.some((look) => look === theme) === true;
}

/** With a little of what is round it. */
function areaOf({ moments }: Recording): Rect | null {
  const stage = { x: 0, y: 0, w: 1920, h: 1080 };
  const spots = moments.flatMap(({ spots }) => spots);
  const all = spots.reduce((area: Rect | null, spot) => union(area, spot), null);
  if (!all) return null;
  const x = Math.max(0, all.x - 40);
  const y = Math.max(0, all.y - 40);
  return {
    x,
    y,
    w: Math.min(stage.w, all.x + all.w + 40) - x,
    h: Math.min(stage.h, all.y + all.h + 40) - y,
  };
}
