// The logo at the head of the pylon tower, which a takeover over the same tower may repeat.
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';

interface SponsorLogo {
  readonly url: string | null;
  readonly partnerId: string | null;
}

/** The partner whose logo it is, by id or by the picture. */
export function partnerForLogo(logo: SponsorLogo, partners: readonly Partner[]): Partner | undefined {
  const named = partners.find((partner) => partner.id === logo.partnerId);
  return named ?? partners.find((partner) => isSamePicture(partner.logo, logo.url));
}

export function isEchoOfPylonSponsor(
  plate: { readonly partnerId: string; readonly logo: string },
  logo: SponsorLogo,
  partner: Partner | undefined,
): boolean {
  if (!logo.url) return false;
  if (partner && plate.partnerId === partner.id) return true;
  return partner?.id !== logo.partnerId && isSamePicture(plate.logo, logo.url);
}

function isSamePicture(a: string | null | undefined, b: string | null | undefined): boolean {
  return !!a && !!b && resolveMediaPath(a) === resolveMediaPath(b);
}
