/*
 * Shows a driver's starting place as an ordinal, such as 3rd, in the language of the texts.
 */
import './driverTexts.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { ordinalText } from '#common/lib/ordinals.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useGridPlace } from './cardPieces.tsx';

/** Where the driver started; nothing as long as that isn't known. */
export function StartTab({ car }: { car: StandingsCar }) {
  const place = useGridPlace(car);
  const t = useTranslate();
  const language = useLanguage();
  // Comes after the hooks, as the place can become known, or be null again, while the tab is
  // mounted.
  if (place === null) return null;
  return (
    <span className="air-tag driver-start">
      {t('overlay.driverCard.started')} <b>{ordinalText(place, language)}</b>
    </span>
  );
}
