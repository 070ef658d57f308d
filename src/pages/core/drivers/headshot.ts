import type { DriverProfile } from '#common/domain/live/payloads.ts';
import { overlayBaseUrl, pageAssetUrl } from '../server/serverAddress.ts';

const DEMO_PHOTO = 'demo';

/** A driver's photo; null without one. */
export function headshotUrl(
  custId: number | null | undefined,
  photoHash: string | null | undefined,
): string | null {
  if (!photoHash || !Number.isInteger(custId) || Number(custId) <= 0) return null;
  if (photoHash === DEMO_PHOTO) return driverSilhouette();
  return `${overlayBaseUrl()}/assets/headshot/${custId}?v=${encodeURIComponent(photoHash)}`;
}

/** Stands in for the photo of a driver. */
export function driverSilhouette(): string {
  return pageAssetUrl('pictures/driver.svg');
}

const towns = ['Port Kestrel', 'Lindmoor', 'Castrelle', 'Ostrand', 'Hoshikawa'];

/** Invented profiles for a field that is invented too. Some drivers have none, and few a photo, as in a real field. */
export function demoDriverProfiles(custIds: readonly number[]): Record<number, DriverProfile> {
  const entries = custIds.flatMap((custId, index) => {
    if (index > 0 && index % 3 === 0) return [];
    const profile: DriverProfile = {
      hometown: towns[index % towns.length] ?? '',
      socials: { twitch: `driver${index + 1}` },
      ...(index % 4 === 0 && { photoHash: DEMO_PHOTO }),
    };
    return [[custId, profile] as const];
  });
  return Object.fromEntries(entries);
}
