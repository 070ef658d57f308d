// `node tools/run.mjs tools/afresh.ts`: whether graphics that stood on air through a change show what they would if they
// had just been switched on. Compares the program page with one that is opened only then.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { fillsPicture, overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import { moments } from '../src/service/sim/mock/moments.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { direct, post, say } from '../tests/lib/say.ts';
import { freePort, startSystem } from '../tests/lib/startSystem.ts';
import { changesOf, drawChanges } from './afresh/changes.ts';
import { differences, readLayers } from './afresh/layers.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { followRace } from './onAir/followRace.ts';
import { lotOf, picker } from './shows/lot.ts';
import { languages } from './shows/randomShow.ts';

const { values } = parseArgs({
  options: {
    /** Those of the made-up race, "heats" and "road-heats". */
    event: { type: 'string' },
    theme: { type: 'string' },
    /** Where the evening begins. */
    from: { type: 'string' },
    speed: { type: 'string', default: '3' },
    language: { type: 'string' },
    /**
     * In this order; the pages are compared after each, or after all that are joined by "+", or by "&" where the next one
     * comes at once.
     */
    changes: {
      type: 'string',
      default:
        'yellow+green,red+noRed,replay+live,black+remove,norvane+back,de+en,end,cooldown,nextEvent,shrink',
    },
    /** Draws the changes by lot, and of the options above those that aren't given. */
    seed: { type: 'string' },
    /** So many comparisons, where they are drawn. */
    turns: { type: 'string', default: '20' },
    port: { type: 'string' },
    /** A folder for pictures of what differs. */
    pictures: { type: 'string' },
  },
});

/** News are over by then. */
const RUNS_MS = 7000;
const BETWEEN_MS = 3500;
const SETTLED_MS = 3000;
const LOOK_MS = 1300;
const LOOKS = 3;
/** On a busy machine a page that has just come draws late. */
const LATE_LOOKS = 15;
const ROWS_MS = 30_000;
const PAGE_MS = 120_000;
/** So far apart none lies over another: which of them would give way depends on who came first. */
const APART_PX = 4000;
/** Each page notes the gaps of the laps that it has seen itself. */
const ofLapsSeen = '.nv-battle-history, .nv-battle-middle > span, .fe-battle > footer, .fe-dc-trend';
/** Called up for good; others have their moments. */
const held = /^(battle|battle-card|laps-led|caution-counter|restart-grid|free-pass|norvane-.*)$/;

const lot = values.seed ? lotOf(Number(values.seed)) : null;
const drawn = <T>(all: readonly [T, ...T[]]): T => (lot ? picker(lot)(all) : all[0]);
const event = values.event ?? drawn(['oval', 'road', 'endurance', 'club', 'heats', 'road-heats']);
const theme = (values.theme ?? drawn(['qor-broadcast', ...themeList.map(({ id }) => id)])) as ThemeId;
const from = values.from ?? drawn(['green', ...moments]);
const language = values.language ?? drawn(languages);
const profileDir = mkdtempSync(join(process.env.QOR_QA_ROOT ?? tmpdir(), 'qor-profile-'));
const port = values.port ? Number(values.port) : await freePort();
const start = (moment: string, settings?: object) =>
  startSystem({
    port,
    profileDir,
    env: {
      ...{ QOR_MOCK: '1', QOR_MOCK_YAZREK: 'running', QOR_MOCK_START: moment },
      ...(event.endsWith('heats') && { QOR_MOCK_HEAT: '1' }),
      QOR_MOCK_EVENT: event.replace('-heats', ''),
      QOR_MOCK_SPEED: values.speed,
    },
    ...(settings && { settings }),
  });

console.log(`# ${event}, ${theme}, from ${from}, ${language}`);
let system = await start(from, {
  theme: { themeId: theme },
  sceneConfig: { language },
  championships: { summer: { revision: 1, ...madeUpChampionship(event) } },
  activeChampionshipId: 'summer',
});
const tell = (message: HubMessage) => say(port, message);
const configure = (config: Record<string, unknown>) => tell({ kind: 'setSceneConfig', config });
const browser = await openBrowser();
let found = 0;
try {
  let race = await followRace(port);
  await switchOn(theme);
  const onAir = await open();
  const changes = changesOf({
    ...{ theme, tell, switchOn },
    race: () => race(),
    direct: (action) => direct(system.url, action),
    post: (what, body) => post(system.url, `mock-state/${what}`, body),
    async reload() {
      await onAir.reload({ waitUntil: 'commit' });
    },
    async restart(moment) {
      await system.kill();
      system = await start(moment);
      race = await followRace(port);
    },
  });
  const steps = lot
    ? Array.from({ length: Number(values.turns) }, () => drawChanges(Object.keys(changes), lot))
    : values.changes.split(',');
  for (const step of steps) {
    for (const [, between, name = ''] of step.matchAll(/([+&]?)([^+&]+)/g)) {
      const change = changes[name];
      if (!change) throw new Error(`"${name}" never happens. There are: ${Object.keys(changes).join(', ')}`);
      if (between === '+') await sleep(BETWEEN_MS);
      await change();
    }
    await sleep(RUNS_MS);
    // Else the race would have news for one of them.
    await post(system.url, 'mock-state/set', { still: true });
    const { sessionKind, racePhase, sessionTime } = race().session;
    console.log(`# ${step} (${sessionKind}, ${racePhase}, ${Math.round(sessionTime)} s)`);
    await prepare(onAir);
    const fresh = await open();
    await sleep(SETTLED_MS);
    for (const [what, detail] of await lasting(onAir, fresh)) {
      console.log([what, detail].join('\t'));
      found += 1;
      if (values.pictures) await photograph(what, { stood: onAir, fresh });
    }
    await fresh.close();
    await post(system.url, 'mock-state/set', { still: null });
  }
} finally {
  await browser.close();
  await system.stop();
  rmSync(profileDir, { recursive: true, force: true });
}
console.log(`${found} differences`);
process.exitCode = found > 0 ? 1 : 0;

/** What still differs after several looks, by what it is. */
async function lasting(...pages: readonly [onAir: Page, fresh: Page]): Promise<ReadonlyMap<string, string>> {
  const look = async () => {
    const [old = [], young = []] = await Promise.all(pages.map((page) => page.evaluate(readLayers)));
    return differences(old, young);
  };
  let found = await look();
  const isLate = () => [...found.values()].some((detail) => detail.endsWith('fresh nothing'));
  for (let looks = 1; found.size > 0 && (looks < LOOKS || (isLate() && looks < LATE_LOOKS)); looks++) {
    await sleep(LOOK_MS);
    const now = await look();
    found = new Map([...now].filter(([what]) => found.has(what)));
  }
  return found;
}

async function open(): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 }, reducedMotion: 'reduce' });
  page.on('pageerror', (error) => console.error(error.stack));
  await page.goto(`${system.url}#/program`, { timeout: PAGE_MS });
  await prepare(page);
  return page;
}

/** Also after it was loaded anew. */
async function prepare(page: Page): Promise<void> {
  await page.waitForSelector('.layout-root', { timeout: ROWS_MS, state: 'attached' });
  await page.waitForSelector('[data-slot="row"]', { timeout: ROWS_MS, state: 'attached' }).catch(() => null);
  await page.addStyleTag({ content: `:is(${ofLapsSeen}) { display: none !important; }` });
}

async function photograph(what: string, pages: Readonly<Record<string, Page>>): Promise<void> {
  const [key = ''] = what.split(' ');
  for (const [name, page] of Object.entries(pages)) {
    const root = page.locator(`.layout-root[data-overlay="${key}"]`);
    const shift = (by: string) =>
      root.evaluate((node, translate) => node.style.setProperty('translate', translate), by);
    const x = await root.evaluate((node) => node.getBoundingClientRect().x);
    await shift(`${-x}px`);
    await page.screenshot({ path: join(values.pictures ?? '', `${found} ${key} ${name}.png`) });
    await shift('');
  }
}

async function switchOn(themeId: string): Promise<void> {
  const overlays = overlaysOfTheme(themeId as ThemeId).filter((entry) => !fillsPicture(entry));
  const keys = overlays.map(({ key }) => key);
  const cued = keys.filter((key) => isOverlayCueKey(key) && held.test(key));
  await configure({
    layout: Object.fromEntries(keys.map((key, index) => [key, { x: APART_PX * index, y: 0, scale: 1 }])),
    features: Object.fromEntries(keys.map((key) => [key, true])),
    overlayCues: Object.fromEntries(cued.map((key) => [key, { mode: 'hold', nonce: Date.now() }])),
  });
}
