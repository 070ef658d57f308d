// The three ways to a picture. Each answers null for whatever goes wrong, and for one that has not changed.
import { get, type IncomingMessage } from 'node:http';
import { uploadLimits } from '#common/domain/uploadLimits.ts';
import { OWN_REQUEST } from '../../lib/guardRequests.ts';
import { isLoopbackUrl } from '../../lib/isLoopbackUrl.ts';
import { readCapped } from '../../lib/readCapped.ts';
import type { Picture } from './contracts.ts';
import { isHugePicture } from './isHugePicture.ts';
import { pictureType } from './pictureType.ts';

/** The simulator may be busy with a race while it draws a car. */
const TIMEOUT_MS = 15_000;
/** A poster of an event in good quality. */
export const REMOTE_MAX_BYTES = 8 * 1024 * 1024;

/** `etag`: of the picture that is here already. */
export type FetchPicture = (url: string, etag?: string) => Promise<Picture | null>;

function question(etag: string | undefined) {
  return { ...(etag && { headers: { 'If-None-Match': etag } }), signal: AbortSignal.timeout(TIMEOUT_MS) };
}

function toPicture(buffer: Buffer, contentType: string, etag: string | null | undefined): Picture | null {
  if (buffer.length === 0 || !contentType.startsWith('image/')) return null;
  return { buffer, contentType, ...(etag && { etag }) };
}

export function plainFetch(fetcher: typeof fetch): FetchPicture {
  return async (url, etag) => {
    try {
      const response = await fetcher(url, question(etag));
      if (!response.ok) return null;
      const type = response.headers.get('content-type') ?? 'image/jpeg';
      return toPicture(Buffer.from(await response.arrayBuffer()), type, response.headers.get('etag'));
    } catch {
      return null;
    }
  };
}

/** For the simulator on this machine: it understands an address only as it is written, which `fetch` would tidy up. */
export const rawFetch: FetchPicture = async (url, etag) => {
  const [, path] = /^https?:\/\/[^/?#\\]+(\/.*)$/.exec(url) ?? [];
  // Addresses come from other machines too: they may not make this one ask others.
  const host = isLoopbackUrl(url) ? URL.parse(url) : null;
  if (!host || !path) return null;
  try {
    const response = await new Promise<IncomingMessage>((resolve, reject) => {
      const hostname = host.hostname.replace(/^\[|\]$/g, '');
      const { signal, headers } = question(etag);
      get(
        {
          hostname,
          port: host.port || 80,
          path: sendable(path),
          signal,
          headers: { ...headers, [OWN_REQUEST]: '1' },
        },
        resolve,
      ).on('error', reject);
    });
    const { statusCode = 0, headers } = response;
    const buffer = Buffer.concat(await response.toArray());
    if (statusCode < 200 || statusCode > 299) return null;
    return toPicture(buffer, headers['content-type'] ?? 'image/png', headers.etag);
  } catch {
    return null;
  }
};

/** No request can be sent with letters that need more than a byte, as in the folder of a user called Łukasz. */
function sendable(path: string): string {
  return /[^\0-\xff]/.test(path) ? path.replace(/[^\0-\x7f]+/g, encodeURIComponent) : path;
}

/** For addresses on the internet: https only, one redirect at most, and a picture whatever the server calls it. */
export function remoteFetch(fetcher: typeof fetch): FetchPicture {
  return async (url, etag) => {
    try {
      const asked = { ...question(etag), redirect: 'manual' } as const;
      let response = await fetcher(url, asked);
      if (response.status >= 300 && response.status < 400 && response.status !== 304) {
        const target = URL.parse(response.headers.get('location') ?? '', url);
        await response.body?.cancel();
        if (!response.headers.get('location') || target?.protocol !== 'https:') return null;
        response = await fetcher(target.href, asked);
      }
      const buffer = response.ok ? await readCapped(response, REMOTE_MAX_BYTES) : null;
      const type = buffer && pictureType(buffer);
      if (!buffer || !type || (await isHugePicture(buffer, uploadLimits.pictureSide))) return null;
      return toPicture(buffer, type, response.headers.get('etag'));
    } catch {
      return null;
    }
  };
}
