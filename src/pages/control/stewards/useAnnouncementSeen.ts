import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { useSeenOverlays } from '../monitor/obsSources.ts';

/** Whether viewers read the message that was sent: its graphic may be off, or hidden. */
export function useAnnouncementSeen(): boolean {
  const seen = useSeenOverlays();
  const look = useOverlayThemeId('penalty');
  // In these looks the card of race control tells it as well.
  const isOnCard = look === 'ferro-signal' || look === 'norvane';
  return seen.has('stewards') || (isOnCard && seen.has('penalty'));
}
