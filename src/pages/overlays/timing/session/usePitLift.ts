import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { driverCardShape } from '../../graphics/driver/driverCardLooks.ts';

/** Px: as high as the card and a gap. */
const CARD = 164;
const RAKE = 284;

/** How much higher the cards of stops stand: the driver's card can be set to the middle or the right, where they have their foot. */
export function usePitLift(): number {
  const cardTheme = useOverlayThemeId('driver-card');
  return useSceneValue(({ features, driverCard: { position, style } }) => {
    if (!isOverlayOn({ features }, 'driver-card') || position === 'left') return 0;
    return driverCardShape(cardTheme, style) === 'rake' ? RAKE : CARD;
  });
}
