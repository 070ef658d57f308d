import { hash } from 'node:crypto';
import type { LeagueImage, LiveryManifest } from './contracts.ts';
import type { BannerFile, RunPaintJob } from './paintJob.ts';
import type { PackOptions, PlannedFile } from './planLiveryPack.ts';

export interface PackImages {
  /** Null when the file can't be made. Rejects when the base paint can't be had: nobody could do without. */
  contentOf(file: PlannedFile): Promise<Uint8Array | null>;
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
  const banner = once(async (): Promise<(BannerFile & { side: number }) | null> => {
    if (!manifest.banner) return null;
    const { format } = manifest.banner;
    const bytes = await fetchChecked(manifest.banner).catch(() => null);
    if (bytes) {
      const read = await run({ kind: 'banner', banner: { bytes, format } });
      if (read.ok) return { bytes, format, side: read.side };
    }
    bannerFailed = true;
    return null;
  });
  const base = once(async () => {
    if (!manifest.base) return null;
    const paint = await fetchChecked(manifest.base, 'The base paint download did not match.');
    const drawn = method === 'composite' ? await banner() : null;
    const made = await run({ kind: 'paint', paint, banner: drawn, alpha });
    if (!made.ok) throw new Error(`The base paint can't be read: ${made.error}`);
    return made;
  });

  async function fetchChecked(
    image: LeagueImage,
    mismatch = 'the download did not match',
  ): Promise<Uint8Array> {
    const bytes = await fetchBytes(image.url);
    if (image.hash && hash('sha256', bytes) !== image.hash) throw new Error(mismatch);
    return bytes;
  }

  const paintOf = (custId: number) => manifest.drivers.find((driver) => driver.custId === custId)?.paint;

  async function paintContent(custId: number, carriesBanner: boolean): Promise<Uint8Array | null> {
    const image = paintOf(custId);
    const paint = image?.hash ? await fetchChecked(image).catch(() => null) : null;
    if (!paint) return null;
    const made = await run({ kind: 'paint', paint, banner: carriesBanner ? await banner() : null, alpha });
    return made.ok ? made.bytes : null;
  }

  async function decalSide(custId: number): Promise<number> {
    return paintOf(custId)?.size || (await base())?.side || (await banner())?.side || 0;
  }

  return {
    async contentOf({ from, custId, banner: carriesBanner }) {
      if (from === 'paint') return paintContent(custId, carriesBanner);
      if (from === 'base') return (await base())?.bytes ?? null;
      if (from === 'spec') {
        const spec = paintOf(custId)?.spec;
        return spec ? fetchChecked(spec).catch(() => null) : null;
      }
      const drawn = await banner();
      const made = drawn && (await run({ kind: 'decal', banner: drawn, side: await decalSide(custId) }));
      return made?.ok ? made.bytes : null;
    },
    decalSide,
    bannerFailed: () => bannerFailed,
  };
}

function once<T>(make: () => Promise<T>): () => Promise<T> {
  let made: Promise<T> | null = null;
  return () => {
    made ??= make();
    return made;
  };
}
