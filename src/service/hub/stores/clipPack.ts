// The clips that travel with graphics in a bundle.
import { hash } from 'node:crypto';
import { graphicClipIds } from '#common/document/graphicClipIds.ts';
import { clipLimits as limits } from '#common/domain/clipLimits.ts';
import { type ClipPackEntry, isClipId } from '#common/domain/clips.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { parseWebmClip } from '../probes/parseWebmClip.ts';
import { Refusal, refusalOf } from '../probes/refusal.ts';
import type { ClipLibrary, Refused } from './contracts.ts';
import { isClipName } from './openClipLibrary.ts';

/**
 * Builds the list of clips that a bundle carries and checks such a list when it comes in.
 * `buildClipPack` looks for each clip in the library and then among delivered ones, and passes its
 * result through `validateClipPack`, so outgoing and incoming packs meet the same rules. Inside
 * the validation a problem is thrown as a `Refusal`, which `refusalOf` turns into the result.
 */
export type ClipPackResult = { ok: true; clips: ClipPackEntry[] } | Refused;

/**
 * Base64 takes four characters for every three bytes begun: 10 bytes would need 16.
 */
const MAX_BASE64 = Math.ceil(limits.bytes / 3) * 4;

/** Checks the clips of a bundle against the graphics that play them. */
export function validateClipPack(pack: unknown, overlays: readonly unknown[]): Promise<ClipPackResult> {
  return refusalOf(async () => {
    // A bundle without a pack counts as one with no clips, which is fine as long as its graphics
    // play none.
    const entries = pack ?? [];
    if (!Array.isArray(entries) || entries.length > limits.libraryItems)
      throw new Refusal('clip_pack_invalid');
    const clips = new Map<string, ClipPackEntry>();
    for (const entry of entries) {
      const clip = await checkEntry(entry);
      if (clips.has(clip.id)) throw new Refusal('clip_duplicate');
      clips.set(clip.id, clip);
    }
    // Only missing clips are refused; a clip that no graphic plays stays in the pack.
    for (const id of graphicClipIds(overlays)) if (!clips.has(id)) throw new Refusal('clip_missing');
    return { clips: [...clips.values()] };
  });
}

async function checkEntry(entry: unknown): Promise<ClipPackEntry> {
  // What is no record leaves all four undefined and fails the test below.
  const { id, name, checksum, dataBase64 } = isRecord(entry) ? entry : {};
  // The length is tested before anything is decoded, so an oversized entry costs no memory for its
  // bytes.
  const isWhole =
    isClipId(id) &&
    typeof checksum === 'string' &&
    id === `clip-${checksum}` &&
    isClipName(name) &&
    typeof dataBase64 === 'string' &&
    dataBase64.length <= MAX_BASE64;
  if (!isWhole) throw new Refusal('clip_pack_invalid');
  const bytes = Buffer.from(dataBase64, 'base64');
  // Node skips what isn't Base64; other readers of the bundle may not.
  if (bytes.toString('base64') !== dataBase64) throw new Refusal('clip_pack_invalid');
  // The id was matched to the checksum above, so this ties both to the bytes.
  if (hash('sha256', bytes) !== checksum) throw new Refusal('clip_checksum');
  // Called for its refusals alone; what it finds out about the clip isn't used.
  await parseWebmClip(bytes);
  // Built anew from the four known fields, so anything else in the entry is dropped.
  return { id, name: name.trim(), checksum, dataBase64 };
}

/** Gathers the clips of these graphics, from the library or else from bundles that were delivered. */
export async function buildClipPack(
  overlays: readonly unknown[],
  library: ClipLibrary | null,
  delivered: readonly ClipPackEntry[],
): Promise<ClipPackResult> {
  const listed = library?.list();
  // No library, or one that can't list its clips, leaves only the delivered ones to choose from.
  const records = listed?.ok ? listed.records : [];
  const pack: ClipPackEntry[] = [];
  for (const id of graphicClipIds(overlays)) {
    const record = records.find((known) => known.id === id);
    // A record whose file can't be read gives no bytes, and the search goes on among the delivered
    // clips.
    const bytes = record && (await library?.read(id));
    const entry = bytes
      ? { id, name: record.name, checksum: record.checksum, dataBase64: bytes.toString('base64') }
      : delivered.find((known) => known.id === id);
    if (!entry) return { ok: false, error: 'clip_missing' };
    pack.push(entry);
  }
  return validateClipPack(pack, overlays);
}
