// The library's answers, as far as they can be used. What is missing in an entry costs that entry alone.
import * as v from 'valibot';
import type { CommunityPackageSummary, CreatorProfile, OwnPackage } from '#common/domain/bridge/community.ts';

/**
 * Null, a missing key and a value of the wrong type all end as null, so such a field can't cost
 * the entry.
 */
const orNull = <S extends v.GenericSchema>(schema: S) => v.fallback(v.nullable(schema), null);
const text = v.fallback(v.string(), '');
/**
 * One wrong member empties the whole list: ['a', 1] becomes [], not ['a'].
 */
const texts = v.fallback(v.array(v.string()), []);
const count = v.fallback(v.number(), 0);

/**
 * Only id, name, version and a creator object are needed; a creator of {} will do, as its fields
 * fall back. A preview is taken whole or not at all: a numeric fontId makes it null, while the
 * entry stays.
 */
const summary = v.object({
  id: v.string(),
  name: v.string(),
  description: text,
  tags: texts,
  languages: texts,
  creator: v.object({ id: text, displayName: text, supportUrl: orNull(v.string()) }),
  installCount: count,
  version: v.number(),
  listedAt: text,
  updatedAt: text,
  preview: orNull(
    v.object({
      base: v.string(),
      colors: v.record(v.string(), v.string()),
      graphics: v.number(),
      fontId: v.exactOptional(v.string()),
      motionFeel: v.exactOptional(v.string()),
    }),
  ),
  changelog: orNull(v.string()),
  bytes: count,
  creatorBio: orNull(v.string()),
});

const profile = v.object({
  displayName: v.string(),
  bio: orNull(v.string()),
  supportUrl: orNull(v.string()),
  termsAcceptedAt: orNull(v.string()),
  termsVersion: orNull(v.string()),
});

const ownPackage = v.object({
  id: v.string(),
  name: v.string(),
  status: text,
  reason: orNull(v.string()),
  version: orNull(v.number()),
  pendingVersion: orNull(v.number()),
  installCount: count,
  updatedAt: text,
});

/**
 * Unlike the size and versionId, the hash and the address have no fallback: without them the
 * answer is null.
 */
const download = v.object({
  packageId: v.string(),
  version: v.number(),
  versionId: text,
  sha256: v.string(),
  bytes: count,
  url: v.string(),
});

/** Null for what can't be used. */
const reader =
  <S extends v.GenericSchema>(schema: S) =>
  (value: unknown): v.InferOutput<S> | null => {
    // safeParse reports a mismatch instead of throwing. Keys that the schema doesn't name are left
    // out of the output.
    const result = v.safeParse(schema, value);
    return result.success ? result.output : null;
  };
export const readSummary: (value: unknown) => CommunityPackageSummary | null = reader(summary);
export const readProfile: (value: unknown) => CreatorProfile | null = reader(profile);
export const readOwnPackage: (value: unknown) => OwnPackage | null = reader(ownPackage);
export const readDownload = reader(download);
/**
 * No fallback inside: a single version that isn't a number makes the whole record null.
 */
export const readVersions = reader(v.record(v.string(), v.number()));

/**
 * Anything but an array gives an empty list. Entries that the reader answers with null are
 * dropped, and the others keep their order.
 */
export function readList<T>(list: unknown, read: (value: unknown) => T | null): T[] {
  return Array.isArray(list) ? list.map(read).filter((entry) => entry !== null) : [];
}
