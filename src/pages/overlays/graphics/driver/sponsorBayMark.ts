import type { Partner } from '#common/domain/scene/partners/partners.ts';
import type { DriverSponsorPick } from '../../../core/drivers/driverSponsor.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';

interface BayMark {
  /** The logo that the ground is chosen for; null where it is the same for all. */
  logo: string | null;
  /** The ground that the operator has chosen. */
  bay: Partner['bay'] | null;
}

const noMark: BayMark = { logo: null, bay: null };

/** One ground can't suit several logos that take turns; a silhouette suits the dark one. */
export function sponsorBayMark(
  pick: DriverSponsorPick | null,
  rotates: boolean,
  partners: readonly Partner[],
): BayMark {
  if (!pick || pick.kind === 'text') return noMark;
  if (pick.kind === 'images') {
    const [image] = pick.images;
    return image && !(rotates && pick.images.length > 1)
      ? { logo: resolveMediaPath(image), bay: null }
      : noMark;
  }
  const [mark] = pick.partners;
  if (!mark || (rotates && pick.partners.length > 1)) return noMark;
  const bay = partners.find(({ id }) => id === mark.partnerId)?.bay ?? null;
  return { logo: mark.knockout ? null : resolveMediaPath(mark.logo), bay };
}
