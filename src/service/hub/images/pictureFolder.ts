// Pictures on disk, which outlive the program. Those that nobody asked for longest make room for new ones.
import { hash } from 'node:crypto';
import { readdir, readFile, rm, stat, utimes } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { deleteBrokenWrites } from '../../lib/deleteBrokenWrites.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import type { Log } from '../../lib/log.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { Picture } from './contracts.ts';
import { pictureType } from './pictureType.ts';

/** What remains after making room: then it is not made again for every picture. */
const LOW_WATER = 0.9;

export interface PictureFolder {
  /** Null for a picture that isn't there, or is damaged. */
  read(key: string): Promise<Picture | null>;
  /** In the background; a failure only costs the picture. */
  write(key: string, picture: Picture): Promise<void>;
  /** Answers how many pictures were deleted. */
  clear(): Promise<number>;
  whenSettled(): Promise<void>;
}

export function createPictureFolder(folder: string, maxBytes: number, log: Pick<Log, 'warn'>): PictureFolder {
  /** By name without ending; null until somebody has looked into the folder. */
  let files: Map<string, { size: number; used: number }> | null = null;
  /** Larger for every later use, also after a restart. */
  let clock = Date.now();
  let writes = 0;
  const inTurn = createFileQueue(log, 'car-images');
  // Whatever the format: the endings tell pictures from their tags.
  const pictureAt = (name: string) => join(folder, `${name}.jpg`);
  const tagAt = (name: string) => join(folder, `${name}.etag`);

  async function scan() {
    await deleteBrokenWrites(folder);
    const found = new Map<string, { size: number; used: number }>();
    for (const name of await readdir(folder).catch(() => [])) {
      if (extname(name) !== '.jpg') continue;
      const { size, mtimeMs } = await stat(join(folder, name));
      found.set(name.slice(0, -'.jpg'.length), { size, used: mtimeMs });
    }
    return found;
  }

  async function makeRoom(known: Map<string, { size: number; used: number }>) {
    let bytes = [...known.values()].reduce((sum, { size }) => sum + size, 0);
    if (bytes <= maxBytes) return;
    for (const [name, { size }] of [...known].sort(([, a], [, b]) => a.used - b.used)) {
      if (bytes <= maxBytes * LOW_WATER) break;
      await remove(name);
      known.delete(name);
      bytes -= size;
    }
  }

  async function remove(name: string) {
    await Promise.allSettled([rm(pictureAt(name), { force: true }), rm(tagAt(name), { force: true })]);
  }

  return {
    async read(key) {
      const name = hash('sha1', key);
      const buffer = await readFile(pictureAt(name)).catch(() => null);
      const contentType = buffer && pictureType(buffer);
      if (!buffer || !contentType) return null;
      const file = files?.get(name);
      if (file) file.used = ++clock;
      const now = new Date();
      await utimes(pictureAt(name), now, now).catch(() => {});
      const etag = await readFile(tagAt(name), 'utf8').catch(() => '');
      return { buffer, contentType, ...(etag && { etag }) };
    },
    write(key, { buffer, etag }) {
      writes++;
      return inTurn(async () => {
        const known = files ?? (await scan());
        files = known;
        const name = hash('sha1', key);
        // The tag of another picture would keep this one for ever.
        await rm(tagAt(name), { force: true });
        await writeFileAtomic(pictureAt(name), buffer);
        if (etag) await writeFileAtomic(tagAt(name), etag);
        known.set(name, { size: buffer.length, used: ++clock });
        await makeRoom(known);
      }, undefined);
    },
    clear: () =>
      inTurn(async () => {
        files = null;
        const names = await readdir(folder).catch(() => []);
        const pictures = names.filter((name) => extname(name) === '.jpg');
        const tags = names.filter((name) => extname(name) === '.etag');
        const deleted = await Promise.allSettled(pictures.map((name) => rm(join(folder, name))));
        await Promise.allSettled(tags.map((name) => rm(join(folder, name))));
        return deleted.filter(({ status }) => status === 'fulfilled').length;
      }, 0),
    async whenSettled() {
      let seen: number;
      do {
        seen = writes;
        await inTurn(async () => {}, undefined);
      } while (seen !== writes);
    },
  };
}
