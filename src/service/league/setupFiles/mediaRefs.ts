// Pictures that a league's set-up shows, as they are written in it: "/assets/bumper/logo.png".
import { fileSize, pathInside } from '../../hub/server/files.ts';
import { readBytesWhenFree } from '../../lib/readWhenFree.ts';
import type { SetupAsset } from '../../settings/setupFile.ts';

export type MediaFolders = Readonly<Record<SetupAsset['kind'], string>>;

const mediaRef = /^\/assets\/(carnum|bumper)\/([^/?#]+)$/;

/** Each address once. */
export function findMediaRefs(document: unknown): string[] {
  const found = new Set<string>();
  JSON.stringify(document, (_key, value) => {
    if (typeof value === 'string' && mediaRef.test(value)) found.add(value);
    return value;
  });
  return [...found];
}

export function replaceMediaRefs<T>(document: T, addresses: ReadonlyMap<string, string>): T {
  return JSON.parse(JSON.stringify(document), (_key, value) => addresses.get(value) ?? value);
}

export function kindOfRef(ref: string): SetupAsset['kind'] {
  return mediaRef.exec(ref)?.[1] === 'carnum' ? 'carnum' : 'bumper';
}

/** Null without the file, and for one that is larger. */
export async function readMedia(
  ref: string,
  folders: MediaFolders,
  maxBytes: number,
): Promise<Buffer | null> {
  const path = mediaPath(ref, folders);
  const size = path && (await fileSize(path));
  return path && size && size <= maxBytes ? readBytesWhenFree(path).catch(() => null) : null;
}

/** Null for what leads out of the folder. */
function mediaPath(ref: string, folders: MediaFolders): string | null {
  try {
    const name = decodeURIComponent(mediaRef.exec(ref)?.[2] ?? '');
    return name && pathInside(folders[kindOfRef(ref)], name);
  } catch {
    // A broken escape.
    return null;
  }
}
