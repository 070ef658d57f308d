// `node tools/run.mjs tools/overlaps.ts`: which built-in overlays lie over each other on air, in any theme.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { findOverlaps } from './overlaps/findOverlaps.ts';
import { openPictures } from './overlaps/openPictures.ts';
import { readyOverUsual } from './overlaps/readyGraphics.ts';
import { haveRule, overlaysOn } from './overlaps/together.ts';

/**
 * Every value arrives as text, lists as words between commas; numbers and lists are split up
 * further down where they are needed.
 */
const { values } = parseArgs({
  options: {
    themes: { type: 'string' },
    /** Only pairs with one of these. */
    overlays: { type: 'string' },
    event: { type: 'string', default: 'endurance' },
    language: { type: 'string', default: 'de' },
    /** Also overlays of which one is to give way: whether it does. */
    rules: { type: 'boolean', default: false },
    /** In place of the search: what each ready graphic lies over as it comes. Many are made to stand there. */
    ready: { type: 'boolean', default: false },
    /** Of the race, as previews have them. */
    situations: { type: 'string', default: 'normal,caution,fullest,qualifying' },
    /** "2/3": the second third of the work. */
    share: { type: 'string', default: '1/1' },
    /** Pages that draw at the same time. */
    pages: { type: 'string', default: '3' },
    out: { type: 'string', default: 'build/overlaps' },
    /** Of a system that runs already, started as below. */
    url: { type: 'string' },
  },
});
const themes = values.themes?.split(',');
const wanted = values.overlays?.split(',');
/**
 * Jobs are dealt out by turns, not cut into blocks: "2/3" gives turn 2 of 3 and keeps the jobs at
 * 1, 4, 7 and so on, counted from 0. The shares cover all the work between them only if each run
 * gets the same themes and situations.
 */
const [turn = 1, turns = 1] = values.share.split('/').map(Number);

/**
 * Null when a running system is named, so that the end stops only what was started here. `--event`
 * and `--language` go into this start alone and change nothing together with `--url`.
 */
const system = values.url
  ? null
  : await startSystem({
      env: {
        QOR_PAGES_MODE: 'development',
        QOR_MOCK: '1',
        QOR_MOCK_EVENT: values.event,
        QOR_MOCK_START: 'green',
        QOR_MOCK_CARS: '30',
        QOR_MOCK_YAZREK: 'running',
      },
      settings: {
        championships: { summer: { revision: 1, ...madeUpChampionship(values.event) } },
        activeChampionshipId: 'summer',
        sceneConfig: { language: values.language },
      },
    });
const url = values.url ?? system?.url ?? '';
const browser = await openBrowser();
mkdirSync(values.out, { recursive: true });
/**
 * One job for each theme and situation: two themes with the four usual situations make eight.
 * Ready graphics are drawn in the normal situation only, so there one job for each theme is
 * enough. The share is taken last, because it counts finished jobs.
 */
const jobs = themeList
  .filter(({ id }) => themes?.includes(id) ?? true)
  .flatMap(({ id }) =>
    values.ready
      ? { id, situation: 'normal' }
      : values.situations.split(',').map((situation) => ({ id, situation })),
  )
  .filter((_, index) => index % turns === turn - 1);
/**
 * Shared by all pages. Each adds to it in one step after its wait, so no count is lost.
 */
let found = 0;
try {
  // Each page takes the next job as soon as it is done with one, so a slow theme holds up only its
  // own page. `shift` runs without a wait in between, which keeps two pages from taking the same
  // job.
  await Promise.all(
    Array.from({ length: Math.min(jobs.length, Number(values.pages)) }, async () => {
      const pictures = await openPictures(browser, url);
      for (let job = jobs.shift(); job; job = jobs.shift()) {
        const { id, situation } = job;
        const began = Date.now();
        // Prints rows of graphic, theme and what it lies over. `found` stays 0 here, so these rows
        // don't make the run end with 1.
        if (values.ready) {
          const ready = await readyOverUsual(pictures, { ...defaultThemeState, themeId: id });
          for (const { id: graphic, over } of ready) console.log([graphic, id, ...over].join('\t'));
          continue;
        }
        const overlaps = await findOverlaps(
          pictures,
          { ...defaultThemeState, themeId: id },
          overlaysOn(id),
          situation,
          (below, above) =>
            (!wanted || wanted.includes(below) || wanted.includes(above)) &&
            (values.rules || !haveRule(below, above)),
        );
        found += overlaps.length;
        for (const [index, { below, above, settings, place, hidden, picture }] of overlaps.entries()) {
          // The index starts again at 0 for each job; theme and situation keep pages that write at
          // the same time off each other's files.
          const file = join(values.out, `${id}-${situation}-${index}-${below}-${above}.png`);
          await sharp(picture).flatten({ background: '#5d6b60' }).toFile(file);
          const { x, y, w, h } = place;
          const where = `${[w, h].map(Math.round).join(' × ')} at ${[x, y].map(Math.round).join(',')}`;
          console.log(
            [below, above, id, situation, where, hidden.join(' · '), JSON.stringify(settings), file].join(
              '\t',
            ),
          );
        }
        // Progress goes to the error stream, so that the rows on standard output can be piped into
        // a file by themselves.
        process.stderr.write(`${id} ${situation}: ${overlaps.length}, ${Date.now() - began} ms\n`);
      }
    }),
  );
} finally {
  await browser.close();
  await system?.stop();
}
console.log(`${found} overlaps`);
// Set instead of calling `exit`, which could cut off output that is still being written.
process.exitCode = found > 0 ? 1 : 0;
