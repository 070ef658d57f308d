import sharp from 'sharp';
import type { Drawing, Drawn } from './rasterise.ts';

process.on('message', async ({ id, svg }: Drawing) => {
  const png = await sharp(Buffer.from(svg))
    .png({ compressionLevel: 9 })
    .toBuffer()
    .catch(() => null);
  // The service may have ended meanwhile: nobody waits for the picture then.
  process.send?.({ id, png } satisfies Drawn, () => {});
});
// It ends with the service, which also gets the terminal's Ctrl+C.
process.on('SIGINT', () => {});
