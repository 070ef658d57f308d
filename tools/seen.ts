// `node tools/run.mjs tools/seen.ts`: whether the control window says of each graphic what viewers see of it. Switches
// graphics, adverts, partners' pieces and replays on and off by lot, all through an evening, in shows with a theme and
// settings of their own. What says all through a session that it is ready must come.
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { findOverlay, graphicKey, overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { coverTable } from '../src/pages/core/frame/coverTable.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { direct, post, say } from '../tests/lib/say.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { followRace } from './onAir/followRace.ts';
import { type Doubt, doubtsOf } from './seen/doubts.ts';
import { ownGraphics } from './seen/ownGraphics.ts';
import { reallySeen } from './seen/reallySeen.ts';
import { saidOfGraphics } from './seen/saidOfGraphics.ts';
import { neverCome } from './seen/wholeSession.ts';
import { enteredContent } from './shows/enteredContent.ts';
import { lotOf, picker } from './shows/lot.ts';
import { settingsOf } from './shows/randomShow.ts';

const { values } = parseArgs({
  options: {
    event: { type: 'string', default: 'road' },
    /** Drawn by lot from these; from all when absent. */
    themes: { type: 'string' },
    /** Where the evening begins. */
    from: { type: 'string', default: 'qualifying' },
    speed: { type: 'string', default: '6' },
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
/** What is still so in all of them isn't on its way, also on a busy machine. */
const LOOKS = 4;
const AGAIN_MS = 1500;
const RUNS_MS = 1500;
const MOST_ON = 9;
/** All through a session. */
const MANY = 30;
/** As many graphics stand below a board. */
const MUCH = 8;
const PAGE = { width: 1920, height: 1080 };

const lot = lotOf(Number(values.seed));
const pick = picker(lot);
const themes = (values.themes?.split(',') as ThemeId[] | undefined) ?? themeList.map(({ id }) => id);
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
  for (const graphic of ownGraphics()) await post(url, 'overlay/publish', graphic);
  const program = await open('program', PAGE);
  const desk = await open('panel/overlays', { width: 1600, height: 1000 });
  await desk.waitForSelector('.ob-cell');
  const own = ownGraphics().map(({ id }) => graphicKey(id));
  const race = await followRace(port);
  let show = '';
  let watched: string | null = null;
  for (let turn = 1; turn <= Number(values.turns); turn++) {
    const { session } = race();
    const key = sessionKey(session);
    if (session.sessionKind !== 'practice' && key !== watched && !isFlagOut(session.racePhase)) {
      watched = key;
      show = await beginShow();
      await switchOnMany(desk);
      console.error(`… ${turn}: ${session.sessionKind} of ${session.trackName}, ${show}`);
      const doubts = await neverCome({ url, race, desk });
      for (const doubt of doubts) await report(doubt, `${turn} ${show} ${session.sessionKind}`, program);
    }
    const did = await change(desk, own);
    // An evening takes long.
    console.error(`… ${turn}: ${did}`);
    await post(url, 'mock-state/set', { still: true });
    await sleep(SETTLED_MS);
    let doubts = await compare(program, desk);
    for (let look = 1; look < LOOKS && doubts.length > 0; look++) {
      await sleep(AGAIN_MS);
      const before = new Set(doubts.map(({ kind }) => kind));
      doubts = (await compare(program, desk)).filter(({ kind }) => before.has(kind));
    }
    for (const { kind, what } of doubts)
      await report({ kind, what: `${what} (after ${did})` }, `${turn} ${show}`, program);
    await post(url, 'mock-state/set', { still: null });
    await sleep(RUNS_MS);
  }
} finally {
  await browser.close();
  await system?.stop();
}
for (const [kind, count] of found) console.log(`${count} × ${kind}`);
process.exitCode = found.size > 0 ? 1 : 0;

async function report({ kind, what }: Doubt, when: string, program: Page): Promise<void> {
  const count = (found.get(kind) ?? 0) + 1;
  found.set(kind, count);
  if (count > 1) return;
  console.log(`${when} ${kind}: ${what}`);
  if (!values.pictures) return;
  await program.screenshot({ path: join(values.pictures, `${when} ${kind.replace(/\W+/g, ' ')}.png`) });
}

/** Answers its theme. */
async function beginShow(): Promise<string> {
  const themeId = pick(themes);
  await tell({ kind: 'setTheme', theme: { themeId } });
  const settings = settingsOf(new Set(overlaysOfTheme(themeId).map(({ key }) => key)), lot);
  await tell({
    kind: 'setSceneConfig',
    config: {
      ...settings,
      ...enteredContent(settings, lot),
      norvaneHistory: { ...settings.norvaneHistory, leagueId: 'summer' },
      sponsors: { enabled: true, images: ['/brand/qor-dark.svg'] },
      media: {
        items: [
          {
            ...{ id: 'ad', name: 'Advert', role: 'ad', kind: 'card', template: 'logo-tagline' },
            ...{ tagline: 'ADVERT', holdMs: 5000 },
          },
        ],
      },
      boardTakeover: {
        ...{ enabled: true, anyBoard: true, presetId: 'piece' },
        presets: [{ id: 'piece', name: 'Piece', style: 'panel', label: 'PARTNER', sponsors: [] }],
      },
    },
  });
  return themeId;
}

/** For a whole session: under one that hides much, nothing else has its moment. */
async function switchOnMany(desk: Page): Promise<void> {
  const said = await desk.evaluate(saidOfGraphics);
  const [large = [], small = []] = [true, false].map((isLarge) =>
    said.filter(({ key }) => hidesMuch(key) === isLarge && !findOverlay(key)?.takeover),
  );
  const wanted = new Set([pick(large), ...Array.from({ length: MANY }, () => pick(small))]);
  const changed = said.filter((one) => wanted.has(one) !== (one.lamp !== 'off'));
  await press(
    desk,
    changed.map(({ key }) => key),
  );
}

function hidesMuch(key: string): boolean {
  const covered: 'all' | readonly string[] = coverTable[key as keyof typeof coverTable] ?? [];
  return covered === 'all' || covered.length >= MUCH;
}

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
  const did = await press(desk, presses);
  const [name, act] = pick(events);
  if (lot() < 0.4) {
    await act();
    did.push(name);
  }
  return did.join(', ');
}

/** Answers which ones. */
async function press(desk: Page, keys: readonly string[]): Promise<string[]> {
  const once = [...new Set(keys)];
  for (const key of once) {
    await desk.evaluate((one) => {
      document.querySelector<HTMLElement>(`.ob-cell[data-overlay-key="${one}"] .ob-toggle`)?.click();
    }, key);
    await sleep(100);
  }
  return once;
}

/** As its quick cue does it. */
async function board(key: 'grid' | 'results' | 'podium', state: object): Promise<void> {
  const cues = key === 'grid' ? {} : { overlayCues: { [key]: { mode: 'hold', nonce: Date.now() } } };
  const config = { features: { [key]: true }, [key]: state, ...cues };
  await tell({ kind: 'setSceneConfig', config, ...(key === 'grid' && { forceGrid: true }) });
}

async function open(route: string, viewport: typeof PAGE): Promise<Page> {
  // Nobody looks at its dots, and drawing them takes most of the time.
  const page = await browser.newPage({ viewport, deviceScaleFactor: 0.5 });
  page.setDefaultTimeout(60_000);
  page.on('pageerror', (error) => console.error(error.stack));
  await page.goto(`${url}#/${route}`);
  return page;
}

function tell(message: HubMessage): Promise<void> {
  return say(port, message);
}
