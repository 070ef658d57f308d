// `node tools/run.mjs tools/draw-numbers.ts`: draws the numbers 0 to 99 that stand for plain car numbers on air. Run it
// after a change of their lettering, and commit the pictures.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { openBrowser } from '../tests/lib/openBrowser.ts';

const root = join(import.meta.dirname, '..');
const folder = join(root, 'assets/numbers');
const font = readFileSync(
  join(root, 'node_modules/@fontsource-variable/saira/files/saira-latin-standard-italic.woff2'),
);

const height = 150;
const [narrowest, widest] = [100, 120];

/** White figures with a dark edge and a cut through them, which can be read on any ground. */
const page = `<style>
  @font-face { font-family: Figures; font-weight: 100 900; font-stretch: 50% 125%;
    src: url(data:font/woff2;base64,${font.toString('base64')}); }
  text { font: italic 900 178px Figures; font-stretch: 60%; font-variant-numeric: lining-nums; letter-spacing: 9px;
    paint-order: stroke; stroke: #0c1016; stroke-width: 16px; stroke-linejoin: round; }
  </style>
  <svg xmlns="http://www.w3.org/2000/svg" width="300" height="170">
    <linearGradient id="cut" x2="0" y2="1">
      <stop offset=".52" stop-color="#fff"/><stop offset=".52" stop-color="#ccd3dc"/>
    </linearGradient>
    <text x="50" y="146" fill="url(#cut)"></text>
  </svg>`;

const browser = await openBrowser();
try {
  const view = await browser.newPage();
  await view.setContent(page);
  for (let number = 0; number < 100; number++) {
    await view.locator('text').evaluate((text, figures) => {
      text.textContent = figures;
    }, String(number));
    await view.evaluate('document.fonts.ready');
    const drawn = await view.locator('svg').screenshot({ omitBackground: true });
    await writePicture(drawn, join(folder, `${number}.png`));
  }
} finally {
  await browser.close();
}

/** Wide numbers are squeezed, narrow ones get room at both sides. */
async function writePicture(drawn: Buffer, file: string): Promise<void> {
  const cut = await sharp(drawn).trim().toBuffer({ resolveWithObject: true });
  const width = Math.min(widest, cut.info.width);
  const room = Math.max(0, narrowest - width);
  const left = Math.floor(room / 2);
  const sized = await sharp(cut.data)
    .resize({ width, height, fit: 'fill', kernel: 'linear' })
    .extend({ left, right: room - left, background: 'transparent' })
    .toBuffer();
  await sharp(sized).png({ palette: true, quality: 60, dither: 0, effort: 10 }).toFile(file);
}
