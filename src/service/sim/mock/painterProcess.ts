import type { Drawing, Drawn } from './rasterise.ts';

// It ends with the service, which also gets the terminal's Ctrl+C: perhaps while the library is still loading.
process.on('SIGINT', () => {});
const { default: sharp } = await import('sharp');

process.on('message', async ({ id, svg }: Drawing) => {
  const png = await sharp(Buffer.from(svg))
    .png({ compressionLevel: 9 })
    .toBuffer()
    .catch(() => null);
  // The service may have ended meanwhile: nobody waits for the picture then.
  process.send?.({ id, png } satisfies Drawn, () => {});
});
