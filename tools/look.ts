// `npm run look -- ROUTE`: a screenshot of one page at a moment of the mock race, laid over a picture of a track.
import { mkdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { docCanvas } from '#common/document/format/canvas.ts';
import { docLanguages, type GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey, graphicRoute, isOverlayKey, overlayKeyOfRoute } from '#common/domain/overlays/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { moments } from '../src/service/sim/mock/moments.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { post, say } from '../tests/lib/say.ts';
import { startSystem } from '../tests/lib/startSystem.ts';
import { madeUpChampionship } from './madeUpChampionship.ts';

const usage = `npm run look -- ROUTE [options]     for example: npm run look -- /overlay/leaderboard --at caution
                                    "/kit" shows all building blocks
  --graphic FILE     instead of ROUTE: the graphic in a JSON file; with "/program" as ROUTE it is on air there
  --template ID      the same for a graphic that comes with the program
  --set JSON         changes the race once the page stands: '{"flag":"red"}', '{"pitCarIdx":3}'
  --at MOMENT        practice, qualifying, grid, green, caution, restart, white, finish or cooldown (green)
  --event NAME       weekend: oval, road, endurance with four classes, or club with none (oval)
  --theme ID         theme of the broadcast
  --language CODE    en, de, es or pt-BR (en)
  --on KEY,KEY       further overlays that are switched on, for the program page
  --cars N           size of the field
  --size WxH         size of the picture (1920x1080, or that of the graphic)
  --wait MS          time between loading and the picture (3000)
  --no-backdrop      leave the background transparent
  --out FILE         where the PNG goes (build/look.png)`;

/**
 * readOptions and readGraphic are hoisted, but the constants they read are not: usage has to stand
 * above this line, and values has to be filled before readGraphic runs.
 */
const { values, positionals } = readOptions();
const graphic = await readGraphic();
/**
 * A route on the command line wins; a graphic without one is opened as its own draft. With
 * neither, route stays undefined and the usage is printed.
 */
const [route = graphic && `${graphicRoute(graphic.id)}?draft=1`] = positionals;
const canvas = docCanvas(graphic ?? {});
/**
 * 1280x720 becomes 1280 and 720. A lone 1280 leaves the height at 0, and letters give NaN, so both
 * fail the test for size below.
 */
const [width = 0, height = 0] = values.size?.split('x').map(Number) ?? [canvas.w, canvas.h];
const alsoOn = values.on.split(',').filter(Boolean);
const shown = [overlayKeyOfRoute(route ?? ''), ...alsoOn].filter(Boolean);
/**
 * True means understood. Every false one is kept as it was typed, so "--at noon --event moon" is
 * reported in one go rather than one by one.
 */
const unknown = Object.entries({
  size: width > 0 && height > 0,
  theme: !values.theme || themeList.some((theme) => theme.id === values.theme),
  at: moments.some((moment) => moment === values.at),
  event: ['oval', 'road', 'endurance', 'club'].includes(values.event),
  language: docLanguages.some((language) => language === values.language),
  on: alsoOn.every(isOverlayKey),
}).flatMap(([name, isKnown]) => (isKnown ? [] : [`--${name} ${values[name as keyof typeof values]}`]));
// This comes before startSystem, so that leaving with process.exit has no running system or
// browser to clean up.
if (!route || unknown.length > 0) {
  console.error(unknown.length > 0 ? `Not understood: ${unknown.join(', ')}\n\n${usage}` : usage);
  process.exit(2);
}

/**
 * Spreading false or undefined adds nothing, so QOR_PAGES_MODE, QOR_MOCK_CARS and theme are only
 * set when asked for. The value of activeChampionshipId has to be a key of championships.
 */
const system = await startSystem({
  env: {
    ...(route.startsWith('/kit') && { QOR_PAGES_MODE: 'development' }),
    QOR_MOCK: '1',
    QOR_MOCK_START: values.at,
    QOR_MOCK_EVENT: values.event,
    ...(values.cars && { QOR_MOCK_CARS: values.cars }),
  },
  settings: {
    ...(values.theme && { theme: { themeId: values.theme } }),
    championships: { summer: { revision: 1, ...madeUpChampionship(values.event) } },
    activeChampionshipId: 'summer',
    sceneConfig: {
      language: values.language,
      features: Object.fromEntries(shown.map((key) => [key, true])),
    },
  },
});
const browser = await openBrowser();
// Whatever throws from here on, the browser is closed and the system stopped.
try {
  const page = await browser.newPage({ viewport: { width, height } });
  page.on('console', (message) => {
    if (message.type() === 'error') console.error(`page: ${message.text()}`);
  });
  page.on('pageerror', (error) => console.error(`page: ${error.stack}`));
  if (graphic) {
    // The route decides: with draft=1 in it the graphic is posted as a draft, with any other, such
    // as /program, it is published.
    await post(system.url, `overlay${route.includes('draft=1') ? '' : '/publish'}`, graphic);
    // Only what is published can be switched on.
    const features = { [graphicKey(graphic.id)]: true };
    await say(system.port, { kind: 'setSceneConfig', config: { features } });
  }
  // Else the control window greets a newcomer.
  await page.addInitScript(() => localStorage.setItem('qor.welcome.v1', '1'));
  // Init scripts only run in documents loaded after they were added, so this has to follow
  // addInitScript.
  await page.goto(`${system.url}#${route}`);
  // Without --set this posts an empty object. Text that isn't JSON throws only here, with the page
  // already loaded.
  await post(system.url, 'mock-state/set', JSON.parse(values.set));
  if (shown.includes('grid'))
    await say(system.port, { kind: 'setSceneConfig', config: { grid: { active: true } } });
  await sleep(Number(values.wait));
  // Where the page paints nothing the picture stays transparent, which lets the backdrop show
  // through.
  const picture = await page.screenshot({ omitBackground: true });
  mkdirSync(dirname(values.out), { recursive: true });
  if (values.backdrop) {
    // Resized to exactly the size of the viewport, since sharp refuses to lay a picture over a
    // smaller one; "cover" crops the backdrop instead of distorting it.
    const backdrop = sharp(join(import.meta.dirname, '..', 'assets', 'pictures', 'race.svg')).resize(
      width,
      height,
      { fit: 'cover' },
    );
    await backdrop
      .composite([{ input: picture }])
      .png()
      .toFile(values.out);
  } else {
    // Here the ending of the file name decides the format, whereas the branch above writes PNG
    // under any name.
    await sharp(picture).toFile(values.out);
  }
  console.log(values.out);
} finally {
  await browser.close();
  await system.stop();
}

function readOptions() {
  try {
    // Unknown options throw, as parseArgs is strict by default. Thanks to allowNegative,
    // --no-backdrop sets backdrop to false. Numbers arrive as strings and are converted where they
    // are used.
    return parseArgs({
      allowPositionals: true,
      allowNegative: true,
      options: {
        graphic: { type: 'string' },
        template: { type: 'string' },
        set: { type: 'string', default: '{}' },
        language: { type: 'string', default: 'en' },
        at: { type: 'string', default: 'green' },
        event: { type: 'string', default: 'oval' },
        theme: { type: 'string' },
        on: { type: 'string', default: '' },
        cars: { type: 'string' },
        size: { type: 'string' },
        wait: { type: 'string', default: '3000' },
        backdrop: { type: 'boolean', default: true },
        out: { type: 'string', default: 'build/look.png' },
      },
    });
  } catch (error) {
    // "Unknown option '--evnt'. To specify …"
    console.error(`${(error as Error).message.split('. ')[0]}\n\n${usage}`);
    // Its type is never, so the function's return type stays that of parseArgs and callers needn't
    // check for undefined.
    process.exit(2);
  }
}

/** Undefined when no graphic is asked for. */
async function readGraphic(): Promise<GraphicDoc | undefined> {
  const { graphic: file, template: id } = values;
  // A file wins over a template when both are given. Its content is taken as a GraphicDoc without
  // a check of its shape.
  if (file) return JSON.parse(readFileSync(file, 'utf8'));
  if (!id) return undefined;
  const { findTemplate } = await import('#common/templates/registry.ts');
  const template = findTemplate(id);
  if (!template) throw new Error(`There is no template "${id}"`);
  // The options are checked only after this function, so an unknown language is undefined here and
  // ends the program later.
  const language = docLanguages.find((known) => known === values.language);
  // The spread comes last: a field that make returns replaces the one of the same name before it.
  return { id, slug: id.toLowerCase(), name: id, ...template.make(language) };
}
