// Shows with graphics of one's own, drawn by lot: ready ones with small changes, on air beside others, in any race.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import sharp from 'sharp';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import type { ThemeId } from '#common/domain/themes/registry.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { changeNames } from '../../src/pages/editor/checks/changedGraphic.ts';
import { mockDriver } from '../../src/service/sim/mock/drivers.ts';
import { openBrowser } from '../../tests/lib/openBrowser.ts';
import { post, say } from '../../tests/lib/say.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';
import type { Seen } from '../combinations/faultIn.ts';
import { leagueSeason } from '../shows/leagueSeason.ts';
import { overlaps, settled, surely, textFaults } from '../shows/lookAtProgram.ts';
import { type Lot, lotOf, picker } from '../shows/lot.ts';
import { randomMoment } from '../shows/randomMoment.ts';
import { randomShow, type Show } from '../shows/randomShow.ts';
import { photograph } from './seenTexts.ts';

/** Event, moment and cars. */
const races = [
  ['endurance', 'caution', 34],
  ['road', 'qualifying', 26],
  ['club', 'green', 2],
  ['oval', 'cooldown', 40],
  ['road', 'grid', 60],
  ['oval', 'green', 20],
  ['club', 'white', 12],
  ['oval', 'practice', 9],
] as const;

interface Options {
  readonly shows: number;
  /**
   * With the race's index and the turn it makes the number that a show's lot starts from, and it
   * stands in the middle of the picture's name.
   */
  readonly seed: number;
  readonly out: string;
  readonly themes: readonly ThemeId[];
  /**
   * Undefined leaves the choice to playOwnShows; a list names templates by id and may bring back
   * those that are left out otherwise.
   */
  readonly templates: readonly string[] | undefined;
  /** The second of four equal parts of the races: [2, 4]. */
  readonly share: readonly [part: number, parts: number];
  /** "3-1-0" as its picture is called: draws this one alone. */
  readonly only: string | undefined;
}

/** On air most of the time. */
const around = ['status', 'ticker', 'driver-card', 'battle', 'flag-banner', 'fastest-lap'] as const;
/**
 * A graphic count is 1 + floor(lot × 3): a lot of 0.5 gives 2.
 */
const MOST_OWN = 3;
/**
 * One more than this is multiplied by the lot, so that none is possible too: 0.2 gives 0 changes,
 * 0.5 gives 1, 0.9 gives 2.
 */
const MOST_CHANGES = 2;
/** So long the race runs on between two shows. */
const RUNS_MS = 1500;
const ROWS_MS = 30_000;

/** How many troubles viewers have that "Check" doesn't tell of. */
export async function playOwnShows({
  shows,
  seed,
  out,
  themes,
  templates,
  share,
  only,
}: Options): Promise<number> {
  mkdirSync(out, { recursive: true });
  // includes() answers false for an id that isn't listed, and ?? lets that false stand. The rule
  // about social, blank and sting templates therefore counts only without a list.
  const ready = templateRegistry.filter(
    ({ id, category }) =>
      templates?.includes(id) ?? (category !== 'social' && id !== 'blank' && !id.startsWith('sting')),
  );
  // Parts count from 1, races from 0: [2, 4] takes the races 1 and 5. With "only" the share is
  // ignored, and the race comes from the first number of the name.
  const [part, parts] = share;
  const browser = await openBrowser();
  let untold = 0;
  try {
    for (const [index, [event, start, cars]] of races.entries()) {
      if (only ? !only.startsWith(`${index}-`) : index % parts !== part - 1) continue;
      const system = await startSystem({
        env: {
          QOR_PAGES_MODE: 'development',
          ...{ QOR_MOCK: '1', QOR_MOCK_EVENT: event, QOR_MOCK_START: start, QOR_MOCK_CARS: String(cars) },
        },
        settings: {
          championships: { summer: { revision: 1, ...leagueSeason(event, lotOf(1000 * seed + index)) } },
          activeChampionshipId: 'summer',
        },
      });
      // Errors of a page are printed but don't end the run, so a broken page shows up in the log
      // beside the troubles.
      const open = async (route: string) => {
        const page = await browser.newPage({
          viewport: { width: 1920, height: 1080 },
          reducedMotion: 'reduce',
        });
        page.setDefaultTimeout(120_000);
        page.on('pageerror', (error) => console.error(error.stack));
        await page.goto(`${system.url}#/${route}`);
        return page;
      };
      const [program, editor] = [await open('program'), await open('checks')];
      try {
        // Some moments may bring no rows. After the wait the show goes on without them instead of
        // failing.
        await program.waitForSelector('[data-slot="row"]', { timeout: ROWS_MS }).catch(() => null);
        // coverOf in drawnTexts.ts finds what lies over letters by elementsFromPoint, which passes
        // over elements with pointer-events: none. They all have to take hits here, or covers
        // would be missed.
        await program.addStyleTag({
          content: '* { pointer-events: auto !important } html { height: 1080px }',
        });
        // The functions of this page are called with ?. further down. Asked too early, they would
        // give undefined, which reads as "Check says nothing" and would count as untold.
        await editor.waitForFunction(() => globalThis.checkGraphic !== undefined);
        const numbers = Array.from({ length: cars }, (_, car) => mockDriver(car).carNumber);
        // Graphics of the last show, to be taken off air when the next ones go on.
        let before: readonly GraphicDoc[] = [];
        // "3-1-0" gives turn 0. The seed in the middle isn't read from the name, so the seed
        // option has to be the same as there for the same show.
        for (const turn of only ? [Number(only.split('-')[2])] : Array(shows).keys()) {
          const id = `${index}-${seed}-${turn}`;
          // Seed 1, race 3 and turn 0 give 103000. Show, moment and graphics are handed this one
          // lot in turn, so another draw in between changes what comes after it.
          const lot = lotOf(100_000 * seed + 1000 * index + turn);
          const show = randomShow(lot, themes, around);
          const { overrides, lines, calls } = randomMoment(lot, numbers);
          await say(system.port, { kind: 'setTheme', theme: { ...show.theme } });
          await say(system.port, { kind: 'setSceneConfig', config: show.scene });
          for (const line of lines)
            await fetch(`${system.url}api/director/chat-send?line=${encodeURIComponent(line)}`);
          for (const call of calls) await say(system.port, call);
          // The last turn left the race still; it has to run again for this show.
          await post(system.url, 'mock-state/set', { ...overrides, still: false });
          // Changes are measured in its fonts.
          await themeCame(editor, show);
          const graphics = await makeGraphics(editor, id, ready, show, lot);
          // Graphics are published before their features are switched on below.
          for (const { doc } of graphics) await post(system.url, 'overlay/publish', doc);
          const on = (all: readonly GraphicDoc[], isOn: boolean) =>
            Object.fromEntries(all.map((doc) => [graphicKey(doc.id), isOn]));
          const docs = graphics.map(({ doc }) => doc);
          // The later spread wins: a key that stood in both would stay on.
          const features = { ...on(before, false), ...on(docs, true) };
          before = docs;
          await say(system.port, { kind: 'setSceneConfig', config: { features } });
          await sleep(RUNS_MS);
          // Picture and measurements have to show the same moment, so the race stands still before
          // either is taken.
          await post(system.url, 'mock-state/set', { still: true });
          await settled(program);
          const file = join(out, `${id}.png`);
          await sharp(await photograph(program))
            .flatten({ background: '#5d6b60' })
            .toFile(file);
          console.log(`# ${file}: ${event} ${start} ${cars} · ${show.name}`);
          for (const { name } of graphics) console.log(`  ${name}`);
          const troubles = await lookAt(program, editor, docs, show);
          for (const { overlay, what, text, detail, said } of troubles)
            console.log([what, overlay, text, detail, said ?? 'Check says nothing'].join('\t'));
          // Troubles that "Check" tells of are printed as well, but only the others count.
          untold += troubles.filter(({ said }) => said === null).length;
        }
      } finally {
        await program.close();
        await editor.close();
        await system.stop();
      }
    }
  } finally {
    await browser.close();
  }
  return untold;
}

/**
 * Waits for the theme's name on the root element, where themeId goes before the family's name, and
 * then for its fonts. Without this, text could still be measured in the fonts of the show before.
 */
async function themeCame(editor: Page, { theme }: Show): Promise<void> {
  await editor.waitForFunction((themeId) => {
    const { themeId: own, theme: family } = document.documentElement.dataset;
    return (own ?? family) === themeId;
  }, theme.themeId);
  // The promise gives a FontFaceSet, which is of no use outside the page; null is handed over
  // instead.
  await editor.evaluate(() => document.fonts.ready.then(() => null));
}

interface Made {
  readonly doc: GraphicDoc;
  /** What it is, for people. */
  readonly name: string;
}

async function makeGraphics(
  editor: Page,
  show: string,
  ready: typeof templateRegistry,
  { scene }: Show,
  lot: Lot,
): Promise<readonly Made[]> {
  const pick = picker(lot);
  const made: Made[] = [];
  for (let left = 1 + Math.floor(lot() * MOST_OWN); left > 0; left--) {
    const template = pick(ready);
    const id = `own-${show}-${left}`;
    // Id and slug are replaced last, so that one template can be drawn twice in a show without
    // both having the same key.
    const doc = { ...createOverlayFromTemplate(template, template.id, scene.language ?? 'en'), id, slug: id };
    // Draws from the lot in a fixed order: first how many, then a name and a place for each.
    const changes = Array.from({ length: Math.floor(lot() * (MOST_CHANGES + 1)) }, () => ({
      ...{ name: pick(changeNames), at: lot() },
    }));
    // If the page gives nothing back, the graphic goes on air as its template made it, though its
    // printed name still lists the changes.
    const changed = await editor.evaluate(([graphic, all]) => globalThis.changeGraphic?.(graphic, all), [
      doc,
      changes,
    ] as const);
    const name = [id, template.id, ...changes.map((change) => change.name)].join(' ');
    made.push({ doc: changed ?? doc, name });
  }
  return made;
}

interface Trouble extends Seen {
  /** What "Check" says of it; null for nothing. */
  readonly said: string | null;
}

/**
 * Visibility keeps the layout as it is, where display: none could move things. The descendants are
 * named too, as one that sets its own visibility would show in spite of its parent.
 */
const hideAllBut = (key: string) =>
  `.layout-root:not([data-overlay="${key}"]), .layout-root:not([data-overlay="${key}"]) * { visibility: hidden !important }`;

/**
 * Overlaps are looked for first, while all graphics are visible. Then each own graphic is measured
 * with the others hidden, and last the overlaps are held against what "Check" says of places.
 */
async function lookAt(
  program: Page,
  editor: Page,
  docs: readonly GraphicDoc[],
  { theme, scene }: Show,
): Promise<readonly Trouble[]> {
  const keys = new Map<string, GraphicDoc>(docs.map((doc) => [graphicKey(doc.id), doc]));
  // Both sides of an overlap are graphics here: "text" holds the key of the other one. Those
  // between two that aren't one's own are left out.
  const meeting = (await surely(program, (page) => overlaps(page))).filter(
    ({ overlay, text }) => keys.has(overlay) || keys.has(text),
  );
  const troubles: Trouble[] = [];
  for (const [key, doc] of keys) {
    const alone = await program.addStyleTag({ content: hideAllBut(key) });
    const looked = {
      pictures: `[data-overlay="${key}"]:not([data-covered])`,
      drawnBy: 'data-el',
      isFramed: false,
    };
    const faults = await surely(program, (page) => textFaults(page, scene.language ?? 'en', looked));
    // Has to go before the next turn: two such sheets together would hide both graphics.
    await alone.evaluate((sheet) => (sheet as HTMLElement).remove());
    // "Check" is asked only where viewers have a fault; otherwise this is false and the loop below
    // has nothing to do.
    const said =
      faults.length > 0 &&
      (await editor.evaluate(([graphic, themeId]) => globalThis.checkGraphic?.(graphic, themeId), [
        doc,
        theme.themeId ?? '',
      ] as const));
    for (const { overlay: element, ...fault } of faults) {
      // Designs have ornaments.
      if (fault.what === 'empty plate') continue;
      // Matched by element alone: whatever "Check" says of it counts as told, even if it names
      // another kind of trouble.
      const about = (said || []).filter(({ id }) => id === element).map(({ what }) => what);
      const overlay = `${key} ${element}` as Seen['overlay'];
      troubles.push({ ...fault, overlay, said: about.join(', ') || null });
    }
  }
  const covered = new Map<string, readonly string[]>();
  // The set asks once for a graphic that meets several others.
  for (const key of new Set(meeting.flatMap(({ overlay, text }) => [overlay, text]))) {
    const doc = keys.get(key);
    if (doc) covered.set(key, (await editor.evaluate((one) => globalThis.checkPlace?.(one), doc)) ?? []);
  }
  for (const one of meeting) {
    // It is enough if one of the two graphics is told of the other.
    const isTold =
      covered.get(one.overlay)?.includes(one.text) || covered.get(one.text)?.includes(one.overlay);
    troubles.push({ ...one, said: isTold ? 'overlap' : null });
  }
  return troubles;
}
