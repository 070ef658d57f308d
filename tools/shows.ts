// `node tools/run.mjs tools/shows.ts`: broadcasts drawn by lot, and what viewers would mind on the program page.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import { mockDriver } from '../src/service/sim/mock/drivers.ts';
import type { MockOverrides } from '../src/service/sim/mock/overrides.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { post, say } from '../tests/lib/say.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { photograph } from './checks/seenTexts.ts';
import type { Seen } from './combinations/faultIn.ts';
import { leagueSeason } from './shows/leagueSeason.ts';
import { lookAtProgram } from './shows/lookAtProgram.ts';
import { lotOf } from './shows/lot.ts';
import { randomMoment } from './shows/randomMoment.ts';
import { languages, randomShow, type Show } from './shows/randomShow.ts';
import { openStillShows } from './shows/stillShows.ts';

const { values } = parseArgs({
  options: {
    /** Of each of the races below. */
    shows: { type: 'string', default: '10' },
    /** Other numbers give other shows. */
    seed: { type: 'string', default: '1' },
    /** Draws this one alone, by the number that its picture has; one that stands still comes with those beside it. */
    only: { type: 'string' },
    races: { type: 'string' },
    themes: { type: 'string' },
    /** Draws only from these. */
    graphics: { type: 'string' },
    /** Many at a time, on a race that stands still and gives each graphic its moment: several times as quick. */
    still: { type: 'boolean', default: false },
    /** Races at the same time. */
    pages: { type: 'string', default: '3' },
    out: { type: 'string', default: 'build/shows' },
  },
});

/** Event and moment: three classes or one. */
const races = [
  ['oval', 'green'],
  ['road', 'qualifying'],
  ['endurance', 'caution'],
  ['club', 'green'],
  ['oval', 'cooldown'],
  ['endurance', 'white'],
  ['road', 'grid'],
  ['oval', 'restart'],
] as const;
/** From a handful to more than any tower holds. */
const fields = [7, 12, 20, 26, 34, 50, 64];
const [onlyRace, seed = values.seed, onlyTurn] = values.only?.split('-') ?? [];
const jobs = races
  .map((race, index) => ({ race, index }))
  .filter(({ race, index }) => {
    const wanted = onlyRace ? [onlyRace] : values.races?.split(',');
    return !wanted || wanted.includes(String(index)) || wanted.includes(race[0]);
  });
const themes = values.themes?.split(',') ?? themeList.map(({ id }) => id);
const graphics = values.graphics?.split(',').filter(isOverlayKey);
/** So long the race runs on between two shows. */
const RUNS_MS = 1500;
const ROWS_MS = 30_000;
/** Of those that stand still: so many have one look and one field. */
const AT_A_TIME = 12;

mkdirSync(values.out, { recursive: true });
const browser = await openBrowser();
let found = 0;
try {
  if (values.still || onlyRace === 'still') await drawStill();
  else
    await Promise.all(
      Array.from({ length: Math.min(jobs.length, Number(values.pages)) }, async () => {
        for (let job = jobs.shift(); job; job = jobs.shift()) await playRace(job).catch(countError);
      }),
    );
} finally {
  await browser.close();
}
console.log(`${found} troubles`);
process.exitCode = found > 0 ? 1 : 0;

/** That of the viewers; Norvane speaks English to all of them. */
function languageOf({ theme, scene }: Show) {
  return theme.themeId === 'norvane' ? 'en' : scene.language;
}

/** The other races go on. */
function countError(error: unknown): void {
  found += 1;
  console.error(error);
}

async function playRace({ race: [event, start], index }: (typeof jobs)[number]): Promise<void> {
  const lot = lotOf(1000 * Number(seed) + 100 * index + 99);
  const cars = fields[(3 * index + Number(seed)) % fields.length] ?? 0;
  const system = await startSystem({
    env: {
      ...{ QOR_PAGES_MODE: 'development', ...(index % 3 === 0 && { QOR_MOCK_YAZREK: 'running' }) },
      ...{ QOR_MOCK: '1', QOR_MOCK_EVENT: event, QOR_MOCK_START: start, QOR_MOCK_CARS: String(cars) },
    },
    settings: {
      championships: { summer: { revision: 1, ...leagueSeason(event, lot) } },
      activeChampionshipId: 'summer',
    },
  });
  const setRace = (overrides: MockOverrides) => post(system.url, 'mock-state/set', overrides);
  const numbers = Array.from({ length: cars }, (_, car) => mockDriver(car).carNumber);
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 }, reducedMotion: 'reduce' });
  page.on('pageerror', (error) => console.error(error.stack));
  try {
    await page.goto(`${system.url}#/program`);
    // A page that has just come draws its cars last.
    await page.waitForSelector('[data-slot="row"]', { timeout: ROWS_MS }).catch(() => null);
    // What can't be pressed isn't known to lie over anything.
    await page.addStyleTag({ content: '* { pointer-events: auto !important } html { height: 1080px }' });
    for (const turn of onlyTurn ? [Number(onlyTurn)] : Array(Number(values.shows)).keys()) {
      const id = `${index}-${seed}-${turn}`;
      const showLot = lotOf(1000 * Number(seed) + 100 * index + turn);
      const show = randomShow(showLot, themes as ThemeId[], graphics);
      const { overrides, lines, calls } = randomMoment(showLot, numbers);
      await say(system.port, { kind: 'setTheme', theme: { ...show.theme } });
      await say(system.port, { kind: 'setSceneConfig', config: show.scene });
      for (const line of lines)
        await fetch(`${system.url}api/director/chat-send?line=${encodeURIComponent(line)}`);
      for (const call of calls) await say(system.port, call);
      // There the fastest lap makes the order.
      const { fastestCarIdx } = start === 'qualifying' ? { fastestCarIdx: null } : overrides;
      await setRace({ ...overrides, fastestCarIdx, still: false });
      await sleep(RUNS_MS);
      await setRace({ still: true });
      const troubles = await lookAtProgram(page, languageOf(show));
      await report(id, `${event} ${start} ${cars} · ${show.name}`, troubles, await photograph(page));
      if (values.only) console.log(JSON.stringify(show.scene));
    }
  } finally {
    await page.close();
    await system.stop();
  }
}

async function report(id: string, name: string, troubles: readonly Seen[], picture: Buffer): Promise<void> {
  const file = join(values.out, `${id}.png`);
  await sharp(picture).flatten({ background: '#5d6b60' }).toFile(file);
  const kinds = Map.groupBy(troubles, ({ overlay, what }) => `${what}\t${overlay}`);
  found += kinds.size;
  console.log(`# ${file}: ${name}`);
  for (const [kind, [first, ...others]] of kinds)
    console.log(
      [kind, first?.text, first?.detail, others.length > 0 ? `and ${others.length} more` : ''].join('\t'),
    );
}

async function drawStill(): Promise<void> {
  const language = languages[Number(seed) % languages.length] ?? 'en';
  const system = await startSystem({
    env: {
      ...{ QOR_PAGES_MODE: 'development', QOR_MOCK: '1', QOR_MOCK_EVENT: 'endurance' },
      ...{ QOR_MOCK_START: 'green', QOR_MOCK_CARS: '64' },
    },
    settings: {
      championships: { summer: { revision: 1, ...leagueSeason('endurance', lotOf(Number(seed))) } },
      activeChampionshipId: 'summer',
      sceneConfig: { language },
    },
  });
  const batches = onlyTurn
    ? [Number(onlyTurn)]
    : [...Array(Math.ceil(Number(values.shows) / AT_A_TIME)).keys()];
  try {
    await Promise.all(
      Array.from({ length: Math.min(batches.length, Number(values.pages)) }, async () => {
        const draw = await openStillShows(browser, system.url, language);
        for (let batch = batches.shift(); batch !== undefined; batch = batches.shift()) {
          let turn = 0;
          for await (const one of draw(1000 * Number(seed) + batch, AT_A_TIME, themes as ThemeId[], graphics))
            await report(
              `still-${seed}-${batch}-${turn++}`,
              `${one.situation} · ${one.show.name}`,
              one.troubles,
              one.picture,
            );
        }
      }),
    );
  } finally {
    await system.stop();
  }
}
