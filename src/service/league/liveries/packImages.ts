/*
 * Turns planned files into finished bytes by fetching their sources and handing them to the paint
 * job runner. The banner and the base paint are shared by many drivers, so each is made at most
 * once per created object, while a driver's own paint and spec map are fetched whenever their file
 * is asked for. A failed paint, spec map or banner gives null or a picture without a banner, but a
 * failed base paint rejects. The job compares each download with the hash from the manifest before
 * its bytes are used.
 */
import type { LiveryManifest } from './contracts.ts';
import { type BannerFile, type MadeFile, MISMATCH, type PaintResult, type RunPaintJob } from './paintJob.ts';
import type { PackOptions, PlannedFile } from './planLiveryPack.ts';

export interface PackImages {
  /** Null when the file can't be made. Rejects when the base paint can't be had: nobody could do without. */
  contentOf(file: PlannedFile): Promise<MadeFile | null>;
  /** Of a driver's decal, in pixels. */
  decalSide(custId: number): Promise<number>;
  /** Known once a file asked for it. */
  bannerFailed(): boolean;
}

export interface ImageSource {
  /** Rejects when it fails. */
  fetchBytes(url: string): Promise<Uint8Array>;
  run: RunPaintJob;
}

/** Fetches what the files of one car are made of, each thing once. */
export function createPackImages(
  manifest: LiveryManifest,
  { method, alpha }: PackOptions,
  { fetchBytes, run }: ImageSource,
): PackImages {
  let bannerFailed = false;
  // Null has two meanings: the car has no banner, or it could not be had. Only the second sets
  // bannerFailed. The banner job runs first so that a wrong or unreadable download is found once,
  // here, and not in every paint that would carry it.
  const banner = once(async (): Promise<(BannerFile & { side: number }) | null> => {
    if (!manifest.banner) return null;
    const { url, hash, format } = manifest.banner;
    const bytes = await fetchBytes(url).catch(() => null);
    if (bytes) {
      const read = await run({ kind: 'banner', hash, banner: { bytes, format } });
      if (read.ok) return { bytes, format, side: read.side };
    }
    bannerFailed = true;
    return null;
  });
  // Null only when the manifest has no base. A failed download or job rejects, and `once` keeps
  // that rejection for every later caller.
  const base = once(async () => {
    if (!manifest.base) return null;
    const { url, hash } = manifest.base;
    const paint = await fetchBytes(url);
    // With the decal method the banner is a file of its own, so the base stays plain.
    const drawn = method === 'composite' ? await banner() : null;
    const made = await run({ kind: 'paint', hash, paint, banner: drawn, alpha });
    if (made.ok) return made;
    const isOther = made.error === MISMATCH;
    throw new Error(
      isOther ? 'The base paint download did not match.' : `The base paint can't be read: ${made.error}`,
    );
  });

  const paintOf = (custId: number) => manifest.drivers.find((driver) => driver.custId === custId)?.paint;

  async function paintContent(custId: number, carriesBanner: boolean): Promise<MadeFile | null> {
    // A missing driver and a null paint both end up without url and hash, and so give null.
    const { url, hash } = paintOf(custId) ?? {};
    const paint = url && hash && (await fetchBytes(url).catch(() => null));
    if (!paint) return null;
    return made(
      await run({ kind: 'paint', hash, paint, banner: carriesBanner ? await banner() : null, alpha }),
    );
  }

  // A 'file' job compares the hash and passes the bytes on without decoding them.
  async function specContent(custId: number): Promise<MadeFile | null> {
    const spec = paintOf(custId)?.spec;
    const bytes = spec && (await fetchBytes(spec.url).catch(() => null));
    return bytes ? made(await run({ kind: 'file', hash: spec.hash, bytes })) : null;
  }

  // Zero or missing sizes fall through to the next source, so a driver without a paint gets the
  // side of the base. Asking may therefore fetch the base, and rejects when that fails.
  async function decalSide(custId: number): Promise<number> {
    return paintOf(custId)?.size || (await base())?.side || (await banner())?.side || 0;
  }

  return {
    async contentOf({ from, custId, banner: carriesBanner }) {
      if (from === 'paint') return paintContent(custId, carriesBanner);
      if (from === 'spec') return specContent(custId);
      if (from === 'base') return base();
      const drawn = await banner();
      if (!drawn) return null;
      // The banner's bytes were already matched and decoded when banner() made them.
      return made(await run({ kind: 'decal', hash: '', banner: drawn, side: await decalSide(custId) }));
    },
    decalSide,
    bannerFailed: () => bannerFailed,
  };
}

const made = (result: PaintResult): MadeFile | null => (result.ok ? result : null);

/**
 * The promise is stored before it settles, so callers that come at the same time share one run. A
 * rejection is stored too and is not tried again.
 */
function once<T>(make: () => Promise<T>): () => Promise<T> {
  let made: Promise<T> | null = null;
  return () => {
    made ??= make();
    return made;
  };
}
