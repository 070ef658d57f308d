/** The whole body; null when it is larger than `maxBytes`, whatever the server says of its size. */
export async function readCapped({ headers, body }: Response, maxBytes: number): Promise<Buffer | null> {
  if (Number(headers.get('content-length')) > maxBytes) {
    await body?.cancel();
    return null;
  }
  const pieces: Uint8Array[] = [];
  let length = 0;
  // Leaving the loop ends the transfer.
  for await (const piece of body ?? []) {
    length += piece.length;
    if (length > maxBytes) return null;
    pieces.push(piece);
  }
  return Buffer.concat(pieces);
}

export async function readCappedText(response: Response, maxBytes: number): Promise<string | null> {
  return (await readCapped(response, maxBytes))?.toString('utf8') ?? null;
}
