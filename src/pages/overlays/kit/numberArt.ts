// A car's number as a picture, in the lettering of its series: what the operator has uploaded, else a built-in one.
import type { NumberArt } from '#common/domain/scene/ovalPylon/numberArt.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { pictureState, preloadPictures } from './pictures.ts';

/** Drawn for 0 to 99; null for every other number. */
export function builtInNumberArt(carNumber: string): string | null {
  const number = normaliseCarNumber(carNumber);
  return /^([1-9]?\d)$/.test(number) ? resolveMediaPath(`numbers/${number}.png`) : null;
}

/** The art of one driver's entry. */
export function numberArtEntryKey(profileId: string, entryId: number, carNumber: string): string {
  return `${profileId}:${entryId}:${normaliseCarNumber(carNumber)}`;
}

/** The art of a number, whoever drives it. */
export function numberArtProfileKey(profileId: string, carNumber: string): string {
  return `${profileId}:${normaliseCarNumber(carNumber)}`;
}

/** The uploaded picture; null also for one that could not be loaded. `entryId` is the driver's customer id, 0 without one. */
export function lookupNumberArt(
  { byEntryKey, byProfileNumber }: NumberArt,
  profileId: string,
  entryId: number,
  carNumber: string,
): string | null {
  if (!profileId) return null;
  const path =
    byEntryKey[numberArtEntryKey(profileId, entryId, carNumber)] ??
    byProfileNumber[numberArtProfileKey(profileId, carNumber)];
  return path && pictureState(resolveMediaPath(path)) !== 'error' ? path : null;
}

export function lookupActiveNumberArt(art: NumberArt, entryId: number, carNumber: string): string | null {
  return lookupNumberArt(art, art.activeProfileId, entryId, carNumber);
}

/** The addresses to try, in their order; the plain number follows them. */
export function numberArtCandidates(
  art: NumberArt,
  entryId: number,
  carNumber: string,
  { withBuiltIn = false } = {},
): string[] {
  if (!art.enabled) return [];
  const uploaded = lookupActiveNumberArt(art, entryId, carNumber);
  const drawn = withBuiltIn ? builtInNumberArt(carNumber) : null;
  return [uploaded && resolveMediaPath(uploaded), drawn].filter((address) => address !== null);
}

export function allNumberArtPaths({ byEntryKey, byProfileNumber }: NumberArt): string[] {
  return [...new Set([...Object.values(byEntryKey), ...Object.values(byProfileNumber)])];
}

/** Finds out which pictures can't be had before they are needed. */
export function preloadNumberArt(paths: readonly string[]): void {
  preloadPictures(paths.map(resolveMediaPath));
}
