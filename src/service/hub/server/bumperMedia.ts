// Pictures, videos and sounds of adverts and stings: uploaded by the operator, shown by the pages on air.
import { existsSync } from 'node:fs';
import { open } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join } from 'node:path';
import { uploadLimits } from '#common/domain/uploadLimits.ts';
import { isDeviceName } from '../../lib/isDeviceName.ts';
import { renameFile } from '../../lib/renameFile.ts';
import type { Route } from '../contracts.ts';
import { sendText } from '../http.ts';
import { isHugePicture } from '../images/isHugePicture.ts';
import { fileSize, pathInside, type SendFromElsewhere, sendMedia } from './files.ts';
import { sniffStillImage } from './imageHeaders.ts';
import { moveUploadIntoPlace } from './moveUploadIntoPlace.ts';
import { type Reply, refuse, succeed } from './replies.ts';
import {
  deleteFile,
  freeBytesOf,
  sendUploadReply,
  streamUploadToFile,
  type Upload,
  UploadError,
} from './uploadToFile.ts';

export interface BumperOptions {
  folder: string;
  /** Stings and sounds, which pages must be able to play from the first frame. */
  probes?: Partial<Record<'sting' | 'sound', MediaProbe>>;
  freeBytes?: (folder: string) => Promise<number | null>;
  /** The machine whose show is on air here. */
  elsewhere?: SendFromElsewhere | undefined;
}

/** What one kind of media must be. */
export interface MediaProbe {
  maxBytes: number;
  /** Codes for a file that is too large, and for one that begins like none of its formats. */
  errors: { tooLarge: string; format: string };
  isFormat(head: Buffer): boolean;
  /** `found`: what was wrong, for the operator. */
  probe(
    path: string,
  ): Promise<{ ok: true; ext: string; info: object } | { ok: false; error: string; found?: object }>;
}

const HEAD_BYTES = 12;
/** So much of a picture tells its size, whatever a camera has written before it. */
const PICTURE_HEAD_BYTES = 16 * 1024 * 1024;
const ADDRESS = '/assets/bumper/';
const namedByContent = /^[\da-f]{16}\.\w+$/;
/** File systems take 255 bytes; temporary and numbered names add to it. */
const MAX_NAME = 160;

const uploadable: Readonly<Record<string, string>> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.avif': 'image/avif',
  '.mp4': 'video/mp4',
  '.m4v': 'video/mp4',
  '.mov': 'video/quicktime',
  '.webm': 'video/webm',
  '.mkv': 'video/x-matroska',
};
const contentTypes: Readonly<Record<string, string>> = {
  ...uploadable,
  '.svg': 'image/svg+xml',
  '.wav': 'audio/wav',
  '.ogg': 'audio/ogg',
  '.mp3': 'audio/mpeg',
};

export function bumperRoutes(options: BumperOptions): Route[] {
  return [
    {
      method: 'POST',
      path: '/api/bumper/upload/:name(.*)',
      async handle({ request, response, url, params }) {
        const { status, body } = await receive(request, options, params.name ?? '', url.searchParams).catch(
          (error) => {
            if (error instanceof UploadError) return refuse(error.status, error.message);
            throw error;
          },
        );
        sendUploadReply(request, response, status, body);
      },
    },
    {
      method: 'GET',
      path: `${ADDRESS}:file`,
      handle: ({ request, response, params }) =>
        serveBumperMedia(request, response, options, params.file ?? ''),
    },
  ];
}

function receive(
  request: IncomingMessage,
  options: BumperOptions,
  name: string,
  query: URLSearchParams,
): Promise<Reply> {
  const role = query.get('role');
  if (role === 'sting' || role === 'sound') return storeBumperMedia(request, options, role);
  if (query.get('hash') === '1') return storeHashedImage(request, options);
  return storeNamedMedia(request, options, name);
}

/** Under its own name, made safe for every file system. */
async function storeNamedMedia(
  request: IncomingMessage,
  { folder, freeBytes = freeBytesOf, elsewhere }: BumperOptions,
  asked: string,
): Promise<Reply> {
  const safe = safeFileName(asked);
  const ending = extname(safe).toLowerCase();
  if (ending === '.svg') return refuse(415, 'svg_not_allowed');
  if (!Object.hasOwn(uploadable, ending)) return refuse(400, 'unsupported media type');
  if (!pathInside(folder, safe)) return refuse(403, 'forbidden');

  const upload = await streamUploadToFile(request, folder, { ...mediaRules, freeBytes });
  // The other machine may have another film of that name, which would be shown instead.
  const mark = elsewhere ? `-${upload.sha256.slice(0, 8)}` : '';
  const name = safe.slice(0, -ending.length) + mark + safe.slice(-ending.length);
  if (uploadable[ending]?.startsWith('image/')) await refuseHuge(upload);
  const placed = await moveUploadIntoPlace(upload, folder, name).catch(async (error) => {
    await deleteFile(upload.tmp);
    const isTaken = error instanceof UploadError;
    throw isTaken
      ? new UploadError(409, 'that file is in use (playing on air); upload it under a new name')
      : new UploadError(500, 'write error');
  });
  return succeed({
    url: ADDRESS + encodeURIComponent(placed.name),
    diskFreeBytes: await freeBytes(folder),
    ...(placed.inUse && { inUse: name, savedAs: placed.name }),
  });
}

/** A picture that needs no name: two with the same content are one. */
async function storeHashedImage(
  request: IncomingMessage,
  { folder, freeBytes = freeBytesOf }: BumperOptions,
): Promise<Reply> {
  const upload = await streamUploadToFile(request, folder, {
    ...mediaRules,
    freeBytes,
    sniffBytes: HEAD_BYTES,
    sniff: (head) => (sniffStillImage(head) ? undefined : 'not a supported image (PNG, JPEG, WebP or GIF)'),
  });
  await refuseHuge(upload);
  const { ext, kind } = sniffStillImage(upload.head) ?? { ext: '', kind: 'still' };
  const url = await storeByContent(upload, folder, ext, mediaRules.errors.write);
  return succeed({ url, kind, diskFreeBytes: await freeBytes(folder) });
}

/** A sting or sound: kept only when its own structure shows that pages can play it. */
async function storeBumperMedia(
  request: IncomingMessage,
  { folder, probes, freeBytes = freeBytesOf }: BumperOptions,
  kind: 'sting' | 'sound',
): Promise<Reply> {
  const media = probes?.[kind];
  if (!media) return refuse(503, 'store_unavailable');
  const errors = {
    tooLarge: media.errors.tooLarge,
    disk: 'disk_full',
    aborted: 'upload_error',
    write: 'write_error',
  };
  const upload = await streamUploadToFile(request, folder, {
    maxBytes: media.maxBytes,
    errors,
    freeBytes,
    sniffBytes: HEAD_BYTES,
    sniff: (head, isWhole) => (isWhole || media.isFormat(head) ? undefined : media.errors.format),
  });
  const result = await media.probe(upload.tmp).catch(async (error) => {
    await deleteFile(upload.tmp);
    throw error;
  });
  if (!result.ok) {
    await deleteFile(upload.tmp);
    return refuse(400, result.error, result.found && { found: result.found });
  }
  const url = await storeByContent(upload, folder, result.ext, errors.write);
  return succeed({ url, kind, info: result.info, diskFreeBytes: await freeBytes(folder) });
}

const mediaRules = {
  maxBytes: uploadLimits.mediaBytes,
  errors: { tooLarge: 'file too large', disk: 'disk full', aborted: 'upload error', write: 'write error' },
};

/** Throws for a picture that pages could not draw, and deletes it. */
async function refuseHuge({ tmp, bytes }: Upload): Promise<void> {
  if (bytes === 0) return;
  const file = await open(tmp);
  const head = Buffer.alloc(Math.min(bytes, PICTURE_HEAD_BYTES));
  await file.read(head).finally(() => file.close());
  if (!(await isHugePicture(head, uploadLimits.pictureSide))) return;
  await deleteFile(tmp);
  throw new UploadError(413, 'picture_too_large');
}

async function storeByContent(upload: Upload, folder: string, ext: string, failure: string): Promise<string> {
  const name = `${upload.sha256.slice(0, 16)}.${ext}`;
  const path = join(folder, name);
  if (existsSync(path)) await deleteFile(upload.tmp);
  else {
    await renameFile(upload.tmp, path).catch(async () => {
      await deleteFile(upload.tmp);
      throw new UploadError(500, failure);
    });
  }
  return ADDRESS + name;
}

/** The last part of a path; only letters, digits, "_", "." and "-", and no more of them than a file system takes. */
export function safeFileName(name: string): string {
  const [last = ''] = name.split(/[/\\]/).slice(-1);
  const plain = last.replace(/[^\w.-]+/g, '_');
  const safe = isDeviceName(plain) ? `_${plain}` : plain;
  const ending = extname(safe).slice(0, MAX_NAME);
  return safe.slice(0, safe.length - ending.length).slice(0, MAX_NAME - ending.length) + ending;
}

export async function serveBumperMedia(
  request: IncomingMessage,
  response: ServerResponse,
  { folder, elsewhere }: Pick<BumperOptions, 'folder' | 'elsewhere'>,
  name: string,
): Promise<void> {
  const path = pathInside(folder, name);
  const open = { 'Access-Control-Allow-Origin': '*' };
  if (!path) return sendText(response, 403, 'Forbidden', open);
  const ending = extname(path).toLowerCase();
  const headers = {
    ...open,
    'Content-Type': contentTypes[ending] ?? 'application/octet-stream',
    'Cache-Control': 'public, max-age=300',
    'X-Content-Type-Options': 'nosniff',
    // Drawings of earlier versions: shown as pictures, they may not run scripts when opened as a page.
    ...(ending === '.svg' && {
      'Content-Security-Policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox",
    }),
  };
  const size = await fileSize(path);
  // Each machine may have a film of its own called "sponsor.mp4".
  const isHereToo = size !== null;
  const isSame = isHereToo && namedByContent.test(name);
  if (!isSame && (await elsewhere?.(request, response, { kind: 'bumper', name, isHereToo }, headers))) return;
  if (size !== null) sendMedia(request, response, path, size, headers);
  else sendText(response, 404, 'No bumper media', open);
}
