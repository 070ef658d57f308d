/**
 * Loads one address into memory with a time limit of 15 seconds, and turns whatever goes wrong
 * into null.
 */
const REQUEST_MS = 15_000;

/** Null when it can't be had, or is larger than this. */
export async function download(url: string, mostBytes: number, fetchImpl = fetch): Promise<Buffer | null> {
  try {
    const response = await fetchImpl(url, { signal: AbortSignal.timeout(REQUEST_MS) });
    // A missing header reads as 0 and passes, so the length is measured again after loading.
    const isTooLarge = Number(response.headers.get('content-length')) > mostBytes;
    if (!response.ok || isTooLarge) {
      await response.body?.cancel();
      return null;
    }
    const bytes = Buffer.from(await response.arrayBuffer());
    return bytes.length > 0 && bytes.length <= mostBytes ? bytes : null;
  } catch {
    return null;
  }
}
