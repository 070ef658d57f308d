// `node tools/run.mjs tools/combinations.ts`: what viewers can't read of the built-in overlays, in any theme with any palette, font and name.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { hardField } from '../src/pages/editor/checks/combinations/hardRace.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { inPages } from './checks/inPages.ts';
import { photograph } from './checks/seenTexts.ts';
import { looksOf } from './combinations/looks.ts';
import { openPictures } from './combinations/openPictures.ts';
import { randomField } from './combinations/randomField.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';
import { lotOf } from './shows/lot.ts';

const { values } = parseArgs({
  options: {
    themes: { type: 'string' },
    overlays: { type: 'string' },
    event: { type: 'string', default: 'endurance' },
    language: { type: 'string', default: 'de' },
    /** For all overlays; else they take turns. */
    font: { type: 'string' },
    /** Of the race, as previews have them: "caution", "results". */
    situation: { type: 'string', default: 'normal' },
    /** Of the lot by which names, teams, classes and the number of cars are drawn; without it the hardest names race. */
    seed: { type: 'string' },
    /** Pages that draw at the same time. */
    pages: { type: 'string', default: '4' },
    out: { type: 'string', default: 'build/combinations' },
    /** Of a system that runs already, started as below. */
    url: { type: 'string' },
  },
});
/** Without a league's logo, its account or cars in a draft; and wipes, which are over before anybody looks. */
const showNothing: ReadonlySet<OverlayKey> = new Set([
  'series-logo',
  'series-standings',
  'stings',
  'flag-stings',
  ...(values.event === 'oval' ? [] : (['draft-packs'] as const)),
]);
const isWanted = (id: string, wanted: string | undefined) =>
  wanted === undefined || wanted.split(',').includes(id);

const system = values.url
  ? null
  : await startSystem({
      env: {
        QOR_PAGES_MODE: 'development',
        QOR_MOCK: '1',
        QOR_MOCK_EVENT: values.event,
        QOR_MOCK_START: 'green',
        QOR_MOCK_CARS: values.seed ? '64' : '30',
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
const jobs = themeList.flatMap((theme, turn) => {
  if (!isWanted(theme.id, values.themes)) return [];
  const number = turn + Number(values.seed ?? 0);
  const shown = overlaysOfTheme(theme.id).filter(
    ({ key }) => !showNothing.has(key) && isWanted(key, values.overlays),
  );
  return [...inPages(shown, (overlay) => overlay)].map((page, at) => {
    const keys = page.map(({ key }) => key);
    const field = values.seed ? randomField(lotOf(100 * number + at)) : { name: '', ...hardField(turn) };
    return { theme: theme.id, field, at, looks: looksOf(theme.id, number, keys, values.font) };
  });
});
let found = 0;
try {
  await Promise.all(
    Array.from({ length: Math.min(jobs.length, Number(values.pages)) }, async () => {
      const pictures = await openPictures(browser, url);
      for (let job = jobs.shift(); job; job = jobs.shift()) {
        const { theme, field, at, looks } = job;
        const began = Date.now();
        const troubles = await pictures.look(looks, field, values.situation);
        const file = join(values.out, `${theme}-${at}.png`);
        await sharp(await photograph(pictures.page))
          .flatten({ background: '#5d6b60' })
          .toFile(file);
        found += troubles.length;
        for (const { overlay, combination, what, text, detail, place } of troubles) {
          const where = place ? `${file} at ${Math.round(place.x)},${Math.round(place.y)}` : '';
          console.log([what, overlay, theme, looks[combination]?.name, text, detail, where].join('\t'));
        }
        process.stderr.write(`${theme} ${at} ${field.name}: ${troubles.length}, ${Date.now() - began} ms\n`);
      }
    }),
  );
} finally {
  await browser.close();
  await system?.stop();
}
console.log(`${found} troubles`);
process.exitCode = found > 0 ? 1 : 0;
