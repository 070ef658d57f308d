/*
 * Decides which logo the crew card carries: the league's own, the mark of one partner, or none.
 */
import type { BroadcastTeam } from '#common/domain/scene/cameras/crew.ts';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { type PartnerMark, partnerMarks } from '../../../core/logos/partnerMarks.ts';

export type BoothLogo =
  { readonly kind: 'league' } | { readonly kind: 'partner'; readonly mark: PartnerMark };

/** Only the booth layout has room for one. */
export function resolveBoothLogo(
  { variant, logo }: Pick<BroadcastTeam, 'variant' | 'logo'>,
  partners: readonly Partner[],
): BoothLogo | null {
  if (variant !== 'booth') return null;
  if (logo.source === 'league') return { kind: 'league' };
  // An id that no partner has any more yields no mark, so the result is null and the card draws no
  // logo box.
  const [mark] = logo.source === 'partner' && logo.partnerId ? partnerMarks([logo.partnerId], partners) : [];
  return mark ? { kind: 'partner', mark } : null;
}
