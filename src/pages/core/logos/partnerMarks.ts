import type { Partner } from '#common/domain/scene/partners/partners.ts';
import type { RaceInfo } from '#common/domain/scene/raceInfo.ts';

export interface PartnerMark {
  partnerId: string;
  logo: string;
  /** Drawn in one colour, so that it fits the look. */
  knockout: boolean;
  scale: number;
  caption: string;
}

/** The marks of these partners, in the order of the ids; unknown ids fall out. */
export function partnerMarks(ids: readonly string[], partners: readonly Partner[]): PartnerMark[] {
  return ids.flatMap((id) => {
    const partner = partners.find((one) => one.id === id);
    return partner ? [markOf(partner)] : [];
  });
}

/** The partner that takes over the race information card near its end; null when there is nothing to show. */
export function billboardMark(
  { venue }: Pick<RaceInfo, 'venue'>,
  partners: readonly Partner[],
): PartnerMark | null {
  const { enabled, partnerId } = venue.billboard;
  const [mark] = enabled && partnerId !== null ? partnerMarks([partnerId], partners) : [];
  return mark?.logo ? mark : null;
}

function markOf({ id, logo, knockout, scale = 1, caption = '' }: Partner): PartnerMark {
  return { partnerId: id, logo, knockout, scale, caption };
}
