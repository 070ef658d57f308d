import type { DriverProfile, DriverSocials, SessionPayload } from '#common/domain/live/payloads.ts';
import { useTopic } from '../live/topicHooks.ts';

type Profiles = SessionPayload['driverProfiles'];

export function useDriverProfiles(): Profiles {
  return useTopic('session', (session) => session.driverProfiles) ?? null;
}

export function profileOf(
  profiles: Profiles | undefined,
  custId: number | null | undefined,
): DriverProfile | null {
  return (custId && custId > 0 && profiles?.[custId]) || null;
}

/** In the order in which they are shown. `page` is what stands before the driver's name there. */
export const socialNetworks: readonly { id: keyof DriverSocials; label: string; page: string }[] = [
  { id: 'twitch', label: 'Twitch', page: 'https://www.twitch.tv/' },
  { id: 'youtube', label: 'YouTube', page: 'https://www.youtube.com/@' },
  { id: 'x', label: 'X', page: 'https://x.com/' },
  { id: 'instagram', label: 'Instagram', page: 'https://www.instagram.com/' },
  { id: 'tiktok', label: 'TikTok', page: 'https://www.tiktok.com/@' },
  // Drivers enter the whole invitation.
  { id: 'discord', label: 'Discord', page: '' },
];

export interface SocialLink {
  id: keyof DriverSocials;
  label: string;
  url: string;
}

/** Where the driver can be followed; nothing but secure addresses. */
export function socialLinks(profile: DriverProfile | null | undefined): SocialLink[] {
  return socialNetworks.flatMap(({ id, label, page }) => {
    const entered = profile?.socials?.[id]?.trim().replace(/^@/, '');
    const url = entered ? page + entered : '';
    return url.startsWith('https://') ? [{ id, label, url }] : [];
  });
}
