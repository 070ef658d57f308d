// Drivers' photos on disk, each named after its driver's id and its own hash: a page that has one never asks again.
import { hash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { sniffStillImage } from '../../hub/server/imageHeaders.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';

const ENDINGS = ['jpg', 'png', 'webp'] as const;
const FILE = /^(\d+)-([0-9a-f]{64})\.(?:jpg|png|webp)$/;

export function isPhotoHash(value: unknown): value is string {
  return typeof value === 'string' && /^[0-9a-f]{64}$/.test(value);
}

/** The path of the photo; null without it. */
export function findHeadshotFile(folder: string, custId: number, photoHash: string): string | null {
  if (!isPhotoHash(photoHash)) return null;
  const paths = ENDINGS.map((ending) => join(folder, `${custId}-${photoHash}.${ending}`));
  return paths.find((path) => existsSync(path)) ?? null;
}

/** Keeps the bytes when they are the picture that the hash names. Rejects when the disk doesn't take them. */
export async function storeHeadshot(
  folder: string,
  custId: number,
  photoHash: string,
  bytes: Buffer,
): Promise<'stored' | 'wrong hash' | 'no picture'> {
  if (hash('sha256', bytes) !== photoHash) return 'wrong hash';
  const image = sniffStillImage(bytes);
  if (image?.kind !== 'still') return 'no picture';
  const path = join(folder, `${custId}-${photoHash}.${image.ext}`);
  await writeFileAtomic(path, bytes, `${path}.part`);
  return 'stored';
}

export async function removeHeadshots(
  folder: string,
  isGone: (custId: number, photoHash: string) => boolean,
): Promise<void> {
  for (const name of await namesIn(folder)) {
    const [, custId, photoHash = ''] = FILE.exec(name) ?? [];
    if (isGone(Number(custId), photoHash)) await removeFile(join(folder, name)).catch(() => {});
  }
}

/** Deletes the oldest until the rest fits. Answers whether it had to. */
export async function trimHeadshots(folder: string, maxBytes: number): Promise<boolean> {
  const files = await Promise.all(
    (await namesIn(folder)).map(async (name) => {
      const path = join(folder, name);
      const { size, mtimeMs } = await stat(path).catch(() => ({ size: 0, mtimeMs: 0 }));
      return { path, size, mtimeMs };
    }),
  );
  let total = files.reduce((sum, { size }) => sum + size, 0);
  if (total <= maxBytes) return false;
  for (const { path, size } of files.sort((a, b) => a.mtimeMs - b.mtimeMs)) {
    if (total <= maxBytes) break;
    await removeFile(path).catch(() => {});
    total -= size;
  }
  return true;
}

async function namesIn(folder: string): Promise<string[]> {
  return (await readdir(folder).catch(() => [])).filter((name) => FILE.test(name));
}
