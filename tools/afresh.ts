// `node tools/run.mjs tools/afresh.ts`: whether graphics that stood on air through a change show what they would if they
// had just been switched on. Compares the program page with one that is opened only then.
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import { fillsPicture, overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import { mockDriver } from '../src/service/sim/mock/drivers.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { direct, post, say } from '../tests/lib/say.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { differences, readLayers } from './afresh/layers.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { followRace } from './onAir/followRace.ts';
import { settingsInTurn } from './onAir/settingsInTurn.ts';

const { values } = parseArgs({
  options: {
    /** Those of the made-up race, "heats" and "road-heats". */
    event: { type: 'string', default: 'oval' },
    theme: { type: 'string', default: 'qor-broadcast' },
    /** Where the evening begins. */
    from: { type: 'string', default: 'green' },
    speed: { type: 'string', default: '3' },
    language: { type: 'string', default: 'en' },
    /** In this order; the pages are compared after each, or after all that are joined by "+". */
    changes: {
      type: 'string',
      default:
        'yellow+green,red+noRed,replay+live,black+remove,norvane+back,de+en,end,cooldown,nextEvent,shrink',
    },
    port: { type: 'string' },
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
/** No part of a race is longer. */
const STUCK_MS = 300_000;
/** So far apart none lies over another: which of them would give way depends on who came first. */
const APART_PX = 4000;
/** Each page notes the gaps of the laps that it has seen itself. */
const ofLapsSeen = '.nv-battle-history, .nv-battle-middle > span, .fe-battle > footer, .fe-dc-trend';
/** Called up for good; others have their moments. */
const held = /^(battle|battle-card|laps-led|caution-counter|restart-grid|free-pass|norvane-.*)$/;

const themeIds = themeList.map(({ id }) => id);
const system = await startSystem({
  ...(values.port && { port: Number(values.port) }),
  env: {
    ...{ QOR_MOCK: '1', QOR_MOCK_YAZREK: 'running', QOR_MOCK_START: values.from },
    ...(values.event.endsWith('heats') && { QOR_MOCK_HEAT: '1' }),
    QOR_MOCK_EVENT: values.event.replace('-heats', ''),
    QOR_MOCK_SPEED: values.speed,
  },
  settings: {
    theme: { themeId: values.theme },
    sceneConfig: { language: values.language },
    championships: { summer: { revision: 1, ...madeUpChampionship(values.event) } },
    activeChampionshipId: 'summer',
  },
});
const tell = (message: HubMessage) => say(system.port, message);
const configure = (config: Record<string, unknown>) => tell({ kind: 'setSceneConfig', config });
const browser = await openBrowser();
let found = 0;
try {
  const race = await followRace(system.port);
  const changes = changesOf(race);
  await switchOn(values.theme);
  const onAir = await open();
  for (const step of values.changes.split(',')) {
    for (const [index, name] of step.split('+').entries()) {
      const change = changes[name];
      if (!change) throw new Error(`"${name}" never happens. There are: ${Object.keys(changes).join(', ')}`);
      if (index > 0) await sleep(BETWEEN_MS);
      await change();
    }
    await sleep(RUNS_MS);
    // Else the race would have news for one of them.
    await post(system.url, 'mock-state/set', { still: true });
    const { sessionKind, racePhase, sessionTime } = race().session;
    console.log(`# ${step} (${sessionKind}, ${racePhase}, ${Math.round(sessionTime)} s)`);
    const fresh = await open();
    await sleep(SETTLED_MS);
    for (const [what, detail] of await lasting(onAir, fresh)) {
      console.log([what, detail].join('\t'));
      found += 1;
    }
    await fresh.close();
    await post(system.url, 'mock-state/set', { still: null });
  }
} finally {
  await browser.close();
  await system.stop();
}
console.log(`${found} differences`);
process.exitCode = found > 0 ? 1 : 0;

function changesOf(
  race: Awaited<ReturnType<typeof followRace>>,
): Readonly<Record<string, () => Promise<void>>> {
  const until = async (isThere: () => boolean) => {
    const latest = Date.now() + STUCK_MS;
    while (!isThere() && Date.now() < latest) await sleep(200);
    if (!isThere()) throw new Error('That has never come');
  };
  const carIn = (place: number) => {
    const car = race().cars.find(({ position }) => position === place);
    return `#${car?.simCarNumber ?? car?.carNumber}`;
  };
  const theme = (themeId: string) => async () => {
    await tell({ kind: 'setTheme', theme: { themeId } });
    await switchOn(themeId);
  };
  const chat = (line: string) => direct(system.url, `chat-send?line=${encodeURIComponent(line)}`);
  const state = (overrides: object) => () => post(system.url, 'mock-state/set', overrides);
  const field = (fieldSize: number) => () => post(system.url, 'mock-state/field', { fieldSize });
  const isOver = (phase: string) => () => until(() => race().session.racePhase === phase);
  const others = [0, 3, 9].map((index) => mockDriver(index).custId);
  let turn = 0;
  return {
    none: async () => {},
    focus: state({ focusedCarIdx: 9 }),
    oneClass: state({ singleClass: true }),
    longNames: state({ stress: { longName: true, bigNumber: true, noTeam: true } }),
    usualNames: state({ stress: null }),
    rename: () =>
      configure({
        onAirOverrides: Object.fromEntries(
          others.map((custId, index) => [
            custId,
            { name: `Jo Ng ${index}`, number: `30${index}`, setAt: '' },
          ]),
        ),
      }),
    settings: () => configure(settingsInTurn(turn++)),
    de: () => configure({ language: 'de' }),
    en: () => configure({ language: 'en' }),
    ...Object.fromEntries(themeIds.map((id) => [id, theme(id)])),
    back: theme(values.theme),
    yellow: () => chat('!yellow'),
    green: () => until(() => race().flag !== 'caution'),
    red: () => tell({ kind: 'setTestFlag', flag: 'red' }),
    noRed: () => tell({ kind: 'setTestFlag', flag: null }),
    black: () => chat(`!black ${carIn(3)} 20`),
    dq: () => chat(`!dq ${carIn(2)}`),
    remove: () => chat(`!remove ${carIn(4)}`),
    replay: () => direct(system.url, 'search?target=prevLap'),
    live: () => direct(system.url, 'live'),
    shrink: field(8),
    grow: field(40),
    end: isOver('checkered'),
    cooldown: isOver('cooldown'),
    nextSession: () => chat('!advance'),
    async nextEvent() {
      const { subSessionId } = race().session;
      await until(() => race().session.subSessionId !== subSessionId);
    },
  };
}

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
  await page.waitForSelector('[data-slot="row"]', { timeout: ROWS_MS, state: 'attached' }).catch(() => null);
  await page.addStyleTag({ content: `:is(${ofLapsSeen}) { display: none !important; }` });
  return page;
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
