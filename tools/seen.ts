// `node tools/run.mjs tools/seen.ts`: whether the control window says of each graphic what viewers see of it. Switches
// graphics, adverts, partners' pieces and replays on and off by lot, all through an evening.
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { findOverlay, graphicKey } from '#common/domain/overlays/lookup.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { direct, post, say } from '../tests/lib/say.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { doubtsOf } from './seen/doubts.ts';
import { ownGraphics } from './seen/ownGraphics.ts';
import { reallySeen } from './seen/reallySeen.ts';
import { saidOfGraphics } from './seen/saidOfGraphics.ts';
import { enteredContent } from './shows/enteredContent.ts';
import { lotOf, picker } from './shows/lot.ts';

const { values } = parseArgs({
  options: {
    event: { type: 'string', default: 'road' },
    theme: { type: 'string', default: 'qor-broadcast' },
    /** Where the evening begins. */
    from: { type: 'string', default: 'qualifying' },
    speed: { type: 'string', default: '10' },
    seed: { type: 'string', default: '1' },
    /** Changes of what is on air. */
    turns: { type: 'string', default: '150' },
    /** Only these are switched, by their keys. */
    only: { type: 'string' },
    /** A folder for pictures of what is told falsely. */
    pictures: { type: 'string' },
    port: { type: 'string' },
    /** Of a system that runs already on the made-up race. */
    url: { type: 'string' },
  },
});

/** Transitions are over, and the control window has heard of it. */
const SETTLED_MS = 2000;
/** What is still so after that isn't on its way. */
const AGAIN_MS = 1200;
const RUNS_MS = 1500;
const MOST_ON = 9;
const PAGE = { width: 1920, height: 1080 };

const lot = lotOf(Number(values.seed));
const pick = picker(lot);
const system = values.url
  ? null
  : await startSystem({
      ...(values.port && { port: Number(values.port) }),
      env: {
        QOR_PAGES_MODE: 'development',
        ...{ QOR_MOCK: '1', QOR_MOCK_EVENT: values.event, QOR_MOCK_START: values.from },
        QOR_MOCK_SPEED: values.speed,
      },
      settings: {
        championships: { summer: { revision: 1, ...madeUpChampionship(values.event) } },
        activeChampionshipId: 'summer',
      },
    });
const url = values.url ?? system?.url ?? '';
const port = Number(new URL(url).port);
/** Beside the keys of the graphics. */
const events: readonly (readonly [name: string, act: () => Promise<void>])[] = [
  ['advert', () => tell({ kind: 'triggerBumper', id: 'ad' })],
  ['partner on', () => tell({ kind: 'setSceneConfig', config: { boardTakeover: { held: true } } })],
  ['partner off', () => tell({ kind: 'setSceneConfig', config: { boardTakeover: { held: false } } })],
  ['replay', () => direct(url, 'search?target=prevLap')],
  ['live', () => direct(url, 'live')],
  ['live again', () => direct(url, 'live')],
  ['grid', () => board('grid', { active: true })],
  ['grid off', () => board('grid', { active: false })],
  ['results', () => board('results', {})],
  ['podium', () => board('podium', {})],
];
const browser = await openBrowser();
const found = new Map<string, number>();
try {
  await tell({ kind: 'setTheme', theme: { themeId: values.theme } });
  await tell({
    kind: 'setSceneConfig',
    config: {
      ...enteredContent({}, lot),
      sponsors: { enabled: true, images: ['/brand/qor-dark.svg'] },
      media: {
        items: [
          {
            id: 'ad',
            name: 'Advert',
            role: 'ad',
            kind: 'card',
            template: 'logo-tagline',
            tagline: 'ADVERT',
            holdMs: 15_000,
          },
        ],
      },
      boardTakeover: {
        ...{ enabled: true, anyBoard: true, presetId: 'piece' },
        presets: [{ id: 'piece', name: 'Piece', style: 'panel', label: 'PARTNER', sponsors: [] }],
      },
    },
  });
  for (const graphic of ownGraphics()) await post(url, 'overlay/publish', graphic);
  const program = await open('program', PAGE);
  const desk = await open('panel/overlays', { width: 1600, height: 1000 });
  await desk.waitForSelector('.ob-cell');
  const own = ownGraphics().map(({ id }) => graphicKey(id));
  for (let turn = 1; turn <= Number(values.turns); turn++) {
    const did = await change(desk, own);
    // An evening takes long.
    console.error(`… ${turn}: ${did}`);
    await post(url, 'mock-state/set', { still: true });
    await sleep(SETTLED_MS);
    const first = await compare(program, desk);
    const doubts = first.length > 0 ? await sleep(AGAIN_MS).then(() => compare(program, desk)) : [];
    const lasting = doubts.filter(({ kind }) => first.some((one) => one.kind === kind));
    for (const { kind, what } of lasting) {
      const count = (found.get(kind) ?? 0) + 1;
      found.set(kind, count);
      if (count > 1) continue;
      console.log(`${turn} ${kind}: ${what} (after ${did})`);
      if (values.pictures)
        await program.screenshot({ path: join(values.pictures, `${turn} ${kind.replace(/\W+/g, ' ')}.png`) });
    }
    await post(url, 'mock-state/set', { still: null });
    await sleep(RUNS_MS);
  }
} finally {
  await browser.close();
  await system?.stop();
}
for (const [kind, count] of found) console.log(`${count} × ${kind}`);
process.exitCode = found.size > 0 ? 1 : 0;

async function compare(program: Page, desk: Page) {
  const [seen, said] = await Promise.all([program.evaluate(reallySeen), desk.evaluate(saidOfGraphics)]);
  return doubtsOf(said, seen);
}

/** Answers what was done. */
async function change(desk: Page, own: readonly string[]): Promise<string> {
  const said = await desk.evaluate(saidOfGraphics);
  const on = said.filter(({ lamp }) => lamp !== 'off');
  const wanted = values.only?.split(',') ?? said.map(({ key }) => key);
  const presses = Array.from({ length: 1 + Math.floor(lot() * 3) }, () => {
    if (on.length > MOST_ON || (on.length > 0 && lot() < 0.35)) return pick(on).key;
    return lot() < 0.15 && !values.only ? pick(own) : pick(wanted);
  });
  // Nothing else is seen under one that fills the picture.
  const full = on.find(({ key }) => findOverlay(key)?.takeover);
  if (full && lot() < 0.6) presses.push(full.key);
  const did: string[] = [];
  for (const key of new Set(presses)) {
    await desk.evaluate((one) => {
      document.querySelector<HTMLElement>(`.ob-cell[data-overlay-key="${one}"] .ob-toggle`)?.click();
    }, key);
    did.push(key);
    await sleep(100);
  }
  const [name, act] = pick(events);
  if (lot() < 0.4) {
    await act();
    did.push(name);
  }
  return did.join(', ');
}

/** As its quick cue does it. */
async function board(key: 'grid' | 'results' | 'podium', state: object): Promise<void> {
  const cues = key === 'grid' ? {} : { overlayCues: { [key]: { mode: 'hold', nonce: Date.now() } } };
  const config = { features: { [key]: true }, [key]: state, ...cues };
  await tell({ kind: 'setSceneConfig', config, ...(key === 'grid' && { forceGrid: true }) });
}

async function open(route: string, viewport: typeof PAGE): Promise<Page> {
  const page = await browser.newPage({ viewport });
  page.setDefaultTimeout(60_000);
  page.on('pageerror', (error) => console.error(error.stack));
  await page.goto(`${url}#/${route}`);
  return page;
}

function tell(message: HubMessage): Promise<void> {
  return say(port, message);
}
