// Drawn car numbers in place of plain ones.
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { readdir, rm, stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join } from 'node:path';
import { uploadLimits } from '#common/domain/uploadLimits.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { Route } from '../contracts.ts';
import { readBody, sendText } from '../http.ts';
import { fileSize, pathInside, type SendFromElsewhere, sendFile } from './files.ts';
import { type ImageHeader, sniffImageHeader } from './imageHeaders.ts';
import { type Reply, refuse, succeed } from './replies.ts';
import { sendUploadReply } from './uploadToFile.ts';

const { bytes: maxBytes, minSide, maxSide, folderBytes } = uploadLimits.numberArt;
/**
 * Used for the route, for the address handed out after an upload, and for finding pictures still
 * in use. The three must agree, or `removeUnused` would take named pictures for unused ones.
 */
const ADDRESS = '/assets/carnum/';
const contentTypes: Readonly<Record<string, string>> = { '.png': 'image/png', '.webp': 'image/webp' };

interface Options {
  readonly elsewhere?: SendFromElsewhere | undefined;
  /** What may name pictures: the settings of the show, and what is saved of others. Null: nobody knows. */
  readonly users?: () => object | null;
}

/**
 * Without `users` nothing is ever removed to make room, since nobody can say which pictures are
 * still needed.
 */
export function numberArtRoutes(folder: string, { elsewhere, users = () => null }: Options = {}): Route[] {
  return [
    {
      method: 'POST',
      path: '/api/carnum/upload',
      async handle({ request, response }) {
        const body = await readBody(request, maxBytes);
        const isTooLarge = !body.ok && body.error === 'too_large';
        const { status, body: answer } = body.ok
          ? await store(folder, body.bytes, users())
          : isTooLarge
            ? refuse(413, 'file too large (max 2MB)')
            : refuse(400, 'upload error');
        sendUploadReply(request, response, status, answer);
      },
    },
    {
      method: 'GET',
      path: `${ADDRESS}:file`,
      handle: ({ request, response, params }) =>
        serveNumberArt(request, response, { folder, elsewhere }, params.file ?? ''),
    },
  ];
}

export async function serveNumberArt(
  request: IncomingMessage,
  response: ServerResponse,
  { folder, elsewhere }: { folder: string; elsewhere?: SendFromElsewhere | undefined },
  name: string,
): Promise<void> {
  const open = { 'Access-Control-Allow-Origin': '*' };
  const path = pathInside(folder, name);
  // Stays falsy for a name that `pathInside` gives no path for and for endings other than .png and
  // .webp. Both get the same 403.
  const type = path && contentTypes[extname(path).toLowerCase()];
  if (!type) return sendText(response, 403, 'Forbidden', open);
  const headers = {
    ...open,
    'Content-Type': type,
    // The name is made from the content.
    'Cache-Control': 'public, max-age=31536000, immutable',
  };
  const size = await fileSize(path);
  // The local file goes first. `elsewhere` is asked only when there is none, and writes the
  // response itself when it has the picture, so the 404 may follow only when it answers falsy.
  if (size !== null) sendFile(response, path, size, headers);
  else if (!(await elsewhere?.(request, response, { kind: 'carnum', name }, headers)))
    sendText(response, 404, 'No number art', open);
}

/** Whether an upload of this picture would be taken. */
export function isNumberArt(bytes: Buffer): boolean {
  const image = sniffImageHeader(bytes);
  // The same tests that an upload meets, except for the room in the folder.
  return image !== null && fits(image) && bytes.length <= maxBytes;
}

function fits({ width, height }: ImageHeader): boolean {
  // The shorter side is held against the minimum and the longer one against the maximum, so
  // upright and wide pictures follow one rule.
  return Math.min(width, height) >= minSide && Math.max(width, height) <= maxSide;
}

async function store(folder: string, bytes: Buffer, users: object | null): Promise<Reply> {
  const image = sniffImageHeader(bytes);
  if (!image) return refuse(400, 'not a PNG or WebP image (SVG is unsupported)');
  const { ext, width, height } = image;
  if (!fits(image)) {
    const allowed = `${minSide}x${minSide} to ${maxSide}x${maxSide}`;
    return refuse(400, `image is ${width}x${height}px - needs ${allowed}`);
  }
  // The first 16 hex digits, 64 bits, of the content's hash become the name. Changed content thus
  // gets a new address, which is what lets `serveNumberArt` mark its answers as immutable.
  const hash = createHash('sha256').update(bytes).digest('hex').slice(0, 16);
  const path = join(folder, `${hash}.${ext}`);
  const stored = succeed({ url: `${ADDRESS}${hash}.${ext}`, hash });
  // Comes before the question of room: a picture that is already there succeeds even when the
  // folder is full.
  if (existsSync(path)) return stored;
  // A function and not a value, because the folder is measured again after the clearing. Filling
  // it exactly to the limit is allowed.
  const hasRoom = async () => (await bytesIn(folder)) + bytes.length <= folderBytes;
  if (users && !(await hasRoom())) await removeUnused(folder, JSON.stringify(users));
  if (!(await hasRoom())) {
    return refuse(507, 'number-art storage full (50MB) - remove unused artwork first');
  }
  // A failed write becomes a reply with 500 instead of a rejected promise.
  return writeFileAtomic(path, bytes).then(
    () => stored,
    () => refuse(500, 'write error'),
  );
}

/** Longer than it takes to bring in a whole field: its set names the pictures once all are there. */
const YOUNG_MS = 60 * 60 * 1000;

async function removeUnused(folder: string, users: string): Promise<void> {
  for (const name of await readdir(folder).catch(() => [])) {
    // A plain text search through the settings as JSON, which leaves slashes unescaped. An address
    // counts as used wherever it stands, whatever the key is called.
    if (users.includes(ADDRESS + name)) continue;
    const path = join(folder, name);
    // A file whose age can't be read counts as written just now, and so is kept.
    const { mtimeMs } = await stat(path).catch(() => ({ mtimeMs: Date.now() }));
    // An unnamed picture of 59 minutes stays, one of 61 goes. `force` keeps a file that has
    // vanished meanwhile from throwing.
    if (Date.now() - mtimeMs > YOUNG_MS) await rm(path, { force: true });
  }
}

/**
 * Counts each name in the folder, not only pictures. A folder that can't be read counts as empty,
 * and a file without a size as 0.
 */
async function bytesIn(folder: string): Promise<number> {
  const names = await readdir(folder).catch(() => []);
  const sizes = await Promise.all(names.map((name) => fileSize(join(folder, name))));
  return sizes.reduce<number>((sum, size) => sum + (size ?? 0), 0);
}
