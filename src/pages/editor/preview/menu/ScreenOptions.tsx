/*
 * Shows the screens and two switches as cards and writes each press into the shared preview
 * settings. The screens exclude one another, since they share the one field `screen`; safe areas
 * and reduced motion are turned on and off independently. The cards keep no state: a press shows
 * once the settings come back changed.
 */
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { changePreview, usePreviewSettings } from '../settings.ts';
import { previewScreens } from './screens.ts';
import './menuTexts.ts';

/** On which screen the previews are judged, and what is drawn over them. */
export function ScreenOptions() {
  const t = useTranslate();
  const { screen, safeAreas, reducedMotion } = usePreviewSettings((settings) => settings);
  // Writes the factor the way the user's locale does: 1.5 of the 720p screen reads "1.5" in
  // English and "1,5" in German. A factor of 1 is not mentioned at all.
  const oneDecimal = new Intl.NumberFormat(useFormatLocale(), { maximumFractionDigits: 1 });
  // Undefined when the stored id matches no screen; then no card of a screen is on and the note
  // about blur is left out.
  const chosen = previewScreens.find(({ id }) => id === screen);
  return (
    <>
      <div className="pv-menu-cards">
        {previewScreens.map(({ id, labelKey, w, h, softer }) => (
          <Card
            key={id}
            label={t(labelKey)}
            hint={[
              t('control.te.output.resolution', { w, h }),
              softer > 1 && t('control.te.output.blurNote', { k: oneDecimal.format(softer) }),
            ]
              .filter(Boolean)
              .join(' - ')}
            isOn={id === screen}
            onPress={() => changePreview({ screen: id })}
          />
        ))}
        <Card
          label={t('control.te.preview.tvSafe')}
          hint={t('control.te.preview.tvSafeHint')}
          isOn={safeAreas}
          onPress={() => changePreview({ safeAreas: !safeAreas })}
        />
        <Card
          label={t('control.te.preview.reducedMotion')}
          hint={t('control.te.preview.reducedMotionHint')}
          isOn={reducedMotion}
          onPress={() => changePreview({ reducedMotion: !reducedMotion })}
        />
      </div>
      <p className="pv-menu-hint">{t('control.te.output.note')}</p>
      {chosen && chosen.softer > 1 && (
        <p className="pv-menu-hint">
          {t('control.te.output.blurActive', { k: oneDecimal.format(chosen.softer) })}
        </p>
      )}
    </>
  );
}

interface CardProps {
  label: string;
  hint: string;
  /**
   * Sets both the look and `aria-pressed`, so the two can't disagree.
   */
  isOn: boolean;
  onPress: () => void;
}

function Card({ label, hint, isOn, onPress }: CardProps) {
  return (
    <button
      type="button"
      className={`pv-menu-card ${isOn ? 'on' : ''}`}
      aria-pressed={isOn}
      onClick={onPress}
    >
      <b>{label}</b>
      <small>{hint}</small>
    </button>
  );
}
