import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

/** Px: as high as the card and a gap. */
const CARD = 164;
const RAKE = 284;

/** How much higher the cards of stops stand: the driver's card can be set to the middle or the right, where they have their foot. */
export function pitLift({ features, driverCard }: Pick<SceneConfig, 'features' | 'driverCard'>): number {
  if (!isOverlayOn({ features }, 'driver-card') || driverCard.position === 'left') return 0;
  return driverCard.style === 'rake' ? RAKE : CARD;
}
