import { isOverlayOn } from '#common/domain/scene/features.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { keptOff, keptOffText } from '../availability/keptOff.ts';
import { useCueFacts } from '../shell/quickCues/useCueFacts.ts';

const tellers = ['stewards', 'penalty'] as const;

interface AnnouncementSeen {
  readonly isSeen: boolean;
  /** What hides its graphic, in a few words; null when that is off. */
  readonly hiddenBy: string | null;
}

/** Whether viewers read the message that was sent: its graphic may be off, or hidden. */
export function useAnnouncementSeen(): AnnouncementSeen {
  const t = useTranslate();
  const facts = useCueFacts(tellers);
  const look = useOverlayThemeId('penalty');
  // In these looks the card of race control tells it as well.
  const isOnCard = look === 'ferro-signal' || look === 'norvane';
  const able = tellers.filter((key) => key === 'stewards' || isOnCard);
  const isSeen = able.some((key) => facts.seen.has(key));
  const teller = able.find((key) => isOverlayOn(facts.config, key));
  const kept = isSeen || !teller ? null : keptOff(teller, facts);
  if (!kept) return { isSeen, hiddenBy: null };
  const labelOf = (key: string) => overlayDisplayName(key, facts.ownNameOf?.(key), t) ?? key;
  return { isSeen, hiddenBy: keptOffText(t, kept, labelOf) };
}
