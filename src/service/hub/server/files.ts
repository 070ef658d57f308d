// Files of the media folders, as routes find and send them.
import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join, normalize, sep } from 'node:path';
import { pipeline } from 'node:stream';

/** The path of a file in the folder; null when the name leads out of it. */
export function pathInside(folder: string, name: string): string | null {
  const path = join(folder, name);
  return path.startsWith(normalize(folder + sep)) ? path : null;
}

/** Null for what is no regular file. */
export async function fileSize(path: string): Promise<number | null> {
  try {
    const file = await stat(path);
    return file.isFile() ? file.size : null;
  } catch {
    return null;
  }
}

/**
 * Sends an uploaded file of another machine. Answers false, and sends nothing, when that one hasn't got it, or is away while
 * this one has a file of that name.
 */
export type SendFromElsewhere = (
  request: IncomingMessage,
  response: ServerResponse,
  file: { kind: 'bumper' | 'carnum'; name: string; isHereToo?: boolean },
  headers: Readonly<Record<string, string>>,
) => Promise<boolean>;

/** From the first to the last byte, both included. */
export interface ByteRange {
  start: number;
  end: number;
}

/** Sends a file that exists, or the part of it that the request asks for. */
export function sendMedia(
  request: IncomingMessage,
  response: ServerResponse,
  path: string,
  size: number,
  headers: Readonly<Record<string, string>>,
): void {
  const { range: asked } = request.headers;
  const range = asked === undefined ? undefined : parseByteRange(asked, size);
  const all = { ...headers, 'Accept-Ranges': 'bytes' };
  if (range) sendFile(response, path, size, all, range);
  else if (range === undefined) sendFile(response, path, size, all);
  else response.writeHead(416, { ...all, 'Content-Range': `bytes */${size}` }).end();
}

/** Null when the header asks for anything but one part that the file has. */
function parseByteRange(header: string, length: number): ByteRange | null {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header) ?? [];
  if (first === undefined || last === undefined || first + last === '') return null;
  const start = first ? Number(first) : Math.max(0, length - Number(last));
  const end = first && last ? Math.min(Number(last), length - 1) : length - 1;
  const isInFile = Number.isSafeInteger(start) && start < length && start <= end;
  return isInFile ? { start, end } : null;
}

/** Sends a file that exists, or one part of it. Its last headers stand in `headers`. */
export function sendFile(
  response: ServerResponse,
  path: string,
  size: number,
  headers: Readonly<Record<string, string>>,
  range?: ByteRange,
): void {
  const { start, end } = range ?? { start: 0, end: size - 1 };
  response.writeHead(range ? 206 : 200, {
    ...headers,
    'Content-Length': end - start + 1,
    ...(range && { 'Content-Range': `bytes ${start}-${end}/${size}` }),
  });
  // A browser that leaves early is no failure; a file that breaks off ends the connection.
  if (size === 0 || response.destroyed || response.req.method === 'HEAD') response.end();
  else pipeline(createReadStream(path, { start, end }), response, () => {});
}
