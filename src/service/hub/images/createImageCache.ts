// Pictures of cars, and art from the internet: fetched once, kept in memory and on disk, and looked after in the background.
import { hash } from 'node:crypto';
import type { Log } from '../../lib/log.ts';
import type { BannerOverlay, ImageCache, Picture, PreparePaint } from './contracts.ts';
import { type FetchPicture, plainFetch, rawFetch, remoteFetch } from './fetchPicture.ts';
import { createPictureFolder } from './pictureFolder.ts';
import { modelUrls, paintStamp, withoutPaint } from './simRenderer.ts';

export interface ImageCacheOptions {
  folder: string;
  log: Pick<Log, 'info' | 'warn'>;
  fetch?: typeof fetch;
  maxDiskBytes?: number;
  /** Where the simulator keeps paints; null while that is not known. */
  paintsDir?: () => string | null;
  /** Where the machine of the simulator serves this picture; null when the simulator runs here. */
  linkRenderUrl?: (paintUrl: string) => string | null;
  linkRevalidateMs?: number;
  now?: () => number;
}

/** A picture of a car has about half a megabyte. */
const DISK_BYTES = 512 * 1024 * 1024;
/** In memory for pages that open together. A whole field would take 30 MB there, and the disk answers in a millisecond. */
const MEMORY_PICTURES = 16;
const LINK_REVALIDATE_MS = 60_000;
/** A network that was away for a moment must not cost the show a picture. */
const MISS_MS = 5 * 60_000;
/** The simulator draws the cars while it runs the race. */
const PREWARM_AT_ONCE = 3;

/** One picture and its way here. */
interface Source {
  key: string;
  fetch(etag?: string): Promise<Picture | null>;
  /** A picture that can't be had is not asked for again for a while. */
  keepsMisses?: boolean;
  /** How often it may be checked for a newer one; null: never. */
  revalidateMs: number | null;
  /** Whether the picture is what was asked for. */
  accept?: (picture: Picture) => Promise<boolean>;
}

export function createImageCache(options: ImageCacheOptions): ImageCache {
  const { log, paintsDir = () => null, linkRevalidateMs = LINK_REVALIDATE_MS, now = Date.now } = options;
  const fetcher = options.fetch ?? fetch;
  const fetchPlain = plainFetch(fetcher);
  const fetchRemote = remoteFetch(fetcher);
  const folder = createPictureFolder(options.folder, options.maxDiskBytes ?? DISK_BYTES, log);
  /** The last used last; null: it can't be had. */
  const memory = new Map<string, Picture | null>();
  const underway = new Map<string, Promise<Picture | null>>();
  const checkedAt = new Map<string, number>();
  /** Counts how often everything was cleared. */
  let generation = 0;
  let verdict: ReturnType<ImageCache['compositeRenderVerdict']> = 'unknown';
  let preparePaint: PreparePaint | null = null;
  let bannerOverlay: BannerOverlay | null = null;

  function remember(key: string, picture: Picture | null) {
    memory.delete(key);
    memory.set(key, picture);
    let pictures = 0;
    for (const kept of memory.values()) if (kept) pictures++;
    for (const [old, kept] of memory) {
      if (pictures <= MEMORY_PICTURES) break;
      if (kept) {
        memory.delete(old);
        pictures--;
      }
    }
  }

  async function find(source: Source): Promise<Picture | null> {
    const { key } = source;
    const known = memory.get(key);
    const isStaleMiss = known === null && now() - (checkedAt.get(key) ?? 0) >= MISS_MS;
    if (known !== undefined && !isStaleMiss) {
      if (known) {
        remember(key, known);
        void revalidate(source, known);
      }
      return known;
    }
    const running = underway.get(key);
    if (running) return running;
    const search = load(source);
    underway.set(key, search);
    try {
      return await search;
    } finally {
      if (underway.get(key) === search) underway.delete(key);
    }
  }

  async function load(source: Source): Promise<Picture | null> {
    const { key, accept = async () => true } = source;
    const startedIn = generation;
    const stored = await folder.read(key);
    const picture = stored ?? (await source.fetch());
    if (picture && !(await accept(picture))) return null;
    // What was cleared meanwhile may not come back.
    if (startedIn !== generation) return picture;
    if (picture || source.keepsMisses) remember(key, picture);
    if (!picture) checkedAt.set(key, now());
    if (stored) void revalidate(source, stored);
    else if (picture) void folder.write(key, picture);
    return picture;
  }

  /** Asks for a newer picture while the old one is shown. */
  async function revalidate({ key, revalidateMs, fetch: fetchFresh }: Source, { etag }: Picture) {
    const checked = checkedAt.get(key);
    if (revalidateMs === null || (checked !== undefined && now() - checked < revalidateMs)) return;
    checkedAt.set(key, now());
    const startedIn = generation;
    const fresh = etag ? await fetchFresh(etag) : null;
    if (!fresh || startedIn !== generation) return;
    remember(key, fresh);
    await folder.write(key, fresh);
  }

  async function renderKey(url: string): Promise<string> {
    return `pk-${hash('sha1', url + (await paintStamp(url, paintsDir())))}`;
  }

  async function localRender(url: string, accept?: Source['accept']): Promise<Picture | null> {
    return find({
      key: await renderKey(url),
      fetch: (etag) => rawFetch(url, etag),
      revalidateMs: Number.POSITIVE_INFINITY,
      ...(accept && { accept }),
    });
  }

  /** Where the simulator draws the car with its banners and decals; the bare paint while there are none. */
  async function localRenderUrl(paintUrl: string, wait: boolean): Promise<string> {
    if (!preparePaint || verdict === 'ignored') return paintUrl;
    try {
      return await preparePaint(paintUrl, { wait });
    } catch {
      return paintUrl;
    }
  }

  /** Some simulators ignore paints outside their folder: then the picture shows a car without any. */
  async function showsPaint(compositeUrl: string, picture: Picture): Promise<boolean> {
    if (verdict === 'unknown') {
      const bare = await rawFetch(withoutPaint(compositeUrl));
      if (!bare) return false;
      judge(bare.buffer.equals(picture.buffer) ? 'ignored' : 'ok');
    }
    return verdict === 'ok';
  }

  function judge(found: 'ok' | 'ignored') {
    // Another car's check may have been faster.
    if (verdict !== 'unknown') return;
    verdict = found;
    const effect = found === 'ok' ? 'banner and decals drawn' : 'paints rendered as they are for this run';
    log.info('[car-images] renderer and out-of-folder paints', { verdict, effect });
  }

  const cache: ImageCache = {
    async get(carPath, _carId, size = 'large') {
      const car = carPath
        .toLowerCase()
        .replace(/[^a-z\d]+/g, '-')
        .replace(/^-|-$/g, '');
      if (!car) return null;
      return find({
        key: `${car}-${size}`,
        fetch: () => firstPicture(modelUrls(carPath), fetchPlain),
        keepsMisses: true,
        revalidateMs: null,
      });
    },
    async getRendered(paintUrl, { waitForComposite = false } = {}) {
      const linkUrl = options.linkRenderUrl?.(paintUrl);
      if (linkUrl) {
        const fetchLinked = (etag?: string) => fetchPlain(linkUrl, etag);
        const key = `pl-${hash('sha1', paintUrl)}`;
        return find({ key, fetch: fetchLinked, revalidateMs: linkRevalidateMs });
      }
      const url = await localRenderUrl(paintUrl, waitForComposite);
      const composite =
        url === paintUrl ? null : await localRender(url, (picture) => showsPaint(url, picture));
      const picture = composite ?? (await localRender(paintUrl));
      if (!picture || !bannerOverlay) return picture;
      return bannerOverlay.apply(paintUrl, picture).catch(() => picture);
    },
    async getRemote(url) {
      if (!url.startsWith('https://')) return null;
      return find({
        key: `remote-${hash('sha1', url)}`,
        fetch: (etag) => fetchRemote(url, etag),
        keepsMisses: true,
        revalidateMs: Number.POSITIVE_INFINITY,
      });
    },
    async prewarm(cars, size) {
      const tasks = cars.flatMap(({ paintUrl, carPath, carId }) => [
        ...(paintUrl ? [() => cache.getRendered(paintUrl, { waitForComposite: true })] : []),
        ...(carPath ? [() => cache.get(carPath, carId, size)] : []),
      ]);
      let resident = 0;
      const work = async () => {
        for (let task = tasks.shift(); task; task = tasks.shift()) if (await task()) resident++;
      };
      await Promise.all(Array.from({ length: PREWARM_AT_ONCE }, work));
      return resident;
    },
    async renderEtag(paintUrl) {
      const key = await renderKey(await localRenderUrl(paintUrl, false));
      const tag = await bannerOverlay?.tag(paintUrl).catch(() => '');
      return `${key}|g${generation}${tag ? `|b${tag}` : ''}`;
    },
    clear() {
      generation++;
      memory.clear();
      underway.clear();
      checkedAt.clear();
      verdict = 'unknown';
      return folder.clear();
    },
    whenSettled: folder.whenSettled,
    compositeRenderVerdict: () => verdict,
    setPreparePaint(prepare) {
      preparePaint = prepare;
    },
    setBannerOverlay(overlay) {
      bannerOverlay = overlay;
    },
  };
  return cache;
}

async function firstPicture(urls: readonly string[], fetchPicture: FetchPicture): Promise<Picture | null> {
  for (const url of urls) {
    const picture = await fetchPicture(url);
    if (picture) return picture;
  }
  return null;
}
