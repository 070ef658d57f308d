// Cars are drawn with their driver's decal, where one lies beside the paint.
import { hash } from 'node:crypto';
import { mkdir, readdir, rm, stat } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import type { PreparePaint } from '../../hub/images/contracts.ts';
import { paintFileOf, withPaint } from '../../hub/images/simRenderer.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { lastingErrors } from './compositeJob.ts';
import type { RunComposite } from './createCompositeThread.ts';

export interface PaintPreparerOptions {
  /** Where the paints with their decals are kept. */
  folder: string;
  /** The simulator's; null while it is not known. */
  paintsDir(): string | null;
  isOn(): boolean;
  run: RunComposite;
  log: Pick<Log, 'warn'>;
  maxBytes?: number;
  now?: () => number;
}

export interface PaintPreparer {
  /** Never rejects: whatever goes wrong leaves the paint as it is. */
  prepare: PreparePaint;
  /** Answers how many files were deleted. */
  clear(): Promise<number>;
}

/** A packed paint has a few megabytes: some evenings with full fields. */
const MAX_BYTES = 1024 * 1024 * 1024;
/** How much of the room is used after a clean-up. */
const KEPT_SHARE = 0.9;
const RETRY_AFTER_TIMEOUT_MS = 5 * 60_000;

const driverPaint = /^car_(?:num_)?(\d+)\.tga$/i;

export function createPaintPreparer(options: PaintPreparerOptions): PaintPreparer {
  const { folder, paintsDir, isOn, run, log, maxBytes = MAX_BYTES, now = Date.now } = options;
  const underway = new Map<string, Promise<string | null>>();
  /** Until when these files are left alone. */
  const heldOff = new Map<string, number>();
  /** By the paint's path. */
  const latest = new Map<string, string>();

  /** Null when the paint is to be shown as it is. */
  async function find(paintPath: string, wait: boolean): Promise<string | null> {
    const custId = driverPaint.exec(basename(paintPath))?.[1];
    if (!custId) return null;
    const decalPath = join(dirname(paintPath), `car_decal_${custId}.tga`);
    const [paint, decal] = await Promise.all([fileStamp(paintPath), fileStamp(decalPath)]);
    if (!paint || !decal) return null;
    const key = hash('sha1', [paintPath.toLowerCase(), paint, decal].join('|')).slice(0, 32);
    const outPath = join(folder, `${key}.tga`);
    if (await fileStamp(outPath)) return outPath;
    if ((heldOff.get(key) ?? 0) > now()) return null;

    let job = underway.get(key);
    if (!job) {
      job = compose(key, { paintPath, decalPath, outPath }).finally(() => underway.delete(key));
      underway.set(key, job);
    }
    return wait ? job : null;
  }

  async function compose(key: string, job: Parameters<RunComposite>[0]): Promise<string | null> {
    const result = await run(job);
    if (result.ok) {
      await adopt(job.paintPath.toLowerCase(), job.outPath);
      return job.outPath;
    }
    const { error } = result;
    const isLasting = lastingErrors.has(error);
    if (isLasting) heldOff.set(key, Number.POSITIVE_INFINITY);
    else if (error === 'TIMEOUT') heldOff.set(key, now() + RETRY_AFTER_TIMEOUT_MS);
    log.warn('[car-composite] paint used alone', { decal: job.decalPath, error, retry: !isLasting });
    return null;
  }

  async function adopt(paint: string, path: string) {
    const before = latest.get(paint);
    latest.set(paint, path);
    // What can't be deleted now goes with the next clean-up.
    if (before && before !== path) await removeFile(before).catch(() => {});
    await makeRoom(path).catch(() => {});
  }

  async function makeRoom(kept: string) {
    const files = await Promise.all(
      (await composites()).map(async (path) => ({ path, ...(await sizeAndAge(path)) })),
    );
    let total = files.reduce((sum, { size }) => sum + size, 0);
    if (total <= maxBytes) return;
    for (const { path, size } of files.sort((a, b) => a.writtenAt - b.writtenAt)) {
      if (total <= maxBytes * KEPT_SHARE) break;
      if (path === kept) continue;
      await removeFile(path);
      total -= size;
    }
  }

  async function composites(): Promise<string[]> {
    await mkdir(folder, { recursive: true });
    const names = await readdir(folder);
    return names.filter((name) => /\.tga(\..*\.tmp)?$/.test(name)).map((name) => join(folder, name));
  }

  return {
    async prepare(paintUrl, { wait }) {
      const paintPath = isOn() ? paintFileOf(paintUrl, paintsDir()) : null;
      const composite = paintPath && (await find(paintPath, wait).catch(() => null));
      return composite ? withPaint(paintUrl, composite) : paintUrl;
    },
    async clear() {
      heldOff.clear();
      latest.clear();
      const paths = await composites();
      const deleted = await Promise.allSettled(paths.map((path) => rm(path)));
      return deleted.filter(({ status }) => status === 'fulfilled').length;
    },
  };
}

/** Changes with the file; null without one. */
async function fileStamp(path: string): Promise<string | null> {
  const file = await stat(path).catch(() => null);
  return file?.isFile() ? `${file.mtimeMs}|${file.size}` : null;
}

async function sizeAndAge(path: string) {
  const file = await stat(path).catch(() => null);
  return { size: file?.size ?? 0, writtenAt: file?.mtimeMs ?? 0 };
}
