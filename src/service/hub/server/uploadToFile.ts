// Takes files of any size: they stream to a temporary file and get their name when they are whole.
import { createHash, randomUUID } from 'node:crypto';
import { mkdir, open, statfs } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { hasRoomForUpload } from '#common/domain/uploadReserve.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { sendJson } from '../http.ts';

/** How long a refused upload may go on, so that its page gets to read the answer. */
const DRAIN_MS = 10_000;

export interface UploadRules {
  maxBytes: number;
  /** What each failure is called. */
  errors: Readonly<Record<'tooLarge' | 'disk' | 'aborted' | 'write', string>>;
  /** Null when unknown. */
  freeBytes?: (folder: string) => Promise<number | null>;
  /** Why the file is refused by its first bytes; `isWhole`: there are no more. */
  sniff?: (head: Buffer, isWhole: boolean) => string | undefined;
  sniffBytes?: number;
}

export interface Upload {
  /** Whoever takes it moves or deletes it. */
  tmp: string;
  bytes: number;
  sha256: string;
  /** The first `sniffBytes` bytes. */
  head: Buffer;
}

export class UploadError extends Error {
  readonly status: number;

  constructor(status: number, error: string) {
    super(error);
    this.status = status;
  }
}

/** Throws an `UploadError`, and then leaves no file behind. */
export async function streamUploadToFile(
  request: IncomingMessage,
  folder: string,
  { maxBytes, errors, freeBytes = freeBytesOf, sniff, sniffBytes = 12 }: UploadRules,
): Promise<Upload> {
  const failWrite = () => {
    throw new UploadError(500, errors.write);
  };
  const declared = declaredLength(request);
  if (declared !== null && declared > maxBytes) throw new UploadError(413, errors.tooLarge);
  await mkdir(folder, { recursive: true }).catch(failWrite);
  const free = await freeBytes(folder);
  if (free !== null && !hasRoomForUpload(free, declared ?? maxBytes)) throw new UploadError(507, errors.disk);

  const tmp = join(folder, `.upload-${randomUUID()}.tmp`);
  const file = await open(tmp, 'wx').catch(failWrite);
  const hash = createHash('sha256');
  const headLength = sniff ? sniffBytes : 0;
  let head = Buffer.alloc(0);
  let bytes = 0;
  const look = (isWhole: boolean) => {
    const error = sniff?.(head, isWhole);
    if (error) throw new UploadError(400, error);
  };

  try {
    // The request stays open, so that it can still be answered.
    for await (const piece of request.iterator({ destroyOnReturn: false })) {
      bytes += piece.length;
      if (bytes > maxBytes) throw new UploadError(413, errors.tooLarge);
      hash.update(piece);
      if (head.length < headLength) {
        head = Buffer.concat([head, piece.subarray(0, headLength - head.length)]);
        if (head.length === headLength) look(false);
      }
      // The sender waits while the file catches up.
      await file.writeFile(piece).catch(failWrite);
    }
    if (head.length < headLength) look(true);
    // A name that is made from the content must never lead to a file that a power cut has torn.
    await file.sync().catch(failWrite);
    await file.close().catch(failWrite);
    return { tmp, bytes, sha256: hash.digest('hex'), head };
  } catch (error) {
    await file.close().catch(() => {});
    await deleteFile(tmp);
    // Everything else has its own words: what is left is a sender that went away.
    throw error instanceof UploadError ? error : new UploadError(400, errors.aborted);
  }
}

function declaredLength({ headers }: IncomingMessage): number | null {
  const length = Number(headers['content-length'] ?? Number.NaN);
  return Number.isSafeInteger(length) && length >= 0 ? length : null;
}

/** What the disk of a folder has left; null when unknown. */
export async function freeBytesOf(folder: string): Promise<number | null> {
  try {
    const { bavail, bsize } = await statfs(folder);
    return bavail * bsize;
  } catch {
    return null;
  }
}

export async function deleteFile(path: string): Promise<void> {
  // A file that can't be deleted stays: the answer matters more.
  await removeFile(path).catch(() => {});
}

/** Answers an upload that may still be arriving. */
export function sendUploadReply(
  request: IncomingMessage,
  response: ServerResponse,
  status: number,
  body: object,
): void {
  if (response.headersSent) return void request.socket.destroy();
  sendJson(response, status, body);
  if (request.complete) return;
  request.resume();
  const timer = setTimeout(() => request.destroy(), DRAIN_MS).unref();
  request.once('close', () => clearTimeout(timer));
}
