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
  const pieces: Uint8Array[] = [];
  let length = 0;
  // Leaving the loop ends the download.
  for await (const piece of body) {
    length += piece.length;
    if (length > maxBytes) throw new Error('too large');
    pieces.push(piece);
  }
  return Buffer.concat(pieces);
}
