// `npm run look -- ROUTE`: a screenshot of one page at a moment of the mock race, laid over a picture of a track.
import { mkdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { isOverlayKey, overlayKeyOfRoute } from '#common/domain/overlays/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { openBrowser } from '../tests/lib/openBrowser.ts';
import { say } from '../tests/lib/say.ts';
import { startSystem } from '../tests/lib/startSystem.ts';

const usage = `npm run look -- ROUTE [options]     for example: npm run look -- /overlay/leaderboard --at caution
  --at MOMENT        practice, qualifying, grid, green, caution, restart, white, finish or cooldown (green)
  --event NAME       weekend: oval, road, or endurance with four classes (oval)
  --theme ID         theme of the broadcast
  --on KEY,KEY       further overlays that are switched on, for the program page
  --cars N           size of the field
  --size WxH         size of the picture (1920x1080)
  --wait MS          time between loading and the picture (3000)
  --no-backdrop      leave the background transparent
  --out FILE         where the PNG goes (build/look.png)`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  allowNegative: true,
  options: {
    at: { type: 'string', default: 'green' },
    event: { type: 'string', default: 'oval' },
    theme: { type: 'string' },
    on: { type: 'string', default: '' },
    cars: { type: 'string' },
    size: { type: 'string', default: '1920x1080' },
    wait: { type: 'string', default: '3000' },
    backdrop: { type: 'boolean', default: true },
    out: { type: 'string', default: 'build/look.png' },
  },
});
const [route] = positionals;
const [width = 0, height = 0] = values.size.split('x').map(Number);
const shown = [overlayKeyOfRoute(route ?? ''), ...values.on.split(',')].filter(Boolean);
const isKnownTheme = !values.theme || themeList.some((theme) => theme.id === values.theme);
const isKnownEvent = ['oval', 'road', 'endurance'].includes(values.event);
if (!route || !(width > 0) || !(height > 0) || !shown.every(isOverlayKey) || !isKnownTheme || !isKnownEvent) {
  console.error(usage);
  process.exit(2);
}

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
    sceneConfig: {
      features: Object.fromEntries(shown.map((key) => [key, true])),
    },
  },
});
const browser = await openBrowser();
try {
  const page = await browser.newPage({ viewport: { width, height } });
  page.on('console', (message) => {
    if (message.type() === 'error') console.error(`page: ${message.text()}`);
  });
  page.on('pageerror', (error) => console.error(`page: ${error.stack}`));
  await page.goto(`${system.url}#${route}`);
  if (shown.includes('grid'))
    await say(system.port, { kind: 'setSceneConfig', config: { grid: { active: true } } });
  await sleep(Number(values.wait));
  const picture = await page.screenshot({ omitBackground: true });
  mkdirSync(dirname(values.out), { recursive: true });
  if (values.backdrop) {
    const backdrop = sharp(join(import.meta.dirname, 'backdrop.svg')).resize(width, height, { fit: 'cover' });
    await backdrop
      .composite([{ input: picture }])
      .png()
      .toFile(values.out);
  } else {
    await sharp(picture).toFile(values.out);
  }
  console.log(values.out);
} finally {
  await browser.close();
  await system.stop();
}
