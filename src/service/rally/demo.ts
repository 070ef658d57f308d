/*
 * Fills three zeroed blocks with a synthetic car and stage, at the byte offsets that
 * `decodeRallyFrame` reads, so that the demo and the tests go through the real decoding.
 */
import type { RallyBlock } from '#common/domain/bridge/rally.ts';
import { blockBytes } from './blocks.ts';

/** One made-up car, to see the page without a simulator. */
export function rallyDemoFrame(): Record<RallyBlock, Buffer> {
  const physics = Buffer.alloc(blockBytes.physics);
  physics.writeInt32LE(42, 0);
  physics.writeFloatLE(0.6, 4);
  physics.writeFloatLE(0.2, 8);
  // Decoded as gear 2, since raw values start with reverse at 0.
  physics.writeInt32LE(3, 16);
  physics.writeInt32LE(6500, 20);
  physics.writeFloatLE(-0.3, 24);
  physics.writeFloatLE(127.5, 28);
  physics.writeFloatLE(293.15, 288);
  physics.writeFloatLE(298.15, 292);

  const graphics = Buffer.alloc(blockBytes.graphics);
  graphics.writeInt32LE(42, 0);
  // The zeros already in the block end the text.
  graphics.write('02:34.567', 12, 'utf16le');
  graphics.writeFloatLE(125, 256);
  graphics.writeFloatLE(30, 260);
  graphics.writeFloatLE(-800, 264);

  const fixedData = Buffer.alloc(blockBytes.static);
  fixedData.write('Synthetic Rally Car', 68, 'utf16le');
  fixedData.write('Synthetic Stage', 134, 'utf16le');
  return { physics, graphics, static: fixedData };
}
