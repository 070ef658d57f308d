import { readCapped } from './readCapped.ts';

const TIMEOUT_MS = 30_000;

export interface DownloadOptions {
  maxBytes: number;
  request?: typeof fetch;
}

/** Without a token. Rejects for anything but a whole file within the limit; what goes beyond it isn't read. */
export async function download(url: string, { maxBytes, request = fetch }: DownloadOptions): Promise<Buffer> {
  const response = await request(url, { signal: AbortSignal.timeout(TIMEOUT_MS) });
  const { ok, status, body } = response;
  if (!ok || !body) {
    await body?.cancel();
    throw new Error(`no file: status ${status}`);
  }
  const bytes = await readCapped(response, maxBytes);
  if (!bytes) throw new Error('too large');
  return bytes;
}
