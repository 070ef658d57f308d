import { readFile, stat } from 'node:fs/promises';
import { messageOf } from '#common/lib/messageOf.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import { compositeOver } from '../images/compose.ts';
import type { PaintImage } from '../images/contracts.ts';
import { decodeTga, encodeTga } from '../images/tga.ts';

export interface CompositeJob {
  paintPath: string;
  decalPath: string;
  outPath: string;
}

export type CompositeResult = { ok: true } | { ok: false; error: string };

/** What the same files answer every time. */
export const lastingErrors: ReadonlySet<string> = new Set(['BAD_PAINT', 'BAD_DECAL']);

/** More than the largest paint takes when it packs badly. */
const MAX_FILE_BYTES = 32 * 1024 * 1024;

/** Writes the paint with the decal on it. Never rejects. */
export async function runCompositeJob({
  paintPath,
  decalPath,
  outPath,
}: CompositeJob): Promise<CompositeResult> {
  try {
    const paint = decodeOrNull(await readPaintFile(paintPath));
    if (!paint) return { ok: false, error: 'BAD_PAINT' };
    const decal = decodeOrNull(await readPaintFile(decalPath));
    // Without opacity it would cover the whole car.
    if (decal?.bits !== 32 || decal.alphaBits === 0) return { ok: false, error: 'BAD_DECAL' };
    await writeFileAtomic(outPath, encodeTga(compositeOver(paint, decal)));
    return { ok: true };
  } catch (error) {
    return { ok: false, error: messageOf(error) };
  }
}

/** Null for a file that is too large to be a paint. */
async function readPaintFile(path: string): Promise<Buffer | null> {
  return (await stat(path)).size <= MAX_FILE_BYTES ? readFile(path) : null;
}

function decodeOrNull(bytes: Buffer | null): PaintImage | null {
  try {
    return bytes && decodeTga(bytes);
  } catch {
    return null;
  }
}
