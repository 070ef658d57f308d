import type { Partner } from '#common/domain/scene/partners/partners.ts';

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

function markOf({ id, logo, knockout, scale = 1, caption = '' }: Partner): PartnerMark {
  return { partnerId: id, logo, knockout, scale, caption };
}
