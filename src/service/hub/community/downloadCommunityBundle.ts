/*
 * Fetches a design and lets it through only after a chain of checks: address, size, listed hash,
 * content rules and finally the hash in its own manifest. Each step relies on the one before, and
 * the first failure ends the chain with its code. Failures come back as values, not as exceptions.
 */
import { hash } from 'node:crypto';
import { communityLimits } from '#common/domain/community.ts';
import { readCapped } from '../../lib/readCapped.ts';
import type { Checked } from './checkInput.ts';
import { type CommunityBundle, hasOwnHash, validateCommunityBundle } from './validateCommunityBundle.ts';

const TIMEOUT_MS = 60_000;

/** Fetches a shared design, and answers it only when it is what the library has listed. */
export async function downloadCommunityBundle(
  { url, sha256 }: { url: string; sha256: string },
  request: typeof fetch = fetch,
): Promise<Checked<CommunityBundle>> {
  const refuse = (code: string) => ({ ok: false, code }) as const;
  if (!isTransferUrl(url)) return refuse('BAD_URL');
  const file = await fetchFile(url, request);
  if (!file.ok) return file;
  // Compared on the raw bytes before parsing, so a file other than the listed one is never
  // interpreted.
  if (hash('sha256', file.value) !== sha256) return refuse('HASH_MISMATCH');
  // Unreadable JSON becomes null, which the validator refuses as BUNDLE_SHAPE.
  const bundle = parse(file.value);
  const checked = validateCommunityBundle(bundle, file.value.length);
  if (!checked.ok) return checked;
  const value = bundle as CommunityBundle;
  return hasOwnHash(value) ? { ok: true, value } : refuse('BUNDLE_HASH');
}

/** Unencrypted only within this machine. */
export function isTransferUrl(url: string): boolean {
  // An unreadable address parses to null, which leaves the protocol undefined and the answer
  // false.
  const { protocol, hostname } = URL.parse(url) ?? {};
  return (
    protocol === 'https:' || (protocol === 'http:' && ['127.0.0.1', 'localhost'].includes(hostname ?? ''))
  );
}

async function fetchFile(url: string, request: typeof fetch): Promise<Checked<Buffer>> {
  try {
    // The signal also covers reading the body, so a stalled transfer ends as OFFLINE too.
    const response = await request(url, { signal: AbortSignal.timeout(TIMEOUT_MS) });
    if (!response.ok || !response.body) {
      await response.body?.cancel();
      return { ok: false, code: 'DOWNLOAD_FAILED' };
    }
    const value = await readCapped(response, communityLimits.bundleBytes);
    return value ? { ok: true, value } : { ok: false, code: 'BUNDLE_TOO_LARGE' };
  } catch {
    return { ok: false, code: 'OFFLINE' };
  }
}

function parse(bytes: Buffer): unknown {
  try {
    // With fatal set, broken UTF-8 throws instead of quietly turning into replacement characters.
    return JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes));
  } catch {
    return null;
  }
}
