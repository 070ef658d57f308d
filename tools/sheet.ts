// `node tools/run.mjs tools/sheet.ts OVERLAY`: one overlay in all moments of an evening, side by side on one picture. Where
// one of them says something false, is empty or doesn't fit, the eye finds it at once.
import { existsSync, mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import sharp from 'sharp';
import type { TopicPayloads } from '#common/domain/live/payloads.ts';
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { PicturePlace } from '../src/pages/editor/checks/combinations/CombinationsPage.tsx';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { endMovement } from './checks/drawnTexts.ts';
import { photograph } from './checks/seenTexts.ts';
import { recordEvening } from './sheet/recordEvening.ts';

const usage = `node tools/run.mjs tools/sheet.ts OVERLAY [OVERLAY …] [options]     for example: tools/sheet.ts battle status --themes zeb,plov
  --events LIST      oval, road, endurance, club, oval-heats (all but the last)
  --themes LIST      of the broadcast (qor-broadcast)
  --only WORDS       moments whose names hold one of these: qualifying,caution,pre,cooldown,practice
  --scene JSON       settings of the scene: '{"leaderboard":{"top3PerClass":true}}'
  --theme JSON       of the look: '{"fontOverride":true,"fontId":"michroma"}'
  --language CODE    en, de, es or pt-BR (en)
  --focus N          follows the car with this place, of all; 0: nobody
  --width N          of a picture on the sheet, px (640)
  --moments FOLDER   where recorded evenings lie (build/evenings); an event that isn't there is recorded first, in two minutes
  --out FOLDER       where the sheets go, one for each overlay and theme (build/sheets)`;
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    events: { type: 'string', default: 'oval,road,endurance,club' },
    themes: { type: 'string', default: 'qor-broadcast' },
    only: { type: 'string', default: '' },
    scene: { type: 'string', default: '{}' },
    theme: { type: 'string', default: '{}' },
    language: { type: 'string', default: 'en' },
    focus: { type: 'string' },
    width: { type: 'string', default: '640' },
    moments: { type: 'string', default: process.env.QOR_EVENINGS ?? 'build/evenings' },
    out: { type: 'string', default: 'build/sheets' },
    help: { type: 'boolean', default: false },
  },
});
/**
 * Keeps only known overlay keys. A misspelt name drops out here, and the test below notices it
 * because the list has become shorter than what was typed.
 */
const overlays = positionals.filter(isOverlayKey);
// One unknown name ends the whole run with code 2, before a race is recorded or a browser opened;
// asking for help ends it with 0.
if (values.help || overlays.length === 0 || overlays.length < positionals.length) {
  console.log(usage);
  process.exit(values.help ? 0 : 2);
}

/** So many at a time: each is a whole picture of 1920 × 1080. */
const AT_ONCE = 12;
/**
 * Pause before each look at the places. Pictures that are there at once need a first look and
 * three more that agree with it, so even a quick batch takes 1.2 seconds.
 */
const LOOK_MS = 300;
const STILL_LOOKS = 3;
/** What shows nothing in a moment isn't waited for longer. */
const EMPTY_MS = 4000;
const GAP = 16;
const LABEL = 26;
const SHEET = 2560;

/**
 * One recorded point of an evening; `name` is its file name without the ending, which `--only`
 * searches and the sheet prints.
 */
interface Moment {
  readonly name: string;
  readonly race: Partial<TopicPayloads>;
}
/**
 * A picture already cut out and scaled; `w` and `h` are its own size, without the label.
 */
interface Tile {
  readonly name: string;
  readonly picture: Buffer;
  readonly w: number;
  readonly h: number;
}

/**
 * Evenings that aren't there yet are recorded here, each with a system of its own that is stopped
 * before the next line starts another. Functions below can be called from here, but constants that
 * they use must stand above.
 */
const moments = await readMoments();
/**
 * The language comes after the spread, so `--language` wins over one given in `--scene`.
 */
const system = await startSystem({
  env: { QOR_PAGES_MODE: 'development', QOR_MOCK: '1', QOR_MOCK_START: 'green' },
  settings: { sceneConfig: { ...JSON.parse(values.scene), language: values.language } },
});
const browser = await openBrowser();
try {
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 }, reducedMotion: 'reduce' });
  page.on('pageerror', (error) => console.error(error.stack));
  await page.goto(`${system.url}#/combinations`);
  // The calls below use `?.` and would silently draw nothing if they came before the page has set
  // up `combinations`.
  await page.waitForFunction(() => globalThis.combinations?.isReady());
  for (const themeId of values.themes.split(','))
    for (const overlay of overlays) {
      const tiles: Tile[] = [];
      const empty: string[] = [];
      // With 30 moments this draws 0 to 11, 12 to 23 and 24 to 29. Tiles and empty names gather
      // over all batches, so they still end on one sheet.
      for (let from = 0; from < moments.length; from += AT_ONCE) {
        const drawn = moments.slice(from, from + AT_ONCE);
        // Later spreads win: `--theme` changes the defaults, but the theme of this round stays
        // whatever it says.
        const theme = { ...defaultThemeState, ...JSON.parse(values.theme), themeId };
        const looks = drawn.map(({ race }) => ({ theme, overlays: [overlay], race }));
        // Else those before would pass for them.
        await page.evaluate(() => globalThis.combinations?.draw([], { entries: [] }));
        await page.waitForFunction(() => document.querySelector('[data-picture]') === null);
        await page.evaluate((all) => globalThis.combinations?.draw(all, { entries: [] }), looks);
        const places = await settled(page, drawn.length);
        // One photograph serves the whole batch; a plain colour goes behind whatever is
        // transparent in it.
        const whole = sharp(await photograph(page)).flatten({ background: '#5d6b60' });
        const picture = await whole.png().toBuffer();
        for (const [index, { name }] of drawn.entries()) {
          // Found by its index in the batch and not by its position in `places`, because a moment
          // that shows nothing may have no entry there and would shift all names after it.
          const place = places.find(({ combination }) => combination === index);
          if (place) tiles.push(await cut(picture, place, name));
          else empty.push(name);
        }
      }
      const file = join(values.out, `${overlay}-${themeId}.png`);
      mkdirSync(dirname(file), { recursive: true });
      if (tiles.length > 0) await lay(tiles, file);
      console.log(tiles.length > 0 ? file : `${overlay} in ${themeId}: nothing`);
      if (empty.length > 0) console.log(`  nothing is shown in ${empty.join(', ')}`);
    }
} finally {
  await browser.close();
  await system.stop();
}

async function readMoments(): Promise<readonly Moment[]> {
  // One matching word is enough, and it may stand anywhere in the name, even in the event or the
  // seconds.
  const wanted = values.only.split(',');
  const all: Moment[] = [];
  for (const event of values.events.split(',')) {
    // A function, since the folder has to be read again after a recording. The digit in the
    // pattern keeps events apart: `oval` takes `oval-00-…` but not `oval-heats-00-…`.
    const recorded = () =>
      existsSync(values.moments)
        ? readdirSync(values.moments).filter((file) => new RegExp(`^${event}-\\d`).test(file))
        : [];
    // A single file counts as a recorded evening; to record it anew, delete its files first.
    if (recorded().length === 0) await recordEvening(event, values.moments);
    // Names carry a two-digit count, so sorting them gives the order of the evening for up to 100
    // moments.
    for (const file of recorded().toSorted()) {
      const name = file.replace('.json', '');
      if (!wanted.some((word) => name.includes(word))) continue;
      const race = JSON.parse(readFileSync(join(values.moments, file), 'utf8'));
      all.push({ name, race: followed(race) });
    }
  }
  return all;
}

function followed(race: Partial<TopicPayloads>): Partial<TopicPayloads> {
  const { director, standings } = race;
  if (values.focus === undefined || !director) return race;
  // Place among all cars, not within a class. A place that no car has finds nothing, and the
  // `null` below then leaves nobody in focus.
  const car = standings?.cars.find(({ position }) => position === Number(values.focus));
  return { ...race, director: { ...director, focusedCarIdx: car?.carIdx ?? null } };
}

/** Where the pictures stand, once they rest. */
async function settled(page: Page, count: number): Promise<readonly PicturePlace[]> {
  let places: readonly PicturePlace[] = [];
  const began = Date.now();
  // Has no step of its own: the body raises `still` or sets it back to 0.
  for (let still = 0; still < STILL_LOOKS; ) {
    await sleep(LOOK_MS);
    await endMovement(page.mainFrame());
    const now = await page.evaluate(() => globalThis.combinations?.shelve() ?? []);
    // Fewer pictures than asked for are accepted only after four seconds, since one that is merely
    // late looks the same as one that never comes.
    const isAll = now.length === count || Date.now() - began > EMPTY_MS;
    // Each look brings new objects, so their text is compared. Any change starts the count again.
    still = isAll && JSON.stringify(now) === JSON.stringify(places) ? still + 1 : 0;
    places = now;
    // After twelve seconds the latest places have to do, even if something still moves.
    if (Date.now() - began > 3 * EMPTY_MS) break;
  }
  return places;
}

async function cut(whole: Buffer, { x, y, w, h }: PicturePlace, name: string): Promise<Tile> {
  // Cutting needs whole pixels: x 10.6 and width 640.7 become 11 and 640.
  const part = sharp(whole).extract({
    ...{ left: Math.round(x), top: Math.round(y) },
    ...{ width: Math.floor(w), height: Math.floor(h) },
  });
  const picture = part.resize({ width: Number(values.width), withoutEnlargement: true }).png();
  // Pictures narrower than `--width` keep their size, so the true measures come from the result
  // and not from the option.
  const { data, info } = await picture.toBuffer({ resolveWithObject: true });
  return { name, picture: data, w: info.width, h: info.height };
}

/** In rows, each under its name. */
async function lay(tiles: readonly Tile[], file: string): Promise<void> {
  // Where the next tile goes, and the tallest picture of the current row. The tiles must be laid
  // in order, as each one moves these on.
  let [left, top, high] = [GAP, 0, 0];
  const parts = tiles.flatMap(({ name, picture, w, h }) => {
    // Narrow pictures still get 300 px, to leave space for the name.
    const room = Math.max(w, 300);
    // At 640 px, tiles start at 16, 672 and 1328; a fourth at 1984 would end at 2624, past the
    // sheet, and opens a new row. The first of a row never wraps, or a very wide one would leave
    // an empty row above it.
    if (left > GAP && left + room > SHEET) [left, top, high] = [GAP, top + high + LABEL + GAP, 0];
    const label = `<svg width="${room}" height="${LABEL}"><text y="18" font-family="sans-serif" font-size="14" fill="#fff">${name}</text></svg>`;
    // Kept before `left` moves on, as label and picture both need the old value.
    const place = { left, top };
    left += room + GAP;
    high = Math.max(high, h);
    return [
      { input: Buffer.from(label), ...place },
      { input: picture, left: place.left, top: place.top + LABEL },
    ];
  });
  // Comes after the tiles are laid, because only then do `top` and `high` give the height of the
  // last row.
  await sharp({
    create: { width: SHEET, height: top + high + LABEL + GAP, channels: 3, background: '#2b302c' },
  })
    .composite(parts)
    .png()
    .toFile(file);
}
