// Files the pictures that the simulator takes in the media library.
import { readdir, stat } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import type { Log } from '../../lib/log.ts';
import { readBytesWhenFree } from '../../lib/readWhenFree.ts';
import { samplePicture } from './samplePicture.ts';
import type { ShotMoment } from './shotMoments.ts';

type Failure = { ok: false; error: string };
export type ShotResult = { ok: true; itemId?: string } | Failure;

export interface SaveShot {
  type: 'save';
  expectedRevision: number;
  name: string;
  tags: string[];
  dataUrl: string;
  origin: 'simShot';
  /** ISO time. */
  capturedAt: string;
}

/** What it needs of the media library. */
export interface ShotLibrary {
  get(): LibraryState | Promise<LibraryState>;
  apply(action: SaveShot): ShotResult | Promise<ShotResult>;
}
type LibraryState = { ok: true; state: { revision: number } } | Failure;

export interface ShotImporterOptions {
  store: ShotLibrary;
  /** Where the simulator puts its pictures; null while that is not known. */
  screenshotsDir(): string | null;
  /** The picture as a data URL that the library takes. `extension`: ".png" and the like. */
  encode(bytes: Uint8Array, extension: string): Promise<string | null>;
  log: Pick<Log, 'info' | 'warn'>;
  fs?: Pick<typeof import('node:fs/promises'), 'readdir' | 'stat'> & {
    readFile(path: string): Promise<Uint8Array>;
  };
  /** Wall clock, milliseconds. */
  now?: () => number;
  sleep?: (ms: number) => Promise<unknown>;
}

export interface ShotRequest {
  /** When the simulator was asked; wall clock, milliseconds. */
  requestedAt: number;
  moment?: ShotMoment;
  timeoutMs?: number;
  pollMs?: number;
}

const PICTURES = new Set(['.png', '.jpg', '.jpeg', '.bmp']);
const MAX_BYTES = 64 * 1024 * 1024;
/** File times may be coarse, and lag behind the clock. */
const EARLIER_MS = 2000;

const names: Record<ShotMoment, string> = {
  grid: 'Grid shot',
  chequered: 'Chequered shot',
  winner: 'Winner shot',
};

export class SimShotImporter {
  readonly #options: Required<ShotImporterOptions>;
  /** Pictures that are imported, or about to be. */
  readonly #taken = new Set<string>();

  constructor(options: ShotImporterOptions) {
    this.#options = {
      fs: { readdir, stat, readFile: readBytesWhenFree },
      now: Date.now,
      sleep: (ms) => wait(ms),
      ...options,
    };
  }

  /** Waits until the simulator has written the picture that it was asked for. */
  async awaitShot(request: ShotRequest): Promise<ShotResult> {
    return this.#report('sim', await this.#importShot(request));
  }

  /** Files a built-in picture as if it had just been taken: for trying it out without the simulator. */
  async importSample(moment?: ShotMoment): Promise<ShotResult> {
    const capturedAt = this.#options.now();
    return this.#report('sample', await this.importDataUrl(samplePicture, { capturedAt, moment }));
  }

  async importDataUrl(
    dataUrl: string,
    { capturedAt, moment }: { capturedAt: number; moment?: ShotMoment | undefined },
  ): Promise<ShotResult> {
    const { store } = this.#options;
    const iso = new Date(capturedAt).toISOString();
    // As the operator's clock shows it: "2026-05-02 20:15:05".
    const time = new Date(capturedAt).toLocaleString('sv-SE');
    const name = `${moment ? names[moment] : 'Sim shot'} ${time}`;
    const tags = moment ? ['sim shot', moment] : ['sim shot'];
    const save = async (): Promise<ShotResult> => {
      const library = await store.get();
      if (!library.ok) return library;
      const expectedRevision = library.state.revision;
      return store.apply({
        type: 'save',
        expectedRevision,
        name,
        tags,
        dataUrl,
        origin: 'simShot',
        capturedAt: iso,
      });
    };
    const result = await save();
    // Somebody else changed the library in between.
    return !result.ok && result.error === 'revision_conflict' ? save() : result;
  }

  async #importShot(request: ShotRequest): Promise<ShotResult> {
    const { fs, now, sleep, encode } = this.#options;
    const { requestedAt, moment, timeoutMs = 8000, pollMs = 400 } = request;
    const deadline = now() + timeoutMs;
    let path = await this.#takeShot(requestedAt);
    while (path === null && now() < deadline) {
      await sleep(pollMs);
      path = await this.#takeShot(requestedAt);
    }
    if (path === null) return { ok: false, error: 'shot_not_found' };

    // The simulator may still be writing it.
    await sleep(pollMs);
    const bytes = await fs.readFile(path).catch(() => null);
    if (!bytes) {
      this.#taken.delete(path);
      return { ok: false, error: 'shot_unreadable' };
    }
    const dataUrl = await encode(bytes, extname(path).toLowerCase());
    if (!dataUrl) return { ok: false, error: 'shot_encode_failed' };
    return this.importDataUrl(dataUrl, { capturedAt: requestedAt, moment });
  }

  /** The newest picture since then. The flag and the winner come together: each shot gets a picture of its own. */
  async #takeShot(requestedAt: number): Promise<string | null> {
    const { fs, screenshotsDir } = this.#options;
    const folder = screenshotsDir();
    const files = folder === null ? [] : await fs.readdir(folder).catch(() => []);
    let newest: { path: string; takenAt: number } | null = null;
    for (const name of files) {
      const path = join(folder ?? '', name);
      if (!PICTURES.has(extname(name).toLowerCase()) || this.#taken.has(path)) continue;
      const file = await fs.stat(path).catch(() => null);
      if (!file?.isFile() || file.size === 0 || file.size > MAX_BYTES) continue;
      const takenAt = file.mtimeMs;
      if (takenAt >= requestedAt - EARLIER_MS && takenAt > (newest?.takenAt ?? 0)) newest = { path, takenAt };
    }
    if (!newest || this.#taken.has(newest.path)) return null;
    this.#taken.add(newest.path);
    return newest.path;
  }

  #report(source: 'sim' | 'sample', result: ShotResult): ShotResult {
    const { log } = this.#options;
    if (result.ok) log.info('sim shot imported', { source, itemId: result.itemId ?? null });
    else log.warn('sim shot not imported', { source, error: result.error });
    return result;
  }
}
