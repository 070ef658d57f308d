/*
 * Sets length limits for the free text of profiles; `satisfies` rejects unknown field names yet
 * keeps the exact keys and numbers.
 */
import type { DriverProfile, DriverSocials } from '../live/payloads.ts';

/** How many characters each field of a driver's profile holds. */
export const profileLimits = {
  displayName: 80,
  shortName: 24,
  pronunciation: 120,
  nationality: 6,
  team: 80,
  sponsor: 200,
  hometown: 80,
  bio: 500,
  favCar: 80,
  favTrack: 80,
  highlights: 500,
  notes: 2000,
  stubHometown: 80,
} as const satisfies Partial<Record<keyof DriverProfile | 'notes' | 'stubHometown', number>>;

/**
 * A full Record: a network added to DriverSocials won't compile until it has a limit here.
 */
export const socialLimits: Readonly<Record<keyof DriverSocials, number>> = {
  twitch: 64,
  youtube: 128,
  x: 64,
  instagram: 64,
  tiktok: 64,
  discord: 64,
};
