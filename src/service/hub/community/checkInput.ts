// What the operator wants to tell the library of shared designs, checked before it goes out.
import type { SubmissionMeta } from '#common/domain/bridge/community.ts';
import {
  communityCategories,
  isSupportAddress,
  isUuid,
  communityLimits as limits,
} from '#common/domain/community.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { sanitizeText } from './sanitizeText.ts';

/**
 * Test ok before reading further: value exists only on success and code only on failure.
 */
export type Checked<T> = { ok: true; value: T } | { ok: false; code: string };
/**
 * The const assertion keeps ok as the literal false, so the result fits Checked of whatever type
 * the calling function promises.
 */
export const refuse = (code: string) => ({ ok: false, code }) as const;

export interface CheckedProfile {
  displayName: string;
  bio: string | null;
  supportUrl: string | null;
}

/**
 * Input that is no record is read as an empty one, so it meets the same checks as a form with its
 * fields absent. The first fault ends the check.
 */
export function checkProfile(input: unknown): Checked<CheckedProfile> {
  const { displayName, bio, supportUrl } = isRecord(input) ? input : {};
  const name = sanitizeText(displayName);
  // Length is measured after sanitizing, so padding doesn't count: " Jo " is judged as two
  // characters.
  if (!hasLength(name, limits.displayNameMin, limits.displayName)) return refuse('DISPLAY_NAME');
  const about = sanitizeText(bio, true);
  if (about.length > limits.bio) return refuse('BIO');
  // A blank address counts as no address and leaves as null.
  const address = typeof supportUrl === 'string' ? supportUrl.trim() : '';
  if (address && !isSupportAddress(address)) return refuse('SUPPORT_URL');
  return { ok: true, value: { displayName: name, bio: about || null, supportUrl: address || null } };
}

/**
 * Fields are checked in a fixed order and only the first fault is answered. Texts are measured in
 * their sanitized form, which is also what goes out.
 */
export function checkMeta(input: unknown): Checked<SubmissionMeta> {
  const meta = isRecord(input) ? input : {};
  const name = sanitizeText(meta.name);
  if (!hasLength(name, limits.nameMin, limits.name)) return refuse('NAME');
  const description = sanitizeText(meta.description, true);
  if (description.length > limits.description) return refuse('DESCRIPTION');
  // Duplicates are merged before the count, so ["gt", "gt"] uses up one tag. Null means an
  // unlisted tag or something that is no array.
  const tags = chosenOf(meta.tags, communityCategories.tags);
  if (!tags || tags.length > limits.tags) return refuse('TAGS');
  const languages = chosenOf(meta.languages, communityCategories.languages);
  if (!languages) return refuse('LANGUAGES');
  const changelog = sanitizeText(meta.changelog, true);
  if (changelog.length > limits.changelog) return refuse('CHANGELOG');
  const { packageId } = meta;
  // Null and undefined both mean a new design; any other value must be a UUID.
  if (packageId !== undefined && packageId !== null && !isUuid(packageId)) return refuse('NAME');
  // Spreading false adds nothing, so without an id the key is absent rather than null.
  return {
    ok: true,
    value: {
      ...(isUuid(packageId) && { packageId }),
      ...{ name, description, tags, languages: languages.length > 0 ? languages : ['en'], changelog },
    },
  };
}

export interface CheckedReport {
  packageId: string;
  reason: string;
  details: string;
}

export function checkReport(input: unknown): Checked<CheckedReport> {
  const { packageId, reason, details } = isRecord(input) ? input : {};
  // The match is strict and yields the list's own word, so a value that is no string can't pass.
  const known = communityCategories.reportReasons.find((word) => word === reason);
  if (!isUuid(packageId) || !known) return refuse('REASON');
  const text = sanitizeText(details, true);
  // The reason "other" says nothing by itself and needs three characters of details: "no" is
  // refused.
  if (!hasLength(text, known === 'other' ? 3 : 0, limits.reportDetails)) return refuse('DETAILS');
  return { ok: true, value: { packageId, reason: known, details: text } };
}

export interface CheckedQuery {
  q: string;
  sort: 'newest' | 'most_used';
  tags: string[];
  offset: number;
}

/**
 * An offset beyond this is read as 0, which is the start of the list.
 */
const MAX_OFFSET = 10_000;

/** What makes no sense is left out. */
export function readQuery(input: unknown): CheckedQuery {
  const { q, sort, tags, offset } = isRecord(input) ? input : {};
  // Filtering the known list, not the caller's, drops strangers and duplicates at once and gives
  // the list's order: ["gt", "gt", "x"] becomes ["gt"].
  const known = Array.isArray(tags) ? communityCategories.tags.filter((tag) => tags.includes(tag)) : [];
  return {
    q: sanitizeText(q).slice(0, limits.search),
    sort: sort === 'newest' ? sort : 'most_used',
    tags: known.slice(0, limits.tags),
    offset: isWholeWithin(offset, 1, MAX_OFFSET) ? offset : 0,
  };
}

function hasLength(text: string, min: number, max: number): boolean {
  return text.length >= min && text.length <= max;
}

/** Each once; null when one isn't on the list. Absent: none. */
function chosenOf(chosen: unknown, known: readonly string[]): string[] | null {
  if (chosen === undefined || chosen === null) return [];
  // One unknown word spoils the whole choice; it isn't dropped silently as in readQuery.
  if (!Array.isArray(chosen) || !chosen.every((word) => known.includes(word))) return null;
  return [...new Set<string>(chosen)];
}
